// The interface's texture atlas: small textures share large pages so that they can be batched. Each is stored at about
// the size at which it is shown, to avoid aliasing.
#pragma once

#include <cstdint>
#include <vector>

#include "platform/drawing/Texture.h"

namespace platform {

struct AtlasPage {
  static constexpr int width = 2048, height = 1024;

  struct Patch {
    int left, top;
    Bitmap bitmap;  // with premultiplied alpha
  };
  // Only the GPU has the whole page. The renderer uploads these, and clears the list.
  std::vector<Patch> newPatches;
};

// What a widget samples: an atlas page, or its own texture if that is large.
struct TextureSource {
  int atlasPage = -1;
  const Texture* whole = nullptr;

  bool any() const { return atlasPage < 0 && !whole; }  // untextured, so compatible with any batch
  friend bool operator==(const TextureSource&, const TextureSource&) = default;
};

struct AtlasRegion {
  TextureSource source;
  Rect uv;  // from the upper left corner, 0 to 1
};

// Returns the texture's region, adding it if needed. `scale` is screen pixels per texel; infinite for world canvases.
AtlasRegion atlasRegionOf(const Asset<Texture>& texture, float scale);
// Returns true if atlasRegionOf() need not decode the texture. Otherwise a worker thread does it meanwhile.
bool prefetchForAtlas(const Asset<Texture>& texture, float scale);
// Frees the pixels of textures that have not been asked for in the last half second. Call once a frame.
void releaseDecodedTextures();

std::vector<AtlasPage>& atlasPages();
// Empties the atlas; what is shown afterwards enters it again.
void flushAtlas();
// Incremented when the atlas is flushed, which invalidates all regions.
std::uint32_t atlasVersion();

}  // namespace platform
