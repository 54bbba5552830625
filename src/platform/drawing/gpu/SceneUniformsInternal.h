// Passes the scene's lighting to the shaders.
#pragma once

#include "platform/basics/Maths.h"

namespace platform::drawing {

// Sun, sky, haze and weather, from sceneLighting(). An active directional light overrides its sun.
void setLightingUniforms(float seconds);
// The point and spot lights that matter most at the eye, up to the quality level's limit. Returns their number.
int setLightUniforms(Vector3 eye);

}  // namespace platform::drawing
