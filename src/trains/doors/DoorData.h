// The doors of one engine or coach.
#pragma once

#include "platform/platform.h"

// stand-in: the door models and their movement
class DoorData : public Component {
 public:
  void EngineDoorLayerChanged(bool /*isCabin*/) {}

  DESCRIBED(DoorData)
};
