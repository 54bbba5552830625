// For tests that look at pictures: an open display, on a virtual screen where the machine has none.
#pragma once

#include <gtest/gtest.h>

#include "EmptyStage.h"
#include "platform/drawing/Display.h"

class ScreenTest : public testing::Test {
 protected:
  static constexpr int width = 320, height = 180;
  void SetUp() override;
  // Tests without a screen follow.
  static void TearDownTestSuite() { platform::Display::close(); }

  // The mean colour of a small square in the picture, each part from 0 to 255; x and y go from 0 to 1, from top left.
  struct Shade {
    int red, green, blue;
  };
  static Shade shadeAt(const platform::Bitmap& picture, float x, float y);

 private:
  EmptyStage stage_;
};
