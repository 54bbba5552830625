// The view from an open coach door.
#pragma once

#include "platform/platform.h"

// stand-in: the door view; nothing offers it yet
class PassengerCamera : public Component {
 public:
  void Initialized() {}

  DESCRIBED(PassengerCamera)
};
