/*
 * Connects the buttons and game events of the two panels to the yard and to scene changes. Pausing
 * shows the panel and locks the yard at once, but stops game time only after the fade. Cancelling
 * undoes all three, while leaving only restores time, since the scene is left anyway. The end
 * panel waits for the manager's events and shows the group for a win or a loss inside a common
 * parent.
 */
#include "minigames/shunting/shell/ShuntingPanels.h"

#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/utilities/Panels.h"
#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/shell/ShuntingController.h"
#include "ui/ScreenTools.h"

namespace shunting {

DESCRIPTION(PauseMenuCommonController, Component, pauseButton, exitButton, cancelButton, pauseCanvasGroup, exitMenuObj,
            PauseButtonFun, CancelButtonFun, ExitButtonFun)
DESCRIPTION(EndScreenControllerCommonly, Component, mainParentCanvasGroup, sucessCanvasGroup, failureCanvasGroup,
            gameStatusMessage, nextButton, failednextButton, retryButton, nextYardButton, CloseLoadingScreen)

using GameConstants::SceneIndex;
using screens::onTap;
using screens::show;

namespace {

// Needs a placed yard, as the manager is used without a null test. Camera and yard buttons are
// switched together, so neither can be used behind the pause panel.
void lockYard(bool locked) {
  const RailYardShuntingManager& yard = *ShuntingController::instance->railYardShuntingManager;
  yard.CameraControl()->camState = locked ? CameraMovementState::CantMoveAndZoom : CameraMovementState::CanMoveAndZoom;
  yard.RailYardShuntingUI()->object().setActive(!locked);
}

bool isGameOver() {
  // The manager is null until the yard is placed, which counts as not over. The comparison relies
  // on the order of GameState: Win and whatever follows it are finished games.
  const Ref<RailYardShuntingManager> yard = ShuntingController::instance->railYardShuntingManager;
  return yard && yard->GameState() >= GameState::Win;
}

}  // namespace

// The pause -----------------------------------------------------------------------------------------------------------

void PauseMenuCommonController::onStart() {
  show(exitMenuObj, false);
  show(pauseCanvasGroup, true);
  onTap(pauseButton, this, [this] { PauseButtonFun(); });
  onTap(exitButton, this, [this] { ExitButtonFun(); });
  onTap(cancelButton, this, [this] { CancelButtonFun(); });
}

// The loading screen waits in game time, so a pause behind it would keep it up for ever.
void PauseMenuCommonController::onFrame() {
  if (DynamicLoad::instance->container->isActive()) return;
  if (isGameOver())
    pauseButton->object().setActive(false);  // it would stand above the end panel
  else if (takeBackPress())
    PauseButtonFun();
}

void PauseMenuCommonController::PauseButtonFun() {
  show(exitMenuObj, true);
  lockYard(true);
  // A second press during the fade restarts the countdown, so two of them can't run side by side.
  freeze_.stop();
  freeze_ = start(freezeAfterFade());
}

Sequence PauseMenuCommonController::freezeAfterFade() {
  // Counted in real time, so it also runs out if the button is pressed again while game time
  // already stands still.
  co_await realSeconds(screens::fadeTime);
  panels::showAtOnce(exitMenuObj, true);  // the fade may be a frame behind
  setTimeScale(0);
}

void PauseMenuCommonController::CancelButtonFun() {
  // A cancel during the fade must also end the countdown, or time would stop after the panel had
  // been closed.
  freeze_.stop();
  setTimeScale(1);
  show(exitMenuObj, false);
  lockYard(false);
}

void PauseMenuCommonController::ExitButtonFun() {
  freeze_.stop();
  // Time is restored before the scene changes, because the loading screen waits in game time and
  // would stay up at a scale of 0.
  setTimeScale(1);
  DynamicLoad::instance->OpenScene(SceneIndex::MENU, false);
}

// The end -------------------------------------------------------------------------------------------------------------

void EndScreenControllerCommonly::onStart() {
  for (const Ref<CanvasGroup>& group : {mainParentCanvasGroup, sucessCanvasGroup, failureCanvasGroup})
    show(group, false);
  onTap(nextButton, this, [this] { CloseLoadingScreen(); });
  onTap(failednextButton, this, [this] { CloseLoadingScreen(); });
  for (const Ref<Button>& button : {retryButton, nextYardButton})
    onTap(button, this, [] { DynamicLoad::instance->OpenScene(SceneIndex::SHUNTING_YARD, false); });
  // These events are static and outlive this component, so onDestroyed has to remove its
  // listeners. Otherwise they would stay registered after the scene is reloaded by a retry.
  RailYardShuntingManager::OnGameWon.add(this, &EndScreenControllerCommonly::OnGameWon);
  RailYardShuntingManager::OnGameLost.add(this, &EndScreenControllerCommonly::OnGameLost);
}

void EndScreenControllerCommonly::onDestroyed() {
  RailYardShuntingManager::OnGameWon.removeAll(this);
  RailYardShuntingManager::OnGameLost.removeAll(this);
}

void EndScreenControllerCommonly::OnGameWon() {
  show(mainParentCanvasGroup, true);
  show(sucessCanvasGroup, true);
}

void EndScreenControllerCommonly::OnGameLost(int gameStatus) {
  // Any other status leaves the label's text as it was, and the failure panel still appears.
  if (gameStatus == RailYardShuntingManager::lostByWrongCoach)
    gameStatusMessage->text = screens::translated("Incorrect coach es delivered");
  else if (gameStatus == RailYardShuntingManager::lostByTime)
    gameStatusMessage->text = screens::translated("COACHES NOT DELIVERED IN TIME");
  show(mainParentCanvasGroup, true);
  show(failureCanvasGroup, true);
}

void EndScreenControllerCommonly::CloseLoadingScreen() { DynamicLoad::instance->OpenScene(SceneIndex::MENU, false); }

}  // namespace shunting
