// The railway from above as a picture (SVG), stretched along one line and cut into rows: tracks, signals with their
// aspects, trains, and their ways. What is cleared for a train is drawn broad, what it only reserved thin.
#pragma once

#include "network/track/TrackManager.h"

std::string drawNetwork(const TrackManager& manager);
