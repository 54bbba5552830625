// The scene's lighting and atmosphere. Sky writes it; the shaders read it.
#pragma once

#include <vector>

#include "platform/basics/Maths.h"

namespace platform {

// Colours are linear and may exceed 1. The defaults are a clear late morning.
struct SceneLighting {
  Vector3 sunDirection{0.55f, 0.65f, -0.45f};  // towards the sun, or at night the moon
  Vector3 sun{3.1f, 2.65f, 2.0f};
  bool shadows = true;
  // For a view from above: the distance from the camera to the ground ahead, around which the shadows are then drawn.
  // At 0 they reach from the camera to the quality level's distance.
  float shadowFocus = 0;
  Vector3 sky{0.68f, 0.84f, 1.08f};       // ambient light from above
  Vector3 ground{0.62f, 0.52f, 0.38f};    // ambient light from below
  Vector3 haze{0.62f, 0.78f, 0.92f};      // also the horizon's colour
  Vector3 hazeAloft = haze;               // the sky's colour overhead, towards which the haze turns with the height
  float hazeDensityAloft = 1;             // relative to that on the ground
  float mountainTrace = 0.22f;            // how much of a mountain's colour shows through the thickest haze, 0 to 1
  Vector3 hazeGlow{0.35f, 0.22f, 0.08f};  // added towards the sun
  float hazeStart = 15, hazeDepth = 750;  // metres: where it begins, and from there to full opacity
  float hazeOpacity = 1;                  // 0 switches it off
  float exposure = 0.62f;
  float saturation = 1.15f;
  float wetness = 0, snow = 0;                                  // 0 to 1
  float snowAltitude = -1000, snowScatter = 0, snowBlend = 10;  // metres: see SnowCover
  float wind = 0.5f;
  Color leafTint;  // of the season
  // Where hardly any daylight reaches: the parts of the nearest tunnel, end to end.
  struct TunnelPart {
    Vector3 centre;
    Vector3 halfLength;                    // towards its end
    float darkAtStart = 1, darkAtEnd = 1;  // 0 at a portal
  };
  std::vector<TunnelPart> tunnel;
  // The room around the camera, in which no snow lies.
  struct Shelter {
    Vector3 centre;
    Vector3 halfLength;
    float halfWidth = 0, halfHeight = 0;
    Vector3 lamps;  // their light
  };
  Shelter shelter;
  // The clouds' shadows on the land: how dark they are and how much of it they cover, 0 to 1, and how far the wind has
  // carried them, in world units.
  float cloudShadow = 0, cloudCover = 0;
  Vector2 cloudDrift;
  float darkness = 0;  // 0 to 1: rises at dusk, while lamps are switched on
  float lampGlow = 0;  // how far the scenery's lamps and windows are lit, 0 to 1; a power cut leaves them dark
};

// The values for the next frame.
SceneLighting& sceneLighting();

}  // namespace platform
