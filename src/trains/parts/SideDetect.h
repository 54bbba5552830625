// Marks the end of a unit that a lamp or a camera point belongs to.
#pragma once

#include "platform/platform.h"

ENUM(SideDetection, Front, Back)

class SideDetect : public Component {
 public:
  SideDetection sidedetection = SideDetection::Front;

  DESCRIBED(SideDetect)
};
