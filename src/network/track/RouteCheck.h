// Validation of the loaded railway. Each problem is one line that includes the object's path.
#pragma once

#include "network/track/TrackManager.h"

// Items that can't work as placed. The rest of the route still does; these are logged when a trip opens.
List<std::string> damageOfRailway();

// For route authors: platforms that are unreachable from a platform of the next station, and signals and switches that
// no path uses. Call once all platforms are ready.
List<std::string> gapsInRailway();

// Initialises the railway in the current scene without a trip, for tools and tests. Runs frames until all platforms are
// ready.
Ref<TrackManager> openRailway();
