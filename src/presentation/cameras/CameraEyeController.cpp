#include "presentation/cameras/CameraEyeController.h"

DESCRIPTION(CameraEyeController, Component)
void CameraEyeController::FadeIn_Out(bool) {}
Sequence CameraEyeController::FadeIn_Out(float, Action) { co_return; }
Sequence CameraEyeController::FadeIn_Out(bool, Action) { co_return; }
Sequence CameraEyeController::FadeBlackOutSquare(bool, float) { co_return; }
Sequence CameraEyeController::FadeIn_Out_Alpha(float, Action) { co_return; }
Sequence CameraEyeController::WaitForLoadingScreen() { co_return; }
