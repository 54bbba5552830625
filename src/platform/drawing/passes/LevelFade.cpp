#include "platform/drawing/passes/LevelFade.h"

#include "platform/drawing/passes/DrawCallsInternal.h"

namespace platform::drawing {

float LevelFade::follow(float wanted, const View& view, float speed) {
  // What is hidden has a level above 1. Nobody waits for it to appear, and in the foreground it is large.
  if (level_ > 1 && wanted < level_) speed /= 2;
  const std::uint32_t last = std::exchange(frame_, view.frame);
  if (last != view.frame) level_ = last + 1 == view.frame ? moveTowards(level_, wanted, speed * view.fadeStep) : wanted;
  return level_;
}

}  // namespace platform::drawing
