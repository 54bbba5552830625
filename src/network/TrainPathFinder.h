// A train's search for its way.
#pragma once

#include "network/PathType.h"

// stand-in: the search comes with its own code
class TrainPathFinder : public Component {
 public:
  bool checkForTrackChangeItem(Ref<TrackItem>) { return false; }

  COMPONENT(TrainPathFinder, Component)
};
