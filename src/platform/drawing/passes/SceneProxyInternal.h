// The one object in OGRE's scene that stands for all of the game's renderers. When OGRE draws a view, it asks each of
// them for its draw calls.
#pragma once

#include "platform/drawing/batching/SkinnedBatcherInternal.h"
#include "platform/drawing/batching/SpritesInternal.h"

namespace platform::drawing {

class SceneProxy final : public Ogre::MovableObject {
 public:
  // The visibility flag that shadow views select. No other object in OGRE's scene has it.
  static constexpr std::uint32_t shadowCasterFlag = 1u << 31;

  SceneProxy();
  ~SceneProxy() override { detachFromParent(); }

  View view;  // set before each render

 private:
  void _updateRenderQueue(Ogre::RenderQueue* queue) override;
  const Ogre::String& getMovableType() const override;
  const Ogre::AxisAlignedBox& getBoundingBox() const override { return Ogre::AxisAlignedBox::BOX_INFINITE; }
  Ogre::Real getBoundingRadius() const override { return 0; }
  void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}

  void drawMoving();

  SkinnedBatcher skinned_;
  Sprites sprites_;
  DrawQueue queue_{skinned_, sprites_};
};

}  // namespace platform::drawing
