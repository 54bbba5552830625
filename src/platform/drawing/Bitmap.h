// Images in memory, and PNG and JPEG files.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace platform {

// RGBA, 8 bits per channel, top row first.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<std::uint8_t> pixels;

  bool empty() const { return pixels.empty(); }
};

// Decodes PNG or JPEG. Throws an Error that mentions `name` if the data is invalid or a side exceeds 8192 pixels.
Bitmap decodeBitmap(std::span<const std::uint8_t> bytes, const std::string& name);

std::vector<std::uint8_t> writePng(const Bitmap& bitmap, bool withAlpha = true);
void savePng(const Bitmap& bitmap, const std::string& path);

}  // namespace platform
