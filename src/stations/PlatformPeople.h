// Where people stand, sit and walk on one platform.
#pragma once

#include "platform/platform.h"

// stand-in: the people come with the stations
class PlatformPeople : public Component {
 public:
  int timesMade = 0;
  void CreatePointsInPlatform() { ++timesMade; }

  COMPONENT(PlatformPeople, Component)
};
