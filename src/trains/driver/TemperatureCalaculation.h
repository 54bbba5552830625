// The heat of the player's engine and brakes.
#pragma once

#include "platform/platform.h"

// stand-in: the heat model; until then engine and brakes stay cool
class TemperatureCalaculation : public Component {
 public:
  void Init() {}
  void TemperatureStateChange(bool /*engineTemperatureCheck*/) {}

  DESCRIBED(TemperatureCalaculation)
};
