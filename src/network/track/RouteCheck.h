// What is wrong with the railway that is open, one line each, with the way to the object in question.
#pragma once

#include "network/track/TrackManager.h"

// What can't work as it lies there. The rest of the route does; the log says it when a trip opens.
List<std::string> damageOfRailway();

// For whoever makes a route: platforms that can't be reached from each platform of the next station, signals that no
// train meets and switches that none takes. Asked once all platforms are ready.
List<std::string> gapsInRailway();

// Opens the railway that lies in the scene without a trip around it, for tools and tests: runs frames until all
// platforms are ready.
Ref<TrackManager> openRailway();
