// A texture for materials and interface images.
#pragma once

#include "platform/assets/Asset.h"
#include "platform/drawing/Bitmap.h"
#include "platform/drawing/gpu/GpuHandle.h"

namespace platform {

class Texture : public AssetData {
 public:
  explicit Texture(Bitmap bitmap, std::string name = "");
  static std::shared_ptr<Texture> read(const std::string& bytes, const std::string& name);

  std::string name;  // the file name without folder and extension; identifies a livery
  int width() const { return bitmap_.width; }
  int height() const { return bitmap_.height; }
  // Of a texture read from a file it holds only the size; pixelsOf() in TexturePixels.h decodes the pixels.
  const Bitmap& bitmap() const { return bitmap_; }
  // Takes effect on the next draw.
  void setBitmap(Bitmap bitmap);
  int version() const { return version_; }

  GpuHandle gpu;

 private:
  Bitmap bitmap_;
  int version_ = 0;
};

}  // namespace platform
