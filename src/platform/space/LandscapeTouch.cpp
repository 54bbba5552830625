// Things with a collider can be pressed, tapped and dragged like widgets: a switch, the end of a cable. The components
// beside or above the collider take part in the same way (see interface/Pointer.h).
#include "platform/drawing/Camera.h"
#include "platform/interface/Pointer.h"
#include "platform/space/Rays.h"

namespace platform {

namespace {

bool takesTouches(const SceneObject& object) {
  return object.findAbove<TakesPresses>() || object.findAbove<TakesClicks>() || object.findAbove<TakesDrags>();
}

// What a camera sees there. Triggers that nobody can touch don't hide what is behind them.
Ref<SceneObject> seenBy(const Camera& camera, Vector2 position) {
  for (const RayHit& hit : castRayThrough(camera.rayThrough(position), camera.far, camera.layerMask())) {
    SceneObject& object = hit.collider->object();
    if (!hit.collider->trigger() || takesTouches(object)) return object;
  }
  return nullptr;
}

const bool registered = findInLandscapeWith([](Vector2 position) {
  List<Ref<Camera>> cameras = Camera::all();
  Ref<SceneObject> thing;
  for (int i = cameras.count() - 1; i >= 0 && !thing; --i) thing = seenBy(*cameras[i], position);
  return thing;
});

}  // namespace

}  // namespace platform
