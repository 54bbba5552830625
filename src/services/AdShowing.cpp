/*
 * Frees unused assets, has the game saved, and opens the menu scene a second later; the save is
 * requested before the scene changes.
 */
#include "services/AdShowing.h"

#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/MainController.h"
#include "services/ServiceComponents.h"

DESCRIPTION(AdShowing, Component)

Sequence AdShowing::returnToMenu() {
  releaseUnusedAssets();
  MainController::platformServicesManager->SaveGame(false);
  co_await seconds(1);
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MENU, false);
}
