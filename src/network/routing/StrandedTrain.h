// Marks the head of a stranded train. Signals let the one that comes to fetch it into the occupied section, at its own
// risk; every other train stops before it.
#pragma once

#include "platform/platform.h"

class TrainController;

class StrandedTrain : public Component {
 public:
  Ref<TrainController> rescuer;

  DESCRIBED(StrandedTrain)
};
