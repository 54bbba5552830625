// A single draw call that is attached to OGRE's scene directly, for the sky and the rain. Internal to this folder.
#pragma once

#include <Ogre.h>

#include <functional>

namespace platform::drawing {

struct EffectGeometry {
  std::vector<Ogre::Vector4> vertices;
  std::vector<std::uint16_t> indices;
};
// Quads for drops. Each vertex holds three random numbers in [0, 1], the same for its whole quad, and its corner's
// index.
EffectGeometry randomQuads(int count);

class EffectMesh final : public Ogre::MovableObject, public Ogre::Renderable {
 public:
  // `group` is OGRE's render queue group.
  EffectMesh(const std::string& name, const EffectGeometry& geometry, Ogre::uint8 group);
  ~EffectMesh() override;

  Ogre::Pass& pass() { return *material_->getTechnique(0)->getPass(0); }
  // Called for each camera that shows the sky. Sets the uniforms, or returns false if there is nothing to draw.
  std::function<bool()> beforeDraw;
  // Draws only this many indices.
  void setIndexCount(std::size_t indices) { operation_.indexData->indexCount = indices; }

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
  std::unique_ptr<Ogre::IndexData> indices_;
  Ogre::RenderOperation operation_;
  Ogre::uint8 group_;
};

}  // namespace platform::drawing
