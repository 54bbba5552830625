#include "presentation/cameras/AngleClass.h"

DESCRIPTION(CameraClass, Component)
void CameraClass::Initialize() {}
void CameraClass::onOpen() {}
DESCRIPTION(AngleClass, CameraClass)
void AngleClass::ChangeAngle(int) {}
Sequence AngleClass::CameraChanged(int) { co_return; }
bool AngleClass::IsInterior(CameraPermitType) { return {}; }
void AngleClass::InteriorDetails() {}
void AngleClass::PlaceCameraAngle() {}
void AngleClass::resetCamera() {}
void AngleClass::showCab() {}
void AngleClass::setUpCamera() {}
void AngleClass::mount() {}
void AngleClass::lookAround(float, float, float, float) {}
void AngleClass::follow(float, float) {}
void AngleClass::orbit() {}
DESCRIPTION(StationAngles, Component)
