// Picking: objects with a collider can be pressed, tapped and dragged like widgets, such as a switch or a cable's end.
// Events bubble up from the collider as described in interface/Pointer.h.
#include "platform/drawing/Camera.h"
#include "platform/interface/Pointer.h"
#include "platform/space/Raycast.h"

namespace platform {

namespace {

bool touchable(const SceneObject& object) {
  return object.findAbove<PressHandler>() || object.findAbove<ClickHandler>() || object.findAbove<DragHandler>();
}

// The object that a camera shows at a screen position. Triggers without a touch handler are ignored.
Ref<SceneObject> seenBy(const Camera& camera, Vector2 position) {
  for (const RayHit& hit : castRayAll(camera.rayThrough(position), camera.far, camera.layerMask())) {
    SceneObject& object = hit.collider->object();
    if (!hit.collider->trigger() || touchable(object)) return object;
  }
  return nullptr;
}

const bool registered = setWorldPicker([](Vector2 position) {
  List<Ref<Camera>> cameras = Camera::all();
  Ref<SceneObject> thing;
  for (int i = cameras.count() - 1; i >= 0 && !thing; --i) thing = seenBy(*cameras[i], position);
  return thing;
});

}  // namespace

}  // namespace platform
