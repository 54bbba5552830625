/*
 * Breaks shaped text into lines and finds the size and condensing with which it fits a box. Fitter
 * tries sizes by letting LineBreaker lay out the whole text for each, then condenses the letters
 * if the size would get too small, and finally cuts off what still doesn't fit. Clusters are
 * measured in ems and uncondensed, so the box is divided by size and condensing instead of shaping
 * the text again. ellipsisFor() shapes the dots of a shortened line.
 */
#include <algorithm>

#include "platform/text/GlyphBitmapsInternal.h"
#include "platform/text/LinesInternal.h"

namespace platform::typesetting {
namespace {

constexpr char32_t ellipsis = 0x2026;
constexpr float sizeStep = 0.5f;  // the step when shrinking a text to fit
// Bounds the search in largestFittingSize() when the range of sizes is huge.
constexpr int mostSizes = 10000;
// The smallest size that is easy to read on a long phone. Texts are condensed before they get smaller.
constexpr float readableSize = 34;
constexpr float roundingRoom = 1.0001f;  // so that a box sized by measure() fits its text

class LineBreaker {
 public:
  LineBreaker(const ShapedText& text, const FontFamily& fonts, float width)
      : pieces_(text.clusters), fonts_(fonts), width_(width * roundingRoom) {}

  std::vector<Line> run() {
    // The last cluster marks the end and belongs to no line, so there must be at least one.
    // `chance` is the start of the cluster after the latest place to break.
    std::uint32_t last = static_cast<std::uint32_t>(pieces_.size()) - 1, begin = 0, chance = 0;
    float width = 0;
    for (std::uint32_t i = 0; i < last; ++i) {
      const Cluster& cluster = pieces_[i];
      if (cluster.kind == Cluster::Kind::lineBreak) {
        add(begin, i);
        begin = i + 1;
        width = 0;
        continue;
      }
      // Spaces may stick out over the edge; letters may not. A line takes at least one cluster,
      // however wide, so the loop moves on.
      if (cluster.kind == Cluster::Kind::letters && width + cluster.width > width_ && i > begin) {
        // A chance at or before the line's start is used up, so the word itself is broken.
        // Otherwise `i` goes back to the chance: in "ab cd" with room for four clusters, "d" is
        // too much, and the next line starts at "c".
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
    // Added even when empty, so there is at least one line, and a final line break opens another.
    add(begin, last);
    return std::move(lines_);
  }

 private:
  void add(std::uint32_t begin, std::uint32_t end) {
    // Starting from the family's measures gives an empty line its usual height.
    Line line{begin, end, 0, fonts_.above, fonts_.below, fonts_.below, {}};
    float width = 0;
    for (std::uint32_t i = begin; i < end; ++i) {
      width += pieces_[i].width;
      // Spaces at the end don't count towards the width.
      if (pieces_[i].kind == Cluster::Kind::letters) line.width = width;
      line.above = std::max(line.above, pieces_[i].above);
      line.below = std::max(line.below, pieces_[i].below);
      line.depth = std::max(line.depth, pieces_[i].depth);
      line.letters.up = std::max(line.letters.up, pieces_[i].letters.up);
      line.letters.down = std::max(line.letters.down, pieces_[i].letters.down);
    }
    lines_.push_back(line);
  }

  const std::vector<Cluster>& pieces_;
  const FontFamily& fonts_;
  float width_;
  std::vector<Line> lines_;
};

class Fitter {
 public:
  Fitter(const ShapedText& text, const TextStyle& style, const FontFamily& fonts, Vector2 box)
      : text_(text), style_(style), fonts_(fonts), box_(box) {}

  Lines run() {
    size_ = style_.minSize > 0 ? largestFittingSize() : style_.size;
    // Condensing starts below this size. A text of size 60 with minSize 20 that fits at 28 is
    // condensed to reach 34.
    const float wanted = std::max(style_.minSize, std::min(style_.size, readableSize));
    if (style_.minSize > 0 && size_ <= wanted && !fits(wanted)) condense(wanted);
    lines_ = linesAt(size_);
    if (style_.overflow == Overflow::ellipsis) shorten();
    // Comes last, because the fitting above multiplies by across() itself.
    for (Line& line : lines_) line.width *= across();
    return {std::move(lines_), size_, condensing_};
  }

 private:
  float across() const { return 1 - static_cast<float>(condensing_) * condensingStep; }

  std::vector<Line> linesAt(float size) const {
    // The box in ems: 200 at size 20 is 10, or about 10.6 with three steps of condensing. Without
    // wrapping, just line breaks end a line.
    return LineBreaker(text_, fonts_, style_.wrap ? box_.x / (size * across()) : INFINITY).run();
  }

  bool fitsAcross(std::span<const Line> lines, float size) const {
    return width(lines) * size * across() <= box_.x * roundingRoom;
  }
  // The text needs room for its letters only, not for the space above its first line and below its last.
  bool fitsAlong(std::span<const Line> lines, float size) const {
    constexpr float space = 0.155f;
    return (height(lines, style_.lineSpacing) - space) * size <= box_.y * roundingRoom;
  }

  bool fits(float size) const {
    const std::vector<Line> lines = linesAt(size);
    // A broken word counts as not fitting, so that the text gets smaller before words are split.
    return std::ranges::none_of(lines, &Line::breaksWord) && fitsAcross(lines, size) && fitsAlong(lines, size);
  }

  // Binary search over the steps, taking it that a text which fits also fits when smaller. The
  // smallest size is returned untested, even if it is too large.
  float largestFittingSize() const {
    int low = 0, high = std::clamp(truncated((style_.size - style_.minSize) / sizeStep), 0, mostSizes);
    while (low < high) {
      // Rounded up, or `low = middle` would loop forever once `high` is `low + 1`.
      int middle = (low + high + 1) / 2;
      if (fits(style_.minSize + static_cast<float>(middle) * sizeStep))
        low = middle;
      else
        high = middle - 1;
    }
    return style_.minSize + static_cast<float>(low) * sizeStep;
  }

  // Condenses the letters as far as this size needs, and shrinks them only if that isn't enough.
  void condense(float wanted) {
    while (condensing_ < mostCondensed && !fits(wanted)) ++condensing_;
    // If even the narrowest letters don't fit, the search runs again with them.
    size_ = fits(wanted) ? wanted : largestFittingSize();
  }

  // Drops the lines that don't fit, and ends truncated lines with an ellipsis.
  void shorten() {
    std::size_t fitting = lines_.size();
    while (fitting > 1 && !fitsAlong(std::span(lines_).first(fitting), size_)) --fitting;
    // The last line kept gets dots even if it has room, to show that more follows.
    if (fitting < lines_.size()) {
      lines_.resize(fitting);
      shorten(lines_.back());
    }
    // Lines can still be too wide without wrapping. Those already shortened have their dots.
    for (Line& line : lines_)
      if (!line.shortened && !fitsAcross({&line, 1}, size_)) shorten(line);
  }

  void shorten(Line& line) {
    float dots = ellipsisFor(line, text_, fonts_).clusters.front().width;
    // Becomes negative in a very narrow box; the line is then left with the dots alone.
    float room = box_.x / (size_ * across()) * roundingRoom - dots, width = 0;
    std::uint32_t end = line.firstCluster;
    line.shortened = true;
    line.width = 0;
    for (std::uint32_t i = line.firstCluster; i < line.endCluster; ++i) {
      width += text_.clusters[i].width;
      if (width > room) break;
      // The line ends behind a letter, so no space comes before the dots.
      if (text_.clusters[i].kind != Cluster::Kind::letters) continue;
      line.width = width;
      end = i + 1;
    }
    line.endCluster = end;
    line.width += dots;
  }

  const ShapedText& text_;
  const TextStyle& style_;
  const FontFamily& fonts_;
  Vector2 box_;
  float size_ = 0;
  int condensing_ = 0;
  std::vector<Line> lines_;
};

}  // namespace

Lines breakIntoLines(const ShapedText& text, const TextStyle& style, const FontFamily& fonts, Vector2 box) {
  return Fitter(text, style, fonts, box).run();
}

float width(std::span<const Line> lines) {
  float widest = 0;
  for (const Line& line : lines) widest = std::max(widest, line.width);
  return widest;
}

float height(const Line& line, bool last) { return line.above + (last ? line.below : line.depth); }

// Spacing scales the lines after the first: with 1.5, two lines of height 1.2 take 1.2 + 1.8 = 3.
float height(std::span<const Line> lines, float spacing) {
  float sum = 0;
  for (const Line& line : lines) sum += height(line, &line == &lines.back()) * (&line == &lines.front() ? 1 : spacing);
  return sum;
}

ShapedText ellipsisFor(const Line& line, const ShapedText& text, const FontFamily& fonts) {
  RichText dots{{{ellipsis, 0, 0}}, {Look{}}};
  std::uint32_t letter = text.clusters[line.firstCluster].firstLetter;
  // The dots look like the line's first letter. An empty last line starts at the end mark, which
  // may have no letter; the default look remains.
  if (letter < text.text.letters.size()) dots.looks[0] = text.text.looks[text.text.letters[letter].look];
  return shape(std::move(dots), fonts);
}

}  // namespace platform::typesetting
