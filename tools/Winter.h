// The light and the snow that Kashmir has in winter, for the tools that take pictures.
#pragma once

#include "platform/atmosphere/Sky.h"
#include "platform/atmosphere/SnowCover.h"
#include "platform/drawing/Camera.h"
#include "presentation/weather/WeatherInitialiser.h"

inline void bringWinter(platform::Camera& camera) {
  const WeatherInitialiser& kashmir = *platform::findTemplate("Assets/WeatherInitialiser")->find<WeatherInitialiser>();
  platform::Sky::current()->colors = kashmir.kashmirProfile[1];
  platform::Sky::current()->backdrop = kashmir._kashmirSeason;
  camera.object().add<platform::SnowCover>()->sunshine =
      platform::findTemplate("Assets/Main Camera")->find<platform::SnowCover>()->sunshine;
}
