#include "presentation/cameras/CameraController.h"

DESCRIPTION(CameraController, Component)
void CameraController::Initialize() {}
void CameraController::CategoryBtnFunc(bool) {}
void CameraController::CategoryRefresh(int, CameraCategory, bool, int, bool, bool) {}
void CameraController::AngleBtnFunc(int, int) {}
void CameraController::ChangeAngleManualRefresh(CameraPermitType) {}
void CameraController::DropdownValueChanged(Ref<DropDown>) {}
void CameraController::CameraCalled(Ref<DropDown>) {}
void CameraController::CameraChanging(Ref<Camera>) {}
bool CameraController::IsAlreadyAvailable(Ref<AngleClass>) const { return {}; }
Sequence CameraController::CameraAccess(bool) { co_return; }
void CameraController::Orbit_EngineSide() {}
void CameraController::CamPrevBtnFunc() {}
void CameraController::CamNextBtnFunc() {}
void CameraController::HandleInteractable() {}
void CameraController::StationCamera(Ref<TrackItem>, bool) {}
void CameraController::CouplingAngleBasedOnDirction() {}
void CameraController::CouplingTime() {}
void CameraController::AngleRefreshedAnyTime() {}
void CameraController::birdeyeview() {}
Sequence CameraController::SignalCameraRoutine() { co_return; }
void CameraController::Exteriorangle(SideDetection) {}
void CameraController::Drivingangle(SideDetection) {}
void CameraController::InteriorAngle() {}
void CameraController::ReverseAngle() {}
void CameraController::CouplingAngle(SideDetection) {}
void CameraController::PathFoundEvent() {}
void CameraController::PathFoundCanvasOn(bool) {}
void CameraController::StationStopEventFired(bool) {}
void CameraController::ClimaxEventFired(bool) {}
void CameraController::PauseEventFired(bool) {}
void CameraController::SceneReLoad() {}
void CameraController::showCaption(int) {}
void CameraController::showArrows(bool) {}
void CameraController::CameraSelectionIndication(CameraPermitType, const List<Ref<AngleButton>>&, int) {}
void CameraController::onStart() {}
void CameraController::subscribe() {}
void CameraController::makeMainCamera() {}
void CameraController::showSnowfall() {}
void CameraController::findDefaultAngles() {}
bool CameraController::hasCameraPermit(const AngleClass&) const { return {}; }
void CameraController::offer(CameraCategory) {}
void CameraController::fillDropdown() {}
void CameraController::applyDropdown() {}
void CameraController::startDynamicCamera() {}
void CameraController::stepExterior(int) {}
void CameraController::followSignals() {}
Ref<TrackItem> CameraController::nextSignal() const { return {}; }
