// What TrackManager does with trains.
#include "network/TrackManager.h"

// stand-in: it comes with the trains
void TrackManager::onStart() {}
