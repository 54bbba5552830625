// What is painted behind the scenery, and what falls in front of it. Internal to this folder.
#pragma once

#include "platform/drawing/Material.h"

namespace platform::drawing {

struct SkyParameters {
  bool shown = false;
  Vector3 zenith;
  Vector3 sunDirection, moonDirection;
  float sun = 0, moon = 0, stars = 0;  // how clearly they show
  float moonAge = 0;                   // as a share of its month
  Vector3 cloudLight, cloudShade;
  float clouds = 0, overcast = 0;
  float cloudsTurned = 0;  // degrees
  float fog = 0;           // how much the air hides of the sky itself
  Asset<Material> backdrop;

  float rain = 0, snow = 0;
  Vector3 fallLight;            // on drops and flakes
  bool lightFromAbove = false;  // so that the picture of shadows shows what lies under a roof
};

SkyParameters& skyParameters();

}  // namespace platform::drawing
