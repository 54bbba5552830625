// On a camera: while it is the one that the player sees, snow lies on the land, whatever the weather.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class SnowCover : public Component {
 public:
  bool snowfall = true;
  float altitude = -1000;       // metres: below it there is none
  float altitudeScatter = 0;    // how far that border strays up and down
  float altitudeBlending = 20;  // over how many metres it grows to the full

  DESCRIBED(SnowCover)
};

}  // namespace platform
