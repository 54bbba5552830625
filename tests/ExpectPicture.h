// Compares what was drawn with a picture that people have looked at and liked.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "TestFiles.h"
#include "platform/drawing/Bitmap.h"
#include "platform/services/Files.h"

// The largest mean difference within a small square, from 0 to 255.
inline int largestDifference(const platform::Bitmap& a, const platform::Bitmap& b) {
  constexpr int side = 10;
  int largest = 0;
  for (int top = 0; top + side <= a.height; top += side)
    for (int left = 0; left + side <= a.width; left += side) {
      int sum = 0;
      for (int y = top; y < top + side; ++y)
        for (int i = (y * a.width + left) * 4; i < (y * a.width + left + side) * 4; ++i)
          sum += std::abs(a.pixels[static_cast<std::size_t>(i)] - b.pixels[static_cast<std::size_t>(i)]);
      largest = std::max(largest, sum / (side * side * 3));
    }
  return largest;
}

// The file stands among the tests. What was drawn is saved in the folder for temporary files: if it is better than
// before, it takes the other's place.
inline void expectPicture(const platform::Bitmap& drawn, const std::string& file, int tolerance = 8) {
  const std::string expected = testFile(file);
  std::string name = file;
  std::replace(name.begin(), name.end(), '/', '-');
  const std::string saved = std::filesystem::temp_directory_path() / name;
  savePng(drawn, saved);
  const std::string bytes = platform::readFile(expected);
  const platform::Bitmap before =
      platform::decodeBitmap(std::span(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()), expected);
  ASSERT_EQ(std::pair(drawn.width, drawn.height), std::pair(before.width, before.height)) << expected;
  EXPECT_LE(largestDifference(drawn, before), tolerance) << "compare " << saved << " with " << expected;
}
