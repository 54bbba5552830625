// For finding what pops up: levels of detail, streaming and shadow cascades behave as if the camera stood this far from
// where it does. Two pictures from one place, with and without an offset, differ by just what a step of that length
// would switch. The game leaves both as they are; see tools/touring/Pops.cpp.
#pragma once

#include "platform/basics/Maths.h"

namespace platform {

inline Vector3 detailOffset;
// A screenshot normally finishes all fades between levels of detail. With this it shows them so many seconds after the
// last one.
inline float screenshotFadeSeconds = INFINITY;

}  // namespace platform
