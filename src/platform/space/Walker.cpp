/*
 * Holds what a walker has been asked to do; Walking reads it once a frame, searches the way and
 * moves the object.
 */
#include "platform/space/Walker.h"

#include "platform/space/WalkingInternal.h"

namespace platform {

DESCRIPTION(Walker, Component, speed, radius, stoppingDistance)

void Walker::onEnabled() { Walking::all().add(*this); }
void Walker::onDisabled() { Walking::all().remove(*this); }

void Walker::setDestination(Vector3 point) {
  destination_ = point;
  state_ = State::pending;
  asked_ = false;
}

void Walker::standStill() { Walking::all().stop(*this); }

void Walker::warp(Vector3 point) {
  object().setPosition(point);
  // Comes after the move, because enter() looks for ground where the object is now. It also has a
  // path under way searched anew.
  if (active()) Walking::all().enter(*this);
}

WalkPath Walker::pathTo(Vector3 point) const { return Walking::all().pathTo(*this, point); }

float Walker::remainingDistance() const { return state_ == State::pending ? INFINITY : remaining_; }

}  // namespace platform
