/*
 * Carries objects along splines by a distance, metres_, of which `position` is the public copy. A
 * step takes over outside writes in takeWritten(), may change splines in takeBranch(), moves on in
 * go() and sets the transform in place(). stands() compares the present state with what go() and
 * place() recorded, so applyLateWrites() touches just the followers that something has changed
 * since.
 */
#include "platform/motion/Follower.h"

#include "platform/motion/ActiveList.h"

namespace platform {

DESCRIPTION(BranchChooser, Component)
DESCRIPTION(Follower, Component, spline, position, speed, forward, relative, atEnd, movesIn, chooser, refresh)

namespace {
ActiveList<Follower> followers;
}

void Follower::advanceAll(MovesIn when) {
  followers.each([&](Follower& follower) {
    if (follower.movesIn == when) follower.advance(frameTime());
  });
}

void Follower::applyLateWrites() {
  followers.each([](Follower& follower) {
    if (!follower.stands()) follower.refresh();
  });
}

void Follower::onEnabled() {
  followers.add(this);
  refresh();
}
void Follower::onDisabled() { followers.remove(this); }

void Follower::refresh() {
  if (!spline) return;
  takeWritten();
  place();
}

void Follower::advance(float seconds) {
  if (!spline) return;
  bool arrived = false;
  if (speed != 0 && seconds > 0) {
    takeWritten();
    // A relative speed of 0.1 on a spline 50 long is 5 units per second.
    double travel = std::abs(speed) * static_cast<double>(seconds) * (relative ? spline->length() : 1);
    arrived = go(chooser ? takeBranch(travel) : travel);
  }
  if (!stands()) refresh();
  // Raised after placing, so that a handler finds the object at its new place.
  if (arrived) endReached.raise();
}

// Switches to the branch that the chooser picks at a connection within this distance. Returns the distance left to go.
double Follower::takeBranch(double travel) {
  auto here = static_cast<float>(metres_);
  auto meeting = SplineConnection::ahead(*spline, here, static_cast<float>(metres_ + (forward ? travel : -travel)));
  if (!meeting.point) return travel;
  Ref<SceneObject> chosen = chooser->SelectConnectedControlPoint(this, meeting.connection, meeting.point);
  if (!chosen || chosen == meeting.point || !chosen->parent()) return travel;
  Ref<Spline> next = chosen->parent()->find<Spline>();
  int i = next ? next->indexOf(*chosen) : -1;
  // A choice that is no point of a spline leaves the follower on its present one.
  if (i < 0) return travel;

  Vector3 heading = spline->sampleAt(meeting.distance).direction * (forward ? 1.0f : -1.0f);
  float start = next->distanceOf(i);
  // From the start of the next spline it can only go forward, from the end only backward. In
  // between it takes the direction that fits its heading.
  forward = start <= 0 || (start < next->length() && dot(heading, next->sampleAt(start).direction) >= 0);
  // placedOn_ changes too, or takeWritten() would recompute metres_ from the rounded relative
  // position.
  spline = placedOn_ = next;
  metres_ = start;
  return std::max(travel - std::abs(meeting.distance - here), 0.0);
}

// Advances by this distance. Returns true on reaching an end.
bool Follower::go(double travel) {
  double length = spline->length(), end = forward ? length : 0;
  // Lets a follower that waits at its end raise endReached once, not in every frame.
  bool stoodThere = metres_ == end;
  double beyond = travel - std::abs(end - metres_);
  if (beyond < 0) {
    metres_ += forward ? travel : -travel;
  } else if (atEnd == AtEnd::stop) {
    metres_ = end;
  } else {
    if (atEnd == AtEnd::pingPong) forward = !forward;
    // At 9 of 10 with 3 to go, 2 are left beyond the end: pingPong comes back to 8, loop goes on
    // at 2.
    beyond = std::min(beyond, length);
    metres_ = forward ? beyond : length - beyond;
  }
  position = written_ = static_cast<float>(relative && length > 0 ? metres_ / length : metres_);
  moved_ = true;
  return beyond >= 0 && !(stoodThere && atEnd == AtEnd::stop);
}

bool Follower::stands() const {
  return !moved_ && position == written_ && spline == placedOn_ &&
         (!spline || (spline->version() == splineVersion_ && object().transformVersion() == objectVersion_));
}

void Follower::takeWritten() {
  double length = spline->length();
  // written_ starts as NaN, which equals nothing, so the first call always takes `position`. While
  // nobody writes it, metres_ keeps its finer value.
  if (position != written_ || (relative && spline != placedOn_)) metres_ = relative ? position * length : position;
  metres_ = metres_ > 0 ? std::min(metres_, length) : 0;
  position = written_ = static_cast<float>(relative && length > 0 ? metres_ / length : metres_);
}

void Follower::place() {
  Spline::Sample there = spline->sampleAt(static_cast<float>(metres_));
  SceneObject& me = object();
  me.setPosition(there.position);
  me.setRotation(lookRotation(there.direction));
  moved_ = false;
  placedOn_ = spline;
  splineVersion_ = spline->version();
  // Read after the move, so that the follower's own change doesn't count as one from outside.
  objectVersion_ = me.transformVersion();
}

}  // namespace platform
