#include "platform/drawing/Bitmap.h"

#include <gtest/gtest.h>

#include "platform/basics/Error.h"

using namespace platform;

TEST(Bitmap, APhotoWithATableLargerThanItsRoomIsRefused) {
  std::vector<std::uint8_t> photo{0xff, 0xd8, 0xff, 0xc4, 0x03, 0x13, 0x00};
  photo.resize(1000, 0xff);
  EXPECT_THROW(decodeBitmap(photo, "photo"), Error);
}
