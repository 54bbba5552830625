/*
 * Gathers a surface's triangles and hands them to a new NavMesh, which Navigation then builds tile
 * by tile while the old one stays in use. A build asked for too early is remembered in
 * buildWhenShown_.
 */
#include "platform/space/NavSurface.h"

#include "platform/drawing/MeshRenderer.h"
#include "platform/space/Collider.h"
#include "platform/space/NavigationInternal.h"
#include "platform/space/Triangles.h"

namespace platform {

DESCRIPTION(NavSurface, Component, from, buildAtStart)
DESCRIPTION(NavLink, Component, from, to, activated, bothWays)

void NavSurface::onEnabled() {
  Navigation::all().add(*this);
  // Only queued here; the geometry is collected in a later navigation step, when the children are
  // active too.
  if (buildAtStart && !navMesh_) buildWhenShown_ = true;
  if (building()) Navigation::all().build(*this);
}
void NavSurface::onDisabled() { Navigation::all().remove(*this); }

void NavSurface::build() {
  buildWhenShown_ = true;
  if (!active()) return;
  collectGeometry();
  Navigation::all().build(*this);
}

void NavSurface::collectGeometry() {
  buildWhenShown_ = false;
  nextNavMesh_ = std::make_shared<NavMesh>(allTriangles());
}

List<Vector3> NavSurface::allTriangles() const {
  List<Vector3> all;
  if (from == NavGeometry::colliders) {
    for (const Ref<Collider>& collider : object().findAllBelow<Collider>())
      if (collider->active() && !collider->trigger()) all.addAll(collider->triangles());
  } else {
    for (const Ref<MeshRenderer>& renderer : object().findAllBelow<MeshRenderer>())
      if (renderer->active() && renderer->mesh) all.addAll(trianglesOf(*renderer->mesh, renderer->object().world()));
  }
  // These corners are in world space, whereas those added below are local and only need the
  // object's scale: at scale 2, a local x of 3 becomes 6.
  for (Vector3& corner : all) corner = toNavMesh(corner);
  const Matrix size = Matrix::of({}, {}, object().worldScale());
  for (const Box& box : boxes) all.addAll(trianglesOf(box, size));
  for (const Vector3 corner : triangles) all.add(size.point(corner));
  return all;
}

void NavSurface::syncTransform() const {
  std::uint32_t version = object().transformVersion();
  // The inverse and product above run per point, so position and rotation are fetched only after a
  // move.
  if (version == placeVersion_) return;
  placeVersion_ = version;
  origin_ = object().position();
  rotation_ = object().rotation();
}

void NavLink::onEnabled() { Navigation::all().add(*this); }
void NavLink::onDisabled() { Navigation::all().remove(*this); }

}  // namespace platform
