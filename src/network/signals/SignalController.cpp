/*
 * Stores a signal's aspect at once and announces it on a slower loop. The event carries the aspect
 * that holds at that moment, so a Green that turns Red between two raises goes unannounced.
 */
#include "network/signals/SignalController.h"

DESCRIPTION(SignalController, Component, direction, isLog)

void SignalController::onStart() {
  track_item = object().find<TrackItem>();
  changeSignalState(SignalState::Red, "");
  start(broadcast());
}

void SignalController::changeSignalState(SignalState _state, std::string _name) {
  // Resets to Red pass an empty name and so leave no entry.
  if (isLog && !_name.empty()) trains.add(std::move(_name));
  actualState = _state;
}

void SignalController::crossedSignal(Ref<TrackItem>) {
  if (track_item && track_item->subscribed.empty()) changeSignalState(SignalState::Red, "");
}

Sequence SignalController::checkIfActive() {
  for (;;) {
    co_await seconds(3);
    if (track_item->getSubscribedNumber() == 0) changeSignalState(SignalState::Red, "");
  }
}

Sequence SignalController::broadcast() {
  for (;;) {
    co_await nextFrame;
    signalStateChangedEvent.raise(actualState);
    co_await seconds(rng().real(3, 7));
  }
}
