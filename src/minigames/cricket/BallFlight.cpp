#include "minigames/cricket/BallFlight.h"

#include "platform/drawing/Featured.h"
#include "platform/drawing/LineRenderer.h"

RECORD_DESCRIPTION(BallArc, to, seconds, rise)
DESCRIPTION(BallFlight, Component, from, arcs, trail)

void BallFlight::onEnabled() {
  object().setLayerBelow(featuredLayer);
  time_ = 0;
  fly();
}

void BallFlight::onFrame() {
  time_ += frameTime();
  fly();
}

void BallFlight::fly() {
  constexpr int pieces = 12;
  constexpr float age = 0.3f;  // of the trail's end, in seconds
  object().setLocalPosition(placeAfter(time_));
  if (!trail) return;
  trail->points.clear();
  for (int i = pieces; i >= 0; --i)
    trail->points.add(object().parent()->toWorld(placeAfter(std::max(time_ - age * float(i) / pieces, 0.0f))));
}

Vector3 BallFlight::placeAfter(float seconds) const {
  Vector3 start = from;
  for (const BallArc& arc : arcs) {
    if (seconds < arc.seconds) {
      const float share = seconds / arc.seconds;
      return blend(start, arc.to, share) + Vector3{0, 4 * arc.rise * share * (1 - share), 0};
    }
    seconds -= arc.seconds;
    start = arc.to;
  }
  return start;
}
