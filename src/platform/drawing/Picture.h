// Pictures in memory, and their files.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace platform {

// Red, green, blue and alpha, a byte each; the top row comes first.
struct Picture {
  int width = 0, height = 0;
  std::vector<std::uint8_t> pixels;

  bool empty() const { return pixels.empty(); }
};

// From the bytes of a PNG or JPEG file. What is no picture, or a larger one than any device draws, raises an error
// that tells the given name.
Picture readPicture(std::span<const std::uint8_t> bytes, const std::string& name);

std::vector<std::uint8_t> writePng(const Picture& picture, bool withAlpha = true);
void savePng(const Picture& picture, const std::string& path);

}  // namespace platform
