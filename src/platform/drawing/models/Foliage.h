// What turns a tree's smooth crown into leaves. A model marks such surfaces with the material "foliage"; surface.frag
// lays this tiling pattern over them, shades them by it, and frays their outline.
#pragma once

#include "platform/drawing/Texture.h"

namespace platform {

// Leaves that overlap like shingles. Red and green: how each leaf leans, along the pattern's two axes. Blue: its light,
// with a mean of 0.5. Alpha: how far it sticks out, 0 to 1.
const Asset<Texture>& foliagePattern();

}  // namespace platform
