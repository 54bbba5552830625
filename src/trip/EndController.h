// Ends a trip.
#pragma once

#include "platform/platform.h"

// stand-in: the ending comes with the trip
class EndController : public Component {
 public:
  int tripEndResult = -1;
  void GameEndStatus(int index) { tripEndResult = index; }

  DESCRIBED(EndController)
};
