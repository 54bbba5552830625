#include "platform/drawing/Texture.h"

#include <filesystem>

#include "platform/basics/Background.h"
#include "platform/basics/Log.h"
#include "platform/drawing/TexturePixels.h"

namespace platform {
namespace {

// Whether these are the bytes of a file that stays readable: one of the game's own, not of a package or a download.
bool isBuiltIn(const std::string& bytes, const std::string& path) {
  std::error_code error;
  return std::filesystem::file_size(assetFolder() + "/" + path, error) == bytes.size();
}

std::span<const std::uint8_t> spanOf(const std::string& bytes) {
  return {reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()};
}

struct FileTexture final : Texture {
  FileTexture(const std::string& file, const std::string& path, const std::string& name)
      : Texture(decodeBitmapSize(spanOf(file), path), name), fileName(path), bytes(isBuiltIn(file, path) ? "" : file) {}
  Bitmap decode(int halvings) const {
    Bitmap bitmap = decodeBitmap(spanOf(bytes.empty() ? readAssetBytes(fileName).value_or("") : bytes), fileName);
    for (int i = 0; i < halvings; ++i) bitmap = halved(bitmap);
    return bitmap;
  }
  // Keeps what is decoded or being decoded, unless that is too small.
  void need(int wanted) const {
    if (halvings <= wanted && (!pixels.empty() || decoding.valid())) return;
    decoding = {};
    pixels = {};
    halvings = wanted;
  }

  std::string fileName;  // also where `path` is empty: for a texture that the asset cache does not hold
  std::string bytes;     // empty if the file can be read again
  mutable Bitmap pixels;
  mutable Background<Bitmap> decoding;
  mutable int halvings = 0;  // how often `pixels`, or the result of `decoding`, has been halved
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
  return std::make_shared<FileTexture>(bytes, path, name);
}

void Texture::setBitmap(Bitmap bitmap) {
  bitmap_ = std::move(bitmap);
  ++version_;
}

const Bitmap& pixelsOf(const Texture& texture, int halvings) {
  const FileTexture* file = fileOf(texture);
  if (!file) return texture.bitmap();
  file->need(halvings);
  try {
    if (file->pixels.empty()) file->pixels = file->decoding.valid() ? file->decoding.get() : file->decode(halvings);
  } catch (const Error& error) {
    logError(error.what());
    file->pixels = texture.bitmap();
    file->pixels.pixels.resize(std::size_t(4 * texture.width() * texture.height()));
    file->halvings = 0;
  }
  for (; file->halvings < halvings; ++file->halvings) file->pixels = halved(file->pixels);
  return file->pixels;
}

Bitmap halved(const Bitmap& full) {
  Bitmap half{std::max(full.width / 2, 1), std::max(full.height / 2, 1), {}};
  half.pixels.resize(4 * std::size_t(half.width * half.height));
  const std::size_t row = 4 * std::size_t(full.width);
  const std::size_t right = full.width > 1 ? 4 : 0, down = full.height > 1 ? row : 0;
  std::uint8_t* to = half.pixels.data();
  for (std::size_t y = 0; y < std::size_t(half.height); ++y)
    for (std::size_t x = 0, width = std::size_t(half.width); x < width; ++x) {
      const std::uint8_t* from = full.pixels.data() + 2 * y * row + 8 * x;
      for (std::size_t i = 0; i < 4; ++i)
        *to++ = std::uint8_t((from[i] + from[i + right] + from[i + down] + from[i + down + right] + 2) / 4);
    }
  return half;
}

bool prefetchPixels(const Texture& texture, int halvings) {
  const FileTexture* file = fileOf(texture);
  if (!file) return true;
  if (file->decoding.valid() && !file->decoding.isReady()) return false;
  file->need(halvings);
  if (!file->pixels.empty()) return true;
  if (!file->decoding.valid()) file->decoding = inBackground([file, halvings] { return file->decode(halvings); });
  return file->decoding.isReady();
}

void releasePixels(const Texture& texture) {
  const FileTexture* file = fileOf(texture);
  if (!file) return;
  file->pixels = {};
  if (file->decoding.isReady()) file->decoding = {};
}

}  // namespace platform
