// Turns while its group can be seen: the loading circles.
#pragma once

#include "platform/interface/Canvas.h"

class Rotate : public Component {
 public:
  Ref<CanvasGroup> rotateObj;
  float speed = 200;  // degrees a second, clockwise

  DESCRIBED(Rotate)

 protected:
  void onFrame() override {
    if (rotateObj && rotateObj->alpha > 0) object().turn({0, 0, 1}, -speed * realFrameTime());
  }
};
