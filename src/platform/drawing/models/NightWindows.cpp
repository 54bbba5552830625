#include "platform/drawing/models/NightWindows.h"

#include "platform/drawing/SceneLighting.h"

namespace platform {

DESCRIPTION(NightWindows, Component)

void NightWindows::onLateFrame() {
  // They start behind the wall below the windows and rise like shutters, so that the view inside is not cut off at
  // once.
  constexpr float loweredTo = 0.7f;
  const float glow = sceneLighting().lampGlow;
  const Vector3 scale = glow > 0 ? Vector3{1, blend(loweredTo, 1.0f, clamp01(2 * std::sqrt(glow))), 1} : Vector3{};
  if (object().scale() != scale) object().setScale(scale);
}

}  // namespace platform
