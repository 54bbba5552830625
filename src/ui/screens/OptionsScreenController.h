// The options.
#pragma once

#include "ui/ScreenType.h"

// stand-in: the options' pages; until then nothing opens this screen, and it only gives a new player the defaults
class OptionsScreenController : public ScreenType {
 public:
  void Init() override;

  DESCRIBED(OptionsScreenController)
};
