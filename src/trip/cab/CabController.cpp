#include "trip/cab/CabController.h"

DESCRIPTION(ReverserData, Component)
DESCRIPTION(CabController, Component)

void CabController::Initialize() {}
void CabController::ComponentControlAccessPurchased(Ref<CabObject>, bool, int) {}
void CabController::IndicationParticular(CabItemCategory, bool) {}
void CabController::On_Off_Indication(Ref<CabObject>, bool, bool) {}
std::string CabController::ButtonMessage(bool, CabItemCategory) { return {}; }
void CabController::FaultIndication() {}
void CabController::ReverseButtonColorChanged(bool) {}
void CabController::InitScalled(Vector3) {}
void CabController::HornSelection(Ref<CabObject>) {}
void CabController::EmergencyButton() {}
bool CabController::isPanto() const { return {}; }
void CabController::ThrottleControlFunc(float) {}
void CabController::BrakeControlFunc(float) {}
void CabController::SpeedoMeterSetUp() {}
void CabController::PauseEventFired(bool) {}
void CabController::StationStopEventFired(bool) {}
void CabController::RenderCamEventFired(bool) {}
void CabController::PathFoundEvent() {}
void CabController::SceneReLoad() {}
float CabController::Remap(float, float, float, float, float) { return {}; }
void CabController::onStart() {}
