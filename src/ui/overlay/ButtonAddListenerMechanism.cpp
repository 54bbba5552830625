/*
 * Turns a tap on a navigation button into a change of screen. onStart binds the button to its
 * configured screen; a tap must then pass several checks before anything changes. After them the
 * overlay is tidied, the scroll position and the visited area are noted, and ShowScreen comes
 * after all of these.
 */
#include "ui/overlay/ButtonAddListenerMechanism.h"

#include "content/delivery/AssetInstaller.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"
#include "ui/widgets/unused/PopUpTimer.h"

using namespace screens;

DESCRIPTION(ButtonAddListenerMechanism, Component, buttonType, MenuScreenButton, screenNames, _scrollValue,
            rechargeTime, _notificationDot, isSelectionOn, mask, shadow, selectionItem, selection, unselection)

namespace {

// Targets other than these three leave the last recorded area as it was.
void recordArea(ScreenNames target) {
  std::string& area = MainController::instance->gameMode;
  if (target == ScreenNames::railNetwork) area = "railnetwork";
  if (target == ScreenNames::TrainBuilder) area = "garage";
  if (target == ScreenNames::Store) area = "store";
}

// Reports which game mode a new player tries first, once per install.
void reportFirstMode(ScreenNames target) {
  // Other screens do not use up the one report: a player who opens the store and then the career
  // is reported for the career, and after that the stored flag stops any further event.
  bool isMode =
      target == ScreenNames::Career || target == ScreenNames::CustomMode || target == ScreenNames::seansonChapterLobby;
  if (!isMode || preferences::getInt("FirstTimeClicked") != 0) return;
  GameplayAnalyticsService::CustomEvent("FirstInteraction", nameOf(target));
  preferences::set("FirstTimeClicked", 1);
}

}  // namespace

void ButtonAddListenerMechanism::onStart() {
  MenuScreenButton->clicked.removeAll();
  if (screenNames == ScreenNames::None) return;
  // Screen and kind are captured at start, so changing those fields later does not affect the tap.
  // _scrollValue is read when the tap comes.
  MenuScreenButton->clicked.add(this,
                                [this, target = screenNames, kind = buttonType] { ButtonClickedTopBar(target, kind); });
}

void ButtonAddListenerMechanism::ButtonClickedTopBar(ScreenNames _screenNames, ButtonType _buttonType) {
  if (_buttonType == ButtonType::Gems || _buttonType == ButtonType::Cash) return;
  if (MainController::playerDetails->IsCoreRoutineRunning() || _screenNames == menu()._currentScreenNames) return;
  if (MainController::assetInstaller->downloadstate == AssetDownloadState::Downloading) return;
  // Has to come before ShowScreen, because the pack is closed only while the store is still the
  // current screen.
  ClosePremiumPackMenu();
  show(overlay().nextB->canvasGroup, false);
  overlay().SelectionChanges(_buttonType);
  // Handed over before ShowScreen so that the screen being opened can begin at this position.
  menu().scrollValue = _scrollValue;
  recordArea(_screenNames);
  reportFirstMode(_screenNames);
  menu().ShowScreen(_screenNames);
  playSound(soundType::click);
}

void ButtonAddListenerMechanism::ClosePremiumPackMenu() { overlay().ClosePremiumPackMenu(); }
