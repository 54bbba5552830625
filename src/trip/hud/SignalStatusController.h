// The panel that repeats the next signal's aspect.
#pragma once

#include "network/signals/SignalController.h"

// stand-in: the three lamps; nothing shows yet
class SignalStatusController : public Component {
 public:
  SignalState signalState = SignalState::Green;

  void ChangeSignalStatus(SignalState state) { signalState = state; }

  DESCRIBED(SignalStatusController)
};
