// Marks the first trip of an install. It has no behaviour.
#pragma once

#include "platform/platform.h"

class CheckFrameRate : public Component {
  DESCRIBED(CheckFrameRate)
};
