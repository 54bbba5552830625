// One draw call that stands in OGRE's scene by itself: the sky, the rain. Internal to this folder.
#pragma once

#include <Ogre.h>

#include <functional>

namespace platform::drawing {

struct Triangles {
  std::vector<Ogre::Vector4> points;
  std::vector<std::uint16_t> corners;
};
// Squares for drops and the like. A point knows three numbers by chance, from 0 to 1, that tell its square from the
// others, and which of the four corners it is.
Triangles scatteredSquares(int count);

class EffectMesh final : public Ogre::MovableObject, public Ogre::Renderable {
 public:
  // `group` says when it is drawn, as OGRE counts.
  EffectMesh(const std::string& name, const Triangles& triangles, Ogre::uint8 group);
  ~EffectMesh() override;

  Ogre::Pass& pass() { return *material_->getTechnique(0)->getPass(0); }
  // Asked for each camera that sees the sky: sets its values, or answers false when there is nothing to draw.
  std::function<bool()> prepare;
  // Draws only the first of them.
  void limit(std::size_t corners) { operation_.indexData->indexCount = corners; }

 private:
  const Ogre::String& getMovableType() const override;
  const Ogre::AxisAlignedBox& getBoundingBox() const override { return Ogre::AxisAlignedBox::BOX_INFINITE; }
  Ogre::Real getBoundingRadius() const override { return 0; }
  void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}
  void _updateRenderQueue(Ogre::RenderQueue* queue) override;

  const Ogre::MaterialPtr& getMaterial() const override { return material_; }
  void getRenderOperation(Ogre::RenderOperation& operation) override { operation = operation_; }
  void getWorldTransforms(Ogre::Matrix4* to) const override { *to = Ogre::Matrix4::IDENTITY; }
  Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return 0; }
  const Ogre::LightList& getLights() const override;

  Ogre::MaterialPtr material_;
  std::unique_ptr<Ogre::VertexData> vertices_;
  std::unique_ptr<Ogre::IndexData> corners_;
  Ogre::RenderOperation operation_;
  Ogre::uint8 group_;
};

}  // namespace platform::drawing
