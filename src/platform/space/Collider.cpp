#include "platform/space/PhysicsInternal.h"

namespace platform {

DESCRIPTION(Collider, Component, trigger_, centre_)
DESCRIPTION(BoxCollider, Collider, size_)
DESCRIPTION(SphereCollider, Collider, radius_)
DESCRIPTION(CapsuleCollider, Collider, radius_, height_)

namespace {

float greatest(Vector3 v) { return std::max({std::abs(v.x), std::abs(v.y), std::abs(v.z)}); }

Box around(Vector3 centre, float radius) {
  Vector3 reach{radius, radius, radius};
  return {centre - reach, centre + reach};
}

Vector3 onBall(Vector3 centre, float radius, Vector3 point) {
  Vector3 out = point - centre;
  return squaredLength(out) <= radius * radius ? point : centre + normalized(out) * radius;
}

}  // namespace

// All colliders -------------------------------------------------------------------------------------------------------

void Collider::onEnabled() { Physics::world().add(*this); }
void Collider::onDisabled() { Physics::world().remove(*this); }
void Collider::onMoved() { Physics::world().note(*this, false); }
void Collider::changed() { Physics::world().note(*this, true); }

void Collider::setTrigger(bool on) {
  trigger_ = on;
  changed();
}

void Collider::setCentre(Vector3 centre) {
  centre_ = centre;
  changed();
}

Ref<Body> Collider::body() const {
  Ref<Body> body = object().findAbove<Body>();
  return body && body->active() ? body : nullptr;
}

// Boxes ---------------------------------------------------------------------------------------------------------------

void BoxCollider::setSize(Vector3 size) {
  size_ = size;
  changed();
}

Box BoxCollider::box() const {
  Vector3 half{std::abs(size_.x) / 2, std::abs(size_.y) / 2, std::abs(size_.z) / 2};
  return {centre() - half, centre() + half};
}

Box BoxCollider::bounds() const { return object().world() * box(); }

Vector3 BoxCollider::closestPoint(Vector3 point) const {
  Vector3 local = object().toLocal(point);
  Vector3 closest = box().closestPoint(local);
  return closest == local ? point : object().toWorld(closest);
}

std::unique_ptr<btCollisionShape> BoxCollider::makeShape(Vector3 scale) const {
  return std::make_unique<btBoxShape>(toBullet(box().size() / 2 * scale));
}

// Balls ---------------------------------------------------------------------------------------------------------------

void SphereCollider::setRadius(float radius) {
  radius_ = radius;
  changed();
}

Box SphereCollider::bounds() const {
  return around(object().toWorld(centre()), radius_ * greatest(object().worldScale()));
}

Vector3 SphereCollider::closestPoint(Vector3 point) const {
  return onBall(object().toWorld(centre()), radius_ * greatest(object().worldScale()), point);
}

std::unique_ptr<btCollisionShape> SphereCollider::makeShape(Vector3 scale) const {
  return std::make_unique<btSphereShape>(radius_ * greatest(scale));
}

// Capsules ------------------------------------------------------------------------------------------------------------

void CapsuleCollider::setRadius(float radius) {
  radius_ = radius;
  changed();
}

void CapsuleCollider::setHeight(float height) {
  height_ = height;
  changed();
}

CapsuleCollider::Pillar CapsuleCollider::pillar() const {
  Vector3 scale = object().worldScale(), middle = object().toWorld(centre());
  float radius = radius_ * greatest({scale.x, 0, scale.z});
  Vector3 toHead = object().up() * std::max(height_ * std::abs(scale.y) / 2 - radius, 0.0f);
  return {middle - toHead, middle + toHead, radius};
}

Box CapsuleCollider::bounds() const {
  Pillar p = pillar();
  Box box = around(p.foot, p.radius);
  box.add(around(p.head, p.radius));
  return box;
}

Vector3 CapsuleCollider::closestPoint(Vector3 point) const {
  Pillar p = pillar();
  Vector3 axis = p.head - p.foot;
  float along = dot(point - p.foot, axis) / std::max(squaredLength(axis), 1e-12f);
  return onBall(blend(p.foot, p.head, along), p.radius, point);
}

std::unique_ptr<btCollisionShape> CapsuleCollider::makeShape(Vector3 scale) const {
  float radius = radius_ * greatest({scale.x, 0, scale.z});
  return std::make_unique<btCapsuleShape>(radius, std::max(height_ * scale.y - 2 * radius, 0.0f));
}

}  // namespace platform
