#include "freedrive/setup/DriveScreenController.h"

#include "content/delivery/AssetInstaller.h"
#include "core/records/DriverData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "freedrive/setup/DriveCommonController.h"
#include "freedrive/setup/DriveLocoController.h"
#include "freedrive/setup/DriveRouteController.h"
#include "freedrive/setup/DriveTripController.h"
#include "trip/Game.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"
#include "ui/transitions/TweenBase.h"

using namespace screens;

DESCRIPTION(DriveScreenController, ScreenType, SubMenuScreens, driveTripInstance, driveLocoInstance,
            driveCommonController, _driveRouteController, iconSets, saveDataLoading)

void DriveScreenController::onCreated() {
  if (!instance) instance = this;
  show(_canvasGroup, false);
  for (const Ref<ScreenType>& page : SubMenuScreens) show(page->_canvasGroup, false);
}

void DriveScreenController::onOpen() {
  Game::gamemode = GameMode::custom_mode;
  MainController::assetInstaller->assetList.clear();
  MainController::instance->gameMode = nameOf(GameMode::custom_mode);
  menu().TopBarSwitchItems();
  overlay().showHomeButton(true);
  currentSubScreen = SubMenuScreens[0];
  driveTripInstance->hasGoneOn = false;
  show(_canvasGroup, true);
  ShowSubScreen(DriveSubScreenNames::simple);
}

// The page decides how far back goes: it closes what it has open before it leaves.
void DriveScreenController::onBackButtonPressed() {
  if (driveScreenSwitchRoutine) return;
  MainController::driverData->SerializedDriverData();
  currentSubScreen->onClose();
  currentSubScreen->onBackButtonPressed();
}

// The button lies where the page before had its own, so the second half of a double tap doesn't count.
void DriveScreenController::onNextButtonPressed() {
  constexpr double doubleTap = 0.3;  // seconds
  if (driveScreenSwitchRoutine || realTime() < openedAt + doubleTap) return;
  MainController::driverData->SerializedDriverData();
  currentSubScreen->onNextButtonPressed();
}

bool DriveScreenController::isBackAvailable() const { return driveCommonController->IsCommonScreenClose(); }

void DriveScreenController::ShowSubScreen(DriveSubScreenNames name) {
  if (!driveScreenSwitchRoutine) driveScreenSwitchRoutine = start(switchTo(SubMenuScreens[static_cast<int>(name)]));
}

Sequence DriveScreenController::switchTo(Ref<ScreenType> page) {
  if (previousSubScreen && previousSubScreen != page) {
    MenuController::tweenBase->groupTransition(previousSubScreen->allElements, transitionType::moveOut);
    co_await until([this] { return !TweenBase::isTweening(previousSubScreen->allElements); });
    previousSubScreen->onClose();
    show(previousSubScreen->_canvasGroup, false);
  }
  currentSubScreen = previousSubScreen = page;
  driveScreenSwitchRoutine = nullptr;
  openedAt = realTime();
  page->onOpen();
  show(page->_canvasGroup, true);
  MenuController::tweenBase->groupTransition(page->allElements, transitionType::moveIn);
}

DriveScreenController& driveMenu::host() { return *DriveScreenController::instance; }
DriveCommonController& driveMenu::selectionPage() { return *host().driveCommonController; }
DriveRouteController& driveMenu::routes() { return *host()._driveRouteController; }
