// Rigid bodies and spring joints.
#pragma once

#include "platform/space/Collider.h"

namespace platform {

// Simulates its object, shaped by the colliders on and below it. Changed fields take effect in the next physics step.
// Setting the object's transform teleports the body.
class RigidBody : public Component {
 public:
  struct Axes {
    bool x = false, y = false, z = false;
    bool operator==(const Axes&) const = default;
    DESCRIBED_RECORD
  };

  float mass = 1;
  bool gravity = true;
  Vector3 velocity;
  Vector3 angularVelocity;  // degrees a second about each axis
  Axes frozenPosition, frozenRotation;

  void freeze();  // freezes all axes
  void release();

  // Applied during the next physics step.
  void addForce(Vector3 force) { force_ += force; }
  void addTorque(Vector3 torque) { torque_ += torque; }
  // An impulse that falls off to 0 at the radius. `lift` lowers its apparent centre, to throw things upwards.
  void addExplosion(float impulse, Vector3 centre, float radius, float lift = 0);

  DESCRIBED(RigidBody)

 protected:
  friend class Physics;

  void onEnabled() override;
  void onDisabled() override;
  void onMoved() override;

 private:
  Vector3 force_, torque_;
  struct BodyProxy* proxy_ = nullptr;  // in the physics world
};

// A spring that keeps the distance between two anchors within [minDistance, maxDistance]. Without `other`, the second
// anchor is the world position where the joint was enabled. It acts on whichever ends have a rigid body. Fields may
// change at any time.
class SpringJoint : public Component {
 public:
  Ref<SceneObject> other;
  Vector3 anchor, otherAnchor;  // each in its object's local space
  float minDistance = 0, maxDistance = 0;
  float spring = 10, damper = 0.2f;

  DESCRIBED(SpringJoint)

 protected:
  friend class Physics;

  void onEnabled() override;
  void onDisabled() override;

 private:
  Vector3 place_;
};

}  // namespace platform
