// Covers the land with snow, whatever the weather, while its camera is the main one.
#pragma once

#include "platform/scene/Component.h"

namespace platform {

class SnowCover : public Component {
 public:
  bool snowfall = true;
  float altitude = -1000;       // the snow line, in metres
  float altitudeScatter = 0;    // variation of the snow line
  float altitudeBlending = 20;  // metres from the snow line to full cover
  float sunshine = 0;           // 1: the sun shines through, however closed the clouds are

  DESCRIBED(SnowCover)
};

}  // namespace platform
