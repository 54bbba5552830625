// What turns a bed of ballast into stones. A model marks it with the material "ballast"; the shader of "paint" lays
// this tiling pattern over it from above, so the beds of neighbouring tracks join, and no bed needs a draw call of its
// own.
#pragma once

#include "platform/drawing/Texture.h"

namespace platform {

// Broken stone. Red and green: how each facet leans, along the pattern's two axes. Blue: its light, with a mean of 0.5.
const Asset<Texture>& ballastPattern();

}  // namespace platform
