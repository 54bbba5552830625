// Draws a mesh at its object's place.
#pragma once

#include "platform/drawing/Renderer.h"

namespace platform {

class DistanceVersion;

class MeshRenderer : public Renderer {
 public:
  MeshRenderer();
  ~MeshRenderer() override;

  Asset<Mesh> mesh;
  // Never moves and never changes: it may be drawn together with its neighbours, which costs far less.
  bool still = false;
  // What stands in for it, and for others, from afar.
  Ref<DistanceVersion> distanceVersion;

  Box worldBounds() const override;

  DESCRIBED(MeshRenderer)

 protected:
  void draw(const drawing::View& view, drawing::Queue& queue) override;

  std::unique_ptr<drawing::Pieces> pieces_;

 private:
  mutable Box bounds_;
  mutable const Mesh* measured_ = nullptr;
  mutable std::uint32_t measuredAt_ = 0;
};

// A simpler mesh for a whole model that is far away. It takes its materials from the model's renderers.
class DistanceVersion : public Renderer {
 public:
  DistanceVersion();
  ~DistanceVersion() override;

  Asset<Mesh> mesh;
  List<Ref<MeshRenderer>> replaces;

  Box worldBounds() const override;
  bool isUsedIn(const drawing::View& view) const;

  DESCRIBED(DistanceVersion)

 private:
  void draw(const drawing::View& view, drawing::Queue& queue) override;
  void borrowMaterials();

  std::unique_ptr<drawing::Pieces> pieces_;
};

// Draws a mesh that bones bend: people and animals.
class SkinnedRenderer : public MeshRenderer {
 public:
  List<Ref<SceneObject>> bones;  // as the mesh counts them
  Asset<Mesh> distanceMesh;      // with fewer triangles and the same bones

  Box worldBounds() const override;

  DESCRIBED(SkinnedRenderer)

 private:
  void draw(const drawing::View& view, drawing::Queue& queue) override;
};

}  // namespace platform
