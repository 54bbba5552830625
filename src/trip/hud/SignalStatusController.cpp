/*
 * Fades in the lamp whose index matches the new state and fades out the others; a repeated state
 * changes nothing.
 */
#include "trip/hud/SignalStatusController.h"

#include "core/utilities/Panels.h"

DESCRIPTION(SignalStatusController, Component, signalStatusDisplay, signalStatus)

namespace {
constexpr float fadeSeconds = 0.25f;
}

void SignalStatusController::onStart() {
  ChangeSignalStatus(SignalState::Green);
  panels::show(signalStatusDisplay, false, fadeSeconds);
}

void SignalStatusController::ChangeSignalStatus(SignalState state) {
  // Because signalState starts as green, the call in onStart normally ends here.
  if (state == signalState) return;
  panels::show(signalStatusDisplay, true, fadeSeconds);
  for (int i = 0; i < signalStatus.count(); ++i)
    panels::show(signalStatus[i], i == static_cast<int>(state), fadeSeconds);
  signalState = state;
}
