// Easing curves.
#pragma once

#include "platform/scene/Description.h"

namespace platform {

// in: starts slowly; out: ends slowly; back: swings a little past its end.
ENUM(Ease, linear, inQuad, outQuad, inOutQuad, inCubic, outCubic, inOutCubic, inQuart, outQuart, inOutQuart, inQuint,
     outQuint, inOutQuint, inExpo, outExpo, inOutExpo, inCirc, outCirc, inOutCirc, inBack, outBack, inOutBack)

// Maps normalised time to progress. Returns exactly 0 at 0 and 1 at 1.
float eased(Ease ease, float time);

}  // namespace platform
