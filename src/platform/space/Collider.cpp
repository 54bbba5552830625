/*
 * Gives each kind of collider its bounds, closest point and triangles in world space, and builds
 * the Bullet shape for it. Setters store a value and call changed(), which notes the collider in
 * the physics world; switching on and off adds and removes it there. The queries compute from the
 * object's current place on each call, while makeShape() gets the scale from its caller and leaves
 * out the centre. Meshes take the most work: their Bullet data is shared between colliders and
 * must outlive every shape that points into it.
 */
#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btShapeHull.h>

#include <map>

#include "platform/drawing/MeshRenderer.h"
#include "platform/space/PhysicsInternal.h"
#include "platform/space/Triangles.h"

namespace platform {

DESCRIPTION(Collider, Component, trigger_, centre_)
DESCRIPTION(BoxCollider, Collider, size_)
DESCRIPTION(SphereCollider, Collider, radius_)
DESCRIPTION(CapsuleCollider, Collider, radius_, height_)
DESCRIPTION(MeshCollider, Collider, mesh_)

namespace {

// Signs are dropped, so that a mirrored scale still gives a positive size.
float greatest(Vector3 v) { return std::max({std::abs(v.x), std::abs(v.y), std::abs(v.z)}); }

Box around(Vector3 centre, float radius) {
  Vector3 reach{radius, radius, radius};
  return {centre - reach, centre + reach};
}

// A point inside the ball comes back unchanged.
Vector3 onBall(Vector3 centre, float radius, Vector3 point) {
  Vector3 out = point - centre;
  return squaredLength(out) <= radius * radius ? point : centre + normalized(out) * radius;
}

}  // namespace

// All colliders -------------------------------------------------------------------------------------------------------

void Collider::onEnabled() { Physics::world().add(*this); }
void Collider::onDisabled() { Physics::world().remove(*this); }
void Collider::onMoved() { Physics::world().note(*this, false); }
// Every setter must end here, or the physics world isn't told of the new value. A mere move passes
// false instead.
void Collider::changed() { Physics::world().note(*this, true); }

void Collider::setTrigger(bool on) {
  trigger_ = on;
  changed();
}

void Collider::setCentre(Vector3 centre) {
  centre_ = centre;
  changed();
}

// Balls and capsules keep this version, so their triangles are those of the box around them. The
// bounds are in world space already and need no further placing.
List<Vector3> Collider::triangles() const { return trianglesOf(bounds(), {}); }

Ref<RigidBody> Collider::body() const {
  // Only the first body found counts. If it is switched off, the result is null, even if another
  // one is active further up.
  Ref<RigidBody> body = object().findAbove<RigidBody>();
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
  // A point inside is returned as given, without the rounding of a trip to local space and back.
  return closest == local ? point : object().toWorld(closest);
}

List<Vector3> BoxCollider::triangles() const { return trianglesOf(box(), object().world()); }

std::unique_ptr<btCollisionShape> BoxCollider::makeShape(Vector3 scale) const {
  // Bullet takes half the edge lengths: size 2 at scale 3 gives 3.
  return std::make_unique<btBoxShape>(toBullet(box().size() / 2 * scale));
}

// Balls ---------------------------------------------------------------------------------------------------------------

void SphereCollider::setRadius(float radius) {
  radius_ = radius;
  changed();
}

Box SphereCollider::bounds() const {
  // A ball stays a ball under an uneven scale and takes the largest axis: radius 0.5 at scale (1,
  // 2, 3) becomes 1.5. makeShape() must use the same rule, or queries and collisions would
  // disagree.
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

// The foot and head are the centres of the round ends, not the tips. Height 2 and radius 0.5 at
// scale 1 put them 0.5 below and above the middle, so the tips are 2 apart. If the height is less
// than twice the radius, both fall together and a ball is left.
CapsuleCollider::Capsule CapsuleCollider::capsule() const {
  Vector3 scale = object().worldScale(), middle = object().toWorld(centre());
  float radius = radius_ * greatest({scale.x, 0, scale.z});
  Vector3 toHead = object().up() * std::max(height_ * std::abs(scale.y) / 2 - radius, 0.0f);
  return {middle - toHead, middle + toHead, radius};
}

Box CapsuleCollider::bounds() const {
  Capsule p = capsule();
  Box box = around(p.foot, p.radius);
  box.add(around(p.head, p.radius));
  return box;
}

Vector3 CapsuleCollider::closestPoint(Vector3 point) const {
  Capsule p = capsule();
  Vector3 axis = p.head - p.foot;
  // The share of the way from foot to head. The tiny minimum avoids dividing by zero when the
  // capsule is a ball.
  float along = dot(point - p.foot, axis) / std::max(squaredLength(axis), 1e-12f);
  return onBall(blend(p.foot, p.head, along), p.radius, point);
}

std::unique_ptr<btCollisionShape> CapsuleCollider::makeShape(Vector3 scale) const {
  float radius = radius_ * greatest({scale.x, 0, scale.z});
  // Bullet counts the height between the centres of the round ends only: height 2 with radius 0.5
  // gives 1.
  return std::make_unique<btCapsuleShape>(radius, std::max(height_ * scale.y - 2 * radius, 0.0f));
}

// Meshes --------------------------------------------------------------------------------------------------------------

namespace {

// A mesh's Bullet shape, shared by all colliders that use the mesh.
struct MeshShape {
  // Bullet doesn't copy the indices and positions but reads them where they lie. The mesh must
  // therefore stay alive, and its arrays must not be reallocated while this shape exists. All
  // submeshes index the same positions.
  explicit MeshShape(std::shared_ptr<Mesh> mesh) : mesh(std::move(mesh)) {
    for (const Mesh::Submesh& part : this->mesh->submeshes) {
      if (part.indices.empty()) continue;
      btIndexedMesh indexed;
      indexed.m_numTriangles = part.indices.count() / 3;
      indexed.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(part.indices.data());
      indexed.m_triangleIndexStride = 3 * sizeof(std::uint32_t);
      indexed.m_numVertices = this->mesh->positions.count();
      indexed.m_vertexBase = reinterpret_cast<const unsigned char*>(this->mesh->positions.data());
      indexed.m_vertexStride = sizeof(Vector3);
      triangles.addIndexedMesh(indexed);
    }
    shape = std::make_unique<btBvhTriangleMeshShape>(&triangles, true);
    // Bullet's default margin would hold things slightly off the surface.
    shape->setMargin(0);
  }

  static std::shared_ptr<MeshShape> of(const std::shared_ptr<Mesh>& mesh) {
    // Weak on both sides, so the cache keeps neither meshes nor shapes alive. Ordering by owner
    // keeps a key's place in the map valid even after its mesh has gone.
    static std::map<std::weak_ptr<Mesh>, std::weak_ptr<MeshShape>, std::owner_less<>> all;
    // Shapes that no collider uses any more leave their entries behind; they are cleared at each
    // lookup.
    std::erase_if(all, [](const auto& entry) { return entry.second.expired(); });
    auto& known = all[mesh];
    std::shared_ptr<MeshShape> searched = known.lock();
    // The map holds only a weak reference, so `searched` has to keep the new shape alive until the
    // caller has it.
    if (!searched) known = searched = std::make_shared<MeshShape>(mesh);
    return searched;
  }

  // Declared first and so destroyed last: the shape points to the triangles, and these point into
  // the mesh.
  std::shared_ptr<Mesh> mesh;
  btTriangleIndexVertexArray triangles;
  std::unique_ptr<btBvhTriangleMeshShape> shape;
};

struct ScaledMesh : btScaledBvhTriangleMeshShape {
  // The base is built before the member, so the pointer is still full when its shape is read.
  ScaledMesh(std::shared_ptr<MeshShape> mesh, Vector3 scale)
      : btScaledBvhTriangleMeshShape(mesh->shape.get(), toBullet(scale)), mesh(std::move(mesh)) {}
  // The base only points to the shared shape; this reference keeps it alive.
  std::shared_ptr<MeshShape> mesh;
};

// The scale goes into the points themselves, so the result needs no scaling afterwards. Bullet's
// hull builder reduces them to a simpler outline, which the returned shape copies before the local
// hull goes.
std::unique_ptr<btCollisionShape> hullOf(const Mesh& mesh, Vector3 scale) {
  btConvexHullShape all;
  // False puts off the bounds, which are computed once after the loop instead of for every point.
  for (Vector3 position : mesh.positions) all.addPoint(toBullet(position * scale), false);
  all.recalcLocalAabb();
  btShapeHull hull(&all);
  hull.buildHull(0);
  return std::make_unique<btConvexHullShape>(&hull.getVertexPointer()->x(), hull.numVertices());
}

Vector3 closestOnLine(Vector3 from, Vector3 to, Vector3 point) {
  return blend(from, to, dot(point - from, to - from) / std::max(squaredLength(to - from), 1e-12f));
}

// Drops the point onto the triangle's plane and keeps that spot if it lies on the inner side of
// all three edges. Otherwise the nearest spot on an edge wins. A triangle without a normal goes
// straight to the edges.
Vector3 closestOnTriangle(const Vector3* corners, Vector3 point) {
  Vector3 normal = normalized(cross(corners[1] - corners[0], corners[2] - corners[0]));
  Vector3 closest = point - normal * dot(point - corners[0], normal);
  bool inside = normal != Vector3{};
  for (int i = 0; i < 3; ++i)
    inside &= dot(cross(corners[(i + 1) % 3] - corners[i], closest - corners[i]), normal) >= 0;
  if (inside) return closest;
  closest = corners[0];
  for (int i = 0; i < 3; ++i) {
    Vector3 onEdge = closestOnLine(corners[i], corners[(i + 1) % 3], point);
    if (distance(onEdge, point) < distance(closest, point)) closest = onEdge;
  }
  return closest;
}

}  // namespace

Asset<Mesh> MeshCollider::mesh() const {
  // The collider's own mesh goes before the one that the object's renderer shows.
  if (mesh_) return mesh_;
  Ref<MeshRenderer> renderer = object().find<MeshRenderer>();
  return renderer ? renderer->mesh : nullptr;
}

void MeshCollider::setMesh(Asset<Mesh> mesh) {
  mesh_ = std::move(mesh);
  changed();
}

Box MeshCollider::bounds() const {
  Box box;
  // Goes through every placed corner, so the box fits a turned mesh closely, at a cost that grows
  // with the mesh. Without a mesh it stays as constructed.
  for (Vector3 corner : triangles()) box.add(corner);
  return box;
}

List<Vector3> MeshCollider::triangles() const {
  Asset<Mesh> mesh = this->mesh();
  if (!mesh) return {};
  Matrix place = object().world();
  // The centre is in local units, so it is turned and scaled with the object before it becomes the
  // origin.
  place.origin = place.point(centre());
  return trianglesOf(*mesh, place);
}

Vector3 MeshCollider::closestPoint(Vector3 point) const {
  List<Vector3> corners = triangles();
  if (corners.empty()) return object().position();
  // The nearest triangle's normal tells whether the point is inside.
  Vector3 closest = corners[0];
  // Infinity lets the first triangle win. `side` is the point's height over the plane of the best
  // triangle so far: above 0 in front of it, below 0 behind.
  float nearest = INFINITY, side = 0;
  for (int i = 0; i + 2 < corners.count(); i += 3) {
    Vector3 here = closestOnTriangle(&corners[i], point);
    Vector3 normal = normalized(cross(corners[i + 1] - corners[i], corners[i + 2] - corners[i]));
    float far = distance(here, point), out = dot(point - here, normal);
    // Where triangles share the nearest edge, use the one that faces the point most.
    if (far < nearest - 0.0001f || (far < nearest + 0.0001f && std::abs(out) > std::abs(side))) {
      closest = here;
      nearest = far;
      side = out;
    }
  }
  // Behind the nearest triangle means inside, and the point is its own closest. This relies on
  // triangles that face outwards.
  return side < 0 ? point : closest;
}

std::unique_ptr<btCollisionShape> MeshCollider::makeShape(Vector3 scale) const {
  Asset<Mesh> mesh = this->mesh();
  // An empty shape collides with nothing and spares the caller a null.
  if (!mesh || mesh->triangles() == 0) return std::make_unique<btEmptyShape>();
  // Bullet's triangle meshes are meant for what stands still, so a mesh on a body becomes a convex
  // hull. So does a trigger, which thereby has an inside and not just a surface. Either way
  // hollows are filled: a ring has no hole.
  if (trigger() || body()) return hullOf(*mesh, scale);
  return std::make_unique<ScaledMesh>(MeshShape::of(mesh.shared()), scale);
}

}  // namespace platform
