// The hands of somebody who parks a wagon at the line of the cement level, with one lever or two.
#pragma once

#include "events/ChapterTrip.h"
#include "missions/cement/CementTransportEvent.h"
#include "missions/goods/GoodsTrain.h"
#include "stage/Stage.h"
#include "trip/TestDriver.h"
#include "trip/cab/DrivingController.h"

inline bool isParking() {
  const Ref<CementTransportEvent> mission = currentMission<CementTransportEvent>();
  return mission && mission->parent->isActiveInScene();
}

// As the board over the line shows it, but below 0 behind it.
inline float metresToLine() {
  const CementTransportEvent& mission = *currentMission<CementTransportEvent>();
  return stage::wagon(mission.coachStopCount)->toLocal(mission.indicationMarker->position()).z;
}

// Drives slower the nearer the line is, and brakes for a place that many metres behind it. Reverses if that is needed.
inline void parkWagon(TestDriver& driver, float behind = 0, const std::function<bool(float left)>& goesOn = {}) {
  const auto left = [&] { return metresToLine() + behind; };
  if ((left() < 0) != stage::levers().isReverseImage) driver.throwReverser();
  const float way = left() < 0 ? -1 : 1;
  while (isParking() && left() * way > 0.5f) {
    if (goesOn && !goesOn(left() * way)) return;
    driver.setThrottle(stage::speed() > 1.5f * left() * way + 2 ? 0 : 40);
    driver.advance();
  }
  driver.brakeToStand();
}
