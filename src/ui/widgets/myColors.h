// The colours that code gives to widgets.
#pragma once

#include "platform/platform.h"

// Names opaque colours, with channels given as a value from 0 to 255 divided by 255: the green of
// yellow, 203, becomes about 0.796.
struct myColors {
  static constexpr Color yellow{252 / 255.0f, 203 / 255.0f, 5 / 255.0f, 1};
  static constexpr Color logoGold{238 / 255.0f, 206 / 255.0f, 117 / 255.0f, 1};
  static constexpr Color logoGoldDark{1, 188 / 255.0f, 0, 1};
  static constexpr Color burntOrange{130 / 255.0f, 86 / 255.0f, 24 / 255.0f, 1};
  static constexpr Color teal{0, 213 / 255.0f, 231 / 255.0f, 1};
  static constexpr Color navyBlue{8 / 255.0f, 20 / 255.0f, 60 / 255.0f, 1};
};
