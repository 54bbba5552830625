// The terrain's tiling detail texture: blades and crumbs in red, pebbles in green, soft clouds in blue, each with a
// mean of 0.5. Internal to this folder.
#pragma once

#include "platform/drawing/Texture.h"

namespace platform {

const Asset<Texture>& groundGrain();

}  // namespace platform
