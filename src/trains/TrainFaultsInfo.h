// The catalogue of train faults.
#pragma once

#include "platform/platform.h"

// stand-in: the faults come with the trains
class TrainFaultsInfo : public Component {
 public:
  DESCRIBED(TrainFaultsInfo)
};
