#include "trip/cab/EnterCabinController.h"

#include "presentation/cameras/CameraController.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "ui/widgets/TweenScale.h"

DESCRIPTION(EnterCabinController, Component, engineCabButton, _anim)

void EnterCabinController::onStart() { Game::inputController->enterCabinController = this; }

Sequence EnterCabinController::Initialize() {
  if (Game::engineState == EngineState::On) co_return EngineCabButton();
  co_await nextFrame;
  engineCabButton->object().setActive(true);
  _anim->OnOpen();
  engineCabButton->clicked.removeAll();
  engineCabButton->clicked.add(this, &EnterCabinController::EngineCabButton);
  CameraController& cameras = *Game::inputController->cameraController;
  cameras.cameraCanvasContainer->setEnabled(false);
  cameras.CategoryBtnFunc(false);
}

void EnterCabinController::EngineCabButton() {
  Game::inputController->cameraController->cameraCanvasContainer->setEnabled(false);
  engineCabButton->object().setActive(false);
  isDriverCabin = true;
}
