/*
 * These methods mostly record a wish or pass it on; the shared Navigation reads the state,
 * destination and request flag in its next step and does the walking.
 */
#include "platform/space/NavAgent.h"

#include "platform/space/NavigationInternal.h"

namespace platform {

DESCRIPTION(NavAgent, Component, speed, radius, stoppingDistance)

void NavAgent::onEnabled() { Navigation::all().add(*this); }
void NavAgent::onDisabled() { Navigation::all().remove(*this); }

void NavAgent::setDestination(Vector3 point) {
  destination_ = point;
  // Replaces any earlier path, even one already requested.
  state_ = State::pending;
  asked_ = false;
}

void NavAgent::standStill() { Navigation::all().stop(*this); }

void NavAgent::warp(Vector3 point) {
  object().setPosition(point);
  // An inactive agent is in no crowd and enters one when enabled.
  if (active()) Navigation::all().enter(*this);
}

NavPathStatus NavAgent::pathTo(Vector3 point) const { return Navigation::all().pathTo(*this, point); }

float NavAgent::remainingDistance() const { return state_ == State::pending ? INFINITY : remaining_; }

}  // namespace platform
