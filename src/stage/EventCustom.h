// What a level can place on a stop.
#pragma once

#include "network/RailVocabulary.h"

ENUM(EventCustom, None, ParallelAction, ChainPull)

// An AI train that a stop asks for.
struct AiStationDetails {
  int stationId = 0;
  int engineId = 0, coachId = 0;                                      // package ids; 0 or less: drawn at random
  PlayerTrainStatus playerPathStatus = PlayerTrainStatus::PathFound;  // the stage of the player's leg that releases it
  DESCRIBED_RECORD
};
