// Shapes that can be touched, bumped into and hit by rays. They take part while they are active.
//
// Moving an object moves its colliders; a component that fulfils TakesContacts learns what they meet.
#pragma once

#include "platform/drawing/Mesh.h"
#include "platform/scene/SceneObject.h"

class btCollisionShape;  // of the physics library

namespace platform {

class Body;

class Collider : public Component {
 public:
  // A trigger lets everything through and tells what touches it.
  bool trigger() const { return trigger_; }
  void setTrigger(bool on);
  // In the object's own space, like all measures of colliders.
  Vector3 centre() const { return centre_; }
  void setCentre(Vector3 centre);

  // In the world, right at once, also while hidden.
  virtual Box bounds() const = 0;
  // A point inside gives exactly itself.
  virtual Vector3 closestPoint(Vector3 point) const = 0;
  bool contains(Vector3 point) const { return closestPoint(point) == point; }
  // Its surface in the world: three corners for each triangle, clockwise from outside. Round ones give a box around
  // them.
  virtual List<Vector3> triangles() const;

  // The body that it is a part of: the nearest one here or above.
  Ref<Body> body() const;

  DESCRIBED(Collider)

 protected:
  friend class Physics;

  Collider() = default;
  void onEnabled() override;
  void onDisabled() override;
  void onMoved() override;
  void changed();  // its shape is another one now
  virtual std::unique_ptr<btCollisionShape> makeShape(Vector3 scale) const = 0;

 private:
  bool trigger_ = false;
  Vector3 centre_;
  struct ColliderPresence* presence_ = nullptr;  // in the physics world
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

// A pillar with round ends. It stands upright in the object's own space.
class CapsuleCollider : public Collider {
 public:
  float radius() const { return radius_; }
  void setRadius(float radius);
  float height() const { return height_; }  // with both ends
  void setHeight(float height);
  Box bounds() const override;
  Vector3 closestPoint(Vector3 point) const override;

  DESCRIBED(CapsuleCollider)

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vector3 scale) const override;
  struct Pillar {
    Vector3 foot, head;  // the centres of its ends, in the world
    float radius;
  };
  Pillar pillar() const;
  float radius_ = 0.5f, height_ = 2;
};

// The surface of a mesh. As a trigger, or on a body, it is what a cloth around the mesh would enclose: without hollows.
class MeshCollider : public Collider {
 public:
  // Unless it was given one: the mesh that its object shows.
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

// What a component wants to know about the colliders of its object (or of its body, when it stands beside one). Told
// after each physics step.
class TakesContacts {
 public:
  virtual ~TakesContacts() = default;
  // Where one of the two is a trigger: once when they meet, in every later step while they touch, and once when they
  // part or one is switched off. Who was destroyed meanwhile is an empty reference.
  virtual void onEnter(Ref<Collider> /*other*/) {}
  virtual void onInside(Ref<Collider> /*other*/) {}
  virtual void onLeave(Ref<Collider> /*other*/) {}
  // Two solid things bump into each other, at least one of them a body: once per contact, with its first point.
  virtual void onBump(Ref<Collider> /*other*/, Vector3 /*point*/) {}
};

}  // namespace platform
