/*
 * Places text in a box and answers caret queries on the result. Layouter parses, shapes and breaks
 * the text while it is constructed; size() is then available, and run() adds lines, caret stops
 * and textured quads. Lengths in ems become box units through the chosen font size, and glyph
 * bitmaps are picked in screen pixels through pixelsPerUnit. The y axis points up with 0 at the
 * bottom of the box, so lines are placed from high to low.
 */
#include "platform/text/Text.h"

#include <algorithm>
#include <cmath>

#include "platform/text/GlyphBitmapsInternal.h"
#include "platform/text/GlyphPages.h"
#include "platform/text/LinesInternal.h"

namespace platform {
namespace {

using namespace typesetting;

constexpr float farthest = 1000000;  // pixels from the box; anything beyond is off screen

class Layouter {
 public:
  // The members are initialized in the order of their declaration, and each step reads earlier
  // ones: shaping needs fonts_, and breaking needs shaped_.
  Layouter(std::string_view text, const TextStyle& style, Vector2 box, float pixelsPerUnit)
      : text_(text),
        style_(style),
        fonts_(fontFamily(style.font)),
        box_(box),
        pixelsPerUnit_(pixelsPerUnit),
        shaped_(shape(readRichText(text, style), fonts_)),
        lines_(breakIntoLines(shaped_, style, fonts_, box)) {
    // The line widths come from breakIntoLines; this brings the clusters and glyphs to the
    // condensing it chose, before anything is placed.
    if (lines_.condensing > 0) scaleAcross(shaped_, 1 - static_cast<float>(lines_.condensing) * condensingStep);
  }

  Vector2 size() const { return Vector2{width(lines_.lines), height(lines_.lines, style_.lineSpacing)} * lines_.size; }

  // The order matters: placeLines needs the size, keepInBox moves finished lines, and placeGlyphs
  // reads the moved baselines. Caret stops hold only an x and take their height from the line, so
  // the lift reaches them too.
  TextLayout run() {
    result_.pagesVersion = glyphPagesVersion();
    result_.size = size();
    result_.fontSize = lines_.size;
    result_.shortened = std::ranges::any_of(lines_.lines, &Line::shortened);
    result_.breaksWord = std::ranges::any_of(lines_.lines, &Line::breaksWord);
    placeLines();
    keepInBox();
    if (pixelsPerUnit_ > 0) placeGlyphs();
    return std::move(result_);
  }

 private:
  std::size_t byteOf(std::uint32_t letter) const {
    return letter < shaped_.text.letters.size() ? shaped_.text.letters[letter].byte : text_.size();
  }

  void placeLines() {
    // For a box 100 high and text 60 high, 40 are free, and the top is at 100, 80 or 60. If the
    // text is too high, this is negative and middle alignment lets it stick out equally at both
    // ends.
    float free = box_.y - result_.size.y;
    float top = box_.y - free * (style_.alignY == AlignY::top ? 0 : style_.alignY == AlignY::middle ? 0.5f : 1);
    for (const Line& line : lines_.lines) {
      float spacing = &line == &lines_.lines.front() ? 1 : style_.lineSpacing;
      float high = height(line, isLast(line)) * lines_.size, wide = line.width * lines_.size;
      float left = (box_.x - wide) * (style_.alignX == AlignX::left ? 0 : style_.alignX == AlignX::centre ? 0.5f : 1);
      float bottom = top - high * spacing;
      result_.lines.push_back({{left, bottom, wide, high},
                               bottom + high - line.above * lines_.size,
                               byteOf(shaped_.clusters[line.firstCluster].firstLetter),
                               byteOf(shaped_.clusters[line.endCluster].firstLetter)});
      // Comes after the line was added, because the stops take their line number from the number
      // of lines.
      placeCaretStops(line, left);
      top = bottom;
    }
  }

  // A last line has the depth of Latin letters, so that every script stands in the middle of a button. Letters that
  // reach down further, out of the box, lift the text into the air above its first line.
  void keepInBox() {
    const float size = lines_.size;
    // How far the last line's letters reach below 0. If this is 3 but the first line has only 2 of
    // air above it, the text rises by 2, so that it doesn't leave the box at the top.
    const float outside = lines_.lines.back().letters.down * size - result_.lines.back().baseline;
    const float air = box_.y - result_.lines.front().baseline - lines_.lines.front().letters.up * size;
    const float lift = std::min(outside, air);
    if (lines_.lines.back().letters.down <= 0 || lift <= 0) return;
    for (TextLine& line : result_.lines) {
      line.place.y += lift;
      line.baseline += lift;
    }
  }

  bool isLast(const Line& line) const { return &line == &lines_.lines.back(); }

  void placeCaretStops(const Line& line, float x) {
    int number = static_cast<int>(result_.lines.size()) - 1;
    for (std::uint32_t i = line.firstCluster; i < line.endCluster; ++i) {
      // The characters of a ligature, such as "ffi", share its width.
      std::uint32_t first = shaped_.clusters[i].firstLetter, end = shaped_.clusters[i + 1].firstLetter;
      auto stops = std::count(shaped_.joined.begin() + first, shaped_.joined.begin() + end, false);
      // An unjoined ligature of 3 characters, 30 wide, gets stops at 0, 10 and 20. The minimum of
      // 1 prevents a division by zero when all characters are joined.
      float step = shaped_.clusters[i].width * result_.fontSize / static_cast<float>(std::max(1L, stops));
      for (std::uint32_t letter = first; letter < end; ++letter) {
        // Signs get no stop of their own, but the first character of a cluster does even if it is
        // marked as joined.
        if (shaped_.joined[letter] && letter > first) continue;
        result_.caretStops.push_back({byteOf(letter), number, x});
        x += step;
      }
    }
    // The end of a wrapped line is the start of the next one, which brings its own stop. Before a
    // line break and at the end of the text, the caret needs a place behind the last character.
    bool wrapped = !isLast(line) && shaped_.clusters[line.endCluster].kind != Cluster::Kind::lineBreak;
    if (!wrapped) result_.caretStops.push_back({byteOf(shaped_.clusters[line.endCluster].firstLetter), number, x});
  }

  void placeGlyphs() {
    // Dilate the shadow, because thin strokes almost vanish when blurred.
    float shadowOutline = style_.outline + style_.shadow / 4;
    if (style_.shadow > 0) placeLayer({style_.shadowOffset, shadowOutline, style_.shadow, &style_.shadowColor});
    if (style_.outline > 0) placeLayer({{}, style_.outline, 0, &style_.outlineColor});
    placeLayer({});
  }

  // Drawn in layers: all shadows, then all outlines, then all glyphs.
  struct Layer {
    Vector2 offset;
    float outline = 0, blur = 0;
    const Color* color = nullptr;  // null: each glyph's own
  };

  void placeLayer(const Layer& layer) {
    for (std::size_t i = 0; i < lines_.lines.size(); ++i) {
      const Line& line = lines_.lines[i];
      Vector2 pen = Vector2{result_.lines[i].place.x, result_.lines[i].baseline} + layer.offset * result_.fontSize;
      for (std::uint32_t p = line.firstCluster; p < line.endCluster; ++p) pen.x += placeCluster(shaped_, p, pen, layer);
      // After the loop the pen stands behind the last cluster that is kept, which is where the
      // ellipsis begins.
      if (line.shortened) placeCluster(ellipsisFor(line, shaped_, fonts_), 0, pen, layer);
    }
  }

  // Returns the advance, also for blanks and line breaks, which draw nothing. Reading the next
  // cluster's first glyph relies on the sentinel.
  float placeCluster(const ShapedText& text, std::uint32_t number, Vector2 pen, const Layer& layer) {
    const Cluster& cluster = text.clusters[number];
    std::uint32_t end = text.clusters[number + 1].firstGlyph;
    if (cluster.kind == Cluster::Kind::letters)
      for (std::uint32_t i = cluster.firstGlyph; i < end; ++i)
        placeGlyph(text.glyphs[i], text.text.looks[text.glyphs[i].look], pen, layer);
    return cluster.width * result_.fontSize;
  }

  void placeGlyph(const PlacedGlyph& glyph, const Look& look, Vector2 pen, const Layer& layer) {
    float size = result_.fontSize * look.size;
    int wanted = rounded(4 * size * pixelsPerUnit_);  // in quarter pixels
    // Glyphs beyond the largest bitmap size use a bitmap of that size and are enlarged when drawn.
    bool scaled = wanted > largestGlyphSize;
    GlyphShape shape{std::clamp(wanted, 4, largestGlyphSize)};
    shape.field = scaled && layer.blur == 0;
    shape.slanted = look.slanted;
    shape.condensing = lines_.condensing;
    // effect() reads shape.size, and snapped() later reads shape.blur, so the shape has to be
    // filled in this order.
    shape.outline = effect(layer.outline, shape, look);
    shape.blur = effect(layer.blur, shape, look);

    // From here on in bitmap pixels, which are screen pixels unless the glyph is scaled.
    float unit = scaled ? size * 4 / static_cast<float>(shape.size) : 1 / pixelsPerUnit_;
    Vector2 place = (pen + glyph.offset * result_.fontSize) / unit;
    // Must precede snapped(), which converts the position to int and could overflow. The negated
    // comparison drops NaN as well.
    if (!(length(place) < farthest)) return;
    // Also sets the subpixel shift in the shape, so it has to come before the slot is looked up.
    if (!scaled) place = snapped(place, shape);
    GlyphSlot slot = glyphSlot(*glyph.font, glyph.glyph, shape);
    if (slot.width == 0) return;
    float x = place.x + static_cast<float>(slot.x), y = place.y + static_cast<float>(slot.y);
    float width = static_cast<float>(slot.width), height = static_cast<float>(slot.height);
    result_.quads.push_back({{x * unit, y * unit, width * unit, height * unit},
                             {static_cast<float>(slot.left), static_cast<float>(slot.top), width, height},
                             slot.page,
                             shape.field,
                             layer.color ? *layer.color * Color{1, 1, 1, look.color.a} : look.color});
  }

  // Converts a fraction of the font size to the shape's units.
  static int effect(float share, const GlyphShape& shape, const Look& look) {
    // The shape's size already includes look.size; dividing it out gives small and large spans the
    // same outline. The minimum of 1 keeps a thin effect from vanishing.
    return share > 0 ? std::clamp(rounded(share * static_cast<float>(shape.size) / look.size), 1, widestGlyphEffect)
                     : 0;
  }

  // Snaps a glyph to whole pixels. Small glyphs keep the remainder as a subpixel shift, for even spacing.
  static Vector2 snapped(Vector2 place, GlyphShape& shape) {
    // Blurred glyphs snap to whole pixels, those above 24 pixels to halves and the rest to
    // quarters. At x = 10.3, quarters give 41, which is pixel 10 with a shift of 1; halves give
    // 42, a shift of 2.
    int steps = shape.blur > 0 ? 1 : shape.size > 24 * 4 ? 2 : 4;
    int quarters = rounded(std::floor(place.x * static_cast<float>(steps) + 0.5f)) * (4 / steps);
    shape.shift = quarters & 3;
    return {static_cast<float>(quarters >> 2), std::floor(place.y + 0.5f)};
  }

  std::string_view text_;
  const TextStyle& style_;
  const FontFamily& fonts_;
  Vector2 box_;
  float pixelsPerUnit_;
  ShapedText shaped_;
  Lines lines_;
  TextLayout result_;
};

}  // namespace

TextLayout layOut(std::string_view text, const TextStyle& style, Vector2 box, float pixelsPerUnit) {
  return Layouter(text, style, box, pixelsPerUnit).run();
}

Vector2 measure(std::string_view text, const TextStyle& style, float width) {
  // With unlimited height and no pixel scale, only size() is meaningful here; run() would place
  // lines at infinity.
  return Layouter(text, style, {width, INFINITY}, 0).size();
}

Rect TextLayout::caret(std::size_t byte) const {
  // Finds the last stop at or before the byte, so a byte inside a cluster maps to the stop before
  // it. This needs the stops in byte order, as placeLines adds them. There is at least one, since
  // the last line ends with a stop.
  auto behind = std::ranges::upper_bound(caretStops, byte, {}, &CaretStop::byte);
  const CaretStop& stop = behind == caretStops.begin() ? caretStops.front() : behind[-1];
  const Rect& line = lines[static_cast<std::size_t>(stop.line)].place;
  return {stop.x, line.y, 0, line.height};
}

// Chooses the line by its bottom edge, so a gap between two lines belongs to the lower one, and
// points above or below the text go to the first or last line.
std::size_t TextLayout::byteAt(Vector2 point) const {
  std::size_t line = 0;
  while (line + 1 < lines.size() && point.y < lines[line].place.y) ++line;
  const CaretStop* nearest = nullptr;
  for (const CaretStop& stop : caretStops)
    if (stop.line == static_cast<int>(line) &&
        (!nearest || std::abs(stop.x - point.x) < std::abs(nearest->x - point.x)))
      nearest = &stop;
  return nearest ? nearest->byte : 0;
}

}  // namespace platform
