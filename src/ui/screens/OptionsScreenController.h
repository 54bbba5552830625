// The options.
#pragma once

#include "ui/ScreenType.h"

// stand-in: the options' pages come with the menus
class OptionsScreenController : public ScreenType {
 public:
  DESCRIBED(OptionsScreenController)
};
