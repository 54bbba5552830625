#include "platform/interface/Painting.h"

namespace platform {

namespace {

std::uint8_t byte(float share) { return static_cast<std::uint8_t>(clamp01(share) * 255 + 0.5f); }

std::uint32_t packed(Color color) {
  return byte(color.r) | std::uint32_t{byte(color.g)} << 8 | std::uint32_t{byte(color.b)} << 16 |
         std::uint32_t{byte(color.a)} << 24;
}

Painter::Corner between(const Painter::Corner& a, const Painter::Corner& b, float t) {
  return {a.place + (b.place - a.place) * t, a.uv + (b.uv - a.uv) * t, blend(a.color, b.color, t),
          blend(a.edgeColor, b.edgeColor, t)};
}

}  // namespace

void Triangles::clear() {
  vertices.clear();
  indices.clear();
  batches.clear();
}

Batch& Triangles::batchFor(const PictureSource& picture, int glyphPage, std::size_t count) {
  constexpr std::size_t most = 65536;  // what two bytes count
  if (!batches.empty()) {
    Batch& last = batches.back();
    bool samePicture = picture.any() || last.picture.any() || picture == last.picture;
    bool samePage = glyphPage < 0 || last.glyphPage < 0 || glyphPage == last.glyphPage;
    if (samePicture && samePage && last.vertices + count <= most) {
      if (!picture.any()) last.picture = picture;
      if (glyphPage >= 0) last.glyphPage = glyphPage;
      return last;
    }
  }
  batches.push_back({picture, glyphPage, static_cast<std::uint32_t>(vertices.size()), 0,
                     static_cast<std::uint32_t>(indices.size()), 0});
  return batches.back();
}

void Triangles::add(const Triangles& others) {
  for (const Batch& from : others.batches) {
    Batch& to = batchFor(from.picture, from.glyphPage, from.vertices);
    auto shift = static_cast<std::uint16_t>(to.vertices);
    vertices.insert(vertices.end(), others.vertices.begin() + from.firstVertex,
                    others.vertices.begin() + from.firstVertex + from.vertices);
    std::size_t start = indices.size();
    indices.resize(start + from.indices);
    for (std::uint32_t i = 0; i < from.indices; ++i)
      indices[start + i] = static_cast<std::uint16_t>(others.indices[from.firstIndex + i] + shift);
    to.vertices += from.vertices;
    to.indices += from.indices;
  }
}

std::vector<Painter::Corner> cut(const std::vector<Painter::Corner>& corners, Vector2 inward, float distance) {
  std::vector<Painter::Corner> kept;
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const Painter::Corner &here = corners[i], &next = corners[(i + 1) % corners.size()];
    float depth = dot(inward, here.place) - distance, nextDepth = dot(inward, next.place) - distance;
    if (depth >= 0) kept.push_back(here);
    if ((depth < 0) != (nextDepth < 0)) kept.push_back(between(here, next, depth / (depth - nextDepth)));
  }
  return kept;
}

bool Painter::sees(float margin) const {
  if (!clip) return true;
  for (const ClipPlane& plane : *clip) {
    bool seen = false;
    for (float x : {area.x - margin, area.x + area.width + margin})
      for (float y : {area.y - margin, area.y + area.height + margin}) seen |= plane.depth(world.point({x, y, 0})) > 0;
    if (!seen) return false;
  }
  return true;
}

void Painter::shape(const std::vector<Corner>& corners, PaintKind kind, const Plate& plate,
                    const PictureSource& picture, int glyphPage) {
  const std::vector<Corner>* shown = &corners;
  std::vector<Corner> clipped;
  if (clip)
    for (const ClipPlane& plane : *clip) {
      // The plane as the widget sees it.
      Vector2 inward{dot(plane.inward, world.x), dot(plane.inward, world.y)};
      float distance = plane.distance - dot(plane.inward, world.origin);
      bool outside = false;
      for (const Corner& corner : *shown) outside |= dot(inward, corner.place) < distance;
      if (!outside) continue;
      clipped = cut(*shown, inward, distance);
      shown = &clipped;
    }
  if (shown->size() < 3) return;

  Batch& batch = result.batchFor(picture, glyphPage, shown->size());
  auto first = static_cast<std::uint16_t>(batch.vertices);
  for (const Corner& corner : *shown) {
    Vertex vertex{};
    vertex.place = world.point({corner.place.x, corner.place.y, 0});
    vertex.uv = corner.uv;
    vertex.onPlate = corner.place - plate.middle;
    vertex.plate = {plate.half.x, plate.half.y, plate.radius, plate.blur};
    vertex.color = packed(color * corner.color);
    Color edge = effects.dissolved > 0 || effects.colored > 0 ? effects.paint : corner.edgeColor;
    vertex.edgeColor = packed(edge.withAlpha(edge.a * color.a));
    vertex.kind = static_cast<std::uint8_t>(kind);
    vertex.rim = static_cast<std::uint8_t>(std::clamp(plate.rim * 8, 0.0f, 255.0f));
    vertex.colored = byte(effects.colored);
    vertex.grey = byte(effects.grey);
    vertex.pixelation = byte(effects.pixelation);
    vertex.dissolved = byte(effects.dissolved);
    // 0 is no gleam at all, so that it can come in from outside and leave again.
    vertex.shine = effects.shine < 0 || effects.shine > 1 ? 0 : static_cast<std::uint8_t>(1 + effects.shine * 254);
    result.vertices.push_back(vertex);
  }
  auto count = static_cast<std::uint16_t>(shown->size());
  for (std::uint16_t i = 2; i < count; ++i)
    for (int corner : {0, i - 1, int{i}}) result.indices.push_back(static_cast<std::uint16_t>(first + corner));
  batch.vertices += count;
  batch.indices += 3u * (count - 2u);
}

}  // namespace platform
