#include "trip/cab/EngineStartController.h"

DESCRIPTION(EngineStartController, Component)

Sequence EngineStartController::Initialize() { co_return; }
Sequence EngineStartController::EngineStartButton() { co_return; }
void EngineStartController::InitializeButton(bool, float) {}
Sequence EngineStartController::SpecialCase() { co_return; }
Sequence EngineStartController::HissingSoundForEngine() { co_return; }
bool EngineStartController::HissingSoundCondition() const { return {}; }
bool EngineStartController::IsJuction() const { return {}; }
bool EngineStartController::IsCameraAngle() { return {}; }
void EngineStartController::DoorStatus() {}
void EngineStartController::PathFoundEvent() {}
void EngineStartController::PauseEventFired(bool) {}
void EngineStartController::RenderCamEventFired(bool) {}
void EngineStartController::SceneReLoad() {}
void EngineStartController::onStart() {}
