// Renderers for meshes, rigid and skinned.
#pragma once

#include "platform/drawing/Renderer.h"
#include "platform/drawing/passes/LevelFade.h"

namespace platform {

// Opaque renderers with the same mesh and materials are instanced automatically.
class MeshRenderer : public Renderer {
 public:
  Asset<Mesh> mesh;

  Box worldBounds() const override;

  DESCRIBED(MeshRenderer)

 private:
  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;

  // The cached world bounds, and the mesh and transform version that they are valid for.
  mutable Box bounds_;
  mutable const Mesh* boundsMesh_ = nullptr;
  mutable std::uint32_t boundsVersion_ = 0;
};

// A mesh deformed by bones: people and animals.
class SkinnedRenderer : public MeshRenderer {
 public:
  List<Ref<SceneObject>> bones;  // in the order of the mesh's bone indices
  Asset<Mesh> farMesh;           // fewer triangles on the same bones; may be null

  Box worldBounds() const override;

  DESCRIBED(SkinnedRenderer)

 private:
  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;

  drawing::LevelFade nearShare_;
};

}  // namespace platform
