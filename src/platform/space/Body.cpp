/*
 * Ties bodies and spring joints to the physics world for as long as they are switched on, and sets
 * a body's velocity directly where a change must not wait for forces.
 */
#include "platform/space/PhysicsInternal.h"

namespace platform {

RECORD_DESCRIPTION(Body::Axes, x, y, z)
DESCRIPTION(Body, Component, mass, gravity, velocity, spin, frozenMoves, frozenTurns)
DESCRIPTION(SpringJoint, Component, other, anchor, otherAnchor, leastDistance, greatestDistance, spring, damper)

void Body::freeze() {
  frozenMoves = frozenTurns = {true, true, true};
  // Cleared, so that release() doesn't bring the old motion back.
  velocity = spin = {};
}

void Body::release() { frozenMoves = frozenTurns = {}; }

void Body::addExplosion(float impulse, Vector3 centre, float radius, float lift) {
  float far = distance(object().position(), centre);
  if (far > radius) return;
  Vector3 away = normalized(object().position() - (centre - Vector3{0, lift, 0}));
  // With impulse 10, radius 4, mass 2 and distance 1, the velocity gains 10 * 0.75 / 2 = 3.75.
  velocity += away * (impulse * (1 - far / std::max(radius, 0.0001f)) / std::max(mass, 0.0001f));
}

void Body::onEnabled() { Physics::world().add(*this); }
void Body::onDisabled() { Physics::world().remove(*this); }
void Body::onMoved() {
  if (presence_) presence_->placed = true;
}

void SpringJoint::onEnabled() {
  // Taken once: later changes of the anchor don't shift it.
  place_ = object().toWorld(anchor);
  Physics::world().add(*this);
}
void SpringJoint::onDisabled() { Physics::world().remove(*this); }

}  // namespace platform
