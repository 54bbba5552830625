// The figures that the driver sees: speeds, distances, what comes next.
#pragma once

#include "platform/platform.h"

ENUM(TextTypes, currentspeedLimit, trainSpeed, upcomingStation, upcomingSignal, upcomingSwitch, upcomingLimit, time,
     passengerDoor, aiTrain, station, none)

// stand-in: the display comes with the trip
class TextController : public Component {
 public:
  void FeedTextValue(TextTypes /*textTypes*/) {}
  void SpeedLimitUpdate() {}
  void StartLeftPartDataCoroutine(int /*delay*/) {}

  COMPONENT(TextController, Component)
};
