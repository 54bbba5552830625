#include "trip/cab/DrivingController.h"

DESCRIPTION(DrivingController, Component)

void DrivingController::Initialize() {}
void DrivingController::MyUpdate() {}
void DrivingController::shaftMovement(bool) {}
void DrivingController::autoShaftMovement() {}
void DrivingController::ResetAllDataAfterStopped() {}
void DrivingController::ResetLeversInUI(bool, bool) {}
void DrivingController::SetAcceleratorInteractable(bool, float) {}
void DrivingController::SetBrakeInteractable(bool, float) {}
void DrivingController::EmergencyBrakeBtnFunc(bool, bool) {}
void DrivingController::FwdRevBtnFunc(bool, int, bool) {}
void DrivingController::TemperatureStatusChanging(bool) {}
Sequence DrivingController::AutoAcceleration(float, float, bool) { co_return; }
Sequence DrivingController::SpeedReducing(bool) { co_return; }
void DrivingController::EnableContained() {}
Sequence DrivingController::EnableDrivingControllers(bool) { co_return; }
void DrivingController::ThrottelMessage() {}
void DrivingController::ProgressMeter() {}
void DrivingController::NeedlePosRotChange() {}
void DrivingController::AsceptRatio() {}
Sequence DrivingController::LeanTweenMfd_Throttle(bool) { co_return; }
void DrivingController::StopAMfdRoutine() {}
void DrivingController::PathFoundEvent() {}
void DrivingController::StationStopEventFired(bool) {}
void DrivingController::PauseEventFired(bool) {}
void DrivingController::SceneReLoad() {}
float DrivingController::Remap(float, float, float, float, float) { return {}; }
