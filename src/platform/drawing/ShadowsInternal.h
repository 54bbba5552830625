// The sun's shadows: two pictures of what it sees around the eye, a fine one of the foreground and one of the rest.
// They lie side by side. Internal to this folder.
#pragma once

#include "platform/drawing/DrawCallsInternal.h"

namespace platform::drawing {

class Shadows {
 public:
  explicit Shadows(Ogre::SceneManager& scene);

  // For a camera's picture that is about to be drawn. When frames follow one another, distant shadows take turns.
  void draw(SceneProxy& stage, const View& view, Vector3 forward, Vector3 sunDirection, bool framesFollow);

  int drawCalls = 0, triangles = 0;  // of the last time

 private:
  void makePicture(int size);
  Ogre::Matrix4 aim(int which, Vector3 middle, float radius, Vector3 sunDirection);

  Ogre::SceneManager& scene_;
  Ogre::TexturePtr picture_;
  Ogre::Camera* suns_[2];
  Ogre::Viewport* halves_[2] = {};
  Ogre::Matrix4 matrices_[2];  // that the halves were drawn with
  int size_ = 0;
  bool distantDrawn_ = false;
};

}  // namespace platform::drawing
