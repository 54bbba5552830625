#include "platform/drawing/Texture.h"

#include <future>

#include "platform/basics/Log.h"
#include "platform/drawing/TexturePixels.h"

namespace platform {
namespace {

struct FileTexture final : Texture {
  FileTexture(std::vector<std::uint8_t> file, const std::string& path, const std::string& name)
      : Texture(decodeBitmapSize(file, path), name), path(path), bytes(std::move(file)) {}
  Bitmap decode() const { return decodeBitmap(bytes, path); }

  std::string path;
  std::vector<std::uint8_t> bytes;
  mutable Bitmap pixels;
  mutable std::future<Bitmap> decoding;
};

// Null if the texture was not read from a file, or has been given another bitmap since.
const FileTexture* fileOf(const Texture& texture) {
  return texture.version() == 0 ? dynamic_cast<const FileTexture*>(&texture) : nullptr;
}

}  // namespace

Texture::Texture(Bitmap bitmap, std::string name) : name(std::move(name)), bitmap_(std::move(bitmap)) {}

std::shared_ptr<Texture> Texture::read(const std::string& bytes, const std::string& path) {
  std::string name = path.substr(path.find_last_of("/:") + 1);
  name.resize(std::min(name.size(), name.rfind('.')));
  return std::make_shared<FileTexture>(std::vector<std::uint8_t>(bytes.begin(), bytes.end()), path, name);
}

void Texture::setBitmap(Bitmap bitmap) {
  bitmap_ = std::move(bitmap);
  ++version_;
}

const Bitmap& pixelsOf(const Texture& texture) {
  const FileTexture* file = fileOf(texture);
  if (!file) return texture.bitmap();
  try {
    if (file->pixels.empty()) file->pixels = file->decoding.valid() ? file->decoding.get() : file->decode();
  } catch (const Error& error) {
    logError(error.what());
    file->pixels = texture.bitmap();
    file->pixels.pixels.resize(std::size_t(4 * texture.width() * texture.height()));
  }
  return file->pixels;
}

bool prefetchPixels(const Texture& texture) {
  const FileTexture* file = fileOf(texture);
  if (!file || !file->pixels.empty()) return true;
  if (!file->decoding.valid()) file->decoding = std::async(std::launch::async, &FileTexture::decode, file);
  return file->decoding.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void releasePixels(const Texture& texture) {
  if (const FileTexture* file = fileOf(texture)) file->pixels = {};
}

}  // namespace platform
