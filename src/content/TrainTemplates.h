// The cached templates of the built-in engines and coaches. The whole fleet's would take 80 MB.
#pragma once

#include "platform/platform.h"

// Frees them, with their models, sounds and skins, except those of these packages. Vehicles that stand in a scene keep
// what they need. Takes two frames.
Sequence forgetTrainTemplates(List<int> keptPackageIds);
