// A change that takes some time, as a step of a sequence:
//
//   co_await overTime(2, [&](float share) { door->setScale({1, 1 - share, 1}); });
#pragma once

#include <functional>

#include "platform/scene/Sequence.h"

namespace platform {

// Runs the step in every frame of those seconds, with the share of them that has passed. The last one is exactly 1.
Sequence overTime(float seconds, std::function<void(float share)> step);

}  // namespace platform
