/*
 * Adds bodies and spring joints to the physics world while they are enabled, and lets freezing and
 * explosions change the velocity directly instead of gathering a force.
 */
#include "platform/space/PhysicsInternal.h"

namespace platform {

RECORD_DESCRIPTION(RigidBody::Axes, x, y, z)
DESCRIPTION(RigidBody, Component, mass, gravity, velocity, angularVelocity, frozenPosition, frozenRotation)
DESCRIPTION(SpringJoint, Component, other, anchor, otherAnchor, minDistance, maxDistance, spring, damper)

void RigidBody::freeze() {
  frozenPosition = frozenRotation = {true, true, true};
  velocity = angularVelocity = {};
}

void RigidBody::release() { frozenPosition = frozenRotation = {}; }

// The push falls linearly with distance: impulse 10, mass 2, radius 4 and distance 1 add 10 * (1 -
// 1/4) / 2 = 3.75. `lift` changes only the direction, not the falloff. The lower bounds keep a
// radius or mass of 0 from dividing by 0.
void RigidBody::addExplosion(float impulse, Vector3 centre, float radius, float lift) {
  float far = distance(object().position(), centre);
  if (far > radius) return;
  Vector3 away = normalized(object().position() - (centre - Vector3{0, lift, 0}));
  velocity += away * (impulse * (1 - far / std::max(radius, 0.0001f)) / std::max(mass, 0.0001f));
}

void RigidBody::onEnabled() { Physics::world().add(*this); }
void RigidBody::onDisabled() { Physics::world().remove(*this); }
void RigidBody::onMoved() {
  if (proxy_) proxy_->placed = true;
}

void SpringJoint::onEnabled() {
  place_ = object().toWorld(anchor);
  Physics::world().add(*this);
}
void SpringJoint::onDisabled() { Physics::world().remove(*this); }

}  // namespace platform
