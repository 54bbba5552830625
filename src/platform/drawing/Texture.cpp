#include "platform/drawing/Texture.h"

namespace platform {

Texture::Texture(Bitmap bitmap, std::string name) : name(std::move(name)), bitmap_(std::move(bitmap)) {}

std::shared_ptr<Texture> Texture::read(const std::string& bytes, const std::string& path) {
  std::string name = path.substr(path.find_last_of("/:") + 1);
  name.resize(std::min(name.size(), name.rfind('.')));
  return std::make_shared<Texture>(
      decodeBitmap({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, path), name);
}

void Texture::setBitmap(Bitmap bitmap) {
  bitmap_ = std::move(bitmap);
  ++version_;
}

}  // namespace platform
