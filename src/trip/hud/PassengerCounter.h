// The number of passengers, shown while the doors are open.
#pragma once

#include "platform/platform.h"

// stand-in: the counter comes with the platform crowds
class PassengerCounter : public Component {
 public:
  void PassengerCountEnable() {}
  void PassengerCountDisplaed() {}

  DESCRIBED(PassengerCounter)
};
