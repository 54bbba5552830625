// Drives a train that isn't the player's.
#pragma once

#include "trains/building/TrainData.h"

ENUM(AIState, None, signalStop, ready_to_depart, approachingStation, approchingTrackchanger, inTrackchanger,
     Station_Reached, signalClear, ReRoute)
ENUM(AIRunningState, Run, Stop)

// stand-in: the driver comes with the trains
class AITrainManager : public Component {
 public:
  Ref<TrainData> trainData;
  int id = 0;
  std::string trainNameDetails;
  float speed = 0;  // km/h
  AIState state = AIState::None;
  AIRunningState runningState = AIRunningState::Stop;
  float target_speed = 0;
  // By kind of track item: how far it is to the next one, and how far it was when the train learnt of it.
  std::array<float, 4> dist_to_trackitem{}, stored_distance{};
  bool soundActive = true;
  void soundActiveFunc(bool active) { soundActive = active; }

  DESCRIBED(AITrainManager)
};
