#include "trip/hud/SignalStatusController.h"

#include "core/utilities/CommonFunctions.h"

DESCRIPTION(SignalStatusController, Component, signalStatusDisplay, signalStatus)

namespace {
constexpr float fadeSeconds = 0.25f;
}

void SignalStatusController::onStart() {
  ChangeSignalStatus(SignalState::Green);
  CommonFunctions::CanVasUpdate(0, signalStatusDisplay, fadeSeconds);
}

void SignalStatusController::ChangeSignalStatus(SignalState state) {
  if (state == signalState) return;
  CommonFunctions::CanVasUpdate(1, signalStatusDisplay, fadeSeconds);
  for (int i = 0; i < signalStatus.count(); ++i)
    CommonFunctions::CanVasUpdate(i == static_cast<int>(state) ? 1 : 0, signalStatus[i], fadeSeconds);
  signalState = state;
}
