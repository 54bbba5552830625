#include "platform/text/Text.h"

#include <algorithm>
#include <cmath>

#include "platform/text/GlyphPages.h"
#include "platform/text/GlyphPicturesInternal.h"
#include "platform/text/LinesInternal.h"

namespace platform {
namespace {

using namespace typesetting;

constexpr float farthest = 1000000;  // pixels from the box: what lies beyond is on no screen

class Layouter {
 public:
  Layouter(std::string_view text, const TextStyle& style, Vector2 box, float pixelsPerUnit)
      : text_(text),
        style_(style),
        fonts_(fontFamily(style.font)),
        box_(box),
        pixelsPerUnit_(pixelsPerUnit),
        shaped_(shape(readRichText(text, style), fonts_)),
        lines_(breakIntoLines(shaped_, style, fonts_, box)) {}

  Vector2 size() const { return Vector2{width(lines_.lines), height(lines_.lines, style_.lineSpacing)} * lines_.size; }

  TextLayout run() {
    result_.pagesVersion = glyphPagesVersion();
    result_.size = size();
    result_.fontSize = lines_.size;
    result_.shortened = std::ranges::any_of(lines_.lines, &Line::shortened);
    placeLines();
    if (pixelsPerUnit_ > 0) placeGlyphs();
    return std::move(result_);
  }

 private:
  std::size_t byteOf(std::uint32_t letter) const {
    return letter < shaped_.text.letters.size() ? shaped_.text.letters[letter].byte : text_.size();
  }

  void placeLines() {
    float free = box_.y - result_.size.y;
    float top = box_.y - free * (style_.along == Along::top ? 0 : style_.along == Along::middle ? 0.5f : 1);
    for (const Line& line : lines_.lines) {
      float spacing = &line == &lines_.lines.front() ? 1 : style_.lineSpacing;
      float high = height(line, isLast(line)) * lines_.size, wide = line.width * lines_.size;
      float left = (box_.x - wide) * (style_.across == Across::left ? 0 : style_.across == Across::centre ? 0.5f : 1);
      float bottom = top - high * spacing;
      result_.lines.push_back({{left, bottom, wide, high},
                               bottom + high - line.above * lines_.size,
                               byteOf(shaped_.pieces[line.firstPiece].firstLetter),
                               byteOf(shaped_.pieces[line.endPiece].firstLetter)});
      placeCaretStops(line, left);
      top = bottom;
    }
  }

  bool isLast(const Line& line) const { return &line == &lines_.lines.back(); }

  void placeCaretStops(const Line& line, float x) {
    int number = static_cast<int>(result_.lines.size()) - 1;
    for (std::uint32_t i = line.firstPiece; i < line.endPiece; ++i) {
      // Letters that share one glyph, as in "ffi", share its width.
      std::uint32_t first = shaped_.pieces[i].firstLetter, end = shaped_.pieces[i + 1].firstLetter;
      auto stops = std::count(shaped_.joined.begin() + first, shaped_.joined.begin() + end, false);
      float step = shaped_.pieces[i].width * result_.fontSize / static_cast<float>(std::max(1L, stops));
      for (std::uint32_t letter = first; letter < end; ++letter) {
        if (shaped_.joined[letter] && letter > first) continue;
        result_.caretStops.push_back({byteOf(letter), number, x});
        x += step;
      }
    }
    bool wrapped = !isLast(line) && shaped_.pieces[line.endPiece].kind != Piece::Kind::lineBreak;
    if (!wrapped) result_.caretStops.push_back({byteOf(shaped_.pieces[line.endPiece].firstLetter), number, x});
  }

  void placeGlyphs() {
    // Blurred thin lines would hardly be seen, so the shadow starts wider than the letter.
    float shadowOutline = style_.outline + style_.shadow / 4;
    if (style_.shadow > 0) placeLayer({style_.shadowOffset, shadowOutline, style_.shadow, &style_.shadowColor});
    if (style_.outline > 0) placeLayer({{}, style_.outline, 0, &style_.outlineColor});
    placeLayer({});
  }

  // All shadows lie below all outlines, and these below all letters.
  struct Layer {
    Vector2 offset;
    float outline = 0, blur = 0;
    const Color* color = nullptr;  // none: each letter's own
  };

  void placeLayer(const Layer& layer) {
    for (std::size_t i = 0; i < lines_.lines.size(); ++i) {
      const Line& line = lines_.lines[i];
      Vector2 pen = Vector2{result_.lines[i].place.x, result_.lines[i].baseline} + layer.offset * result_.fontSize;
      for (std::uint32_t p = line.firstPiece; p < line.endPiece; ++p) pen.x += placePiece(shaped_, p, pen, layer);
      if (line.shortened) placePiece(ellipsisFor(line, shaped_, fonts_), 0, pen, layer);
    }
  }

  float placePiece(const ShapedText& text, std::uint32_t number, Vector2 pen, const Layer& layer) {
    const Piece& piece = text.pieces[number];
    std::uint32_t end = text.pieces[number + 1].firstGlyph;
    if (piece.kind == Piece::Kind::letters)
      for (std::uint32_t i = piece.firstGlyph; i < end; ++i)
        placeGlyph(text.glyphs[i], text.text.looks[text.glyphs[i].look], pen, layer);
    return piece.width * result_.fontSize;
  }

  void placeGlyph(const PlacedGlyph& glyph, const Look& look, Vector2 pen, const Layer& layer) {
    float size = result_.fontSize * look.size;
    int wanted = rounded(4 * size * pixelsPerUnit_);  // in quarters of a pixel, as all of a shape's lengths
    bool scaled = wanted > largestGlyphSize;
    GlyphShape shape{std::clamp(wanted, 4, largestGlyphSize)};
    shape.field = scaled && layer.blur == 0;
    shape.slanted = look.slanted;
    shape.outline = effect(layer.outline, shape, look);
    shape.blur = effect(layer.blur, shape, look);

    // From here on in pixels of the picture, which are those of the screen unless the picture is scaled.
    float unit = scaled ? size * 4 / static_cast<float>(shape.size) : 1 / pixelsPerUnit_;
    Vector2 place = (pen + glyph.offset * result_.fontSize) / unit;
    if (!(length(place) < farthest)) return;
    if (!scaled) place = snapped(place, shape);
    GlyphPicture picture = glyphPicture(*glyph.font, glyph.glyph, shape);
    if (picture.width == 0) return;
    float x = place.x + static_cast<float>(picture.x), y = place.y + static_cast<float>(picture.y);
    float width = static_cast<float>(picture.width), height = static_cast<float>(picture.height);
    result_.quads.push_back({{x * unit, y * unit, width * unit, height * unit},
                             {static_cast<float>(picture.left), static_cast<float>(picture.top), width, height},
                             picture.page,
                             shape.field,
                             layer.color ? *layer.color * Color{1, 1, 1, look.color.a} : look.color});
  }

  // A share of the text's size as a length of the shape.
  static int effect(float share, const GlyphShape& shape, const Look& look) {
    return share > 0 ? std::clamp(rounded(share * static_cast<float>(shape.size) / look.size), 1, widestGlyphEffect)
                     : 0;
  }

  // Puts the picture on whole pixels; in small letters the rest goes into the picture, or their gaps would look uneven.
  static Vector2 snapped(Vector2 place, GlyphShape& shape) {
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
  return Layouter(text, style, {width, INFINITY}, 0).size();
}

Rect TextLayout::caret(std::size_t byte) const {
  auto behind = std::ranges::upper_bound(caretStops, byte, {}, &CaretStop::byte);
  const CaretStop& stop = behind == caretStops.begin() ? caretStops.front() : behind[-1];
  const Rect& line = lines[static_cast<std::size_t>(stop.line)].place;
  return {stop.x, line.y, 0, line.height};
}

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
