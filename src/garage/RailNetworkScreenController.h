// The browser of the network's stations.
#pragma once

#include "ui/ScreenType.h"

// stand-in: the rail-network screen
class RailNetworkScreenController : public ScreenType {
 public:
  void refreshAfterDownload() {}  // redraws the announcements of the open station
  DESCRIBED(RailNetworkScreenController)
};
