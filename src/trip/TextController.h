// The figures that the driver sees: speeds, distances, what comes next.
#pragma once

#include "platform/platform.h"

// stand-in: the display comes with the trip
class TextController : public Component {
 public:
  void StartLeftPartDataCoroutine(int /*delay*/) {}

  COMPONENT(TextController, Component)
};
