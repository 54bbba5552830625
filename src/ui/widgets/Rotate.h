// A spinner: the loading circles.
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
