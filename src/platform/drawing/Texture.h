// A picture that lies on the surfaces of models, or that the interface shows.
#pragma once

#include "platform/assets/Asset.h"
#include "platform/drawing/OnCard.h"
#include "platform/drawing/Picture.h"

namespace platform {

class Texture : public AssetData {
 public:
  explicit Texture(Picture picture, std::string name = "");
  static std::shared_ptr<Texture> read(const std::string& bytes, const std::string& name);

  std::string name;  // its file's, without folders and ending: liveries are told apart by it
  int width() const { return picture_.width; }
  int height() const { return picture_.height; }
  const Picture& picture() const { return picture_; }
  // Surfaces that show it change at once.
  void setPicture(Picture picture);
  int version() const { return version_; }

  OnCard onCard;

 private:
  Picture picture_;
  int version_ = 0;
};

}  // namespace platform
