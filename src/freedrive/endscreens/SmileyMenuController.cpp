/*
 * Connects the report's buttons with the menus behind them and resets its end screens. The canvas
 * stays disabled after Initialize until the report menu opens it.
 */
#include "freedrive/endscreens/SmileyMenuController.h"

#include "freedrive/endscreens/CareerModeEndScreenController.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "platform/interface/Tweens.h"
#include "presentation/photo/Screenshot.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/ending/PauseMenuManager.h"
#include "ui/ScreenTools.h"

using namespace stage;

using namespace screens;

DESCRIPTION(SmileyMenuController, Component, reportMenu, reportMenuNextButton, reportMenuScreenShot, tryAgain,
            reportMenuScreenShotObj, careerModeEndScreenController, endScreenUiItem, smileyCanvas)

void SmileyMenuController::onCreated() {
  if (Ref<InputController> hub = object().findAbove<InputController>()) hub->smileyMenuController = this;
  AllObjectOff();
}

void SmileyMenuController::Initialize() {
  smileyCanvas = object().find<Canvas>();
  smileyCanvas->setEnabled(false);
  AllObjectOff();
  onTap(reportMenuNextButton, this, [this] { GoToMenu(); });
  onTap(tryAgain, this, [this] {
    // Locks both buttons, so that no further tap can replay the trip twice or leave it while it
    // reloads.
    tryAgain->interactable = reportMenuNextButton->interactable = false;
    reportMenu->ResetGamePlay();
  });
  onTap(reportMenuScreenShot, this, [] {
    PauseMenuManager& pauseMenu = *hub().pauseMenuManager;
    // The picture is taken by the pause menu's own component, so its canvas is enabled first.
    pauseMenu.canvas->setEnabled(true);
    pauseMenu.shot->EndGameShare();
  });
}

void SmileyMenuController::AllObjectOff() {
  // Scaled to nothing until an end screen calls offerToShare.
  reportMenuScreenShotObj->setScale(0);
  for (const Ref<EndScreenController>& screen : endScreenUiItem->commonEndScreen) screen->Init();
}

void SmileyMenuController::offerToShare() { scaleTo(reportMenuScreenShotObj, 1, 0.3f); }

// This way out costs no gem, as no ads are skipped.
void SmileyMenuController::GoToMenu() { reportMenu->ContinueNextMenuOption(false); }
