// Collision shapes, for triggers, rigid bodies and ray casts. They take part in physics while active.
//
// Colliders follow their object. A component that implements ContactListener is told of their contacts.
#pragma once

#include "platform/drawing/Mesh.h"
#include "platform/scene/SceneObject.h"

class btCollisionShape;  // of the physics library

namespace platform {

class RigidBody;

class Collider : public Component {
 public:
  // A trigger reports overlaps but does not collide.
  bool trigger() const { return trigger_; }
  void setTrigger(bool on);
  // In local space, like all collider dimensions.
  Vector3 centre() const { return centre_; }
  void setCentre(Vector3 centre);

  // In world space; always current, even while inactive.
  virtual Box bounds() const = 0;
  // Returns the point itself if it is inside.
  virtual Vector3 closestPoint(Vector3 point) const = 0;
  bool contains(Vector3 point) const { return closestPoint(point) == point; }
  // The surface in world space, three vertices per triangle, clockwise from outside. Round shapes return a box.
  virtual List<Vector3> triangles() const;

  // The nearest RigidBody on this object or an ancestor, or null.
  Ref<RigidBody> body() const;

  DESCRIBED(Collider)

 protected:
  friend class Physics;

  Collider() = default;
  void onEnabled() override;
  void onDisabled() override;
  void onMoved() override;
  void changed();  // call when the shape has changed
  virtual std::unique_ptr<btCollisionShape> makeShape(Vector3 scale) const = 0;

 private:
  bool trigger_ = false;
  Vector3 centre_;
  struct ColliderProxy* proxy_ = nullptr;  // in the physics world
};

class BoxCollider : public Collider {
 public:
  Vector3 size() const { return size_; }
  void setSize(Vector3 size);
  Box bounds() const override;
  Vector3 closestPoint(Vector3 point) const override;
  List<Vector3> triangles() const override;

  DESCRIBED(BoxCollider)

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vector3 scale) const override;
  Box box() const;
  Vector3 size_{1, 1, 1};
};

class SphereCollider : public Collider {
 public:
  float radius() const { return radius_; }
  void setRadius(float radius);
  Box bounds() const override;
  Vector3 closestPoint(Vector3 point) const override;

  DESCRIBED(SphereCollider)

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vector3 scale) const override;
  float radius_ = 0.5f;
};

// A capsule along the local y axis.
class CapsuleCollider : public Collider {
 public:
  float radius() const { return radius_; }
  void setRadius(float radius);
  float height() const { return height_; }  // including both caps
  void setHeight(float height);
  Box bounds() const override;
  Vector3 closestPoint(Vector3 point) const override;

  DESCRIBED(CapsuleCollider)

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vector3 scale) const override;
  struct Capsule {
    Vector3 foot, head;  // the centres of the caps, in world space
    float radius;
  };
  Capsule capsule() const;
  float radius_ = 0.5f, height_ = 2;
};

// A triangle mesh. As a trigger or on a rigid body, its convex hull is used.
class MeshCollider : public Collider {
 public:
  // Defaults to the mesh of the object's MeshRenderer.
  Asset<Mesh> mesh() const;
  void setMesh(Asset<Mesh> mesh);
  Box bounds() const override;
  Vector3 closestPoint(Vector3 point) const override;
  List<Vector3> triangles() const override;

  DESCRIBED(MeshCollider)

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vector3 scale) const override;
  Asset<Mesh> mesh_;
};

// Receives the contacts of the colliders on its object (or of the rigid body there), after each physics step.
class ContactListener {
 public:
  virtual ~ContactListener() = default;
  // Trigger contacts: once when the overlap begins, in every later step while it lasts, and once when it ends or a
  // collider is disabled. `other` is null if it was destroyed.
  virtual void onEnter(Ref<Collider> /*other*/) {}
  virtual void onInside(Ref<Collider> /*other*/) {}
  virtual void onLeave(Ref<Collider> /*other*/) {}
  // Two solid colliders hit, at least one on a rigid body. Called once per contact, with its first point.
  virtual void onCollision(Ref<Collider> /*other*/, Vector3 /*point*/) {}
};

}  // namespace platform
