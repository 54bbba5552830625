// Meshes and textures on the graphics card. For those who draw with OGRE.
#pragma once

#include <Ogre.h>

#include "platform/drawing/Mesh.h"
#include "platform/drawing/Texture.h"

namespace platform::drawing {

// The display lets go of every copy when it closes; whoever still wants one then gets a new one.
class GpuResource {
 public:
  GpuResource();
  GpuResource(const GpuResource&) = delete;
  GpuResource& operator=(const GpuResource&) = delete;
  virtual ~GpuResource();

  virtual void release() = 0;
  bool gone() const { return gone_; }
  static void releaseAll();

 private:
  bool gone_ = false;
};

template <class Copy, class... Source>
Copy& gpuResource(const GpuHandle& place, const Source&... source) {
  if (!place.copy || place.copy->gone()) place.copy = std::make_shared<Copy>(source...);
  return static_cast<Copy&>(*place.copy);
}

class GpuMesh : public GpuResource {
 public:
  explicit GpuMesh(const Mesh& mesh);
  void release() override;

  std::unique_ptr<Ogre::VertexData> points;
  std::vector<std::unique_ptr<Ogre::IndexData>> parts;  // as the mesh has them
};

class GpuTexture : public GpuResource {
 public:
  explicit GpuTexture(const Texture& texture);
  ~GpuTexture() override { release(); }
  void release() override;
  void refresh(const Texture& texture);

  Ogre::TexturePtr picture;

 private:
  int version_ = -1;
};

GpuMesh& gpu(const Mesh& mesh);
const Ogre::TexturePtr& gpu(const Texture& texture);

}  // namespace platform::drawing
