#include "trip/ending/ExitMenuController.h"

#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "services/account/PlatformServicesManager.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/hud/ObjectivesCanvasController.h"

using namespace stage;

DESCRIPTION(ExitMenuController, Component, fadeObj, continueTxt, factor, title, descriptiongameEnd)

namespace {
constexpr float backdropAlpha = 0.75f;
}

Sequence ExitMenuController::leave() {
  setTimeScale(1);
  hub().smileyMenuController->smileyCanvas->setEnabled(true);
  hub().objectivesCanvasController->_canvasGroup->setEnabled(false);
  Game::engineState = EngineState::Off;
  title->text = LocalizationManager::TextWritten("Preparing To Exit");
  descriptiongameEnd->text = LocalizationManager::TextWritten(MainController::platformServicesManager->canReachCloud()
                                                                  ? "Saving your progress to the cloud."
                                                                  : "Saving your progress.");

  float* backdrop = &fadeObj->find<Image>()->color.a;
  float* letters = &continueTxt->find<Label>()->color.a;
  *backdrop = *letters = 0;
  co_await fadeIn(backdrop, backdropAlpha);
  co_await fadeIn(letters, 1);
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::AD_SHOW, false);
}

Sequence ExitMenuController::fadeIn(float* alpha, float target) {
  while (*alpha < target) {
    co_await nextFrame;
    *alpha = std::min(*alpha + factor * frameTime() * 30, target);
  }
}
