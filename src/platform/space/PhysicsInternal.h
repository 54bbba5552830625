// The physics library's world, and how colliders and bodies stand in it. Only for this folder.
//
// Each collider is an object of its own there, which rays hit and whose contacts are told. Each body is one more, made
// of the shapes of its colliders, which the library moves. So the library works only where bodies are, and scenery that
// rests costs nothing.
#pragma once

#include <btBulletDynamicsCommon.h>

#include "platform/space/Body.h"
#include "platform/space/Rays.h"

namespace platform {

inline btVector3 toBullet(Vector3 v) { return {v.x, v.y, v.z}; }
inline Vector3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

struct ColliderPresence {
  Ref<Collider> collider;
  std::uint64_t number;  // of switching on: the order of all notices
  std::unique_ptr<btCollisionShape> shape;
  btCollisionObject solid;
  Ref<Body> body;
  Vector3 scale;
  Vector3 inBody;        // its place as a part of the body
  bool noted = false;    // waits for takeInChanges
  bool reshaped = true;  // needs a new shape
  bool inWorld = false;
  long long changed = 0;  // the last step before which it moved
};

struct BodyPresence {
  Ref<Body> body;
  btCompoundShape shape;
  std::unique_ptr<btRigidBody> solid;
  Vector3 middle;  // its centre of mass, in its object's axes
  float mass = 0;
  bool reshaped = true, placed = true;  // by others than physics
};

class Physics {
 public:
  static Physics& world();

  void add(Collider& collider);
  void remove(Collider& collider);
  void note(Collider& collider, bool reshaped);
  void add(Body& body);
  void remove(Body& body);
  void add(SpringJoint& joint) { joints_.add(&joint); }
  void remove(SpringJoint& joint) { joints_.remove(&joint); }

  void step();

  std::optional<RayHit> castRay(const Ray& ray, float length, Layers layers);
  List<RayHit> castRayThrough(const Ray& ray, float length, Layers layers);
  List<Ref<Collider>> collidersWithin(Vector3 centre, float radius, Layers layers);

 private:
  // Two colliders that touch. What was switched on earlier comes first.
  struct Contact {
    std::uint64_t a, b;
    Ref<Collider> first, second;
    bool trigger;
    Vector3 point;
    auto key() const { return std::pair(a, b); }
    bool operator<(const Contact& other) const { return key() < other.key(); }
  };

  Physics();
  void startAfresh();
  void takeInChanges();
  void place(ColliderPresence& presence);
  void reshape(BodyPresence& presence);
  void takeIn(BodyPresence& presence);
  void giveBack(BodyPresence& presence);
  void pull(SpringJoint& joint);
  void moveBodies();

  void findContacts();
  bool touch(ColliderPresence& a, ColliderPresence& b, Contact& contact);
  void tellContacts(const std::vector<Contact>& before, const std::vector<Contact>& now);

  btDefaultCollisionConfiguration configuration_;
  btCollisionDispatcher dispatcher_{&configuration_};
  btDbvtBroadphase pairs_;
  btSequentialImpulseConstraintSolver solver_;
  btDiscreteDynamicsWorld world_{&dispatcher_, &pairs_, &solver_, &configuration_};

  std::vector<ColliderPresence*> noted_;
  List<BodyPresence*> bodies_;
  List<SpringJoint*> joints_;
  std::vector<Contact> contacts_;
  std::uint64_t switchedOn_ = 0;
  long long steps_ = 0;
  bool anyChange_ = false;
};

}  // namespace platform
