// How often a driver meets something new.
#pragma once

#include "Plan.h"

// The part of a leg on which the next sight is longest in coming, for a train that keeps to the speed limits.
struct Lull {
  static constexpr float longestAllowed = 20;
  float seconds = 0;
  float from = 0, to = 0;  // places, in the order in which the train passes them
};

// The worse of the two directions, from the station `leg` to the next. `sights` are the places of their middles; a
// station is new when its platforms begin.
Lull longestLull(const Plan& plan, int leg, const List<float>& sights);
