#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include <algorithm>
#include <map>

#include "platform/scene/Life.h"
#include "platform/space/PhysicsInternal.h"

namespace platform {

namespace {

// Who meets whom. Scenery never meets scenery.
enum Group {
  scenery = 1,   // solid colliders without a body
  triggers = 2,  // these and the next one only tell of contacts
  parts = 4,     // solid colliders of a body
  movers = 8,    // bodies as the library moves them
};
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

bool moversOnly(const btBroadphaseProxy* a, const btBroadphaseProxy* b) {
  return (a->m_collisionFilterGroup | b->m_collisionFilterGroup) & movers;
}
void meetMovers(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
  if (moversOnly(pair.m_pProxy0, pair.m_pProxy1)) btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}

ColliderPresence* presenceOf(const btCollisionObject* object) {
  return static_cast<ColliderPresence*>(object->getUserPointer());
}

btTransform transform(Vector3 position, Quaternion q) { return btTransform({q.x, q.y, q.z, q.w}, toBullet(position)); }

const bool registered = atPhase(Phase::physics, [] { Physics::world().step(); });

}  // namespace

Physics& Physics::world() {
  static Physics& only = *new Physics;  // colliders may outlive the program's other statics
  return only;
}

Physics::Physics() {
  dispatcher_.setNearCallback(meetMovers);
  world_.setForceUpdateAllAabbs(false);
}

// Colliders -----------------------------------------------------------------------------------------------------------

void Physics::add(Collider& collider) {
  auto* presence = collider.presence_ = new ColliderPresence;
  presence->collider = collider;
  presence->number = ++switchedOn_;
  presence->solid.setUserPointer(presence);
  presence->solid.forceActivationState(ISLAND_SLEEPING);
  collider.object().tellMoves();
  note(collider, true);
}

void Physics::remove(Collider& collider) {
  ColliderPresence* presence = std::exchange(collider.presence_, nullptr);
  if (!presence) return;
  if (presence->inWorld) world_.removeCollisionObject(&presence->solid);
  if (presence->noted) std::erase(noted_, presence);
  if (presence->body && presence->body->presence_) presence->body->presence_->reshaped = true;
  anyChange_ = true;
  delete presence;
  startAfresh();
}

// In an empty world the library forgets its past, so that a scene runs the same whatever ran before it.
void Physics::startAfresh() {
  if (world_.getNumCollisionObjects() > 0) return;
  pairs_.resetPool(&dispatcher_);
  solver_.reset();
}

void Physics::note(Collider& collider, bool reshaped) {
  ColliderPresence* presence = collider.presence_;
  if (!presence) return;
  presence->reshaped |= reshaped;
  if (std::exchange(presence->noted, true)) return;
  noted_.push_back(presence);
}

void Physics::takeInChanges() {
  if (noted_.empty()) return;
  anyChange_ = true;
  for (ColliderPresence* presence : noted_) {
    presence->noted = false;
    place(*presence);
  }
  noted_.clear();
}

void Physics::place(ColliderPresence& presence) {
  Collider& collider = *presence.collider;
  SceneObject& object = collider.object();
  const Matrix& world = object.world();
  Vector3 scale = object.worldScale();
  Ref<Body> body = collider.body();
  if (presence.scale != scale || presence.body != body) presence.reshaped = true;

  presence.changed = steps_;
  presence.solid.setWorldTransform(transform(world.point(collider.centre()), object.rotation()));
  if (body && body->presence_ && !collider.trigger()) {
    Vector3 inBody = body->object().toLocal(object.position());
    if (distance(std::exchange(presence.inBody, inBody), inBody) > 0.01f) body->presence_->reshaped = true;
  }
  if (!presence.reshaped) return world_.updateSingleAabb(&presence.solid);

  for (Ref<Body> owner : {presence.body, body})
    if (owner && owner->presence_) owner->presence_->reshaped = true;
  presence.reshaped = false;
  presence.scale = scale;
  presence.body = body;
  if (presence.inWorld) world_.removeCollisionObject(&presence.solid);
  presence.shape = collider.makeShape({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
  presence.solid.setCollisionShape(presence.shape.get());
  int group = collider.trigger() ? triggers : body ? parts : scenery;
  world_.addCollisionObject(&presence.solid, group, meets(group));
  presence.inWorld = true;
}

// Bodies --------------------------------------------------------------------------------------------------------------

void Physics::add(Body& body) {
  auto* presence = body.presence_ = new BodyPresence;
  presence->body = body;
  bodies_.add(presence);
  body.object().tellMoves();
  for (const Ref<Collider>& collider : body.object().findAllBelow<Collider>()) note(*collider, true);
}

void Physics::remove(Body& body) {
  BodyPresence* presence = std::exchange(body.presence_, nullptr);
  if (!presence) return;
  if (presence->solid) world_.removeRigidBody(presence->solid.get());
  bodies_.remove(presence);
  delete presence;
  for (const Ref<Collider>& collider : body.object().findAllBelow<Collider>()) note(*collider, true);
  startAfresh();
}

void Physics::reshape(BodyPresence& presence) {
  SceneObject& object = presence.body->object();
  btTransform toBody = transform(object.position(), object.rotation()).inverse();
  while (presence.shape.getNumChildShapes() > 0) presence.shape.removeChildShapeByIndex(0);
  btVector3 sum(0, 0, 0);
  std::vector<ColliderPresence*> parts;
  for (const Ref<Collider>& collider : object.findAllBelow<Collider>()) {
    ColliderPresence* part = collider->presence_;
    if (!part || part->body != presence.body || collider->trigger()) continue;
    parts.push_back(part);
    sum += toBody * part->solid.getWorldTransform().getOrigin();
  }
  btVector3 middle = parts.empty() ? sum : sum / static_cast<float>(parts.size());
  for (ColliderPresence* part : parts) {
    btTransform place = toBody * part->solid.getWorldTransform();
    place.setOrigin(place.getOrigin() - middle);
    presence.shape.addChildShape(place, part->shape.get());
  }
  presence.middle = fromBullet(middle);

  if (presence.solid) world_.removeRigidBody(presence.solid.get());
  presence.mass = std::max(presence.body->mass, 0.0001f);
  btVector3 inertia(0.1f, 0.1f, 0.1f);  // of a ball, for a body without colliders
  inertia *= presence.mass;
  if (!parts.empty()) presence.shape.calculateLocalInertia(presence.mass, inertia);
  presence.solid = std::make_unique<btRigidBody>(presence.mass, nullptr, &presence.shape, inertia);
  presence.solid->setActivationState(DISABLE_DEACTIVATION);
  world_.addRigidBody(presence.solid.get(), movers, meets(movers));
  presence.reshaped = false;
  presence.placed = true;
}

void Physics::takeIn(BodyPresence& presence) {
  Body& body = *presence.body;
  if (presence.reshaped || presence.mass != std::max(body.mass, 0.0001f)) reshape(presence);
  btRigidBody& solid = *presence.solid;
  if (std::exchange(presence.placed, false)) {
    SceneObject& object = body.object();
    Quaternion rotation = object.rotation();
    solid.setWorldTransform(transform(object.position() + rotation * presence.middle, rotation));
    solid.setInterpolationWorldTransform(solid.getWorldTransform());
  }
  auto free = [](Body::Axes frozen) { return btVector3(!frozen.x, !frozen.y, !frozen.z); };
  solid.setLinearFactor(free(body.frozenMoves));
  solid.setAngularFactor(free(body.frozenTurns));
  solid.setLinearVelocity(toBullet(body.velocity) * solid.getLinearFactor());
  solid.setAngularVelocity(toBullet(body.spin * toRadians) * solid.getAngularFactor());
  solid.setGravity(body.gravity ? world_.getGravity() : btVector3(0, 0, 0));
  solid.applyCentralForce(toBullet(std::exchange(body.force_, {})));
  solid.applyTorque(toBullet(std::exchange(body.torque_, {})));
}

void Physics::giveBack(BodyPresence& presence) {
  Body& body = *presence.body;
  const btTransform& place = presence.solid->getWorldTransform();
  btQuaternion q = place.getRotation();
  Quaternion rotation{q.x(), q.y(), q.z(), q.w()};
  SceneObject& object = body.object();
  Body::Axes all{true, true, true};
  if (body.frozenTurns != all) object.setRotation(rotation);
  if (body.frozenMoves != all) object.setPosition(fromBullet(place.getOrigin()) - rotation * presence.middle);
  object.world();  // so that the next move is told
  presence.placed = false;
  body.velocity = fromBullet(presence.solid->getLinearVelocity());
  body.spin = fromBullet(presence.solid->getAngularVelocity()) * toDegrees;
}

// One step of a damped spring that can be as stiff as a steel rope: its force is that of the step's end, not of its
// beginning, so it never overshoots.
void Physics::pull(SpringJoint& joint) {
  struct End {
    btRigidBody* solid = nullptr;
    btVector3 place, arm{0, 0, 0};
    End(const Ref<SceneObject>& object, Vector3 place) : place(toBullet(place)) {
      Ref<Body> body = object ? object->findAbove<Body>() : nullptr;
      if (!body || !body->presence_ || !body->presence_->solid) return;
      solid = body->presence_->solid.get();
      arm = this->place - solid->getCenterOfMassPosition();
    }
    float velocity(const btVector3& along) const {
      if (!solid) return 0;
      btVector3 soon =
          solid->getLinearVelocity() +
          (solid->getGravity() + solid->getTotalForce() * solid->getInvMass()) * solid->getLinearFactor() * physicsStep;
      return (soon + solid->getAngularVelocity().cross(arm)).dot(along);
    }
    float ease(const btVector3& along) const {  // how fast a push sets it moving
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
  float least = std::max(joint.leastDistance, 0.0f), greatest = std::max(joint.greatestDistance, least);
  float error = distance > greatest ? distance - greatest : distance < least ? distance - least : 0;
  if (error == 0 || distance < 0.0001f) return;
  along /= distance;

  float stiffness = joint.damper + physicsStep * joint.spring, ease = a.ease(along) + b.ease(along);
  if (stiffness <= 0 || ease <= 0) return;
  float softness = 1 / (physicsStep * stiffness);
  float towards = b.velocity(along) - a.velocity(along) + joint.spring / stiffness * error;
  btVector3 impulse = along * (towards / (ease + softness));
  a.push(impulse);
  b.push(-impulse);
}

void Physics::moveBodies() {
  if (bodies_.empty()) return;
  for (BodyPresence* presence : bodies_) takeIn(*presence);
  for (SpringJoint* joint : joints_) pull(*joint);
  world_.stepSimulation(physicsStep, 0);
  for (BodyPresence* presence : bodies_) giveBack(*presence);
  takeInChanges();
}

// Contacts ------------------------------------------------------------------------------------------------------------

void Physics::step() {
  ++steps_;
  takeInChanges();
  moveBodies();
  findContacts();
}

// Whether they touch, without the point: all that triggers need, and many times as fast.
static bool touchAtAll(const btCollisionObject& a, const btCollisionObject& b) {
  auto& first = static_cast<const btConvexShape&>(*a.getCollisionShape());
  auto& second = static_cast<const btConvexShape&>(*b.getCollisionShape());
  btGjkEpaSolver2::sResults result;
  btVector3 guess = b.getWorldTransform().getOrigin() - a.getWorldTransform().getOrigin();
  bool apart = btGjkEpaSolver2::Distance(&first, a.getWorldTransform(), &second, b.getWorldTransform(), guess, result);
  return !apart || result.distance <= first.getMargin() + second.getMargin();
}

bool Physics::touch(ColliderPresence& a, ColliderPresence& b, Contact& contact) {
  if (contact.trigger && a.shape->isConvex() && b.shape->isConvex()) return touchAtAll(a.solid, b.solid);
  struct FirstPoint : btCollisionWorld::ContactResultCallback {
    bool found = false;
    Vector3 point;
    btScalar addSingleResult(btManifoldPoint& at, const btCollisionObjectWrapper*, int, int,
                             const btCollisionObjectWrapper*, int, int) override {
      if (!found && at.getDistance() <= m_closestDistanceThreshold) {
        found = true;
        point = fromBullet(at.getPositionWorldOnB());
      }
      return 0;
    }
  } result;
  // Things that rest on one another are held a hair apart.
  result.m_closestDistanceThreshold = contact.trigger ? 0 : 0.02f;
  world_.contactPairTest(&a.solid, &b.solid, result);
  contact.point = result.point;
  return result.found;
}

void Physics::findContacts() {
  if (!std::exchange(anyChange_, false)) return tellContacts(contacts_, contacts_);
  std::vector<Contact> before = std::exchange(contacts_, {});
  btBroadphasePairArray& pairs = pairs_.getOverlappingPairCache()->getOverlappingPairArray();
  for (int i = 0; i < pairs.size(); ++i) {
    if (moversOnly(pairs[i].m_pProxy0, pairs[i].m_pProxy1)) continue;
    ColliderPresence* a = presenceOf(static_cast<btCollisionObject*>(pairs[i].m_pProxy0->m_clientObject));
    ColliderPresence* b = presenceOf(static_cast<btCollisionObject*>(pairs[i].m_pProxy1->m_clientObject));
    if (a->body && a->body == b->body) continue;
    if (a->number > b->number) std::swap(a, b);
    Contact contact{a->number, b->number, a->collider, b->collider, a->collider->trigger() || b->collider->trigger()};
    bool resting = a->changed < steps_ && b->changed < steps_;
    if (resting ? std::binary_search(before.begin(), before.end(), contact) : touch(*a, *b, contact))
      contacts_.push_back(contact);
  }
  std::sort(contacts_.begin(), contacts_.end());
  tellContacts(before, contacts_);
}

// Tells the components of a collider's object, and those beside its body.
template <class Notice>
static void tell(const Ref<Collider>& collider, Notice notice) {
  if (!collider) return;
  List<Ref<Component>> takers;
  auto gather = [&](const SceneObject& object) {
    for (Component* component : object.components())
      if (component->active() && dynamic_cast<TakesContacts*>(component)) takers.add(component);
  };
  gather(collider->object());
  if (Ref<Body> body = collider->body(); body && &body->object() != &collider->object()) gather(body->object());
  for (const Ref<Component>& taker : takers) {
    if (!taker || !taker->active()) continue;
    try {
      notice(dynamic_cast<TakesContacts&>(*taker));
    } catch (...) {
      reportError("a contact", taker.get());
    }
  }
}

void Physics::tellContacts(const std::vector<Contact>& before, const std::vector<Contact>& now) {
  // A notice may switch things off; what is off tells and learns nothing more of a contact.
  auto both = [](const Contact& contact, auto notice) {
    auto on = [&] { return contact.first && contact.second && contact.first->active() && contact.second->active(); };
    if (on()) tell(contact.first, [&](TakesContacts& told) { notice(told, contact.second); });
    if (on()) tell(contact.second, [&](TakesContacts& told) { notice(told, contact.first); });
  };
  auto old = before.begin();
  auto leave = [&] {
    if (old->trigger) {
      tell(old->first, [&](TakesContacts& told) { told.onLeave(old->second); });
      tell(old->second, [&](TakesContacts& told) { told.onLeave(old->first); });
    }
    ++old;
  };
  for (const Contact& contact : now) {
    while (old != before.end() && old->key() < contact.key()) leave();
    bool known = old != before.end() && old->key() == contact.key();
    if (known) ++old;
    if (!contact.trigger) {
      if (!known)
        both(contact, [&](TakesContacts& told, const Ref<Collider>& other) { told.onBump(other, contact.point); });
    } else if (known) {
      both(contact, [](TakesContacts& told, const Ref<Collider>& other) { told.onInside(other); });
    } else {
      both(contact, [](TakesContacts& told, const Ref<Collider>& other) { told.onEnter(other); });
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
    if (proxy->m_collisionFilterGroup == movers) return false;
    auto* presence = presenceOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
    return layers & layer(presence->collider->object().layer());
  }
  btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorld) override {
    const btCollisionObject* object = result.m_collisionObject;
    btVector3 normal =
        inWorld ? result.m_hitNormalLocal : object->getWorldTransform().getBasis() * result.m_hitNormalLocal;
    float distance = result.m_hitFraction * length;
    RayHit hit{presenceOf(object)->collider, ray.at(distance), fromBullet(normal), distance};
    if (all) {
      found.add(hit);
      return 1;
    }
    found = {hit};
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
  takeInChanges();
  Hits hits(ray, length, layers);
  world_.rayTest(toBullet(ray.origin), toBullet(ray.at(length)), hits);
  return hits.found.empty() ? std::nullopt : std::optional(hits.found[0]);
}

List<RayHit> Physics::castRayThrough(const Ray& ray, float length, Layers layers) {
  takeInChanges();
  Hits hits(ray, length, layers);
  hits.all = true;
  world_.rayTest(toBullet(ray.origin), toBullet(ray.at(length)), hits);
  std::sort(hits.found.begin(), hits.found.end(), [](const RayHit& a, const RayHit& b) {
    return std::pair(a.distance, a.collider.get()) < std::pair(b.distance, b.collider.get());
  });
  return hits.found;
}

List<Ref<Collider>> Physics::collidersWithin(Vector3 centre, float radius, Layers layers) {
  struct Touching : btCollisionWorld::ContactResultCallback {
    std::map<std::uint64_t, Ref<Collider>> found;
    Layers layers;
    bool needsCollision(btBroadphaseProxy* proxy) const override {
      if (proxy->m_collisionFilterGroup == movers) return false;
      auto* presence = presenceOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
      return layers & layer(presence->collider->object().layer());
    }
    btScalar addSingleResult(btManifoldPoint& at, const btCollisionObjectWrapper* a, int, int,
                             const btCollisionObjectWrapper* b, int, int) override {
      ColliderPresence* presence = presenceOf(a->getCollisionObject());
      if (!presence) presence = presenceOf(b->getCollisionObject());
      if (at.getDistance() <= 0) found.emplace(presence->number, presence->collider);
      return 0;
    }
  } touching;
  touching.layers = layers;
  takeInChanges();
  btSphereShape ball(radius);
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
List<RayHit> castRayThrough(const Ray& ray, float length, Layers layers) {
  return Physics::world().castRayThrough(ray, length, layers);
}
List<Ref<Collider>> collidersWithin(Vector3 centre, float radius, Layers layers) {
  return Physics::world().collidersWithin(centre, radius, layers);
}

}  // namespace platform
