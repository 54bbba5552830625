// Draws a mesh at its object's place.
#pragma once

#include "platform/drawing/Renderer.h"

namespace platform {

class MeshRenderer : public Renderer {
 public:
  MeshRenderer();
  ~MeshRenderer() override;

  Asset<Mesh> mesh;

  Box worldBounds() const override;

  DESCRIBED(MeshRenderer)

 protected:
  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;

  std::unique_ptr<drawing::MeshDrawCalls> pieces_;

 private:
  friend class BatchedModel;

  long long drawnByWhole_ = 0;  // the number of the view in which that was last so
  mutable Box bounds_;
  mutable const Mesh* measured_ = nullptr;
  mutable std::uint32_t measuredAt_ = 0;
};

// Draws a mesh that bones bend: people and animals.
class SkinnedRenderer : public MeshRenderer {
 public:
  List<Ref<SceneObject>> bones;  // as the mesh counts them
  Asset<Mesh> farMesh;           // with fewer triangles and the same bones

  Box worldBounds() const override;

  DESCRIBED(SkinnedRenderer)

 private:
  void draw(const drawing::View& view, drawing::DrawQueue& queue) override;
};

}  // namespace platform
