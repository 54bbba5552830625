/*
 * Keeps a copy of each menu screen and switches between them by name. MenuScreenPlaceMent() fills
 * MenuScreens, which Init() and the switching then rely on. Init() brings up sound, overlay and
 * player data over several frames, opens the first screen and, if the device is online, starts the
 * online services. A switch runs as ShowScreenRoutine(); while its handle is set, further switches
 * and the back key are ignored. The shared buttons go to currentScreen, and the back key goes
 * there or to the overlay.
 */
#include "ui/UIManager.h"

#include "content/EngineInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/utilities/Panels.h"
#include "core/wallet/PlayerDetails.h"
#include "garage/TrainBuilderScreenController.h"
#include "platform/drawing/ShaderWarmUp.h"
#include "platform/interface/Input.h"
#include "platform/interface/Tweens.h"
#include "platform/services/Device.h"
#include "platform/services/Preferences.h"
#include "presentation/SoundManager.h"
#include "services/ServiceComponents.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "ui/Menu.h"
#include "ui/options/OptionsScreenController.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"
#include "ui/transitions/TweenBase.h"

using stage::inCareer;
using stage::inSeason;

DESCRIPTION(UIManager, Component, MenuScreens, sel, unSel, green, red)

namespace {

// These are the screens that going back can lead to; the others are never remembered in
// _previousScreenNames.
bool isHub(ScreenNames name) {
  return name == ScreenNames::MainMenu || name == ScreenNames::Store || name == ScreenNames::Career ||
         name == ScreenNames::KestrovaZone || name == ScreenNames::seasonChapter;
}

void showCanvas(const Ref<ScreenType>& screen, bool shown) {
  if (Ref<Canvas> canvas = screen->object().find<Canvas>()) canvas->setEnabled(shown);
}

}  // namespace

// Starting up ---------------------------------------------------------------------------------------------------------

void UIManager::MenuScreenPlaceMent() {
  placeScreens();
  // Loops over a copy of the list, so an Init() that changes MenuScreens cannot upset the loop.
  for (const Ref<ScreenType>& placed : List<Ref<ScreenType>>(MenuScreens))
    if (placed) placed->Init();
  if (isFirst) start(Init());
}

void UIManager::placeScreens() {
  // Every name gets a slot, so a ScreenNames value can serve as index without a range check; names
  // without a screen keep an empty slot.
  MenuScreens.resize(std::max(MenuScreens.size(), allOf<ScreenNames>().size()));
  for (const Ref<ScreenType>& original : MenuController::menuController->menuObject) {
    if (!original) continue;
    Ref<SceneObject> copy = original->object().copy();
    copy->rename(replaced(copy->name(), "(Clone)", ""));
    Ref<ScreenType> placed = copy->find<ScreenType>();
    // A screen that serves several names stands in several slots, each referring to the same copy.
    for (ScreenNames name : placed->screenName) MenuScreens[static_cast<int>(name)] = placed;
  }
}

Sequence UIManager::Init() {
  // Read before it is set in the next line, so only the first start in a run waits a frame here.
  if (!isFirst) co_await nextFrame;
  isFirst = true;

  // With an old name left here, ShowScreen() below would take that screen for the current one and
  // refuse to open it.
  _currentScreenNames = _previousScreenNames = ScreenNames::None;
  MainController::gamePlayScreen = GamePlayScreen::MainMenu;
  MainController::soundManager->listener->setEnabled(true);
  Game::RepeatGamePlay = true;
  // All canvases go dark first; ShowScreenRoutine() lights the one it opens.
  for (const Ref<ScreenType>& placed : MenuScreens)
    if (placed) showCanvas(placed, false);
  co_await nextFrame;

  overlay().topBar->setActive(true);
  overlay().commonPopCanvas->setEnabled(true);
  bindSharedButtons();
  // Hidden again after the binding; a screen that wants the bar calls TopBarSwitchItems().
  overlay().topBar->setActive(false);
  MainController::playerdata->DeSerializedPlayerData();
  if (optionsScreenController) optionsScreenController->Init();
  MainController::playerDetails->Credit_System(0, 0, 0, 0, true);
  MainController::soundManager->PlaySoundOnLoop(soundType::bgLoop);
  co_await nextFrame;

  MainController::engineInfo->FeedRealTimeData();
  co_await warmUpShaders(Conditions::fairDay);  // for the garage
  co_await nextFrame;

  // The menu comes back where the player left it: career first, then season, otherwise the main
  // menu.
  if (inCareer())
    ShowScreen(ScreenNames::Career);
  else if (inSeason())
    ShowScreen(ScreenNames::seansonChapterLobby);
  else
    ShowScreen(ScreenNames::MainMenu);
  MainController::_localNotification->Initialized();
  co_await nextFrame;

  // Decided once, because it sets both the wait and the start below. The flag is static, so
  // services that have been started are not started again on a later visit.
  bool goOnline = device::online() && !isInitializeAllInternet;
  if (goOnline)
    co_await seconds(0.5);
  else
    co_await nextFrame;
  DynamicLoad::instance->CloseLoadingScreenManual(false);
  // Comes after the loading screen is closed, so the waits inside, up to 5.5 s in all, pass with
  // the menu already in use.
  if (goOnline) co_await startOnlineServices();
}

void UIManager::bindSharedButtons() {
  Ref<Button> next = overlay().nextB->mainButton, back = overlay().backB->mainButton;
  // Init() can run more than once, and a handler left from before would make one tap count twice.
  next->clicked.removeAll();
  back->clicked.removeAll();
  next->clicked.add(this, &UIManager::onNextButtonPressed);
  back->clicked.add(this, &UIManager::onBackButtonPresssed);
}

Sequence UIManager::startOnlineServices() {
  if (MainController::_appAnalyticsService->_appAnalyticsStatus != AppAnalyticsStatus::initalize) {
    MainController::_appAnalyticsService->ServiceCalled();
    co_await seconds(0.5);
  }
  InternetActivity();
  co_await seconds(2);
  EventAnalyticsService::instance->Initialize();
  if (preferences::getInt("GameResetLogged") == 0 && preferences::getInt("GemsReset") == 1)
    preferences::set("GameResetLogged", 1);
  co_await seconds(3);
  MainController::adObject->Initialize();
  // Set last, so a start that is cut short is made again by the next Init().
  isInitializeAllInternet = true;
}

// Whoever was signed in last time is signed in again.
void UIManager::InternetActivity() {
  Ref<PlatformServicesManager> services = MainController::platformServicesManager;
  // Needs a stored sign-in, a connection and no session yet; otherwise nothing is asked of the
  // player.
  if (!services->isSignedIn() && preferences::getInt("SignedInStatus") == 1 && device::online())
    services->InitPlatformServices(false);
}

// Switching screens ---------------------------------------------------------------------------------------------------

void UIManager::ShowScreen(ScreenNames screenName) {
  // Replaced before the comparison below, so that None is also recognised as the current screen
  // when the main menu is open.
  if (screenName == ScreenNames::None) screenName = ScreenNames::MainMenu;
  if (MainController::assetInstaller->downloadstate == AssetDownloadState::Downloading) return;
  if (screenName == _currentScreenNames || showScreenRoutine) return;
  // Has to run while _currentScreenNames still names the screen that is being left.
  ScreenNamesUpdates();
  GarageShutDown();
  showScreenRoutine = start(ShowScreenRoutine(screenName));
}

// Going from Store to TrainBuilder remembers Store; going on from TrainBuilder to Setting leaves
// it at Store, so the way back skips the garage.
void UIManager::ScreenNamesUpdates() {
  if (isHub(_currentScreenNames)) _previousScreenNames = _currentScreenNames;
}

Sequence UIManager::ShowScreenRoutine(ScreenNames screenName) {
  screen = MenuScreens[static_cast<int>(screenName)];
  // The first opening has no screen to move out and goes straight on to the new one.
  if (currentScreen) {
    overlay().SetLoadStatus(true);
    BackgroundManager::_backgroundManager->DarkenBackground(screenName);
    previousScreen = currentScreen;
    MenuController::tweenBase->groupTransition(previousScreen->allElements, transitionType::moveOut);
    co_await nextFrame;
    // onClose() runs before the canvas goes off and onOpen() after it comes on, so both find their
    // screen's canvas enabled.
    previousScreen->onClose();
    showCanvas(previousScreen, false);
    overlay().SetLoadStatus(false);
  }
  if (screen) {
    BackgroundManager::_backgroundManager->TransitionBackground(screenName);
    currentScreen = screen;
    showCanvas(currentScreen, true);
    currentScreen->onOpen();
    MenuController::tweenBase->groupTransition(currentScreen->allElements, transitionType::moveIn);
  }
  showScreenRoutine = nullptr;
  // Changes last: during onOpen() currentScreen is already the new screen, while this name is
  // still the old one.
  _currentScreenNames = screenName;
}

void UIManager::GarageShutDown() {
  Ref<TrainBuilderScreenController> garage = TrainBuilderScreenController::_trainBuilderScreenController;
  if (garage && garage->buildingGarage) garage->showShed(false);
}

// The back key is read here for all screens, so that one press is one step.
void UIManager::onFrame() {
  // takeBackPress() stands last, so it is not called while no screen is open, a switch runs or the
  // loading screen is up.
  if (!currentScreen || showScreenRoutine || DynamicLoad::instance->container->isActive() || !takeBackPress()) return;
  if (_currentScreenNames == ScreenNames::TrainBuilder && !TrainBuilderScreenController::acceptsBackKey()) return;
  if (overlay().IsBackAvailable())
    currentScreen->onBackButtonPressed();
  else
    overlay().BackCalled();
}

void UIManager::onBackButtonPresssed() {
  MainController::soundManager->PlaySound(soundType::goBack, true);
  currentScreen->onBackButtonPressed();
}

void UIManager::onNextButtonPressed() { currentScreen->onNextButtonPressed(); }

void UIManager::TopBarSwitchItems() {
  panels::show(overlay().nextB->canvasGroup, false);
  overlay().topBar->setActive(true);
  overlay().backParent->setActive(true);
}

void UIManager::CanvasGroupStatus(Ref<CanvasGroup> canvasGroup, float range, bool rayCast, bool isInteract) {
  // Only the opacity takes 0.15 s; touches are switched at once, so a group that fades out can
  // stop reacting before it is gone.
  fade(canvasGroup, range, 0.15f);
  canvasGroup->blocksTouches = rayCast;
  canvasGroup->interactable = isInteract;
}

void UIManager::AdjustScroll(Ref<ScrollView> scroll) {
  AdjustScrollRoutine.stop();
  AdjustScrollRoutine = start(ScrollShiftPrevention(scroll));
}

Sequence UIManager::ScrollShiftPrevention(Ref<ScrollView> scroll) {
  // Switched off for four frames and 0.1 s while the content takes its size, then set to 0 on the
  // axes it scrolls and switched on again.
  scroll->setEnabled(false);
  for (int i = 0; i < 4; ++i) co_await nextFrame;
  co_await seconds(0.1);
  if (scroll->horizontal) scroll->content->setAnchoredX(0);
  if (scroll->vertical) scroll->content->setAnchoredY(0);
  scroll->setEnabled(true);
  AdjustScrollRoutine = nullptr;
}

int UIManager::getRange() const {
  // With baseValue 200, level 3 gives 200 * 3 * 0.75 = 450; 90 points of experience are then a
  // share of 0.2 in DriverLevelXp().
  return truncated(static_cast<float>(baseValue * MainController::playerdata->driverLevel) * 0.75f);
}

float UIManager::DriverLevelXp() const {
  return static_cast<float>(MainController::playerdata->playerXp) / static_cast<float>(getRange());
}
