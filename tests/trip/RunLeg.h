// Carries the player's train over a leg without the levers, for those who look at the land on the way.
#pragma once

#include "trip/RunningTrip.h"

// Runs at this speed until just short of the next stop; `frame` must run at least one frame.
inline void runLeg(float kmh, const std::function<void()>& frame) {
  constexpr float standsShortBy = 10, longestLeg = 5000;  // beyond the stop, the distance is far greater
  const int topSpeed = std::exchange(PlayerTrainManager::maxspeed, rounded(kmh));
  const double deadline = gameTime() + 40000 / kmh;
  const auto isUnderway = [&] {
    const float left = RunningTrip::driver().GetNextStationDistance();
    return left > standsShortBy && left < longestLeg && gameTime() < deadline;
  };
  while (isUnderway()) {
    PlayerTrainManager::speed = kmh;
    frame();
  }
  PlayerTrainManager::speed = 0;
  PlayerTrainManager::maxspeed = topSpeed;
}
