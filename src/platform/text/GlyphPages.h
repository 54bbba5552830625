// The glyph atlas. The renderer keeps one texture per page, and uploads the dirty part before it draws.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace platform {

// A small glyph is rasterised for its size on the screen, and stores coverage.
//
// A large glyph, or one in the world, is a signed distance field: 0.5 is the edge, more is inside, and the values reach
// 0 and 1 at `glyphFieldReach` texels from it. With `value` sampled from the page, and `step` the texels per screen
// pixel:
//     covered = clamp((value - 0.5) * max(2.0 * glyphFieldReach / step, 1.0) + 0.5, 0.0, 1.0)
inline constexpr float glyphFieldReach = 4;

struct GlyphPage {
  static constexpr int width = 2048, height = 2048;

  // From 0 to 255, row by row from the top.
  std::vector<std::uint8_t> pixels = std::vector<std::uint8_t>(std::size_t{width} * height);

  // The dirty rectangle, empty when left == right. The renderer resets it after uploading.
  struct Part {
    int left = 0, top = 0, right = 0, bottom = 0;
  };
  Part changed{0, 0, width, height};
};

std::vector<GlyphPage>& glyphPages();

// Incremented when the pages are flushed; layouts with another `pagesVersion` must be rebuilt.
std::uint32_t glyphPagesVersion();

}  // namespace platform
