// What a custom trip can place on a stop.
#pragma once

#include "platform/platform.h"

ENUM(EventCustom, None, ParallelAction, ChainPull)

// An AI train at a stop.
struct AiStationDetails {
  int stationId = 0, engineId = 0, coachId = 0;
  bool pathStatus = false;
  DESCRIBED_RECORD
};
