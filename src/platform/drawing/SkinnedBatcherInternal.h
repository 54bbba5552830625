// Instancing for everything that moves: people, animals, vehicles with their moving parts, luggage. All instances of a
// mesh with the same materials share draw calls, which makes crowds and long trains cheap. Their matrices are in one
// texture, which the vertex shader reads.
#pragma once

#include <map>

#include "platform/drawing/DrawCallsInternal.h"

namespace platform::drawing {

class SkinnedBatcher {
 public:
  SkinnedBatcher();

  // For each view: add() everything visible, then flush(). `bones` transform to render space.
  void add(const Mesh& mesh, const List<Asset<Material>>& materials, ShaderVariant variant, Lod lod,
           std::span<const Matrix> bones, const Box& bounds);
  void flush(DrawQueue& queue);

 private:
  // Three texels per bone; surface.vert assumes this width.
  static constexpr int textureWidth = 1020, textureHeight = 96;  // enough for a thousand people

  struct Key {
    const Mesh* mesh;
    int variant;
    Lod lod;
    std::vector<const Material*> materials;
    auto operator<=>(const Key&) const = default;
  };
  struct Batch {
    const GpuMesh* mesh = nullptr;
    List<Asset<Material>> materials;
    MeshDraw draw;
    std::vector<Ogre::Affine3> bones;  // of all instances
  };
  void upload();

  std::map<Key, Batch> batches_;
  Ogre::TexturePtr texture_;
  std::vector<Ogre::Vector4> texels_;
};

}  // namespace platform::drawing
