// Textures on the GPU, and the size at which each is kept there. For modules that draw with OGRE.
#pragma once

#include "platform/drawing/Texture.h"
#include "platform/drawing/gpu/GpuResourceInternal.h"

namespace platform::drawing {

// Uploads on first use.
const Ogre::TexturePtr& gpu(const Texture& texture);

// Texture streaming. A livery takes 5.6 MB, and a busy route has twenty, so the large textures of surfaces are on the
// GPU at a half or a quarter of their width and height until they are seen from close by.
enum class TextureSize { quarter, half, full };
// Has it decoded in the background. Returns true once requestTexture() and gpu() would not have to wait.
bool prefetchTexture(const Texture& texture, TextureSize size);
// Call before drawing a surface with it. A texture that is too small grows within a few frames.
void requestTexture(const Texture& texture, TextureSize size);
// Call once a frame. Changes the size of one texture that has been decoded in the background; of all if `wait`, and
// then requests in this frame are met at once.
void streamTextures(bool wait);

}  // namespace platform::drawing
