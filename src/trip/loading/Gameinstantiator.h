// The bootstrap of the driving scene: makes the hub, the weather, the trip root and the clock, one per frame.
#pragma once

#include "platform/platform.h"

class Gameinstantiator : public Component {
 public:
  static inline bool isLoaded = false;

  DESCRIBED(Gameinstantiator)

 protected:
  void onStart() override { start(build()); }

 private:
  Sequence build();
};

// The cities and train lengths of the first tier. Nothing in the game reads them.
class TierData : public Component {
 public:
  int no_of_tiers = 1, tiers_unlocked = 1, min_cars = 1, max_cars = 6;
  std::array<List<std::string>, 4> cities;

  DESCRIBED(TierData)

 protected:
  void onStart() override { cities[0] = {"CHENNAI CENTRAL", "ARAKKONAM JUNCTION", "VAANIYAMBADI", "BENGALURU CITY"}; }
};
