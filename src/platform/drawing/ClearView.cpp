#include "platform/drawing/ClearView.h"

#include "platform/scene/SceneObject.h"

namespace platform {

DESCRIPTION(ClearView, Component, ahead)

void ClearView::onCameraFrame() {
  constexpr float fastest = 60;  // world units per second; beyond it the picture has cut to another place
  if (frameTime() <= 0) return;
  const Vector3 at = object().position();
  velocity_ = (at - std::exchange(last_, at)) / frameTime();
  if (length(velocity_) > fastest) velocity_ = {};
}

}  // namespace platform
