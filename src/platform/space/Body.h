// Things that physics moves: they fall, are pushed, bump into colliders and hang on springs.
#pragma once

#include "platform/space/Collider.h"

namespace platform {

// Moves its object, shaped by the colliders here and below. Its fields may change at any time and count from the next
// physics step on. Setting the object's place moves the body there.
class Body : public Component {
 public:
  struct Axes {
    bool x = false, y = false, z = false;
    bool operator==(const Axes&) const = default;
    DESCRIBED_RECORD
  };

  float mass = 1;
  bool gravity = true;
  Vector3 velocity;
  Vector3 spin;  // degrees a second about each axis
  Axes frozenMoves, frozenTurns;

  void freeze();  // all motion: only setting the object's place moves it now
  void release();

  // For the next physics step.
  void addForce(Vector3 force) { force_ += force; }
  void addTorque(Vector3 torque) { torque_ += torque; }
  // At once. It fades towards the radius, beyond which nothing happens; `lift` lets it come from that far below.
  void addExplosion(float impulse, Vector3 centre, float radius, float lift = 0);

  DESCRIBED(Body)

 protected:
  friend class Physics;

  void onEnabled() override;
  void onDisabled() override;
  void onMoved() override;

 private:
  Vector3 force_, torque_;
  struct BodyPresence* presence_ = nullptr;  // in the physics world
};

// Keeps a body within a distance, by a spring that pulls beyond the greatest and pushes below the least. It ties its
// own object to another one, or to the place in the world where it was switched on. Whichever end has a body gives way.
// Fields may change at any time.
class SpringJoint : public Component {
 public:
  Ref<SceneObject> other;
  Vector3 anchor, otherAnchor;  // each in its object's own space
  float leastDistance = 0, greatestDistance = 0;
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
