/*
 * Adds permits to the registry as they start, and applies saved state to them.
 */
#include "store/Permit.h"

#include "core/start/MainController.h"
#include "store/PermitController.h"

DESCRIPTION(Permit, Component, _permitStatus, name, permitId, permitCategory, state)
DESCRIPTION(CameraPermit, Permit, type_, HUDIcon)
DESCRIPTION(DrivingPermit, Permit, type_, condition, rangeMin, rangeMax)
DESCRIPTION(FeaturePermit, Permit, type_)

// Permits put themselves on the list once the registry is there.
void Permit::onStart() {
  start([this]() -> Sequence {
    // The list is filled only after this frame, so nothing may look a permit up earlier.
    co_await nextFrame;
    if (MainController::permitController) MainController::permitController->permits.add(this);
  });
}

void Permit::setState(const PermitSaveData& permitData) {
  // A saved none keeps the current state, while novelty is overwritten regardless.
  if (permitData.state != PermitState::none) state = permitData.state;
  novelty = permitData.novelty;
}
