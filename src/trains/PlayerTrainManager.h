// Drives the player's train.
#pragma once

#include "platform/platform.h"

class TrainController;

// stand-in: the driver comes with the trains
class PlayerTrainManager : public Component {
 public:
  float speed = 0;
  Ref<TrainController> trainController;
  // By kind of track item: how far it is to the next one, and how far it was when the train learnt of it.
  std::array<float, 4> dist_to_trackitem{}, stored_distance{};
  float current_speedlimit = 0, next_speedlimit = 0;

  float GetNextStationDistance() const { return nextStationDistance; }
  float nextStationDistance = 0;
  void WheelRotationDirection(int /*direction*/) {}

  DESCRIBED(PlayerTrainManager)
};
