// Between the game's renderers and OGRE: who sees what, and the single draw calls. Only for this folder.
#pragma once

#include <Ogre.h>

#include "platform/drawing/Renderer.h"
#include "platform/drawing/Surfaces.h"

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
class Piece final : public Ogre::Renderable {
 public:
  Ogre::RenderOperation operation;
  const Ogre::MaterialPtr* material = nullptr;         // the surface's own; it may outlive OGRE
  const std::vector<Ogre::Affine3>* places = nullptr;  // one, or one for each bone
  float squaredDistance = 0;

  const Ogre::MaterialPtr& getMaterial() const override { return *material; }
  void getRenderOperation(Ogre::RenderOperation& op) override { op = operation; }
  void getWorldTransforms(Ogre::Matrix4* to) const override { std::copy(places->begin(), places->end(), to); }
  unsigned short getNumWorldTransforms() const override { return (unsigned short)places->size(); }
  Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return squaredDistance; }
  const Ogre::LightList& getLights() const override;
};

class Queue {
 public:
  explicit Queue(Ogre::RenderQueue& queue) : queue_(queue) {}
  void add(Piece& piece, const Material& material);

 private:
  Ogre::RenderQueue& queue_;
};

// The draw calls of one mesh.
class Pieces {
 public:
  // One place, or one for each bone.
  std::vector<Ogre::Affine3> places;

  void draw(const View& view, Queue& queue, const Mesh& mesh, const List<Asset<Material>>& materials, const Box& bounds,
            SurfaceUse use);

 private:
  std::vector<std::unique_ptr<Piece>> pieces_;
};

}  // namespace platform::drawing

namespace platform {

// Stands in OGRE's scene for all renderers of the game.
class Stage final : public Ogre::MovableObject {
 public:
  drawing::View view;

  const Ogre::String& getMovableType() const override;
  const Ogre::AxisAlignedBox& getBoundingBox() const override { return Ogre::AxisAlignedBox::BOX_INFINITE; }
  Ogre::Real getBoundingRadius() const override { return 0; }
  void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}
  void _updateRenderQueue(Ogre::RenderQueue* queue) override;
};

}  // namespace platform
