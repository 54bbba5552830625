// Plans the stops of a train that drives itself.
#pragma once

#include "platform/platform.h"

ENUM(StationState, reached_station, deadlock, no_deadlock, target_assigned, path_found, signal_free, cruising)

// stand-in: the planner comes with the trains
class AITrainAssistant : public Component {
 public:
  StationState stationState = StationState::reached_station;

  DESCRIBED(AITrainAssistant)
};
