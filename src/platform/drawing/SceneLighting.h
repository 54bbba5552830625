// How the world is lit: what sky and weather tell everything that is drawn.
#pragma once

#include "platform/basics/Maths.h"

namespace platform {

// Colours are linear light, so a sun may well be brighter than 1. The values here are a clear late morning.
struct SceneLighting {
  Vector3 sunDirection{0.55f, 0.65f, -0.45f};  // from where the sun (or at night the moon) shines
  Vector3 sun{3.1f, 2.65f, 2.0f};
  bool shadows = true;                    // it throws them
  Vector3 sky{0.68f, 0.84f, 1.08f};       // on what faces up
  Vector3 ground{0.62f, 0.52f, 0.38f};    // thrown back on what faces down
  Vector3 haze{0.62f, 0.78f, 0.92f};      // the air itself, and so the horizon
  Vector3 hazeGlow{0.35f, 0.22f, 0.08f};  // what it has more towards the sun
  float hazeStart = 15, hazeDepth = 750;  // metres: where it begins, and how far one sees
  float hazeOpacity = 1;                  // 0 switches it off
  float exposure = 0.62f;
  float saturation = 1.15f;
  float wetness = 0, snow = 0;                                  // 0 to 1
  float snowAltitude = -1000, snowScatter = 0, snowBlend = 10;  // metres: see SnowCover
  float wind = 0.5f;
};

// What the next frame is drawn with.
SceneLighting& sceneLighting();

}  // namespace platform
