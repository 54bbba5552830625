/*
 * Checks that a bitmap survives being written as a PNG and decoded again, and that the display
 * takes the size it is given, with a window and without one.
 */
#include "platform/drawing/Display.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "platform/drawing/ScreenTest.h"

using platform::Bitmap;
using platform::Display;

TEST(Bitmap, SurvivesItsFileAndRefusesDamagedOnes) {
  const Bitmap drawn{2, 1, {255, 0, 10, 255, 0, 128, 255, 40}};
  std::vector<std::uint8_t> bytes = writePng(drawn);
  const Bitmap read = platform::decodeBitmap(bytes, "drawn");
  EXPECT_EQ(read.width, 2);
  EXPECT_EQ(read.pixels, drawn.pixels);

  bytes.resize(bytes.size() / 2);
  EXPECT_THROW(platform::decodeBitmap(bytes, "half"), std::runtime_error);
  EXPECT_THROW(platform::decodeBitmap({}, "nothing"), std::runtime_error);
}

TEST(Display, HeadlessItHasASizeAndShowsNothing) {
  // Another test may have left the window open, and this one is about the display without it.
  if (Display::isOpen()) Display::close();
  Display::resize(800, 400);
  EXPECT_EQ(Display::width(), 800);
  Display::draw(0.1f);
  EXPECT_TRUE(Display::capture().empty());
}

TEST_F(ScreenTest, APictureHasTheSizeThatTheWindowIsGiven) {
  Display::draw(0);
  EXPECT_EQ(Display::capture().width, width);
  Display::resize(500, 300);
  // The events are read between the change of size and the next picture, so that the window has
  // taken it up.
  Display::readEvents();
  const Bitmap picture = Display::capture();
  EXPECT_EQ(picture.width, 500);
  EXPECT_EQ(picture.height, 300);
}
