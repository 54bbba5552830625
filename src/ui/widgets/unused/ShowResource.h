// A number that counts down, and a marker without behaviour. The game does not use them.
#pragma once

#include "platform/interface/Label.h"
#include "platform/platform.h"

class ShowResource : public Component {
 public:
  Ref<Label> resouceText;

  Sequence DigitLerp(int from, float to);  // counts `to` off `from` in 20 frames

  DESCRIBED(ShowResource)
};

class Priority : public Component {
 public:
  DESCRIBED(Priority)
};
