// The lamp of a signal.
#pragma once

#include "network/signals/SignalController.h"
#include "platform/drawing/Renderer.h"

class ChangingSignal : public Component {
 public:
  Ref<SceneObject> signalitem;  // the signal that it follows
  SignalState current_state = SignalState::Yellow;
  Ref<Renderer> signal;

  void changeSignal(SignalState _state);

  DESCRIBED(ChangingSignal)

 protected:
  void onStart() override;

 private:
  Sequence follow(Ref<SignalController> controller);
};
