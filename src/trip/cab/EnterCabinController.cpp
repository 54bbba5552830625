#include "trip/cab/EnterCabinController.h"

#include "presentation/cameras/CameraController.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "ui/widgets/TweenScale.h"

using namespace stage;

DESCRIPTION(EnterCabinController, Component, engineCabButton, _anim)

void EnterCabinController::onStart() { hub().enterCabinController = this; }

Sequence EnterCabinController::Initialize() {
  if (engineRuns()) co_return EngineCabButton();
  co_await nextFrame;
  engineCabButton->object().setActive(true);
  _anim->OnOpen();
  engineCabButton->clicked.removeAll();
  engineCabButton->clicked.add(this, &EnterCabinController::EngineCabButton);
  CameraController& cameras = *hub().cameraController;
  cameras.cameraCanvasContainer->setEnabled(false);
  cameras.CategoryBtnFunc(false);
}

void EnterCabinController::EngineCabButton() {
  cameras().cameraCanvasContainer->setEnabled(false);
  engineCabButton->object().setActive(false);
  isDriverCabin = true;
}
