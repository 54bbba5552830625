/*
 * Drives three independent kinds of motion: a vehicle that shuttles on a spline, a pulsing height
 * and a steady spin. The shuttle runs as a sequence that watches the follower's position and
 * starts a second sequence for each gain of speed.
 */
#include "mapview/life/MovingParts.h"

#include "presentation/sound/TripVolumes.h"

DESCRIPTION(VechicleAiMovement, Component, totalSpeed, planeSound, _splineController, body)
DESCRIPTION(MapAIVehicleAnimation, Component, _animationSpeed, _yScaleLowerLimit, _yScaleUpperLimit)
DESCRIPTION(RotateAroundLocalAxis, Component, localAxisToRotateAround, speed, offset)

// Shuttling ----------------------------------------------------------------------------------------------------------

Sequence VechicleAiMovement::shuttle() {
  Follower& follower = *_splineController;
  // Runs beside this loop instead of being awaited, so the end of the spline is watched during the
  // speeding up too.
  start(changeSpeed(0, totalSpeed));
  co_await nextFrame;
  while (true) {
    const float place = follower.relative ? follower.position : follower.spline->fractionAt(follower.position);
    // An exact comparison, so the follower must come to rest on precisely 0 or 1. Once the
    // direction is flipped, the same place no longer matches, and the turn happens once per end.
    if (place == (follower.forward ? 1 : 0)) {
      follower.forward = !follower.forward;
      follower.speed = 0;
      if (body) body->turn({0, 1, 0}, 180);
      co_await seconds(rng().integer(1, 5));
      start(changeSpeed(0, totalSpeed));
    }
    co_await nextFrame;
  }
}

Sequence VechicleAiMovement::changeSpeed(float from, float to) {
  constexpr float duration = 2, silentSpeed = 0.15f;
  for (float t = 0; t < duration; co_await nextFrame) {
    t += frameTime();
    // The time may overshoot, for instance 1.99 + 0.02 = 2.01. The clamp turns that into 1, so the
    // last step sets exactly the final speed.
    const float speed = _splineController->speed = blend(from, to, clamp01(t / duration));
    if (planeSound) planeSound->volume = remap(speed, silentSpeed, 1, 0, totalSpeed) * effectsSlider();
  }
}

// Shaking ------------------------------------------------------------------------------------------------------------

void MapAIVehicleAnimation::onEnabled() {
  if (_yScaleLowerLimit >= _yScaleUpperLimit) {
    logError("_yScaleUpperLimit must be greater than _yScaleLowerLimit");
    _yScaleLowerLimit = 0.9f, _yScaleUpperLimit = 1;
  }
  // Kept for onDisabled, which restores it, and for onFrame, which leaves the width and depth as
  // they were.
  _startLocalScale = object().scale();
  _timer = 0;
}

void MapAIVehicleAnimation::onFrame() {
  _timer += frameTime() * _animationSpeed;
  // The absolute value folds the negative half of the wave up, so one unit of the timer has two
  // peaks, at 0.25 and 0.75.
  const float pulse = std::abs(std::sin(360 * toRadians * _timer));
  const float height = _yScaleUpperLimit + (_yScaleUpperLimit - _yScaleLowerLimit) * pulse;
  object().setScale({_startLocalScale.x, height, _startLocalScale.z});
}

// Turning ------------------------------------------------------------------------------------------------------------

Vector3 RotateAroundLocalAxis::localAxis() const {
  // In the order of LocalAxis, whose value is the index: `right` is 2 and gives {1, 0, 0}. A new
  // or moved enumerator needs the same change here.
  constexpr std::array<Vector3, 6> axes{{{0, 0, 1}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}}};
  return axes[static_cast<std::size_t>(localAxisToRotateAround)];
}
