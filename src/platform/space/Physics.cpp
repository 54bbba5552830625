/*
 * Runs collisions and rigid bodies on Bullet and answers ray and overlap queries. An enabled
 * collider has a sleeping collision object; a body adds one compound object that the solver moves.
 * Collider changes are queued by note() and must pass through applyChanges() before the Bullet
 * world is read. A step applies the queue, copies bodies to Bullet, pulls joints, simulates,
 * copies the results back, then turns the broadphase pairs into a sorted contact list. Comparing
 * this list with the previous step's decides what listeners are told.
 */
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include <algorithm>
#include <map>

#include "platform/scene/FrameStepsInternal.h"
#include "platform/scene/Lifecycle.h"
#include "platform/space/PhysicsInternal.h"

namespace platform {

namespace {

// Collision filter groups. Static colliders are never tested against each other.
enum Group {
  scenery = 1,   // solid colliders without a body
  triggers = 2,  // triggers and parts only report contacts
  parts = 4,     // solid colliders of a body
  movers = 8,    // the rigid bodies that Bullet simulates
};
// Bullet pairs two objects only if each side accepts the other, so this table is symmetric.
// Scenery (1) accepts 14, and 14 & 1 is 0, so two scenery colliders form no pair. Movers (8)
// accept 9, which leaves out parts, so a body does not collide with its own colliders.
int meets(int group) {
  switch (group) {
    case scenery:
      return triggers | parts | movers;
    case movers:
      return scenery | movers;
    default:
      return scenery | triggers | parts;
  }
}

// True as soon as one side is a mover: 1 | 8 contains the bit 8, while 2 | 4 does not.
bool moversOnly(const btBroadphaseProxy* a, const btBroadphaseProxy* b) {
  return (a->m_collisionFilterGroup | b->m_collisionFilterGroup) & movers;
}
// Computes contact points during the simulation only for pairs that the solver needs. Other pairs
// stay in the broadphase's cache, where findContacts() reads them.
void meetMovers(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
  if (moversOnly(pair.m_pProxy0, pair.m_pProxy1)) btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}

// Null for objects whose user pointer was not set: the compound objects of bodies, and the ball in
// collidersWithin().
ColliderProxy* proxyOf(const btCollisionObject* object) {
  return static_cast<ColliderProxy*>(object->getUserPointer());
}

btTransform transform(Vector3 position, Quaternion q) { return btTransform({q.x, q.y, q.z, q.w}, toBullet(position)); }

}  // namespace

void stepPhysicsWorld() { Physics::world().step(); }

Physics& Physics::world() {
  static Physics& only = *new Physics;  // never destroyed: colliders may outlive other statics
  return only;
}

Physics::Physics() {
  dispatcher_.setNearCallback(meetMovers);
  // Bullet then refreshes the bounding boxes of active objects only. Colliders are kept asleep, so
  // place() has to update theirs.
  world_.setForceUpdateAllAabbs(false);
}

// Colliders -----------------------------------------------------------------------------------------------------------

void Physics::add(Collider& collider) {
  auto* proxy = collider.proxy_ = new ColliderProxy;
  proxy->collider = collider;
  // A collider that is enabled again gets a new, higher number, and so moves to the end of the
  // notification order.
  proxy->number = ++switchedOn_;
  proxy->solid.setUserPointer(proxy);
  proxy->solid.forceActivationState(ISLAND_SLEEPING);
  collider.object().enableOnMoved();
  note(collider, true);
}

void Physics::remove(Collider& collider) {
  ColliderProxy* proxy = std::exchange(collider.proxy_, nullptr);
  if (!proxy) return;
  if (proxy->inWorld) world_.removeCollisionObject(&proxy->solid);
  // The queue holds plain pointers, so the proxy must leave it before it is deleted.
  if (proxy->noted) std::erase(noted_, proxy);
  // The body's compound shape points to this collider's shape, which is about to be freed, so it
  // has to be rebuilt.
  if (proxy->body && proxy->body->proxy_) proxy->body->proxy_->reshaped = true;
  anyChange_ = true;
  delete proxy;
  resetWorld();
}

// Resets Bullet's caches once the world is empty, so that a scene runs the same whatever ran before it.
void Physics::resetWorld() {
  if (world_.getNumCollisionObjects() > 0) return;
  pairs_.resetPool(&dispatcher_);
  solver_.reset();
}

void Physics::note(Collider& collider, bool reshaped) {
  ColliderProxy* proxy = collider.proxy_;
  if (!proxy) return;
  // Accumulates, so that a later note about a mere move does not cancel a pending rebuild.
  proxy->reshaped |= reshaped;
  if (proxy->noted) return;
  proxy->noted = true;
  noted_.push_back(proxy);
}

void Physics::applyChanges() {
  if (noted_.empty()) return;
  // Makes the next findContacts() go through the pairs again, even if the changes were applied
  // early by a ray cast.
  anyChange_ = true;
  for (ColliderProxy* proxy : noted_) {
    proxy->noted = false;
    place(*proxy);
  }
  noted_.clear();
}

void Physics::place(ColliderProxy& proxy) {
  Collider& collider = *proxy.collider;
  SceneObject& object = collider.object();
  const Matrix& world = object.world();
  Vector3 scale = object.worldScale();
  Ref<RigidBody> body = collider.body();
  if (proxy.scale != scale || proxy.body != body) proxy.reshaped = true;

  // findContacts() compares this with steps_. A move after step 7 is stamped 8, so step 8 tests
  // the collider's pairs again, and step 9 treats it as resting unless it has moved once more.
  proxy.changed = steps_;
  proxy.solid.setWorldTransform(transform(world.point(collider.centre()), object.rotation()));
  // When a whole body moves, its colliders keep their place in it except for rounding, which the
  // tolerance absorbs. Only a shift within the body makes the compound shape out of date.
  if (body && body->proxy_ && !collider.trigger()) {
    Vector3 inBody = body->object().toLocal(object.position());
    if (distance(proxy.inBody, inBody) > 0.01f) body->proxy_->reshaped = true;
    proxy.inBody = inBody;
  }
  // A new proxy starts with reshaped set, so an object that gets here has already been added to
  // the world.
  if (!proxy.reshaped) return world_.updateSingleAabb(&proxy.solid);

  // If the collider changed bodies, the old one must drop its shape and the new one must take it
  // in.
  for (Ref<RigidBody> owner : {proxy.body, body})
    if (owner && owner->proxy_) owner->proxy_->reshaped = true;
  proxy.reshaped = false;
  proxy.scale = scale;
  proxy.body = body;
  // Bullet fixes the filter group when an object is added, so a collider that became a trigger or
  // joined a body has to be taken out and added again.
  if (proxy.inWorld) world_.removeCollisionObject(&proxy.solid);
  // A mirrored object has a negative scale, but a shape needs positive sizes: -2 becomes 2.
  proxy.shape = collider.makeShape({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
  proxy.solid.setCollisionShape(proxy.shape.get());
  int group = collider.trigger() ? triggers : body ? parts : scenery;
  world_.addCollisionObject(&proxy.solid, group, meets(group));
  proxy.inWorld = true;
}

// Bodies --------------------------------------------------------------------------------------------------------------

void Physics::add(RigidBody& body) {
  auto* proxy = body.proxy_ = new BodyProxy;
  proxy->body = body;
  bodies_.add(proxy);
  body.object().enableOnMoved();
  // place() then looks up the body of each collider again and moves it from the scenery group to
  // the parts.
  for (const Ref<Collider>& collider : body.object().findAllBelow<Collider>()) note(*collider, true);
}

void Physics::remove(RigidBody& body) {
  BodyProxy* proxy = std::exchange(body.proxy_, nullptr);
  if (!proxy) return;
  // The solid is created by the first reshape(), so a body removed before its first step has none.
  if (proxy->solid) world_.removeRigidBody(proxy->solid.get());
  bodies_.remove(proxy);
  delete proxy;
  for (const Ref<Collider>& collider : body.object().findAllBelow<Collider>()) note(*collider, true);
  resetWorld();
}

// Rebuilds the compound shape from the body's colliders and replaces the rigid body. Bullet takes
// a shape's origin as the centre of mass, so the parts are shifted by the mean of their centres:
// with centres at x = 0 and x = 4, middle is 2 and the parts go to -2 and 2.
void Physics::reshape(BodyProxy& proxy) {
  SceneObject& object = proxy.body->object();
  btTransform toBody = transform(object.position(), object.rotation()).inverse();
  while (proxy.shape.getNumChildShapes() > 0) proxy.shape.removeChildShapeByIndex(0);
  btVector3 sum(0, 0, 0);
  std::vector<ColliderProxy*> parts;
  for (const Ref<Collider>& collider : object.findAllBelow<Collider>()) {
    ColliderProxy* part = collider->proxy_;
    // Leaves out colliders that belong to a nested body, and those not placed yet: their body is
    // still null and they have no shape.
    if (!part || part->body != proxy.body || collider->trigger()) continue;
    parts.push_back(part);
    sum += toBody * part->solid.getWorldTransform().getOrigin();
  }
  btVector3 middle = parts.empty() ? sum : sum / static_cast<float>(parts.size());
  for (ColliderProxy* part : parts) {
    btTransform place = toBody * part->solid.getWorldTransform();
    place.setOrigin(place.getOrigin() - middle);
    proxy.shape.addChildShape(place, part->shape.get());
  }
  proxy.middle = fromBullet(middle);

  if (proxy.solid) world_.removeRigidBody(proxy.solid.get());
  // Bullet treats a mass of zero as an immovable object.
  proxy.mass = std::max(proxy.body->mass, 0.0001f);
  btVector3 inertia(0.1f, 0.1f, 0.1f);  // of a ball, for a body without colliders
  inertia *= proxy.mass;
  if (!parts.empty()) proxy.shape.calculateLocalInertia(proxy.mass, inertia);
  proxy.solid = std::make_unique<btRigidBody>(proxy.mass, nullptr, &proxy.shape, inertia);
  // A body that fell asleep would ignore the velocities and forces that syncToBullet() hands over
  // in each step.
  proxy.solid->setActivationState(DISABLE_DEACTIVATION);
  world_.addRigidBody(proxy.solid.get(), movers, meets(movers));
  proxy.reshaped = false;
  // The new rigid body sits at the origin until syncToBullet() gives it the object's pose.
  proxy.placed = true;
}

void Physics::syncToBullet(BodyProxy& proxy) {
  RigidBody& body = *proxy.body;
  // Compares with the clamped mass, as reshape() stores it; otherwise a body with mass 0 would be
  // rebuilt in each step.
  if (proxy.reshaped || proxy.mass != std::max(body.mass, 0.0001f)) reshape(proxy);
  btRigidBody& solid = *proxy.solid;
  // Writes the pose only after a change from outside, so that Bullet otherwise continues from its
  // own transform.
  if (proxy.placed) {
    proxy.placed = false;
    SceneObject& object = body.object();
    Quaternion rotation = object.rotation();
    // Bullet's position is the centre of mass. An unrotated object at x = 5 with middle at x = 2
    // is placed at 7, and syncFromBullet() subtracts the 2 again.
    solid.setWorldTransform(transform(object.position() + rotation * proxy.middle, rotation));
    solid.setInterpolationWorldTransform(solid.getWorldTransform());
  }
  // Gives 1 for a free axis and 0 for a frozen one. Multiplying by it also removes velocity that
  // game code set along a frozen axis.
  auto free = [](RigidBody::Axes frozen) { return btVector3(!frozen.x, !frozen.y, !frozen.z); };
  solid.setLinearFactor(free(body.frozenPosition));
  solid.setAngularFactor(free(body.frozenRotation));
  solid.setLinearVelocity(toBullet(body.velocity) * solid.getLinearFactor());
  solid.setAngularVelocity(toBullet(body.angularVelocity * toRadians) * solid.getAngularFactor());
  solid.setGravity(body.gravity ? world_.getGravity() : btVector3(0, 0, 0));
  // Forces act for one step: taking them also clears them.
  solid.applyCentralForce(toBullet(std::exchange(body.force_, {})));
  solid.applyTorque(toBullet(std::exchange(body.torque_, {})));
}

void Physics::syncFromBullet(BodyProxy& proxy) {
  RigidBody& body = *proxy.body;
  const btTransform& place = proxy.solid->getWorldTransform();
  btQuaternion q = place.getRotation();
  Quaternion rotation{q.x(), q.y(), q.z(), q.w()};
  SceneObject& object = body.object();
  RigidBody::Axes all{true, true, true};
  if (body.frozenRotation != all) object.setRotation(rotation);
  if (body.frozenPosition != all) object.setPosition(fromBullet(place.getOrigin()) - rotation * proxy.middle);
  object.world();  // reading the transform re-arms onMoved
  // Cleared after the writes above, so that they do not pass for a move by game code.
  proxy.placed = false;
  body.velocity = fromBullet(proxy.solid->getLinearVelocity());
  body.angularVelocity = fromBullet(proxy.solid->getAngularVelocity()) * toDegrees;
}

// One implicit Euler step of a damped spring, which stays stable at any stiffness.
void Physics::pull(SpringJoint& joint) {
  // One end of the joint. Without a simulated body it is a fixed point: its velocity and ease are
  // 0 and pushes do nothing.
  struct End {
    btRigidBody* solid = nullptr;
    btVector3 place, arm{0, 0, 0};
    End(const Ref<SceneObject>& object, Vector3 place) : place(toBullet(place)) {
      Ref<RigidBody> body = object ? object->findAbove<RigidBody>() : nullptr;
      if (!body || !body->proxy_ || !body->proxy_->solid) return;
      solid = body->proxy_->solid.get();
      arm = this->place - solid->getCenterOfMassPosition();
    }
    // The speed that the anchor would have after this step without the joint. Gravity is added
    // here because Bullet applies it later, inside stepSimulation().
    float velocity(const btVector3& along) const {
      if (!solid) return 0;
      btVector3 soon =
          solid->getLinearVelocity() +
          (solid->getGravity() + solid->getTotalForce() * solid->getInvMass()) * solid->getLinearFactor() * physicsStep;
      return (soon + solid->getAngularVelocity().cross(arm)).dot(along);
    }
    float ease(const btVector3& along) const {  // the effective inverse mass along a direction
      if (!solid) return 0;
      btVector3 turn = solid->getInvInertiaTensorWorld() * (arm.cross(along) * solid->getAngularFactor());
      return (along * solid->getLinearFactor()).dot(along) * solid->getInvMass() + turn.cross(arm).dot(along);
    }
    void push(const btVector3& impulse) const {
      if (solid) solid->applyImpulse(impulse, arm);
    }
  };
  End a(joint.object(), joint.object().toWorld(joint.anchor));
  End b(joint.other, joint.other ? joint.other->toWorld(joint.otherAnchor) : joint.place_);

  btVector3 along = b.place - a.place;
  float distance = along.length();
  // Keeps 0 <= least <= greatest whatever the joint's settings. With a range of 1 to 3, a distance
  // of 3.5 gives an error of 0.5, 0.6 gives -0.4, and 2 gives 0, which leaves the joint slack.
  float least = std::max(joint.minDistance, 0.0f), greatest = std::max(joint.maxDistance, least);
  float error = distance > greatest ? distance - greatest : distance < least ? distance - least : 0;
  if (error == 0 || distance < 0.0001f) return;
  along /= distance;

  // Solves for the impulse using the speed it will itself produce. With a step of 0.02, spring
  // 100, damper 1, error 0.3, ease 1 and both ends at rest, stiffness is 3, softness 16.67 and
  // towards 10. The impulse is 10 / 17.67 = 0.57, a little below the explicit 0.6.
  float stiffness = joint.damper + physicsStep * joint.spring, ease = a.ease(along) + b.ease(along);
  // Both ends may be immovable along this direction, or spring and damper both zero; the divisions
  // below need positive values.
  if (stiffness <= 0 || ease <= 0) return;
  float softness = 1 / (physicsStep * stiffness);
  float towards = b.velocity(along) - a.velocity(along) + joint.spring / stiffness * error;
  btVector3 impulse = along * (towards / (ease + softness));
  a.push(impulse);
  b.push(-impulse);
}

void Physics::moveBodies() {
  if (bodies_.empty()) return;
  for (BodyProxy* proxy : bodies_) syncToBullet(*proxy);
  // Needs the velocities and forces that syncToBullet() has just set. Each joint sees the impulses
  // of the joints before it.
  for (SpringJoint* joint : joints_) pull(*joint);
  // With 0 as the maximum of substeps, Bullet makes one step of exactly this length.
  world_.stepSimulation(physicsStep, 0);
  for (BodyProxy* proxy : bodies_) syncFromBullet(*proxy);
  // The objects have just moved, so their colliders must follow before contacts are searched.
  applyChanges();
}

// Contacts ------------------------------------------------------------------------------------------------------------

void Physics::step() {
  applyChanges();
  moveBodies();
  findContacts();
  ++steps_;  // last: what moves before the next step, even if a ray has noticed it, belongs to that one
}

// An overlap test without contact points: enough for triggers, and much faster.
static bool overlaps(const btCollisionObject& a, const btCollisionObject& b) {
  auto& first = static_cast<const btConvexShape&>(*a.getCollisionShape());
  auto& second = static_cast<const btConvexShape&>(*b.getCollisionShape());
  btGjkEpaSolver2::sResults result;
  btVector3 guess = b.getWorldTransform().getOrigin() - a.getWorldTransform().getOrigin();
  // Distance() measures the shapes without their margins and returns false if even these overlap.
  // A sphere is a point with its radius as margin: radii 1 and 0.5 at a distance of 1.4 overlap,
  // since 1.4 <= 1.5.
  bool apart = btGjkEpaSolver2::Distance(&first, a.getWorldTransform(), &second, b.getWorldTransform(), guess, result);
  return !apart || result.distance <= first.getMargin() + second.getMargin();
}

bool Physics::touch(ColliderProxy& a, ColliderProxy& b, Contact& contact) {
  // The shortcut finds no contact point, which is fine for triggers, as their notifications do not
  // pass one.
  if (contact.trigger && a.shape->isConvex() && b.shape->isConvex()) return overlaps(a.solid, b.solid);
  struct FirstPoint : btCollisionWorld::ContactResultCallback {
    bool found = false;
    Vector3 point;
    btScalar addSingleResult(btManifoldPoint& at, const btCollisionObjectWrapper*, int, int,
                             const btCollisionObjectWrapper*, int, int) override {
      // Bullet may also report points that are still apart. A gap of 0.015 counts for solid
      // colliders but not for triggers.
      if (!found && at.getDistance() <= m_closestDistanceThreshold) {
        found = true;
        point = fromBullet(at.getPositionWorldOnB());
      }
      return 0;
    }
  } result;
  // Resting bodies are held slightly apart, so solid contacts need a tolerance.
  result.m_closestDistanceThreshold = contact.trigger ? 0 : 0.02f;
  world_.contactPairTest(&a.solid, &b.solid, result);
  contact.point = result.point;
  return result.found;
}

void Physics::findContacts() {
  // With the same list on both sides, each contact is known: triggers get onInside() and solid
  // contacts stay silent.
  if (!anyChange_) return notifyContacts(contacts_, contacts_);
  // Reset before listeners run, so that what they change is looked at in the next step.
  anyChange_ = false;
  std::vector<Contact> before = std::exchange(contacts_, {});
  btBroadphasePairArray& pairs = pairs_.getOverlappingPairCache()->getOverlappingPairArray();
  for (int i = 0; i < pairs.size(); ++i) {
    // Must come before the proxies are used, because movers have none.
    if (moversOnly(pairs[i].m_pProxy0, pairs[i].m_pProxy1)) continue;
    ColliderProxy* a = proxyOf(static_cast<btCollisionObject*>(pairs[i].m_pProxy0->m_clientObject));
    ColliderProxy* b = proxyOf(static_cast<btCollisionObject*>(pairs[i].m_pProxy1->m_clientObject));
    if (a->body && a->body == b->body) continue;
    // Bullet gives the two in no useful order. Sorting by number turns 9 and 4 into the key (4, 9)
    // every time, so a contact can be found again.
    if (a->number > b->number) std::swap(a, b);
    Contact contact{a->number, b->number, a->collider, b->collider, a->collider->trigger() || b->collider->trigger()};
    // If neither collider moved, the previous answer still holds, which saves the exact test. The
    // binary search relies on the list having been sorted at the end of the previous search.
    bool resting = a->changed < steps_ && b->changed < steps_;
    if (resting ? std::binary_search(before.begin(), before.end(), contact) : touch(*a, *b, contact))
      contacts_.push_back(contact);
  }
  std::sort(contacts_.begin(), contacts_.end());
  notifyContacts(before, contacts_);
}

// Notifies the listeners on the collider's object and on its body's.
template <class Notice>
static void tell(const Ref<Collider>& collider, Notice notice) {
  if (!collider) return;
  // Collected first, because a listener may add or remove components while it is being told.
  List<Ref<Component>> takers;
  auto gather = [&](const SceneObject& object) {
    for (Component* component : object.components())
      if (component->active() && dynamic_cast<ContactListener*>(component)) takers.add(component);
  };
  gather(collider->object());
  // Skips the body's object if the collider sits on it too, so that its listeners are not told
  // twice.
  if (Ref<RigidBody> body = collider->body(); body && &body->object() != &collider->object()) gather(body->object());
  for (const Ref<Component>& taker : takers) {
    if (!taker || !taker->active()) continue;
    try {
      notice(dynamic_cast<ContactListener&>(*taker));
    } catch (...) {
      reportError("a contact", taker.get());
    }
  }
}

void Physics::notifyContacts(const std::vector<Contact>& before, const std::vector<Contact>& now) {
  // A listener may disable a collider; a disabled one gets and causes no further notifications.
  auto both = [](const Contact& contact, auto notice) {
    // Checked again before the second side, as the first side's listeners may have disabled either
    // collider.
    auto on = [&] { return contact.first && contact.second && contact.first->active() && contact.second->active(); };
    if (on()) tell(contact.first, [&](ContactListener& told) { notice(told, contact.second); });
    if (on()) tell(contact.second, [&](ContactListener& told) { notice(told, contact.first); });
  };
  auto old = before.begin();
  // Ends an old contact. It does not ask whether the colliders are active, so a trigger contact
  // also ends with onLeave() when one of them was disabled. Solid contacts end silently.
  auto leave = [&] {
    if (old->trigger) {
      tell(old->first, [&](ContactListener& told) { told.onLeave(old->second); });
      tell(old->second, [&](ContactListener& told) { told.onLeave(old->first); });
    }
    ++old;
  };
  // Walks both sorted lists together. With (1,2), (1,5) before and (1,5), (3,4) now, (1,2) leaves,
  // (1,5) is known and (3,4) is new.
  for (const Contact& contact : now) {
    while (old != before.end() && old->key() < contact.key()) leave();
    bool known = old != before.end() && old->key() == contact.key();
    if (known) ++old;
    if (!contact.trigger) {
      if (!known)
        both(contact,
             [&](ContactListener& told, const Ref<Collider>& other) { told.onCollision(other, contact.point); });
    } else if (known) {
      both(contact, [](ContactListener& told, const Ref<Collider>& other) { told.onInside(other); });
    } else {
      both(contact, [](ContactListener& told, const Ref<Collider>& other) { told.onEnter(other); });
    }
  }
  while (old != before.end()) leave();
}

// Rays ----------------------------------------------------------------------------------------------------------------

namespace {

struct Hits : btCollisionWorld::RayResultCallback {
  Hits(const Ray& ray, float length, Layers layers) : ray(ray), length(length), layers(layers) {
    m_collisionFilterGroup = m_collisionFilterMask = ~0;
  }

  bool needsCollision(btBroadphaseProxy* proxy) const override {
    // A body's compound object repeats the shapes of its colliders and has no ColliderProxy to
    // look up.
    if (proxy->m_collisionFilterGroup == movers) return false;
    auto* owner = proxyOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
    return layers & layer(owner->collider->object().layer());
  }
  btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorld) override {
    const btCollisionObject* object = result.m_collisionObject;
    btVector3 normal =
        inWorld ? result.m_hitNormalLocal : object->getWorldTransform().getBasis() * result.m_hitNormalLocal;
    // Bullet reports hits as a fraction of the ray: 0.25 of a length of 20 is a distance of 5.
    float distance = result.m_hitFraction * length;
    RayHit hit{proxyOf(object)->collider, ray.at(distance), fromBullet(normal), distance};
    if (all) {
      found.add(hit);
      // Keeps the ray at full length, so that colliders behind this one are found too.
      return 1;
    }
    found = {hit};
    // Shortens the ray to this hit. Bullet then reports only closer ones, so the last hit stored
    // is the nearest.
    return m_closestHitFraction = result.m_hitFraction;
  }

  Ray ray;
  float length;
  Layers layers;
  bool all = false;
  List<RayHit> found;
};

}  // namespace

std::optional<RayHit> Physics::castRay(const Ray& ray, float length, Layers layers) {
  // Lets the ray see what moved since the last step.
  applyChanges();
  Hits hits(ray, length, layers);
  world_.rayTest(toBullet(ray.origin), toBullet(ray.at(length)), hits);
  return hits.found.empty() ? std::nullopt : std::optional(hits.found[0]);
}

List<RayHit> Physics::castRayAll(const Ray& ray, float length, Layers layers) {
  applyChanges();
  Hits hits(ray, length, layers);
  hits.all = true;
  world_.rayTest(toBullet(ray.origin), toBullet(ray.at(length)), hits);
  // Hits come in the order of Bullet's tree. Equal distances are ordered by address, so that the
  // comparison is never undecided.
  std::sort(hits.found.begin(), hits.found.end(), [](const RayHit& a, const RayHit& b) {
    return std::pair(a.distance, a.collider.get()) < std::pair(b.distance, b.collider.get());
  });
  return hits.found;
}

List<Ref<Collider>> Physics::collidersWithin(Vector3 centre, float radius, Layers layers) {
  struct Touching : btCollisionWorld::ContactResultCallback {
    // Keyed by number: a collider with several contact points is listed once, and the result is in
    // order of enabling.
    std::map<std::uint64_t, Ref<Collider>> found;
    Layers layers;
    bool needsCollision(btBroadphaseProxy* proxy) const override {
      if (proxy->m_collisionFilterGroup == movers) return false;
      auto* owner = proxyOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
      return layers & layer(owner->collider->object().layer());
    }
    btScalar addSingleResult(btManifoldPoint& at, const btCollisionObjectWrapper* a, int, int,
                             const btCollisionObjectWrapper* b, int, int) override {
      ColliderProxy* proxy = proxyOf(a->getCollisionObject());
      // The ball may be on either side of a contact; its user pointer is null, so the other side
      // is the collider.
      if (!proxy) proxy = proxyOf(b->getCollisionObject());
      // Points with a positive distance are only near the ball, not in it.
      if (at.getDistance() <= 0) found.emplace(proxy->number, proxy->collider);
      return 0;
    }
  } touching;
  touching.layers = layers;
  applyChanges();
  btSphereShape ball(radius);
  // This object is never added to the world, so both it and its shape can live on the stack.
  btCollisionObject object;
  object.setCollisionShape(&ball);
  object.setWorldTransform(transform(centre, {}));
  world_.contactTest(&object, touching);
  List<Ref<Collider>> found;
  for (const auto& [number, collider] : touching.found) found.add(collider);
  return found;
}

std::optional<RayHit> castRay(const Ray& ray, float length, Layers layers) {
  return Physics::world().castRay(ray, length, layers);
}
List<RayHit> castRayAll(const Ray& ray, float length, Layers layers) {
  return Physics::world().castRayAll(ray, length, layers);
}
List<Ref<Collider>> collidersWithin(Vector3 centre, float radius, Layers layers) {
  return Physics::world().collidersWithin(centre, radius, layers);
}

}  // namespace platform
