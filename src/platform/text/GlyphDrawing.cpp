/*
 * Turns one glyph's outline into a bitmap of coverage or of distances to its edge. drawGlyph()
 * loads and transforms the outline in FreeType's glyph slot, makes room for it and its effects,
 * and fills in the coverage. For a distance field or a widened letter, Distances then replaces the
 * coverage, using it to tell real edges from those hidden in overlaps. Blurring comes last. The
 * outline stays in the face's slot throughout, so no other glyph of that face may be loaded in
 * between.
 */
#include <algorithm>
#include <cmath>

#include "platform/text/GlyphBitmapsInternal.h"
#include "platform/text/GlyphPages.h"

#include FT_OUTLINE_H

namespace platform::typesetting {
namespace {

constexpr int quarter = 16, pixel = 64;  // in FreeType's 26.6 units
// In 16.16 fixed point: x grows by 0x3000 / 0x10000 = 0.1875 of the height above the baseline.
constexpr FT_Matrix slant{0x10000, 0x3000, 0, 0x10000};
constexpr int curveSteps = 6;
constexpr int blurRounds = 3;  // three box blurs approximate a Gaussian

// Loads the glyph's outline at the requested size. Returns false for a blank glyph.
bool loadOutline(const Font& font, std::uint32_t glyph, const GlyphShape& shape) {
  // At 72 dpi a point is a pixel. A size of 80 quarters gives 80 * 16 = 1280, which is 20 pixels
  // in 26.6 units.
  FT_Set_Char_Size(font.face, shape.size * quarter, 0, 72, 72);
  if (FT_Load_Glyph(font.face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return false;
  if (font.face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return false;
  FT_Outline& outline = font.face->glyph->outline;
  if (font.thickening > 0) {
    FT_Pos more = rounded(font.thickening * static_cast<float>(shape.size * quarter));
    FT_Outline_Embolden(&outline, more);
    // Emboldening grows the outline to the right and upwards; going back by half of it spreads the
    // growth evenly around the letter.
    FT_Outline_Translate(&outline, -more / 2, -more / 2);
  }
  if (shape.slanted) FT_Outline_Transform(&outline, &slant);
  // A step takes 2% off the width, so six steps leave about 88%.
  const FT_Matrix condensed{0x10000 - rounded(0x10000 * condensingStep) * shape.condensing, 0, 0, 0x10000};
  if (shape.condensing > 0) FT_Outline_Transform(&outline, &condensed);
  // Comes after the other transformations, so that they don't scale the subpixel offset.
  FT_Outline_Translate(&outline, shape.shift * quarter, 0);
  // A space loads well but has no points.
  return outline.n_points > 0;
}

// Returns an empty bitmap that fits the outline, and translates the outline into it.
GlyphBitmap roomFor(FT_Outline& outline, int margin) {
  FT_BBox box;
  FT_Outline_Get_CBox(&outline, &box);
  // The shift rounds down for negative lengths too: -10 becomes -1, where a division would give 0
  // and cut off the letter's left edge.
  auto down = [](FT_Pos length) { return static_cast<int>(length >> 6); };
  GlyphBitmap drawing;
  drawing.x = down(box.xMin) - margin;
  drawing.y = down(box.yMin) - margin;
  // Adding 63 before the shift rounds up. With xMin -10, xMax 130 and a margin of 2, x is -1 - 2 =
  // -3 and the width 3 + 2 + 3 = 8.
  drawing.width = down(box.xMax + pixel - 1) + margin - drawing.x;
  drawing.height = down(box.yMax + pixel - 1) + margin - drawing.y;
  drawing.pixels.resize(static_cast<std::size_t>(drawing.width) * static_cast<std::size_t>(drawing.height));
  FT_Outline_Translate(&outline, -drawing.x * pixel, -drawing.y * pixel);
  return drawing;
}

void fill(GlyphBitmap& drawing, const Font& font, FT_Outline& outline) {
  FT_Bitmap bitmap{};
  bitmap.rows = static_cast<unsigned>(drawing.height);
  bitmap.width = static_cast<unsigned>(drawing.width);
  // A positive pitch makes FreeType write the top row first, while y in the outline points up.
  bitmap.pitch = drawing.width;
  bitmap.buffer = drawing.pixels.data();
  bitmap.num_grays = 256;
  bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
  FT_Outline_Get_Bitmap(font.face->glyph->library, &outline, &bitmap);
}

// The signed distance from each pixel's centre to the outline, up to a limit; positive inside.
class Distances {
 public:
  // Squares start at the limit, so pixels that no edge comes near keep it. `letter` is kept by
  // reference and must already hold the coverage, which isCovered() reads.
  Distances(const GlyphBitmap& letter, float reach)
      : letter_(letter),
        width_(letter.width),
        height_(letter.height),
        reach_(reach),
        squares_(letter.pixels.size(), reach * reach) {}

  // FreeType walks the contours and calls back into line(), which passes the visible parts to
  // edge(). The result is moved out, so an object can run once.
  std::vector<float> run(const Font& font, FT_Outline& outline) {
    FT_Outline_Funcs lines{moveTo, lineTo, quadraticTo, cubicTo, 0, 0};
    FT_Outline_Decompose(&outline, &lines, this);
    std::vector<bool> inside = insides(font, outline);
    // Roots are taken once per pixel, after the smallest square is known.
    for (std::size_t i = 0; i < squares_.size(); ++i) squares_[i] = std::sqrt(squares_[i]) * (inside[i] ? 1.0f : -1.0f);
    return std::move(squares_);
  }

 private:
  static Vector2 pointOf(const FT_Vector* v) {
    return Vector2{static_cast<float>(v->x), static_cast<float>(v->y)} / pixel;
  }

  // Starts a contour. FreeType itself draws the closing line back to this point.
  static int moveTo(const FT_Vector* to, void* self) {
    static_cast<Distances*>(self)->at_ = pointOf(to);
    return 0;
  }
  static int lineTo(const FT_Vector* to, void* self) {
    static_cast<Distances*>(self)->line(pointOf(to));
    return 0;
  }
  static int quadraticTo(const FT_Vector* control, const FT_Vector* to, void* self) {
    auto& distances = *static_cast<Distances*>(self);
    // The start is copied, because line() moves `at_` with each piece. At the last step t is 1, so
    // the curve ends exactly on its end point.
    Vector2 a = distances.at_, b = pointOf(control), c = pointOf(to);
    for (int i = 1; i <= curveSteps; ++i) {
      float t = static_cast<float>(i) / curveSteps, s = 1 - t;
      distances.line(a * (s * s) + b * (2 * s * t) + c * (t * t));
    }
    return 0;
  }
  static int cubicTo(const FT_Vector* control1, const FT_Vector* control2, const FT_Vector* to, void* self) {
    auto& distances = *static_cast<Distances*>(self);
    Vector2 a = distances.at_, b = pointOf(control1), c = pointOf(control2), d = pointOf(to);
    for (int i = 1; i <= curveSteps; ++i) {
      float t = static_cast<float>(i) / curveSteps, s = 1 - t;
      distances.line(a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t));
    }
    return 0;
  }

  // Contours may overlap; a segment inside another contour is not an edge.
  void line(Vector2 to) {
    Vector2 from = at_, along = to - from;
    at_ = to;
    // The segment is tested in steps of at most about a pixel. A step with full coverage a quarter
    // pixel to both sides lies inside the letter and is left out. With five steps and the third
    // hidden, edge() gets steps 0 to 2 and then 3 to 5.
    int steps = std::max(1, roundedUp(length(along)));
    Vector2 step = along / static_cast<float>(steps), aside = normalized(Vector2{-along.y, along.x}) * 0.25f;
    int edgeFrom = 0;
    for (int i = 0; i < steps; ++i) {
      Vector2 middle = from + step * (static_cast<float>(i) + 0.5f);
      if (!isCovered(middle + aside) || !isCovered(middle - aside)) continue;
      edge(from + step * static_cast<float>(edgeFrom), from + step * static_cast<float>(i));
      edgeFrom = i + 1;
    }
    if (edgeFrom < steps) edge(from + step * static_cast<float>(edgeFrom), to);
  }

  // Rows run from the top, hence the flipped y. The margin of at least one pixel keeps points a
  // quarter pixel beside the outline within the bitmap.
  bool isCovered(Vector2 point) const {
    return letter_.pixels[static_cast<std::size_t>((height_ - 1 - truncated(point.y)) * width_ + truncated(point.x))] ==
           255;
  }

  // Updates the distances of the pixels near one edge segment.
  void edge(Vector2 from, Vector2 to) {
    // Hidden steps in a row produce empty segments; they would divide by zero below.
    if (from == to) return;
    Vector2 along = to - from;
    float square = squaredLength(along);
    // Just the pixels within `reach_` of the segment's bounding box are visited, clipped to the
    // bitmap.
    auto first = [&](float a, float b) { return std::max(0, static_cast<int>(std::min(a, b) - reach_)); };
    auto last = [&](float a, float b, int end) { return std::min(end - 1, static_cast<int>(std::max(a, b) + reach_)); };
    for (int y = first(from.y, to.y); y <= last(from.y, to.y, height_); ++y) {
      float* row = &squares_[static_cast<std::size_t>((height_ - 1 - y) * width_)];
      for (int x = first(from.x, to.x); x <= last(from.x, to.x, width_); ++x) {
        Vector2 point = Vector2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} - from;
        // Clamping the projection finds the nearest point of the segment, ends included. For a
        // segment from (0, 0) to (4, 0) and the pixel centre (5.5, 0.5), that is (4, 0), with the
        // square 1.5² + 0.5² = 2.5.
        row[x] = std::min(row[x], squaredLength(point - along * clamp01(dot(point, along) / square)));
      }
    }
  }

  std::vector<bool> insides(const Font& font, FT_Outline& outline) const {
    FT_Bitmap bitmap{};
    bitmap.rows = static_cast<unsigned>(height_);
    bitmap.width = static_cast<unsigned>(width_);
    // One bit per pixel, rounded up to whole bytes: 13 pixels take 2.
    bitmap.pitch = (width_ + 7) / 8;
    std::vector<std::uint8_t> bits(static_cast<std::size_t>(bitmap.pitch * height_));
    bitmap.buffer = bits.data();
    bitmap.pixel_mode = FT_PIXEL_MODE_MONO;
    // Otherwise FreeType may set pixels in thin strokes whose centres lie outside, and their
    // distances would get the wrong sign.
    outline.flags |= FT_OUTLINE_IGNORE_DROPOUTS;
    FT_Outline_Get_Bitmap(font.face->glyph->library, &outline, &bitmap);

    std::vector<bool> inside(squares_.size());
    // The leftmost pixel is the highest bit of its byte.
    for (int y = 0; y < height_; ++y)
      for (int x = 0; x < width_; ++x)
        inside[static_cast<std::size_t>(y * width_ + x)] =
            bits[static_cast<std::size_t>(y * bitmap.pitch + x / 8)] >> (7 - x % 8) & 1;
    return inside;
  }

  const GlyphBitmap& letter_;
  int width_, height_;
  float reach_;
  std::vector<float> squares_;
  Vector2 at_;
};

// Box blur of one row or column, with radius `reach`.
void blurLine(std::uint8_t* first, int count, int stride, int reach, std::vector<std::uint8_t>& line) {
  // The line is copied first, since the results overwrite the pixels that later sums still need.
  line.resize(static_cast<std::size_t>(count));
  for (int i = 0; i < count; ++i) line[static_cast<std::size_t>(i)] = first[i * stride];
  auto at = [&](int i) { return i >= 0 && i < count ? line[static_cast<std::size_t>(i)] : 0; };
  int window = 2 * reach + 1, sum = 0;
  // The sum slides along: a pixel enters on the right and one leaves on the left, so the cost
  // doesn't depend on the radius. With radius 1, a lone 255 becomes 85, 85, 85.
  for (int i = -reach; i < reach; ++i) sum += at(i);
  for (int i = 0; i < count; ++i) {
    sum += at(i + reach);
    first[i * stride] = static_cast<std::uint8_t>((sum + window / 2) / window);
    sum -= at(i - reach);
  }
}

// A box blur can be split into rows and columns. The rounds add up to a spread of blurRounds *
// reach pixels, for which drawGlyph() leaves room.
void blur(GlyphBitmap& drawing, int reach) {
  std::vector<std::uint8_t> line;
  for (int round = 0; round < blurRounds; ++round) {
    for (int row = 0; row < drawing.height; ++row)
      blurLine(&drawing.pixels[static_cast<std::size_t>(row * drawing.width)], drawing.width, 1, reach, line);
    for (int column = 0; column < drawing.width; ++column)
      blurLine(&drawing.pixels[static_cast<std::size_t>(column)], drawing.height, drawing.width, reach, line);
  }
}

}  // namespace

GlyphBitmap drawGlyph(const Font& font, std::uint32_t glyph, const GlyphShape& shape) {
  if (!loadOutline(font, glyph, shape)) return {};
  FT_Outline& outline = font.face->glyph->outline;
  float widening = static_cast<float>(shape.outline) / 4;
  // Quarter pixels are shared out among the rounds: a blur of 24 gives radius 2. Small blurs still
  // get radius 1 instead of vanishing.
  int blurReach = shape.blur > 0 ? std::max(1, shape.blur / (4 * blurRounds)) : 0;
  float reach = widening + (shape.field ? glyphFieldReach : 1);
  // An outline of 6 widens by 1.5 pixels, so `reach` is 2.5 without a field, rounded up to 3. A
  // blur of 24 adds 2 * 3, which makes a margin of 9.
  GlyphBitmap drawing = roomFor(outline, static_cast<int>(std::ceil(reach)) + blurReach * blurRounds);

  fill(drawing, font, outline);
  if (shape.field || widening > 0) {
    std::vector<float> distances = Distances(drawing, reach).run(font, outline);
    // Without a field, the edge fades over one pixel. In a field, the values run from 0 to 1
    // between 4 pixels outside and 4 inside, as 0.5 / 4 * 4 + 0.5 = 1.
    float steepness = shape.field ? 0.5f / glyphFieldReach : 1;
    for (std::size_t i = 0; i < distances.size(); ++i)
      drawing.pixels[i] =
          static_cast<std::uint8_t>(rounded(255 * clamp01((distances[i] + widening) * steepness + 0.5f)));
  }
  if (blurReach > 0) blur(drawing, blurReach);
  return drawing;
}

}  // namespace platform::typesetting
