// The terrain's tiling detail texture: grass in red, gravel in green, patches in blue and bare soil in alpha, each with
// a mean of 0.5. Internal to this folder.
#pragma once

#include "platform/drawing/Texture.h"

namespace platform {

const Asset<Texture>& groundGrain();

}  // namespace platform
