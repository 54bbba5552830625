#include "minigames/shunting/camera/WorldPointUIAnchor.h"

namespace shunting {

DESCRIPTION(WorldPointUIAnchor, Component, TargetTransform)

void WorldPointUIAnchor::onCreated() {
  if (const List<Ref<Camera>> cameras = Camera::all(); !ActiveCamera && !cameras.empty()) ActiveCamera = cameras[0];
}

void WorldPointUIAnchor::onCameraFrame() {
  if (!TargetTransform || !ActiveCamera) return;
  const Vector3 view = ActiveCamera->worldToView(TargetTransform->position());
  const Vector2 screen{static_cast<float>(screenWidth()), static_cast<float>(screenHeight())};
  const Vector2 place = Vector2{clamp01(view.x), clamp01(view.y)} * screen;
  object().setPosition({place.x, place.y, 0});

  const auto isClearOfEdges = [](float fraction) { return fraction > 0.05f && fraction < 0.95f; };
  const Vector2 up = isClearOfEdges(view.x) && isClearOfEdges(view.y) ? Vector2{0, 1} : screen / 2 - place;
  object().setAngles({0, 0, std::atan2(-up.x, up.y) * toDegrees});
}

}  // namespace shunting
