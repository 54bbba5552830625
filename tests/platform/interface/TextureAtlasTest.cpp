#include "platform/interface/TextureAtlas.h"

#include <gtest/gtest.h>

#include "platform/drawing/TexturePixels.h"

using namespace platform;

// Decoding them anew at each size would hold up the frames in which a panel grows.
TEST(TextureAtlas, KeepsThePixelsOfATextureThatMayBeNeededAtTheNextSize) {
  constexpr int side = 64;
  const std::vector<std::uint8_t> png = writePng({side, side, std::vector<std::uint8_t>(4 * side * side, 90)});
  const Asset<Texture> texture = Texture::read({png.begin(), png.end()}, "icon.png");
  for (const float scale : {0.1f, 0.3f, 0.6f, 1.0f}) {
    atlasRegionOf(texture, scale);
    EXPECT_TRUE(prefetchPixels(*texture)) << "they would have to be decoded again after " << scale;
  }
}
