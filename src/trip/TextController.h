// The figures that the driver sees: speeds, distances, what comes next.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/platform.h"

ENUM(TextTypes, currentspeedLimit, trainSpeed, upcomingStation, upcomingSignal, upcomingSwitch, upcomingLimit, time,
     passengerDoor, aiTrain, station, none)

// stand-in: the display comes with the trip
class TextController : public Component {
 public:
  Ref<CanvasGroup> timercanvasGroup;

  void FeedTextValue(TextTypes /*textTypes*/) {}
  void SpeedLimitUpdate() {}
  void StartLeftPartDataCoroutine(int /*delay*/) {}

  DESCRIBED(TextController)
};
