// Navigation surfaces, and the links between them.
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

class NavMesh;

ENUM(NavGeometry, colliders, meshes)

// A navigation mesh, built from the geometry on and below its object. It moves with the object, so a coach can carry
// one.
class NavSurface : public Component {
 public:
  NavGeometry from = NavGeometry::colliders;
  bool buildAtStart = false;
  // Further solid geometry, in local space; costs neither physics nor drawing.
  List<Box> boxes;
  List<Vector3> triangles;  // three corners each, clockwise from above

  // Collects the active geometry now (if inactive: when next activated). The mesh is ready some frames later; the
  // previous one stays in use until then.
  void build();
  bool built() const { return navMesh_ != nullptr; }
  bool building() const { return nextNavMesh_ || buildWhenShown_; }

  DESCRIBED(NavSurface)

 protected:
  friend class Navigation;

  void onEnabled() override;
  void onDisabled() override;

 private:
  void collectGeometry();
  List<Vector3> allTriangles() const;
  // Convert between world space and the mesh's space, which ignores scale.
  Vector3 toWorld(Vector3 point) const { return syncTransform(), origin_ + rotation_ * point; }
  Vector3 toNavMesh(Vector3 point) const { return syncTransform(), rotation_.inverse() * (point - origin_); }
  void syncTransform() const;

  mutable std::uint32_t placeVersion_ = 0;
  mutable Vector3 origin_;
  mutable Quaternion rotation_;
  std::shared_ptr<NavMesh> navMesh_, nextNavMesh_;
  bool buildWhenShown_ = false;
  int agentCount_ = 0;   // agents on it
  bool moving_ = false;  // any of them is moving
};

// An off-mesh link between two points, each on a surface: the two sides of a door. It follows the points when they
// move.
class NavLink : public Component {
 public:
  Ref<SceneObject> from, to;
  bool activated = true;  // independent of enabled()
  bool bothWays = true;

  DESCRIBED(NavLink)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
