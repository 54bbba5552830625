#include "missions/runaway/BreakableObjects.h"

#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/drawing/Featured.h"
#include "platform/space/Raycast.h"
#include "trip/driver/PlayerTrainManager.h"

DESCRIPTION(Dummy, Component)
DESCRIPTION(BreakableObjects, Component, explosionRadius, splinters, crash)

void BreakableObjects::onCreated() {
  rigid = object().find<RigidBody>();
  rigid->freeze();
}

// The driver must see what lies on the line.
void BreakableObjects::onStart() { object().setLayerBelow(featuredLayer); }

void BreakableObjects::onCollision(Ref<Collider> other, Vector3 point) {
  explosionForce = 0.8f;
  if (!other || !other->object().find<Dummy>()) return;
  Explode(point);
  beCarriedAlong(other->object());
  object().find<Collider>()->setTrigger(true);
  smashed.raise(point);
  if (splinters && !splinters->isPlaying()) {
    splinters->object().setPosition(point);
    splinters->play();
  }
  if (crash && !crash->isPlaying()) crash->play();
}

void BreakableObjects::Explode(Vector3 point) {
  constexpr float lift = 1;
  rigid->release();
  isLoose_ = true;
  hitColliders = collidersWithin(point, explosionRadius);
  for (const Ref<Collider>& hit : hitColliders)
    if (const Ref<RigidBody> body = hit->body()) body->addExplosion(explosionForce, point, explosionRadius, lift);
}

// The train is moved along its rails and passes on no speed of its own. What it hits flies off faster than the train
// runs, and to one side. After that the engine doesn't touch it again, or it would drag it along.
void BreakableObjects::beCarriedAlong(const SceneObject& ram) {
  constexpr float middle = 0.1f, tumbling = 40;  // metres from the track's middle; degrees a second per metre a second
  const float speed = PlayerTrainManager::speed * PlayerTrainManager::unitsPerKmh;
  const float right = ram.toLocal(object().position()).x;
  const float side = std::abs(right) > middle ? std::copysign(1.0f, right) : rng().integer(0, 2) ? 1.0f : -1.0f;
  rigid->velocity += ram.rotation() * Vector3{side * rng().real(0.15f, 0.45f), 0, rng().real(1, 1.25f)} * speed;
  rigid->angularVelocity = Vector3{rng().real(-1, 1), rng().real(-1, 1), rng().real(-1, 1)} * (tumbling * speed);
}

// The land has no colliders: what comes down on it bounces, and soon lies.
void BreakableObjects::onPhysicsStep() {
  constexpr float halfHeight = 0.15f, bounce = 0.35f, grip = 0.7f;
  if (!isLoose_ || Terrain::all().empty()) return;
  const Vector3 place = object().position();
  const float ground = Terrain::all()[0]->worldHeightAt(place.x, place.z) + halfHeight;
  if (place.y > ground) return;
  object().setPosition({place.x, ground, place.z});
  Vector3& velocity = rigid->velocity;
  velocity = {velocity.x * grip, std::abs(velocity.y) * bounce, velocity.z * grip};
  rigid->angularVelocity *= grip;
}
