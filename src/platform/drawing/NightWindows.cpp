/*
 * Gives its object a scale of 1 while the lamps glow and of 0 otherwise.
 */
#include "platform/drawing/NightWindows.h"

#include "platform/drawing/SceneLighting.h"

namespace platform {

DESCRIPTION(NightWindows, Component)

void NightWindows::onLateFrame() {
  const float scale = sceneLighting().lampGlow > 0 ? 1 : 0;
  if (object().scale().x != scale) object().setScale(scale);
}

}  // namespace platform
