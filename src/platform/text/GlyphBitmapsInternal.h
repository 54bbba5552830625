// Rasterises glyphs and caches them on the glyph pages.
#pragma once

#include "platform/text/FontsInternal.h"

namespace platform::typesetting {

// Rasterisation parameters. Lengths are in quarter pixels.
struct GlyphShape {
  int size;
  int shift = 0;  // subpixel offset, 0 to 3
  bool slanted = false;
  int condensing = 0;  // steps of condensingStep
  int outline = 0;     // dilation
  int blur = 0;
  bool field = false;  // see GlyphQuad
};
// Letters lose up to an eighth of their width; beyond that it shows.
inline constexpr float condensingStep = 0.02f;
inline constexpr int mostCondensed = 6;
inline constexpr int largestGlyphSize = 64 * 4, widestGlyphEffect = 32 * 4;

struct GlyphBitmap {
  int width = 0, height = 0;  // 0 for a blank glyph
  int x = 0, y = 0;           // the lower left corner, relative to the pen
  std::vector<std::uint8_t> pixels;
};

// The bitmap has a one-pixel clear border, for filtering.
GlyphBitmap drawGlyph(const Font& font, std::uint32_t glyph, const GlyphShape& shape);

struct GlyphSlot {
  int page = 0, left = 0, top = 0;  // position in the atlas
  int width = 0, height = 0, x = 0, y = 0;
};

// Returns the glyph's slot on the pages, rasterising it if it isn't cached.
GlyphSlot glyphSlot(const Font& font, std::uint32_t glyph, const GlyphShape& shape);

}  // namespace platform::typesetting
