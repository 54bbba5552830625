// Marks a main track's object.
#pragma once

#include "platform/platform.h"

class MainTrack : public Component {
 public:
  DESCRIBED(MainTrack)
};
