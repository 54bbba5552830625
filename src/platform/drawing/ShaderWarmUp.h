// Compiling shaders behind a loading screen. A variant that is compiled when it is first drawn stalls a phone for many
// frames.
#pragma once

#include "platform/scene/Sequence.h"

namespace platform {

enum class Conditions { fairDay, any };  // `any` adds lamps, night, rain and snow

// Compiles the variants that the game draws with at the current quality, a few per frame. Ends in its first step if
// none is missing, or if there is no display.
Sequence warmUpShaders(Conditions conditions);

// The number of variants compiled since the program started, ahead of their use or not.
int shadersCompiled();

}  // namespace platform
