// What the cameras see, drawn into a picture of its own and then laid onto the screen. So the scene can have fewer
// points than the interface, smooth edges can be switched at any time, and while no camera is on the last picture
// stays. Internal to this folder.
#pragma once

#include "platform/drawing/Camera.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/ShadowsInternal.h"

namespace platform::drawing {

class ScenePass {
 public:
  ScenePass();
  ~ScenePass();

  void draw(float seconds);
  void layOntoScreen();

  const Display::FrameStats& cost() const { return cost_; }

 private:
  void makePicture();
  void tellScenery(Vector3 eye);
  void tellLamps(Vector3 eye);
  void draw(Camera& camera, bool first, bool framesFollow);

  SceneProxy stage_;
  Ogre::Camera* eye_;
  std::unique_ptr<Shadows> shadows_;
  Ogre::TexturePtr picture_;
  Ogre::Viewport* view_ = nullptr;
  int samples_ = 0;
  float seconds_ = 0;
  Display::FrameStats cost_;

  Ogre::MaterialPtr copying_;
  std::unique_ptr<Ogre::VertexData> whole_;
};

}  // namespace platform::drawing
