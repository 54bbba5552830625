#include "presentation/cameras/CameraMotion.h"

DESCRIPTION(CamRotate, Component)
float CamRotate::ClampAngle(float, float, float) { return {}; }
void CamRotate::onStart() {}
void CamRotate::onFrame() {}
DESCRIPTION(MouseOrbit, Component)
void MouseOrbit::cameraMove() {}
void MouseOrbit::onCreated() {}
DESCRIPTION(SmoothFollow, Component)
void SmoothFollow::settle() {}
void SmoothFollow::onCameraFrame() {}
void SmoothFollow::place() {}
DESCRIPTION(SmoothLookAt, Component)
void SmoothLookAt::onStart() {}
void SmoothLookAt::onCameraFrame() {}
DESCRIPTION(PinchZoom, Component)
void PinchZoom::pinchZoom() {}
void PinchZoom::onFrame() {}
void PinchZoom::zoom(float) {}
