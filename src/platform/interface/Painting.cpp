/*
 * Turns convex polygons into vertices, 16-bit indices and batches. Painter::shape() cuts a polygon
 * at the clip planes, gets a batch with enough room from batchFor(), and appends the vertices and
 * a fan of triangles. batchFor() doesn't raise the batch's counts, so its callers must add what
 * they append before they ask again. Triangles::add() works the same way to join one list of
 * batches to another.
 */
#include "platform/interface/Painting.h"

namespace platform {

namespace {

// Rounds to the nearest step, so 0.5 becomes 128. Clamping comes first because converting a float
// outside the byte's range is undefined.
std::uint8_t byte(float share) { return static_cast<std::uint8_t>(clamp01(share) * 255 + 0.5f); }

// Red lies in the lowest byte and alpha in the highest: opaque red is 0xff0000ff.
std::uint32_t packed(Color color) {
  return byte(color.r) | std::uint32_t{byte(color.g)} << 8 | std::uint32_t{byte(color.b)} << 16 |
         std::uint32_t{byte(color.a)} << 24;
}

Painter::Corner between(const Painter::Corner& a, const Painter::Corner& b, float t) {
  return {a.position + (b.position - a.position) * t, a.uv + (b.uv - a.uv) * t, blend(a.color, b.color, t),
          blend(a.edgeColor, b.edgeColor, t)};
}

}  // namespace

void Triangles::clear() {
  vertices.clear();
  indices.clear();
  batches.clear();
}

// Only the last batch can grow, because a batch is one contiguous range of both arrays. The
// returned reference lasts until the next batch is added.
Batch& Triangles::batchFor(const TextureSource& texture, int glyphPage, std::size_t count) {
  constexpr std::size_t most = 65536;  // the limit of 16-bit indices
  if (!batches.empty()) {
    Batch& last = batches.back();
    // A source whose any() is true goes with every texture, and a negative page with every glyph
    // page.
    bool sameTexture = texture.any() || last.texture.any() || texture == last.texture;
    bool samePage = glyphPage < 0 || last.glyphPage < 0 || glyphPage == last.glyphPage;
    if (sameTexture && samePage && last.vertices + count <= most) {
      // The first definite texture or page settles an open batch, so later shapes must match it.
      if (!texture.any()) last.texture = texture;
      if (glyphPage >= 0) last.glyphPage = glyphPage;
      return last;
    }
  }
  batches.push_back({texture, glyphPage, static_cast<std::uint32_t>(vertices.size()), 0,
                     static_cast<std::uint32_t>(indices.size()), 0});
  return batches.back();
}

void Triangles::add(const Triangles& others) {
  for (const Batch& from : others.batches) {
    Batch& to = batchFor(from.texture, from.glyphPage, from.vertices);
    // Indices count from the batch's first vertex, so index 2 becomes 102 in a batch that already
    // holds 100 vertices. This must be read before the count is raised below.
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

// Walks around the edges, keeps corners at depth 0 or more and adds one where an edge crosses the
// line. The result is empty if the whole polygon lies outside.
std::vector<Painter::Corner> cut(const std::vector<Painter::Corner>& corners, Vector2 inward, float distance) {
  std::vector<Painter::Corner> kept;
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const Painter::Corner &here = corners[i], &next = corners[(i + 1) % corners.size()];
    float depth = dot(inward, here.position) - distance, nextDepth = dot(inward, next.position) - distance;
    if (depth >= 0) kept.push_back(here);
    // Just one of the depths is negative, so the divisor isn't 0. Depths of 3 and -1 put the new
    // corner at 3 / 4 of the way to the next one.
    if ((depth < 0) != (nextDepth < 0)) kept.push_back(between(here, next, depth / (depth - nextDepth)));
  }
  return kept;
}

// Gives up only when all four corners are on the outer side of the same plane. An area that passes
// may still be clipped away by shape().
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
                    const TextureSource& texture, int glyphPage) {
  const std::vector<Corner>* shown = &corners;
  std::vector<Corner> clipped;
  if (clip)
    for (const ClipPlane& plane : *clip) {
      // The plane in the widget's local space.
      Vector2 inward{dot(plane.inward, world.x), dot(plane.inward, world.y)};
      // Comes from putting origin + x * world.x + y * world.y into the plane's depth. A scaled
      // matrix makes inward longer or shorter, which doesn't matter, as cut() uses only signs and
      // ratios.
      float distance = plane.distance - dot(plane.inward, world.origin);
      bool outside = false;
      for (const Corner& corner : *shown) outside |= dot(inward, corner.position) < distance;
      if (!outside) continue;
      // cut() finishes a separate vector before the assignment, so shown may already point to
      // clipped.
      clipped = cut(*shown, inward, distance);
      shown = &clipped;
    }
  // Returns before batchFor(), which might otherwise open a batch that stays empty.
  if (shown->size() < 3) return;

  Batch& batch = result.batchFor(texture, glyphPage, shown->size());
  auto first = static_cast<std::uint16_t>(batch.vertices);
  for (const Corner& corner : *shown) {
    Vertex vertex{};
    vertex.position = world.point({corner.position.x, corner.position.y, 0});
    vertex.uv = corner.uv;
    vertex.onPlate = corner.position - plate.middle;
    vertex.plate = {plate.half.x, plate.half.y, plate.radius, plate.blur};
    vertex.color = packed(color * corner.color);
    // The vertex has one field for both colours, so while either effect is on, its paint replaces
    // the edge colour.
    Color edge = effects.dissolved > 0 || effects.colored > 0 ? effects.paint : corner.edgeColor;
    vertex.edgeColor = packed(edge.withAlpha(edge.a * color.a));
    vertex.kind = static_cast<std::uint8_t>(kind);
    // In eighths, a border of 1.5 is stored as 12, and the widest is 31.875.
    vertex.border = static_cast<std::uint8_t>(std::clamp(plate.border * 8, 0.0f, 255.0f));
    vertex.colored = byte(effects.colored);
    vertex.grey = byte(effects.grey);
    vertex.pixelation = byte(effects.pixelation);
    vertex.dissolved = byte(effects.dissolved);
    // 0 means no gleam; the other values cover its travel from outside to outside.
    vertex.shine = effects.shine < 0 || effects.shine > 1 ? 0 : static_cast<std::uint8_t>(1 + effects.shine * 254);
    result.vertices.push_back(vertex);
  }
  auto count = static_cast<std::uint16_t>(shown->size());
  // A fan around the first corner, which works because the polygon is convex: four corners give 0
  // 1 2 and 0 2 3.
  for (std::uint16_t i = 2; i < count; ++i)
    for (int corner : {0, i - 1, int{i}}) result.indices.push_back(static_cast<std::uint16_t>(first + corner));
  batch.vertices += count;
  batch.indices += 3u * (count - 2u);
}

}  // namespace platform
