// Drives the player's train.
#pragma once

#include "platform/platform.h"

// stand-in: the driver comes with the trains
class PlayerTrainManager : public Component {
 public:
  float speed = 0;

  float GetNextStationDistance() const { return nextStationDistance; }
  float nextStationDistance = 0;
  void WheelRotationDirection(int /*direction*/) {}

  COMPONENT(PlayerTrainManager, Component)
};
