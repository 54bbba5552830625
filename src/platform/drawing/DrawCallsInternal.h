// Between the game's renderers and OGRE: who sees what, and the single draw calls. Internal to this folder.
#pragma once

#include <Ogre.h>

#include "platform/drawing/GpuMaterialsInternal.h"
#include "platform/drawing/Renderer.h"

namespace platform::drawing {

// What is being drawn: a camera's picture, or the shadows that fall into it.
struct View {
  const Ogre::Camera* frustum = nullptr;
  Vector3 eye;         // the camera's place, for shadows too
  float enlarges = 1;  // how large a thing of radius 1 looks from 1 m away; 1 is half the picture's height
  std::uint32_t layers = ~0u;
  bool shadows = false;
  long long number = 0;  // each view has its own

  bool sees(const Box& worldBounds) const;
  float sizeOf(const Box& worldBounds) const;
};

// One draw call.
class DrawCall final : public Ogre::Renderable {
 public:
  Ogre::RenderOperation operation;
  const Ogre::MaterialPtr* material = nullptr;  // the surface's own; it may outlive OGRE
  const Ogre::Affine3* place = nullptr;
  float squaredDistance = 0;

  const Ogre::MaterialPtr& getMaterial() const override { return *material; }
  void getRenderOperation(Ogre::RenderOperation& op) override { op = operation; }
  void getWorldTransforms(Ogre::Matrix4* to) const override { *to = *place; }
  Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return squaredDistance; }
  const Ogre::LightList& getLights() const override;
};

class DrawQueue {
 public:
  explicit DrawQueue(Ogre::RenderQueue& queue) : queue_(queue) {}
  void add(DrawCall& piece, const Material& material);

 private:
  Ogre::RenderQueue& queue_;
};

// The draw calls of one mesh.
class MeshDrawCalls {
 public:
  Ogre::Affine3 place = Ogre::Affine3::IDENTITY;
  int figures = 1;                            // how many of them in one call; their places are those of their bones
  Ogre::Vector4 bones = Ogre::Vector4::ZERO;  // the first one in the picture of all figures, and how many each has

  void draw(const View& view, DrawQueue& queue, const Mesh& mesh, const List<Asset<Material>>& materials,
            const Box& bounds, ShaderVariant use);

 private:
  std::vector<std::unique_ptr<DrawCall>> pieces_;
};

}  // namespace platform::drawing

namespace platform {

// Stands in OGRE's scene for all renderers of the game.
class SceneProxy final : public Ogre::MovableObject {
 public:
  drawing::View view;

  const Ogre::String& getMovableType() const override;
  const Ogre::AxisAlignedBox& getBoundingBox() const override { return Ogre::AxisAlignedBox::BOX_INFINITE; }
  Ogre::Real getBoundingRadius() const override { return 0; }
  void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}
  void _updateRenderQueue(Ogre::RenderQueue* queue) override;
};

}  // namespace platform
