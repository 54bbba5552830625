// Turns the wheel sets of a unit that is near the camera.
#pragma once

#include "platform/platform.h"

class TrainController;

// One wheel set. It turns about its own x.
class WheelType : public Component {
 public:
  Ref<SceneObject> wheel;    // its own object
  bool isAvailable = false;  // a WheelSec takes over at high detail levels

  DESCRIBED(WheelType)

 protected:
  void onStart() override;
};

class WheelData : public Component {
 public:
  List<Ref<WheelType>> wheel;
  int direction = 1;  // -1: the other way round
  float speed = 2;    // km/h; the player's driver writes it every frame. Other trains' wheels follow their train
  bool isActive = false;
  Ref<TrainController> trainController;

  DESCRIBED(WheelData)

 protected:
  void onStart() override { start(findWheels()); }
  void onFrame() override;

 private:
  Sequence findWheels();
};
