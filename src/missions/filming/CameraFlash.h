// A photographer's flash: a lamp that goes off now and then, and a white flash across the picture when somebody asks.
#pragma once

#include "platform/platform.h"

namespace platform {
class Light;
}

class CameraFlash : public Component {
 public:
  Ref<SceneObject> Flashlight;  // carries the lamp; its first child is the beam that one sees
  Ref<Light> light;
  Ref<SceneObject> cone;
  Ref<Image> flashImage;  // covers the screen
  bool picture = false;   // asks for a flash
  float flashSpeed = 5;   // of its fading
  Color flashColour{1, 1, 1, 1};

  void TurnOnLight(bool state);
  Sequence FlashCam();  // a double flash every 5 to 14 s

  DESCRIBED(CameraFlash)

 protected:
  void onStart() override;
  void onFrame() override;
};
