// What the cab does for stories.
// stand-in: all of it comes with the trip and its cameras
#pragma once

#include "platform/platform.h"

class DoorScript : public Component {
 public:
  static inline bool DoorTaskHandled = false;
  DESCRIBED(DoorScript)
};
