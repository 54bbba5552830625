#include "platform/text/Text.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "platform/text/GlyphPages.h"
#include "platform/text/GlyphPicturesInternal.h"
#include "platform/text/ShapedTextInternal.h"

namespace platform {
namespace {

using namespace typesetting;

constexpr char32_t ellipsis = 0x2026;
constexpr float sizeStep = 0.5f;  // between the sizes that a fitting text tries
constexpr int mostSizes = 10000;
constexpr float roundingRoom = 1.0001f;  // a box made to measure holds its text

constexpr float farthest = 1000000;  // pixels from the box: what lies beyond is on no screen

// Lengths in sizes of the text.
struct Line {
  std::uint32_t firstPiece, endPiece;
  float width = 0;  // without blanks at its end
  float above = 0, below = 0;
  bool breaksWord = false;  // it ends inside a word that is wider than the box
  bool shortened = false;
};

float height(const Line& line) { return line.above + line.below; }

float height(std::span<const Line> lines, float spacing) {
  float sum = 0;
  for (const Line& line : lines) sum += height(line) * (&line == &lines.front() ? 1 : spacing);
  return sum;
}

float width(std::span<const Line> lines) {
  float widest = 0;
  for (const Line& line : lines) widest = std::max(widest, line.width);
  return widest;
}

class LineBreaker {
 public:
  LineBreaker(const ShapedText& shaped, const FontFamily& fonts, float width)
      : pieces_(shaped.pieces), fonts_(fonts), width_(width * roundingRoom) {}

  std::vector<Line> run() {
    std::uint32_t last = static_cast<std::uint32_t>(pieces_.size()) - 1, begin = 0, chance = 0;
    float width = 0;
    for (std::uint32_t i = 0; i < last; ++i) {
      const Piece& piece = pieces_[i];
      if (piece.kind == Piece::Kind::lineBreak) {
        add(begin, i);
        begin = i + 1;
        width = 0;
        continue;
      }
      if (piece.kind == Piece::Kind::letters && width + piece.width > width_ && i > begin) {
        bool breaksWord = chance <= begin;
        i = breaksWord ? i : chance;
        add(begin, i);
        lines_.back().breaksWord = breaksWord;
        begin = i;
        width = 0;
      }
      width += pieces_[i].width;
      if (pieces_[i].mayBreakAfter) chance = i + 1;
    }
    add(begin, last);
    return std::move(lines_);
  }

 private:
  void add(std::uint32_t begin, std::uint32_t end) {
    Line line{begin, end, 0, fonts_.above, fonts_.below};
    float width = 0;
    for (std::uint32_t i = begin; i < end; ++i) {
      width += pieces_[i].width;
      if (pieces_[i].kind == Piece::Kind::letters) line.width = width;
      line.above = std::max(line.above, pieces_[i].above);
      line.below = std::max(line.below, pieces_[i].below);
    }
    lines_.push_back(line);
  }

  const std::vector<Piece>& pieces_;
  const FontFamily& fonts_;
  float width_;
  std::vector<Line> lines_;
};

class Layouter {
 public:
  Layouter(std::string_view text, const TextStyle& style, Vector2 box, float pixelsPerUnit)
      : text_(text),
        style_(style),
        fonts_(fontFamily(style.font)),
        box_(box),
        pixelsPerUnit_(pixelsPerUnit),
        shaped_(shape(readRichText(text, style), fonts_)) {}

  TextLayout run() {
    result_.pagesVersion = glyphPagesVersion();
    breakLines();
    placeLines();
    if (pixelsPerUnit_ > 0) placeGlyphs();
    return std::move(result_);
  }

  Vector2 measure() {
    breakLines();
    return result_.size;
  }

 private:
  void breakLines() {
    result_.fontSize = style_.smallestSize > 0 ? largestFittingSize() : style_.size;
    lines_ = linesAt(result_.fontSize);
    if (style_.overflow == Overflow::ellipsis) shorten();
    result_.size = Vector2{width(lines_), height(lines_, style_.lineSpacing)} * result_.fontSize;
  }

  std::vector<Line> linesAt(float size) const {
    return LineBreaker(shaped_, fonts_, style_.wrap ? box_.x / size : INFINITY).run();
  }

  bool fits(float size) const {
    std::vector<Line> lines = linesAt(size);
    return std::ranges::none_of(lines, &Line::breaksWord) && width(lines) * size <= box_.x * roundingRoom &&
           height(lines, style_.lineSpacing) * size <= box_.y * roundingRoom;
  }

  float largestFittingSize() const {
    int low = 0, high = std::clamp(truncated((style_.size - style_.smallestSize) / sizeStep), 0, mostSizes);
    while (low < high) {
      int middle = (low + high + 1) / 2;
      if (fits(style_.smallestSize + static_cast<float>(middle) * sizeStep))
        low = middle;
      else
        high = middle - 1;
    }
    return style_.smallestSize + static_cast<float>(low) * sizeStep;
  }

  // Leaves out the lines that the box has no room for, and ends what is cut with an ellipsis.
  void shorten() {
    std::size_t fitting = lines_.size();
    while (fitting > 1 &&
           height(std::span(lines_).first(fitting), style_.lineSpacing) * result_.fontSize > box_.y * roundingRoom)
      --fitting;
    if (fitting < lines_.size()) {
      lines_.resize(fitting);
      shortenLine(lines_.back());
    }
    for (Line& line : lines_)
      if (!line.shortened && line.width * result_.fontSize > box_.x * roundingRoom) shortenLine(line);
  }

  void shortenLine(Line& line) {
    ShapedText dots = ellipsisFor(line);
    float room = box_.x / result_.fontSize * roundingRoom - dots.pieces.front().width;
    line.shortened = result_.shortened = true;
    line.width = 0;
    float width = 0;
    std::uint32_t end = line.firstPiece;
    for (std::uint32_t i = line.firstPiece; i < line.endPiece; ++i) {
      width += shaped_.pieces[i].width;
      if (width > room) break;
      if (shaped_.pieces[i].kind != Piece::Kind::letters) continue;
      line.width = width;
      end = i + 1;
    }
    line.endPiece = end;
    line.width += dots.pieces.front().width;
  }

  // The three dots look like the line's first letter.
  ShapedText ellipsisFor(const Line& line) const {
    RichText dots{{{ellipsis, 0, 0}}, {Look{}}};
    std::uint32_t letter = shaped_.pieces[line.firstPiece].firstLetter;
    if (letter < shaped_.text.letters.size()) dots.looks[0] = shaped_.text.looks[shaped_.text.letters[letter].look];
    return shape(std::move(dots), fonts_);
  }

  std::size_t byteOf(std::uint32_t letter) const {
    return letter < shaped_.text.letters.size() ? shaped_.text.letters[letter].byte : text_.size();
  }

  void placeLines() {
    float free = box_.y - result_.size.y;
    float top = box_.y - free * (style_.along == Along::top ? 0 : style_.along == Along::middle ? 0.5f : 1);
    for (const Line& line : lines_) {
      float size = result_.fontSize, spacing = &line == &lines_.front() ? 1 : style_.lineSpacing;
      float bottom = top - height(line) * spacing * size, width = line.width * size;
      float left = (box_.x - width) * (style_.across == Across::left ? 0 : style_.across == Across::centre ? 0.5f : 1);
      result_.lines.push_back({{left, bottom, width, height(line) * size},
                               bottom + line.below * size,
                               byteOf(shaped_.pieces[line.firstPiece].firstLetter),
                               byteOf(shaped_.pieces[line.endPiece].firstLetter)});
      placeCaretStops(line, left);
      top = bottom;
    }
  }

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
    bool wrapped = &line != &lines_.back() && shaped_.pieces[line.endPiece].kind != Piece::Kind::lineBreak;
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
    for (std::size_t i = 0; i < lines_.size(); ++i) {
      const Line& line = lines_[i];
      Vector2 pen = Vector2{result_.lines[i].place.x, result_.lines[i].baseline} + layer.offset * result_.fontSize;
      for (std::uint32_t p = line.firstPiece; p < line.endPiece; ++p) pen.x += placePiece(shaped_, p, pen, layer);
      if (line.shortened) placePiece(ellipsisFor(line), 0, pen, layer);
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
  std::vector<Line> lines_;
  TextLayout result_;
};

}  // namespace

TextLayout layOut(std::string_view text, const TextStyle& style, Vector2 box, float pixelsPerUnit) {
  return Layouter(text, style, box, pixelsPerUnit).run();
}

Vector2 measure(std::string_view text, const TextStyle& style, float width) {
  return Layouter(text, style, {width, INFINITY}, 0).measure();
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
