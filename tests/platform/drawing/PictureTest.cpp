/*
 * Writes pictures as PNG and reads them back unchanged, and checks that damaged files end in an
 * Error that contains the name given to the reader.
 */
#include "platform/drawing/Picture.h"

#include <gtest/gtest.h>

#include "platform/basics/Error.h"

using namespace platform;

TEST(Picture, IsReadAsItWasWritten) {
  Picture flag{2, 1, {255, 153, 51, 255, 19, 136, 8, 128}};
  Picture read = readPicture(writePng(flag), "flag");
  EXPECT_EQ(read.width, 2);
  EXPECT_EQ(read.pixels, flag.pixels);
  // The alpha of the second pixel. Once both pixels are opaque, the picture written with false has
  // to come back the same.
  flag.pixels[7] = 255;
  EXPECT_EQ(readPicture(writePng(flag, false), "flag").pixels, flag.pixels);
}

TEST(Picture, DamagedFilesAreRefusedByName) {
  std::vector<std::uint8_t> cut = writePng({2, 2, std::vector<std::uint8_t>(16, 200)});
  // The closing chunk of a PNG has 12 bytes, so this cut reaches into the one before.
  cut.resize(cut.size() - 20);
  // A table that announces more codes than one can hold.
  std::vector<std::uint8_t> jpeg{0xff, 0xd8, 0xff, 0xc4, 0x03, 0x13, 0x00};
  jpeg.resize(1000, 0xff);
  for (const std::vector<std::uint8_t>& bytes : {std::vector<std::uint8_t>(), cut, jpeg}) {
    try {
      readPicture(bytes, "flag");
      ADD_FAILURE() << bytes.size();
    } catch (const Error& error) {
      EXPECT_NE(std::string(error.what()).find("flag"), std::string::npos);
    }
  }
}
