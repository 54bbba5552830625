// What turns by itself: the loading circles, and the turntable.
#pragma once

#include "platform/interface/Canvas.h"

class Rotate : public Component {
 public:
  Ref<SceneObject> rotatingObj;  // none: its own object
  Ref<CanvasGroup> rotateObj;    // optional; the spinner rests while this group is transparent
  float speed = 200;             // degrees a real second, clockwise

  DESCRIBED(Rotate)

 protected:
  void onFrame() override;
};

// Turns its own object about its up axis.
class RotateEngine : public Component {
 public:
  float speed = 10;  // degrees a second

  DESCRIBED(RotateEngine)

 protected:
  void onFrame() override { object().turn({0, 1, 0}, speed * frameTime()); }
};
