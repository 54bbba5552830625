/*
 * Decodes PNG and JPEG data into pictures with four bytes for each pixel, and encodes pictures as
 * PNG in memory or in a file. The work is done by the stb libraries, which are compiled in here as
 * static functions, so their symbols can't clash with another copy in the program.
 */
#include "platform/drawing/Picture.h"

#include <fstream>
#include <memory>
#include <stdexcept>

#define STB_IMAGE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
// Bounds the memory for a decoded picture: 8192 * 8192 * 4 bytes are 256 MiB.
#define STBI_MAX_DIMENSIONS 8192
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace platform {

Picture readPicture(std::span<const std::uint8_t> bytes, const std::string& name) {
  Picture picture;
  int channels = 0;
  // The final 4 asks for RGBA whatever the file holds; `channels` only receives the file's own
  // number. The pointer frees stb's memory even if the copy below throws.
  std::unique_ptr<stbi_uc, void (*)(void*)> pixels(
      stbi_load_from_memory(bytes.data(), int(bytes.size()), &picture.width, &picture.height, &channels, 4),
      stbi_image_free);
  if (!pixels) throw std::runtime_error("Picture " + name + " can't be read: " + stbi_failure_reason());
  picture.pixels.assign(pixels.get(), pixels.get() + std::size_t(picture.width) * picture.height * 4);
  return picture;
}

std::vector<std::uint8_t> writePng(const Picture& picture, bool withAlpha) {
  const int channels = withAlpha ? 4 : 3;
  std::vector<std::uint8_t> packed;
  if (!withAlpha) {
    packed.reserve(picture.pixels.size() / 4 * 3);
    for (std::size_t i = 0; i < picture.pixels.size(); i += 4)
      packed.insert(packed.end(), &picture.pixels[i], &picture.pixels[i] + 3);
  }
  const std::vector<std::uint8_t>& source = withAlpha ? picture.pixels : packed;

  std::vector<std::uint8_t> bytes;
  // Captures nothing, as stb takes a plain function pointer; the vector arrives through `to`.
  auto append = [](void* to, void* data, int size) {
    auto* from = static_cast<const std::uint8_t*>(data);
    static_cast<std::vector<std::uint8_t>*>(to)->insert(static_cast<std::vector<std::uint8_t>*>(to)->end(), from,
                                                        from + size);
  };
  if (!stbi_write_png_to_func(append, &bytes, picture.width, picture.height, channels, source.data(),
                              picture.width * channels))
    throw std::runtime_error("An empty picture can't be written");
  return bytes;
}

void savePng(const Picture& picture, const std::string& path) {
  const std::vector<std::uint8_t> bytes = writePng(picture, false);
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  // Flushing first brings out errors of buffered writes. A file that couldn't be opened is noticed
  // here too.
  if (!file.flush()) throw std::runtime_error("The picture can't be saved as " + path);
}

}  // namespace platform
