// How long a unit of a train is.
#pragma once

#include "platform/platform.h"

// stand-in: the rest of a unit's measures comes with the trains
class TrainLength : public Component {
 public:
  float length = 0;  // between its two points on the track

  DESCRIBED(TrainLength)
};
