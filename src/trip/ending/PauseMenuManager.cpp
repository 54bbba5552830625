#include "trip/ending/PauseMenuManager.h"

#include "core/loading/BackgroundWatch.h"
#include "core/loading/DynamicLoad.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Input.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/photo/Screenshot.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/ExitMenuController.h"

using namespace stage;

DESCRIPTION(PauseMenuManager, Component, pause_btn, resume_btn, photo_btn, exit_btn, pauseMenu, adIcon, shot, canvas,
            ExitObj)

namespace {

constexpr int loadingOverlayOrder = 100;  // above every canvas of the trip
constexpr float usualFieldOfView = 60;

bool isLoading() { return DynamicLoad::instance->container->isActiveInScene(); }

bool isFading() {
  Ref<CameraEyeController> eye = cameras().cameraEyeController;
  return eye && eye->iSFadeHappen;
}

}  // namespace

void PauseMenuManager::onStart() { hub().pauseMenuManager = this; }

void PauseMenuManager::Initialize() {
  canvas->setEnabled(true);
  pauseMenu->setActive(false);
  is_pause = false;
  pause_btn->object().setActive(true);
  pause_btn->interactable = true;

  auto bind = [this](const Ref<Button>& button, std::function<void()> action) {
    button->clicked.removeAll();
    button->clicked.add(this, std::move(action));
  };
  bind(pause_btn, [this] { PauseBtn(true); });
  bind(resume_btn, [this] { PauseBtn(false); });
  bind(photo_btn, [this] { SetupScreenshot(); });
  bind(exit_btn, [this] { ExitBtn(); });

  DynamicLoad::instance->sceneReload.add(this, &PauseMenuManager::SceneReLoad);
  ending().climaxEvent.add(this, &PauseMenuManager::ClimaxEventFired);
  DynamicLoad::instance->object().findAbove<Canvas>()->order = loadingOverlayOrder;
}

void PauseMenuManager::SceneReLoad() {
  DynamicLoad::instance->sceneReload.remove(this, &PauseMenuManager::SceneReLoad);
  ending().climaxEvent.remove(this, &PauseMenuManager::ClimaxEventFired);
}

void PauseMenuManager::onFrame() {
  onBackground(BackgroundWatch::isAway);  // the window may have been left during loading or a camera fade
  bool mayToggle = is_pause || (!tripHasEnded() && IsPathFound());
  if (mayToggle && takeBackPress()) PauseBtn(!is_pause);
}

void PauseMenuManager::onBackground(bool away) {
  if (away && !is_pause && !isLoading() && !tripHasEnded()) PauseBtn(true);
}

bool PauseMenuManager::IsPathFound() const {
  if (isLoading() || !hasTrain()) return false;
  return driver().playerPathStatus != PlayerPathStatus::no_path || !engineRuns();
}

void PauseMenuManager::PauseBtn(bool check) {
  if (ExitObj->object().isActive() || (check && isFading())) return;  // a paused fade must not block the resume
  if (adIcon) adIcon->setActive(false);
  if (check && timeScale() > 0) pace_ = timeScale();
  if (is_pause != check) setTimeScale(check ? 0 : pace_);
  is_pause = check;
  if (!is_pause) BackgroundWatch::isAway = false;  // input can arrive without the keyboard focus
  pause_btn->object().setActive(!is_pause && ending().EndGameState == EndGameState::Running);
  pauseMenu->setActive(is_pause);
  Listener::volume = is_pause ? 0 : 1;
  // Between two views the picture is black for a moment, which a pause would make a long one.
  const Ref<CameraEyeController> eye = cameras().cameraEyeController;
  if (eye && eye->isFadeBlock) eye->objectFading->setEnabled(!is_pause);
  pauseEvent.raise(is_pause);
  if (Ref<Camera> camera = cameras().mainCamera) camera->fieldOfView = usualFieldOfView;
  if (!is_pause && shot && shot->Container) shot->Container->setActive(false);
}

void PauseMenuManager::SetupScreenshot() {
  pauseMenu->setActive(false);
  shot->initialize();
}

void PauseMenuManager::ExitBtn() {
  Listener::volume = 0;
  setTimeScale(1);
  ending().GameEndStatus(TripResult::left);
  ending().SceneChanged();  // does nothing if the ending has run it
  GameplayAnalyticsService::SeasonAnalytics("Exit Manual");
  pause_btn->object().setActive(false);
  pauseMenu->setActive(false);
}

void PauseMenuManager::ClimaxEventFired(bool isClimax) { pause_btn->object().setActive(!isClimax); }
