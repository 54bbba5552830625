/*
 * Collects the triangles a surface offers and queues it with Walking, which builds the new ground
 * beside the old one and then swaps them. A build asked for while the surface is inactive is only
 * remembered in buildWhenShown_.
 */
#include "platform/space/WalkSurface.h"

#include "platform/drawing/MeshRenderer.h"
#include "platform/space/Collider.h"
#include "platform/space/Triangles.h"
#include "platform/space/WalkingInternal.h"

namespace platform {

DESCRIPTION(WalkSurface, Component, from, buildAtStart)
DESCRIPTION(WalkLink, Component, from, to, activated, bothWays)

void WalkSurface::onEnabled() {
  Walking::all().add(*this);
  if (buildAtStart && !ground_) buildWhenShown_ = true;
  // Also true for a ground left half built when the surface was disabled; that took it out of the
  // queue, so it has to go back in.
  if (building()) Walking::all().build(*this);
}
void WalkSurface::onDisabled() { Walking::all().remove(*this); }

void WalkSurface::build() {
  buildWhenShown_ = true;
  if (!active()) return;
  takeInGround();
  Walking::all().build(*this);
}

void WalkSurface::takeInGround() {
  buildWhenShown_ = false;
  nextGround_ = std::make_shared<WalkGround>(triangles());
}

List<Vector3> WalkSurface::triangles() const {
  List<Vector3> all;
  if (from == WalkShapes::colliders) {
    for (const Ref<Collider>& collider : object().findAllBelow<Collider>())
      if (collider->active() && !collider->trigger()) all.addAll(collider->triangles());
  } else {
    for (const Ref<MeshRenderer>& renderer : object().findAllBelow<MeshRenderer>())
      if (renderer->active() && renderer->mesh) all.addAll(trianglesOf(*renderer->mesh, renderer->object().world()));
  }
  // The triangles arrive in world space. Kept in the surface's own space, they stay valid when its
  // object moves or turns.
  for (Vector3& corner : all) corner = toGround(corner);
  return all;
}

void WalkSurface::keepUp() const {
  std::uint32_t version = object().placeVersion();
  if (version == placeVersion_) return;
  placeVersion_ = version;
  origin_ = object().position();
  rotation_ = object().rotation();
}

void WalkLink::onEnabled() { Walking::all().add(*this); }
void WalkLink::onDisabled() { Walking::all().remove(*this); }

}  // namespace platform
