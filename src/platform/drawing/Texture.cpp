#include "platform/drawing/Texture.h"

namespace platform {

Texture::Texture(Picture picture, std::string name) : name(std::move(name)), picture_(std::move(picture)) {}

std::shared_ptr<Texture> Texture::read(const std::string& bytes, const std::string& path) {
  std::string name = path.substr(path.find_last_of("/:") + 1);
  name.resize(std::min(name.size(), name.rfind('.')));
  return std::make_shared<Texture>(
      readPicture({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, path), name);
}

void Texture::setPicture(Picture picture) {
  picture_ = std::move(picture);
  ++version_;
}

}  // namespace platform
