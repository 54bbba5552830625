// The Bullet world, and the proxies of colliders and bodies in it. Internal to this folder.
//
// Each collider has a collision object, for ray casts and contact reports. Each body has an additional compound object,
// which Bullet simulates. So the solver only works where bodies are, and static scenery costs nothing.
#pragma once

#include <btBulletDynamicsCommon.h>

#include "platform/space/Raycast.h"
#include "platform/space/RigidBody.h"

namespace platform {

inline btVector3 toBullet(Vector3 v) { return {v.x, v.y, v.z}; }
inline Vector3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

struct ColliderProxy {
  Ref<Collider> collider;
  std::uint64_t number;  // order of enabling, which is the order of notifications
  std::unique_ptr<btCollisionShape> shape;
  btCollisionObject solid;
  Ref<RigidBody> body;
  Vector3 scale;
  Vector3 inBody;        // position in the body's space
  bool noted = false;    // queued for applyChanges()
  bool reshaped = true;  // needs a new shape
  bool inWorld = false;
  long long changed = 0;  // the step at which it last moved
};

struct BodyProxy {
  Ref<RigidBody> body;
  btCompoundShape shape;
  std::unique_ptr<btRigidBody> solid;
  Vector3 middle;  // centre of mass, in local axes
  float mass = 0;
  bool reshaped = true, placed = true;  // changed by game code
};

class Physics {
 public:
  static Physics& world();

  void add(Collider& collider);
  void remove(Collider& collider);
  void note(Collider& collider, bool reshaped);
  void add(RigidBody& body);
  void remove(RigidBody& body);
  void add(SpringJoint& joint) { joints_.add(&joint); }
  void remove(SpringJoint& joint) { joints_.remove(&joint); }

  void step();

  std::optional<RayHit> castRay(const Ray& ray, float length, Layers layers);
  List<RayHit> castRayAll(const Ray& ray, float length, Layers layers);
  List<Ref<Collider>> collidersWithin(Vector3 centre, float radius, Layers layers);

 private:
  // Two touching colliders; `first` was enabled earlier.
  struct Contact {
    std::uint64_t a, b;
    Ref<Collider> first, second;
    bool trigger;
    Vector3 point;
    auto key() const { return std::pair(a, b); }
    bool operator<(const Contact& other) const { return key() < other.key(); }
  };

  Physics();
  void resetWorld();
  void applyChanges();
  void place(ColliderProxy& proxy);
  void reshape(BodyProxy& proxy);
  void syncToBullet(BodyProxy& proxy);
  void syncFromBullet(BodyProxy& proxy);
  void pull(SpringJoint& joint);
  void moveBodies();

  void findContacts();
  bool touch(ColliderProxy& a, ColliderProxy& b, Contact& contact);
  void notifyContacts(const std::vector<Contact>& before, const std::vector<Contact>& now);

  // Bullet's usual pools of 4096 cost 4 MB at start-up. It falls back on the heap when these are full.
  static btDefaultCollisionConstructionInfo smallPools() {
    btDefaultCollisionConstructionInfo info;
    info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 256;
    return info;
  }

  btDefaultCollisionConfiguration configuration_{smallPools()};
  btCollisionDispatcher dispatcher_{&configuration_};
  btDbvtBroadphase pairs_;
  btSequentialImpulseConstraintSolver solver_;
  btDiscreteDynamicsWorld world_{&dispatcher_, &pairs_, &solver_, &configuration_};

  std::vector<ColliderProxy*> noted_;
  List<BodyProxy*> bodies_;
  List<SpringJoint*> joints_;
  std::vector<Contact> contacts_;
  std::uint64_t switchedOn_ = 0;
  long long steps_ = 0;
  bool anyChange_ = false;
};

}  // namespace platform
