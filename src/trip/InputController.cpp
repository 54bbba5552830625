#include "trip/InputController.h"

#include "platform/drawing/Material.h"
DESCRIPTION(InputController, Component, signal_mat)
Sequence InputController::initialize() {co_return;}
void InputController::ChooseLeverType() {}
void InputController::LeverMechanism(Ref<DrivingController>, Ref<DrivingController>) {}
bool InputController::EngineStatus() const {return {};}
void InputController::MyUpdate() {}
void InputController::HUDisEnabled(bool) {}
void InputController::AllUiStatus(bool) {}
Ref<CabObject> InputController::FindCabObject(CabItemCategory) const {return {};}
void InputController::MarkerLightChange(Ref<CabObject>) {}
void InputController::ExteriorStateChange(ExteriorState) {}
void InputController::TimerUpdateAfterReachedStation() {}
void InputController::SerializedData() {}
void InputController::onCreated() {}
