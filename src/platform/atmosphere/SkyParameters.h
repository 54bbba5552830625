// What Sky hands to the sky and precipitation renderers. Internal to this folder.
#pragma once

#include "platform/drawing/Material.h"

namespace platform::drawing {

struct SkyParameters {
  bool shown = false;
  Vector3 zenith;
  Vector3 sunDirection, moonDirection;
  float sun = 0, moon = 0, stars = 0;  // visibility, 0 to 1
  float moonAge = 0;                   // as a fraction of its month
  Vector3 cloudLight, cloudShade;
  float clouds = 0, overcast = 0;
  float cloudLayout = 0;    // see Sky
  float cloudRotation = 0;  // degrees
  float fog = 0;            // how much fog hides the sky, 0 to 1
  Asset<Material> backdrop;

  float rain = 0, snow = 0;
  Vector3 precipitationLight;   // on drops and flakes
  bool lightFromAbove = false;  // the shadow map is vertical: see RainOcclusion.h
};

SkyParameters& skyParameters();

}  // namespace platform::drawing
