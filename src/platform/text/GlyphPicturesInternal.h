// Draws letters and keeps their pictures on the glyph pages.
#pragma once

#include "platform/text/FontsInternal.h"

namespace platform::typesetting {

// How a letter is drawn. Lengths are in quarters of a pixel.
struct GlyphShape {
  int size;
  int shift = 0;  // to the right of a whole pixel, below 4
  bool slanted = false;
  int outline = 0;  // how far the letter is widened to all sides
  int blur = 0;
  bool field = false;  // see GlyphQuad
};
inline constexpr int largestGlyphSize = 64 * 4, widestGlyphEffect = 32 * 4;

struct GlyphDrawing {
  int width = 0, height = 0;  // 0 when there is nothing to see
  int x = 0, y = 0;           // the lower left corner as seen from the pen
  std::vector<std::uint8_t> pixels;
};

// Has a clear pixel all around, so that it can be scaled and turned.
GlyphDrawing drawGlyph(const Font& font, std::uint32_t glyph, const GlyphShape& shape);

struct GlyphPicture {
  int page = 0, left = 0, top = 0;  // where it lies
  int width = 0, height = 0, x = 0, y = 0;
};

// The picture on the glyph pages; draws it when it isn't there yet.
GlyphPicture glyphPicture(const Font& font, std::uint32_t glyph, const GlyphShape& shape);

}  // namespace platform::typesetting
