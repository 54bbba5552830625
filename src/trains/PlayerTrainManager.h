// Drives the player's train.
#pragma once

#include "platform/platform.h"

// stand-in: the driver comes with the trains
class PlayerTrainManager : public Component {
 public:
  void WheelRotationDirection(int /*direction*/) {}

  COMPONENT(PlayerTrainManager, Component)
};
