/*
 * Image bytes are decoded under bad conditions: a broken photo must throw an Error, while a
 * texture falls back to empty pixels. A texture can also give up its pixels and decode them again
 * on demand.
 */
#include "platform/drawing/Bitmap.h"

#include <gtest/gtest.h>

#include "Complaints.h"
#include "platform/basics/Error.h"
#include "platform/drawing/TexturePixels.h"

using namespace platform;

TEST(Bitmap, APhotoWithATableLargerThanItsRoomIsRefused) {
  std::vector<std::uint8_t> photo{0xff, 0xd8, 0xff, 0xc4, 0x03, 0x13, 0x00};
  photo.resize(1000, 0xff);
  EXPECT_THROW(decodeBitmap(photo, "photo"), Error);
}

TEST(Bitmap, ATextureDecodesItsFileAgainAfterReleaseAndSurvivesDamagedPixels) {
  const Bitmap source{2, 1, {1, 2, 3, 4, 5, 6, 7, 8}};
  const std::vector<std::uint8_t> png = writePng(source);
  const auto sound = Texture::read({png.begin(), png.end()}, "sound.png");
  prefetchPixels(*sound);
  EXPECT_EQ(pixelsOf(*sound).pixels, source.pixels);
  releasePixels(*sound);
  EXPECT_EQ(pixelsOf(*sound).pixels, source.pixels);

  expectComplaint("The image cut.png can't be read");
  const auto cut = Texture::read({png.begin(), png.end() - 20}, "cut.png");
  // The size is still known, so 2 x 1 pixels of 4 bytes come back as 8 zeros.
  EXPECT_EQ(pixelsOf(*cut).pixels, std::vector<std::uint8_t>(8));
}
