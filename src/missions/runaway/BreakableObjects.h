// Things on the line that a train without brakes sends flying: crates, bales, barrels, a barrier.
#pragma once

#include "platform/platform.h"
#include "platform/space/RigidBody.h"

namespace platform {
class ParticleEmitter;
}

// Marks what smashes breakable things.
class Dummy : public Component {
 public:
  DESCRIBED(Dummy)
};

// One thing of a heap. It stands still until something marked with Dummy hits it.
class BreakableObjects : public Component, public ContactListener {
 public:
  float explosionForce = 0, explosionRadius = 1;
  Ref<RigidBody> rigid;
  List<Ref<Collider>> hitColliders;  // by its last explosion
  // Of the whole heap, and may be missing.
  Ref<ParticleEmitter> splinters;
  Ref<SoundSource> crash;

  static inline Event<Vector3> smashed;  // where something has just been hit

  void onCollision(Ref<Collider> other, Vector3 point) override;
  void Explode(Vector3 point);

  DESCRIBED(BreakableObjects)

 protected:
  void onCreated() override;
  void onStart() override;
  void onPhysicsStep() override;

 private:
  void beCarriedAlong(const SceneObject& ram);

  bool isLoose_ = false;
};
