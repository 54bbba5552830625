// The hints of a trip: a tapping hand, and arrows over the levers.
#pragma once

#include "platform/platform.h"

// stand-in: the hints come with the tutorials
class HelpController : public Component {
 public:
  void StopLeverAnimation() {}

  DESCRIBED(HelpController)
};
