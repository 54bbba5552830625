// The three lamps that repeat the next signal's aspect. They stay hidden until the first signal that is not green.
#pragma once

#include "network/signals/SignalController.h"

class SignalStatusController : public Component {
 public:
  Ref<CanvasGroup> signalStatusDisplay;  // the whole panel
  List<Ref<CanvasGroup>> signalStatus;   // the lamps, by SignalState
  SignalState signalState = SignalState::Green;

  void ChangeSignalStatus(SignalState state);

  DESCRIBED(SignalStatusController)

 protected:
  void onStart() override;
};
