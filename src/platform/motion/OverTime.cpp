/*
 * Adds each frame's part of the duration to a share capped at 1, and awaits a frame after every
 * step, even the last.
 */
#include "platform/motion/OverTime.h"

#include <algorithm>

#include "platform/scene/Frame.h"

namespace platform {

Sequence overTime(float seconds, std::function<void(float share)> step) {
  for (float share = 0; share < 1; co_await nextFrame) {
    share = std::min(share + frameTime() / seconds, 1.0f);
    step(share);
  }
}

}  // namespace platform
