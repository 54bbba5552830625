// The engine of a train on the network.
#pragma once

#include "network/PlatformController.h"

class TrainPathFinder;

// stand-in: the followers come with their own code
class TrainController : public Component {
 public:
  MapDirection mapDirection;
  Direction direction = Direction::backward;
  Ref<TrainPathFinder> pathFinder;
  int target_station = -1, current_Station = -1;
  bool isLog = false, isPlayer = false;

  COMPONENT(TrainController, Component, direction, isPlayer)
};
