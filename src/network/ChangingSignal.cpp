/*
 * Shows a signal's state by swapping the material of its SignalRed child. followSignal waits for
 * the input controller, which holds the materials, then subscribes and turns the lamp red after a
 * random 0.1 to 2.5 seconds.
 */
#include "network/ChangingSignal.h"

#include "trip/Game.h"
#include "trip/InputController.h"

DESCRIPTION(ChangingSignal, Component, signalitem)

void ChangingSignal::onStart() {
  Ref<SceneObject> lamp = object().child("SignalRed");
  signal = lamp ? lamp->find<Renderer>() : nullptr;
  start(followSignal());
}

Sequence ChangingSignal::followSignal() {
  co_await until([] { return static_cast<bool>(Game::inputController); });
  signalitem->find<SignalController>()->signalStateChangedEvent.add(this, &ChangingSignal::changeSignal);
  co_await seconds(chance().real(0.1f, 2.5f));
  changeSignal(SignalState::Red);
}

void ChangingSignal::changeSignal(SignalState _state) {
  if (_state == current_state) return;
  current_state = _state;
  signal->setMaterial(Game::inputController->signal_mat[static_cast<int>(_state)]);
}
