// Small pictures share large sheets, so that many of them are drawn at once. Each lies there in about the size in which
// it is shown: a large picture drawn small would flicker. Only for this folder.
#pragma once

#include <cstdint>
#include <vector>

#include "platform/drawing/Texture.h"

namespace platform {

struct PictureSheet {
  static constexpr int size = 2048;

  // Red, green and blue are multiplied with alpha.
  std::vector<std::uint8_t> pixels = std::vector<std::uint8_t>(std::size_t{4} * size * size);
  // Rows to upload; the drawer sets both to 0 when that is done.
  int changedFrom = 0, changedTo = size;
};

// What a widget's picture is read from: a sheet, or a texture of its own for large ones.
struct PictureSource {
  int sheet = -1;
  const Texture* whole = nullptr;

  bool any() const { return sheet < 0 && !whole; }  // no picture is needed: it goes with every other
  friend bool operator==(const PictureSource&, const PictureSource&) = default;
};

struct PicturePlace {
  PictureSource source;
  Rect uv;  // from the upper left corner, 0 to 1
};

// Where the picture lies, ready for being shown with so many of the screen's pixels for each of its own. At an infinite
// scale it can be seen from near and far.
PicturePlace placeOfPicture(const Asset<Texture>& picture, float scale);

std::vector<PictureSheet>& pictureSheets();
// Rises when the sheets were emptied to make room: places from before mean nothing any more.
std::uint32_t pictureSheetsVersion();

}  // namespace platform
