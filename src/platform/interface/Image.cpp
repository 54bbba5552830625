#include "platform/interface/Image.h"

#include "platform/interface/Painting.h"

namespace platform {

DESCRIPTION(Image, Graphic, texture, fill, fillFrom, keepAspect, cover, slices, sliceScale, radius, lowerColor, border,
            hollow, borderColor, lowerBorderColor, shadow, shadowOffset, shadowColor, sizeToTexture)

namespace {

using Corners = std::vector<Painter::Corner>;

constexpr Color white;

Corners cornersOf(Rect position, Rect uv) {
  auto corner = [&](float x, float y) {
    return Painter::Corner{{position.x + x * position.width, position.y + y * position.height},
                           {uv.x + x * uv.width, uv.y + (1 - y) * uv.height},
                           white,
                           white};
  };
  return {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
}

Rect middleOf(Rect whole, Vector2 share) {
  return {whole.x + whole.width * (1 - share.x) / 2, whole.y + whole.height * (1 - share.y) / 2, whole.width * share.x,
          whole.height * share.y};
}

// Clips the image to its fill amount. Returns up to two convex polygons.
std::vector<Corners> filledPart(const Corners& whole, Rect area, const ImageLook& look) {
  float share = look.fill;
  if (share == 1) return {whole};
  if (share == 0) return {};
  switch (look.fillFrom) {
    case FillFrom::left:
      return {cut(whole, {-1, 0}, -(area.x + area.width * share))};
    case FillFrom::right:
      return {cut(whole, {1, 0}, area.x + area.width * (1 - share))};
    case FillFrom::bottom:
      return {cut(whole, {0, -1}, -(area.y + area.height * share))};
    case FillFrom::top:
      return {cut(whole, {0, 1}, area.y + area.height * (1 - share))};
    default:
      break;
  }
  // The first half turn covers one side of the middle, the second the other.
  float side = look.fillFrom == FillFrom::clockwise ? 1 : -1;
  Vector2 middle{area.x + area.width / 2, area.y + area.height / 2};
  float angle = 2 * pi * share;
  Vector2 edge{side * std::cos(angle), -std::sin(angle)};  // the normal that points into the filled part
  auto half = [&](float sign) { return cut(whole, {sign, 0}, sign * middle.x); };
  if (share <= 0.5f) return {cut(half(side), -edge, dot(-edge, middle))};
  return {half(side), cut(half(-side), -edge, dot(-edge, middle))};
}

}  // namespace

void Image::sizeToTexture() {
  if (!texture) return;
  if (Rectangle* rectangle = rectangleOf(object()))
    rectangle->setSize({static_cast<float>(texture->width()), static_cast<float>(texture->height())});
}

bool Image::lookChanged() {
  const ImageLook& now = *this;
  if (now == drawn_) return false;
  drawn_ = now;
  return true;
}

void Image::drawShadow(Painter& painter) const {
  const Rect& area = painter.area;
  float reach = shadow / 2;
  Rect position{area.x + shadowOffset.x - reach, area.y + shadowOffset.y - reach, area.width + shadow,
                area.height + shadow};
  Corners corners = cornersOf(position, {});
  for (Painter::Corner& corner : corners) corner.color = shadowColor;
  Painter::Plate plate{{position.x + position.width / 2, position.y + position.height / 2},
                       {area.width / 2, area.height / 2},
                       std::max(radius, reach / 2),
                       shadow};
  Color own = std::exchange(painter.color, Color{1, 1, 1, painter.color.a * color.a});
  painter.shape(corners, PaintKind::plain, plate);
  painter.color = own;
}

void Image::draw(Painter& painter) {
  if (painter.color.a * color.a <= 0 || !painter.sees(shadow + std::abs(shadowOffset.x) + std::abs(shadowOffset.y)))
    return;
  if (shadow > 0) drawShadow(painter);

  Rect area = painter.area;
  AtlasRegion from;
  PaintKind kind = PaintKind::plain;
  if (texture) {
    Vector2 size{static_cast<float>(texture->width()), static_cast<float>(texture->height())};
    if (size.x == 0 || size.y == 0) return;
    if (keepAspect) {
      float scale = std::min(area.width / size.x, area.height / size.y);
      area = {area.x + (area.width - size.x * scale) / 2, area.y + (area.height - size.y * scale) / 2, size.x * scale,
              size.y * scale};
    }
    bool sliced = slices != std::array<float, 4>{};
    float shown = sliced ? sliceScale : std::max(area.width / size.x, area.height / size.y);
    const float scale = shown * painter.pixelsPerUnit;
    // What grows from nothing is a few pixels large at first: time for a worker thread to decode its texture.
    constexpr float speck = 16;
    const bool canWait = !painter.complete && std::max(size.x, size.y) * scale < speck;
    if (canWait && !prefetchForAtlas(texture, scale)) {
      drawn_.texture = {};  // tries again in the next frame
      return;
    }
    from = atlasRegionOf(texture, scale);
    if (cover) from.uv = middleOf(from.uv, Vector2{area.width / size.x, area.height / size.y} / shown);
    kind = from.source.whole ? PaintKind::texture : PaintKind::atlasPage;
  }

  Painter::Plate plate{{area.x + area.width / 2, area.y + area.height / 2},
                       {area.width / 2, area.height / 2},
                       std::min({radius, area.width / 2, area.height / 2}),
                       0,
                       border};
  auto shade = [&](Corners& corners) {
    for (Painter::Corner& corner : corners) {
      float height = (corner.position.y - area.y) / area.height;
      corner.color = hollow ? Color{0, 0, 0, 0} : color * blend(lowerColor, white, height);
      corner.edgeColor = blend(lowerBorderColor, borderColor, height);
      corner.edgeColor.a *= color.a;
    }
  };
  for (const auto& [position, uv] : parts(area, from.uv)) {
    for (Corners& corners : filledPart(cornersOf(position, uv), area, *this)) {
      shade(corners);
      painter.shape(corners, kind, plate, from.source);
    }
  }
}

std::vector<std::pair<Rect, Rect>> Image::parts(Rect area, Rect uv) const {
  if (!texture || slices == std::array<float, 4>{}) return {{area, uv}};
  auto [left, bottom, right, top] = slices;
  float width = static_cast<float>(texture->width()), height = static_cast<float>(texture->height());
  // Shrink the borders if opposite ones don't fit together.
  float across = std::min(sliceScale, area.width / std::max(left + right, 1.0f)),
        along = std::min(sliceScale, area.height / std::max(bottom + top, 1.0f));
  float x[] = {0, left * across, area.width - right * across, area.width};
  float y[] = {0, bottom * along, area.height - top * along, area.height};
  float u[] = {0, left / width, 1 - right / width, 1};
  float v[] = {0, bottom / height, 1 - top / height, 1};
  std::vector<std::pair<Rect, Rect>> result;
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      Rect position{area.x + x[column], area.y + y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      if (position.width <= 0 || position.height <= 0) continue;
      result.push_back({position,
                        {uv.x + u[column] * uv.width, uv.y + (1 - v[row + 1]) * uv.height,
                         (u[column + 1] - u[column]) * uv.width, (v[row + 1] - v[row]) * uv.height}});
    }
  return result;
}

}  // namespace platform
