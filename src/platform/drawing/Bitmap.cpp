#include "platform/drawing/Bitmap.h"

#include <png.h>
#include <turbojpeg.h>

#include <fstream>
#include <memory>

#include "platform/basics/Error.h"
#include "platform/drawing/TexturePixels.h"

namespace platform {

namespace {

using Bytes = std::span<const std::uint8_t>;

constexpr int widest = 8192;

[[noreturn]] void fail(const std::string& name, const std::string& why) {
  throw Error("The image " + name + " can't be read: " + why);
}

Bitmap blank(long long width, long long height, const std::string& name, bool withPixels) {
  if (width > widest || height > widest) fail(name, "it is too large");
  Bitmap bitmap{static_cast<int>(width), static_cast<int>(height), {}};
  if (withPixels) bitmap.pixels.resize(static_cast<std::size_t>(width * height * 4));
  return bitmap;
}

Bitmap readPng(Bytes bytes, const std::string& name, bool withPixels) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  std::unique_ptr<png_image, void (*)(png_image*)> end(&png, png_image_free);
  if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) fail(name, png.message);
  png.format = PNG_FORMAT_RGBA;
  Bitmap bitmap = blank(png.width, png.height, name, withPixels);
  if (!withPixels) return bitmap;
  if (!png_image_finish_read(&png, nullptr, bitmap.pixels.data(), 0, nullptr)) fail(name, png.message);
  return bitmap;
}

Bitmap readJpeg(Bytes bytes, const std::string& name, bool withPixels) {
  std::unique_ptr<void, int (*)(tjhandle)> jpeg(tjInitDecompress(), tjDestroy);
  int width = 0, height = 0, sampling = 0, colours = 0;
  if (tjDecompressHeader3(jpeg.get(), bytes.data(), bytes.size(), &width, &height, &sampling, &colours) != 0)
    fail(name, tjGetErrorStr2(jpeg.get()));
  Bitmap bitmap = blank(width, height, name, withPixels);
  if (!withPixels) return bitmap;
  if (tjDecompress2(jpeg.get(), bytes.data(), bytes.size(), bitmap.pixels.data(), width, 0, height, TJPF_RGBA,
                    TJFLAG_LIMITSCANS) != 0)
    fail(name, tjGetErrorStr2(jpeg.get()));
  return bitmap;
}

Bitmap read(Bytes bytes, const std::string& name, bool withPixels) {
  if (bytes.size() < 8) fail(name, "the file is too short");
  return png_sig_cmp(bytes.data(), 0, 8) == 0 ? readPng(bytes, name, withPixels) : readJpeg(bytes, name, withPixels);
}

}  // namespace

Bitmap decodeBitmap(Bytes bytes, const std::string& name) { return read(bytes, name, true); }
Bitmap decodeBitmapSize(Bytes bytes, const std::string& name) { return read(bytes, name, false); }

std::vector<std::uint8_t> writePng(const Bitmap& bitmap, bool withAlpha) {
  std::vector<std::uint8_t> opaque;
  if (!withAlpha) {
    opaque.reserve(bitmap.pixels.size() / 4 * 3);
    for (std::size_t i = 0; i < bitmap.pixels.size(); i += 4)
      opaque.insert(opaque.end(), &bitmap.pixels[i], &bitmap.pixels[i] + 3);
  }
  const void* pixels = withAlpha ? bitmap.pixels.data() : opaque.data();

  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = static_cast<png_uint_32>(bitmap.width);
  png.height = static_cast<png_uint_32>(bitmap.height);
  png.format = withAlpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
  std::vector<std::uint8_t> bytes(bitmap.empty() ? 0 : PNG_IMAGE_PNG_SIZE_MAX(png));
  png_alloc_size_t size = bytes.size();
  if (bitmap.empty() || !png_image_write_to_memory(&png, bytes.data(), &size, 0, pixels, 0, nullptr))
    throw Error("An empty image can't be written");
  bytes.resize(size);
  return bytes;
}

void savePng(const Bitmap& bitmap, const std::string& path) {
  const std::vector<std::uint8_t> bytes = writePng(bitmap, false);
  std::ofstream file(path, std::ios::binary);
  file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
  if (!file.flush()) throw Error("The image can't be saved as " + path);
}

}  // namespace platform
