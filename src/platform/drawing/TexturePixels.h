// The pixels of textures. A texture that was read from a file keeps the file, which is small, and its bitmap() has only
// the size: the pixels are in main memory from when they are needed until the GPU has them.
#pragma once

#include "platform/drawing/Texture.h"

namespace platform {

// Decodes the file if need be. Damaged pixel data is logged, and gives a transparent image.
const Bitmap& pixelsOf(const Texture& texture);
// Starts decoding on a worker thread. Returns true once pixelsOf() would not have to wait.
bool prefetchPixels(const Texture& texture);
// Frees the pixels, if they can be decoded again.
void releasePixels(const Texture& texture);

// Like decodeBitmap(), but reads only the width and height.
Bitmap decodeBitmapSize(std::span<const std::uint8_t> bytes, const std::string& name);

}  // namespace platform
