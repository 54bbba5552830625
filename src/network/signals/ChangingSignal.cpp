/*
 * Shows a signal's aspect on a lamp by swapping its renderer's material. Once the trip runs, the
 * lamp listens to the controller's event, and changeSignal drops each broadcast that repeats the
 * aspect already shown.
 */
#include "network/signals/ChangingSignal.h"

#include "stage/Stage.h"
#include "trip/InputController.h"

using namespace stage;

DESCRIPTION(ChangingSignal, Component, signalitem)

void ChangingSignal::onStart() {
  Ref<SceneObject> lamp = object().child("SignalRed");
  signal = lamp ? lamp->find<Renderer>() : nullptr;
  Ref<SignalController> controller = signalitem ? signalitem->find<SignalController>() : nullptr;
  if (signal && controller)
    start(follow(controller));
  else
    logWarning(object().path() +
               (signal ? ": the lamp has no signal to follow" : ": the lamp needs a part \"SignalRed\""));
}

Sequence ChangingSignal::follow(Ref<SignalController> controller) {
  co_await until(inTrip);
  controller->signalStateChangedEvent.add(this, &ChangingSignal::changeSignal);
  co_await seconds(rng().real(0.1f, 2.5f));
  // current_state starts as Yellow, so this Red gets past the equality test and gives the lamp a
  // material even before the first broadcast.
  changeSignal(SignalState::Red);
}

void ChangingSignal::changeSignal(SignalState _state) {
  if (_state == current_state) return;
  current_state = _state;
  signal->setMaterial(hub().signal_mat[static_cast<int>(_state)]);
  if (Ref<SceneObject> halos = object().child("halos"))
    for (const Ref<SceneObject>& halo : halos->children()) halo->setActive(halo->name() == nameOf(_state));
}
