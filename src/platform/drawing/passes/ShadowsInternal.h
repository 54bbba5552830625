// The sun's shadow map: two cascades side by side in one texture, a fine one for the foreground and a coarse one out to
// the shadow distance.
#pragma once

#include "platform/drawing/passes/DisplayInternal.h"
#include "platform/drawing/passes/SceneProxyInternal.h"

namespace platform::drawing {

class Shadows {
 public:
  Shadows();

  // Creates, replaces or removes the texture as the quality level asks.
  void resize();
  // Renders both cascades for a camera's view, and sets the scene uniforms for them.
  void draw(SceneProxy& proxy, const View& view, Vector3 forward, Vector3 sunDirection, Display::FrameStats& stats);

 private:
  struct Cascade {
    Ogre::Camera* camera = nullptr;
    Ogre::Viewport* viewport = nullptr;
    Vector3 centre;  // in render space
  };
  // Returns the matrix from render space to the shadow map.
  Ogre::Matrix4 aim(int index, Vector3 centre, float radius, Vector3 sunDirection);

  Ogre::TexturePtr texture_;
  int size_ = 0;  // texels along a cascade's side
  std::array<Cascade, 2> cascades_;
  Vector3 lastOrigin_;
};

}  // namespace platform::drawing
