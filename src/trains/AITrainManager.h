// Drives a train that isn't the player's.
#pragma once

#include "trains/TrainData.h"

ENUM(AIState, None, signalStop, ready_to_depart, approachingStation, approchingTrackchanger, inTrackchanger,
     Station_Reached, signalClear, ReRoute)
ENUM(AIRunningState, Run, Stop)

// stand-in: the driver comes with the trains
class AITrainManager : public Component {
 public:
  Ref<TrainData> trainData;
  AIState state = AIState::None;
  AIRunningState runningState = AIRunningState::Stop;
  float target_speed = 0;
  bool soundActive = true;
  void soundActiveFunc(bool active) { soundActive = active; }

  COMPONENT(AITrainManager, Component)
};
