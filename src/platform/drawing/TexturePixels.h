// The pixels of textures. The bitmap() of a texture that was read from a file has only the size: the pixels are in main
// memory from when they are needed until the GPU has them.
#pragma once

#include "platform/drawing/Texture.h"

namespace platform {

// Decodes the file if need be. Damaged pixel data is logged, and gives a transparent image. A file's image is
// halved in width and height so many times.
const Bitmap& pixelsOf(const Texture& texture, int halvings = 0);
// Starts decoding and halving on a worker thread. Returns true once pixelsOf() would not have to wait.
bool prefetchPixels(const Texture& texture, int halvings = 0);
// The same for a texture that is about to be drawn. Does nothing if it is on the GPU, or if there is no display.
void prefetchForDrawing(const Texture& texture);
// Frees the pixels, if they can be decoded again.
void releasePixels(const Texture& texture);
// Of the textures whose path contains `folder`, takes the least recently drawn off the GPU until the rest fit into
// `keptBytes`. Materials and images upload them again when needed; the sky does not.
void trimGpuTextures(std::string_view folder, std::size_t keptBytes);

// Half the width and half the height, by a box filter.
Bitmap halved(const Bitmap& full);
// Like decodeBitmap(), but reads only the width and height.
Bitmap decodeBitmapSize(std::span<const std::uint8_t> bytes, const std::string& name);

}  // namespace platform
