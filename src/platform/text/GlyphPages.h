// The pictures of all letters in use, side by side on as few pages as possible. The drawer keeps one texture for each
// page and, before it draws, uploads what changed.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace platform {

// A small letter's picture is made for its size on the screen, and tells how much of each pixel the letter covers.
//
// A large letter, or one in the world, has a picture for all sizes, a "field": 0.5 marks the letter's edge, more is
// inside, less is outside, and `glyphFieldReach` pixels of the page lie between 0.5 and 0 or 1. The shader makes it
// sharp. With `value` read from the page, and `step` the way on the page, in its pixels, from one pixel of the screen
// to the next:
//     covered = clamp((value - 0.5) * max(2.0 * glyphFieldReach / step, 1.0) + 0.5, 0.0, 1.0)
inline constexpr float glyphFieldReach = 4;

struct GlyphPage {
  static constexpr int width = 2048, height = 2048;

  // From 0 to 255, row by row from the top.
  std::vector<std::uint8_t> pixels = std::vector<std::uint8_t>(std::size_t{width} * height);

  // The part to upload, empty when left == right. The drawer sets it to {} when that is done.
  struct Part {
    int left = 0, top = 0, right = 0, bottom = 0;
  };
  Part changed{0, 0, width, height};
};

std::vector<GlyphPage>& glyphPages();

// Rises when the pages were emptied to make room: then layouts with another `pagesVersion` have to be made anew.
std::uint32_t glyphPagesVersion();

}  // namespace platform
