#include "presentation/cameras/CameraEyeController.h"

#include "core/loading/inGameSceneLoadingCanvas.h"
#include "core/utilities/Panels.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "stage/Stage.h"
#include "trip/InputController.h"

using namespace stage;

DESCRIPTION(CameraEyeController, Component, objectFading, snowCover, fadeSpeed)

namespace {

constexpr float longestBareWait = 0.5f;  // seconds of black picture without the loading panel

bool isReportShown() {
  const Ref<SmileyMenuController> menu = hub().smileyMenuController;
  return menu && menu->reportMenu && menu->reportMenu->showReportMenu;
}

inGameSceneLoadingCanvas& loadingPanel() { return *hub().sceneLoadingCanvas; }
void hideLoadingPanel() { panels::show(loadingPanel().canvasGroup, false); }

}  // namespace

// The image's canvas covers the screen, so it must not move with the camera.
void CameraEyeController::onCreated() { objectFading->object().parent()->setParent(nullptr, Keep::local); }

void CameraEyeController::onDestroyed() {
  if (objectFading) objectFading->object().parent()->destroy();
}

Sequence CameraEyeController::FadeBlackOutSquare(bool fadeToBlack, float fadeIn) {
  if (isReportShown()) {
    if (!fadeToBlack) clear();  // a view that changed as the report came must not leave it in the dark
    co_return;
  }
  iSFadeHappen = true;
  Color color = objectFading->color;
  if (fadeToBlack) objectFading->setEnabled(true);
  // Tests its own copy of the alpha: two opposite fades would otherwise undo each other's steps for ever.
  while (fadeToBlack ? color.a < clamp01(fadeIn) : color.a > 0) {
    color.a = clamp01(color.a + frameTime() * static_cast<float>(fadeToBlack ? fadeSpeed : -fadeSpeed));
    objectFading->color = color;
    co_await nextFrame;
  }
  iSFadeHappen = false;
  isFadeBlock = fadeToBlack;
  objectFading->setEnabled(fadeToBlack);
}

void CameraEyeController::clear() {
  iSFadeHappen = isFadeBlock = false;
  objectFading->color.a = 0;
  objectFading->setEnabled(false);
}

void CameraEyeController::FadeIn_Out(bool fadeToBlack) {
  if (cameraEyeController) {
    for (SequenceHandle* routine : {&loadingScreenWaitRoutine, &loadingScreenRoutine, &cameraEyeController})
      std::exchange(*routine, nullptr).stop();
    iSFadeHappen = false;
    hideLoadingPanel();
  }
  cameraEyeController = start(FadeBlackOutSquare(fadeToBlack, 1));
}

Sequence CameraEyeController::FadeIn_Out(float time, Action fadin) {
  co_await start(FadeBlackOutSquare(true, 1));
  if (time > longestBareWait) start(loadingPanel().Initialized(time));
  if (fadin) fadin();
  co_await seconds(time);
  co_await start(FadeBlackOutSquare(false, 1));
}

Sequence CameraEyeController::FadeIn_Out(bool fadeToBlack, Action fadin) {
  co_await FadeBlackOutSquare(fadeToBlack, 1);
  if (fadin) fadin();
}

Sequence CameraEyeController::FadeIn_Out_Alpha(float /*time*/, Action fadin) {
  co_await start(FadeBlackOutSquare(true, 1));
  co_await start(FadeBlackOutSquare(false, 1));
  if (fadin) fadin();
}

Sequence CameraEyeController::WaitForLoadingScreen() {
  co_await seconds(longestBareWait);
  loadingScreenRoutine = start(loadingPanel().Initialized(10));
  co_await nextFrame;
  hub()._cameraEyeController->FadeIn_Out(false);
  std::exchange(loadingScreenRoutine, nullptr).stop();
  hideLoadingPanel();
}
