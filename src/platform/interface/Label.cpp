/*
 * Lays out a text and paints one quad per glyph. lookChanged() decides whether the label must be
 * painted again, and draw() has refreshLayout() reuse or rebuild the stored layout before it emits
 * the quads. Size and caret queries work apart from that layout, so they don't depend on an
 * earlier draw.
 */
#include "platform/interface/Label.h"

#include "platform/interface/Painting.h"
#include "platform/text/GlyphPages.h"

namespace platform {

DESCRIPTION(Label, Graphic, text, font, size, minSize, bold, capitals, tags, alignX, alignY, wrap, overflow,
            lineSpacing, outline, outlineColor, shadow, shadowOffset, shadowColor, setText)

Vector2 Label::neededSize(float width) const {
  // Remembers the last measurement only. An infinite width equals itself, so the default argument
  // profits too.
  const TextStyle& style = *this;
  if (measured_.width != width || measured_.text != text || !(measured_.style == style))
    measured_ = {text, style, width, measure(text, style, width)};
  return measured_.size;
}

Rect Label::caret(std::size_t byte) const {
  Rect area = rectangleOf(object())->rect();
  // The layout starts at zero, so the rectangle's corner is added here and subtracted in byteAt().
  Rect caret = layOut(text, *this, {area.width, area.height}, 0).caret(byte);
  return {caret.x + area.x, caret.y + area.y, caret.width, caret.height};
}

std::size_t Label::byteAt(Vector2 point) const {
  Rect area = rectangleOf(object())->rect();
  return layOut(text, *this, {area.width, area.height}, 0).byteAt(point - Vector2{area.x, area.y});
}

bool Label::lookChanged() {
  TextStyle& style = *this;
  style.color = color.withAlpha(1);  // alpha can change without a new layout
  // A stretched label asks to be painted again even if nothing changed, so that refreshLayout()
  // can notice when the scale rests.
  if (!stretched_ && text == drawnText_ && style == drawnStyle_) return false;
  fresh_ = fresh_ && text == drawnText_ && style == drawnStyle_;
  drawnText_ = text;
  drawnStyle_ = style;
  return true;
}

void Label::refreshLayout(Vector2 box, float pixelsPerUnit) {
  // While the scale is changing the glyphs are stretched; they are rasterised again once it stops.
  bool resting = pixelsPerUnit == lastPixelsPerUnit_;
  lastPixelsPerUnit_ = pixelsPerUnit;
  fresh_ = fresh_ && box == box_ && layout_.pagesVersion == glyphPagesVersion();
  // With scales of 1, 1.1, 1.2 and 1.2 in successive calls, the second and third stretch the old
  // glyphs, and the fourth makes new ones.
  stretched_ = fresh_ && pixelsPerUnit != pixelsPerUnit_ && !resting;
  if (fresh_ && (pixelsPerUnit == pixelsPerUnit_ || stretched_)) return;
  layout_ = layOut(text, *this, box, pixelsPerUnit);
  box_ = box;
  pixelsPerUnit_ = pixelsPerUnit;
  fresh_ = true;
}

void Label::draw(Painter& painter) {
  painter.color.a *= color.a;
  if (text.empty() || painter.color.a <= 0 || !painter.sees(size)) return;
  const Rect& area = painter.area;
  refreshLayout({area.width, area.height}, painter.pixelsPerUnit);

  // Snap to whole pixels, for sharp glyphs.
  Vector2 start{area.x, area.y};
  bool axisAligned = painter.world.x.y == 0 && painter.world.y.x == 0;
  if (!stretched_ && axisAligned && painter.pixelsPerUnit != anyScale) {
    Vector3 corner = painter.world.point({start.x, start.y, 0});
    // The shift is found in pixels and converted to canvas units: a corner at 10.3 with 2 pixels
    // per unit moves by -0.15.
    start += Vector2{std::round(corner.x) - corner.x, std::round(corner.y) - corner.y} / painter.pixelsPerUnit;
  }
  constexpr float width = GlyphPage::width, height = GlyphPage::height;
  for (const GlyphQuad& quad : layout_.quads) {
    Vector2 low = start + Vector2{quad.place.x, quad.place.y},
            high = low + Vector2{quad.place.width, quad.place.height};
    float left = quad.texels.x / width, right = (quad.texels.x + quad.texels.width) / width,
          top = quad.texels.y / height, bottom = (quad.texels.y + quad.texels.height) / height;
    painter.shape({{low, {left, bottom}, quad.color, {}},
                   {{low.x, high.y}, {left, top}, quad.color, {}},
                   {high, {right, top}, quad.color, {}},
                   {{high.x, low.y}, {right, bottom}, quad.color, {}}},
                  quad.field ? PaintKind::distanceField : PaintKind::letter, {}, {}, quad.page);
  }
}

}  // namespace platform
