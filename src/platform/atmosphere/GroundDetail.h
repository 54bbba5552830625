// The fine grain of the ground, as a picture that can be laid side by side: blades and crumbs in red, pebbles in green,
// soft clouds in blue. Each is as bright as dark around the middle. Internal to this folder.
#pragma once

#include "platform/drawing/Texture.h"

namespace platform {

const Asset<Texture>& groundGrain();

}  // namespace platform
