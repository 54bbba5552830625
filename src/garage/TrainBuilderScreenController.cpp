/*
 * Runs the garage as one menu screen that swaps its sub-screens. A button or the back key asks for
 * a sub-screen by its TrainBuilderEnu value, and a coroutine moves the old one out, closes it,
 * opens the new one and moves that in. trainBuilderEnum names the target from the start of a
 * switch, while currentSubScreen follows after the move-out; going back is decided by the former.
 * The sub-screens share the selected train, the hall, the loading bar and the fade from black that
 * are held here.
 */
#include "garage/TrainBuilderScreenController.h"

#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/utilities/Panels.h"
#include "garage/GarageTools.h"
#include "garage/customisation/CustomizationScreenController.h"
#include "garage/customisation/SkinCustomizationScreen.h"
#include "garage/home/TrainBuilderCommon.h"
#include "garage/home/TrainBuilderHomeSelection.h"
#include "garage/home/TrainBuilderSelection.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/drawing/Light.h"
#include "platform/interface/Tweens.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"
#include "ui/transitions/TweenBase.h"
#include "ui/widgets/Rotate.h"

using namespace garage;
using namespace screens;

DESCRIPTION(TrainBuilderScreenController, ScreenType, SubMenuScreens, trainBuilderSelection,
            customizationScreenController, trainBuilderController, buildingGarage, trainBuilderCommon,
            trainBuilderObjectPalcement, loadingBar, blackoutin, backGround, trainBuilderCanvas, ButtonClicked,
            OpenBuildSection, OpenServingMenu, OpenCustomizationSection, BackButtonCalled, BackButtonMapView)

void TrainBuilderScreenController::Init() {
  _trainBuilderScreenController = this;
  // As a root object the hall no longer follows the screen's own active state; showShed switches
  // it instead.
  buildingGarage->object().setParent(nullptr, Keep::local);
}

void TrainBuilderScreenController::onOpen() {
  trainBuilderCanvas->setEnabled(true);
  MainController::instance->gameMode = "garage";
  loadingBar->object().setActive(true);
  LoadBarController(0);
  buildingGarage->loadHall();
  if (isInMenu()) arrangeTopBar();
  // Empty slots are passed over here, but switchTo uses its slot unchecked, so a sub-screen that
  // can be asked for needs an entry at its enum position.
  for (const Ref<ScreenType>& each : SubMenuScreens)
    if (each) each->Init();
  // trainBuilderEnum still holds the sub-screen of the last visit here, so a skin left in preview
  // is taken off before the selection replaces that value.
  if (trainBuilderEnum == TrainBuilderEnu::customization) CustomizationBack();
  hidePanel();  // the top bar leads out of any sub-screen
  object().setActive(true);
  ShowSubScreen(TrainBuilderEnu::selection);
}

void TrainBuilderScreenController::arrangeTopBar() {
  overlay().SelectionChanges(ButtonType::TrainBuilder);
  overlay().ShowGarageNotification(false);
  menu().TopBarSwitchItems();
  overlay().showHomeButton(false);
}

void TrainBuilderScreenController::onClose() {
  // Stopped first, or a switch still waiting could open its sub-screen after the garage has
  // closed. currentSubScreen is kept, so the next opening closes it once more; onClose of a
  // sub-screen must bear a second call.
  switching.stop();
  if (currentSubScreen) currentSubScreen->onClose();
  showMenuBackground(true);  // the customisation leaves it off
  clearDownloads();          // a download that failed must not hold up the next trip
}

// Navigation ----------------------------------------------------------------------------------------------------------

void TrainBuilderScreenController::ShowSubScreen(TrainBuilderEnu subScreen) {
  // Keeps a single switch running. If the earlier one was still waiting for its move-out,
  // currentSubScreen is still the old sub-screen, and the new switch moves that one out again.
  switching.stop();
  switching = start(switchTo(subScreen));
}

// Spreads over several frames. Going from selection to builderHome, trainBuilderEnum is
// builderHome at once, but currentSubScreen stays on selection until its elements have stopped
// tweening.
Sequence TrainBuilderScreenController::switchTo(TrainBuilderEnu which) {
  const Ref<ScreenType> leaving = previousSubScreen = currentSubScreen, coming = subScreen<ScreenType>(which);
  trainBuilderEnum = which;
  // There is nothing to move out on the first opening, or when the sub-screen asked for is already
  // shown; the latter is still closed and opened again below.
  if (leaving && leaving != coming) {
    MenuController::tweenBase->groupTransition(leaving->allElements, transitionType::moveOut);
    while (TweenBase::isTweening(leaving->allElements)) co_await nextFrame;
  }
  currentSubScreen = coming;
  // Closing comes before opening: when both are the same sub-screen, the reverse order would leave
  // it closed.
  if (leaving) leaving->onClose();
  coming->object().setActive(true);
  coming->onOpen();
  // OpenServingMenu stops the turntable itself, so a switch to servicing must not start it again.
  if (which != TrainBuilderEnu::Servicing) buildingGarage->RotateStarted();
  MenuController::tweenBase->groupTransition(coming->allElements, transitionType::moveIn);
  LoadBarController(0);
}

void TrainBuilderScreenController::OpenServingMenu() {
  if (!isOwned(_trainBuilderRequirements)) return refuseUnowned(_trainBuilderRequirements);
  ShowSubScreen(TrainBuilderEnu::Servicing);
  buildingGarage->RotateStopped();
  playSound(soundType::click);
}

void TrainBuilderScreenController::OpenCustomizationSection() {
  if (!isOwned(_trainBuilderRequirements)) return refuseUnowned(_trainBuilderRequirements);
  playSound(soundType::click);
  ShowSubScreen(TrainBuilderEnu::customization);
}

bool TrainBuilderScreenController::acceptsBackKey() { return isInMenu() && !isAnythingTweening(); }

// On the selection list refuseWhileDownloading decides first; elsewhere a press is dropped while
// the wallet is busy or a download runs. Inside the menu the garage steps back itself if the
// overlay reports that back is available, and otherwise passes the press on to the overlay.
void TrainBuilderScreenController::onBackButtonPressed() {
  if (trainBuilderEnum == TrainBuilderEnu::selection && refuseWhileDownloading()) return;
  if (isWalletBusy() || isDownloading()) return;
  if (!isInMenu() || overlay().IsBackAvailable())
    BackButtonCalled();
  else
    overlay().BackCalled();
}

// Goes up one level: Servicing leads to builderHome, then to selection, then to the main menu.
// Each enum value has a case here, and a new one would need its own or going back would do
// nothing.
void TrainBuilderScreenController::BackButtonCalled() {
  using enum TrainBuilderEnu;
  switch (trainBuilderEnum) {
    case selection:
      showMenuBackground(true);
      if (MenuController::ui_manager) menu().ShowScreen(ScreenNames::MainMenu);
      trainBuilderCanvas->setEnabled(false);
      return showShed(false);
    case builderHome:
      ShowSubScreen(selection);
      showMenuBackground(true);
      hidePanel();
      return showShed(false);
    case trainBuilder:
      showMenuBackground(false);
      // An owned train has a home page to return to; any other goes straight back to the list.
      if (isOwned(_trainBuilderRequirements)) return ShowSubScreen(builderHome);
      hidePanel();
      return ShowSubScreen(selection);
    case Servicing:
      showMenuBackground(false);
      return ShowSubScreen(builderHome);
    case customization:
      CustomizationBack();
      return ShowSubScreen(builderHome);
  }
}

void TrainBuilderScreenController::CustomizationBack() {
  if (isWalletBusy()) return;
  // Must run before the customisation sub-screen closes, because closing resets customizeEnu to
  // none and the model that the props tab hid would not be brought back here.
  if (customizationScreenController->customizeEnu == CustomizeEnu::propsScreen) {
    BlackIn();
    trainBuilderObjectPalcement->showModel(true);
    BuildGarageLight(true);
  }
  if (!savedValueOf(_trainBuilderRequirements)._skinRequirementData.empty())
    customizationScreenController->skinCustomizationScreen->TextureChanging(SkinCustomizationScreen::equippedSkin());
  showMenuBackground(false);
}

void TrainBuilderScreenController::BackButtonMapView() {
  if (isWalletBusy()) return;
  trainBuilderCanvas->setEnabled(false);
  showShed(false);
  hidePanel();
  showMenuBackground(false);
  TrainBuilderCommon::CanvasGroupUpdate(blueprintPanel(), 0);
  buildingGarage->RotateStopped();
}

void TrainBuilderScreenController::hidePanel() {
  trainBuilderCommon->container->setActive(false);
  TrainBuilderCommon::CanvasGroupUpdate(trainBuilderCommon->customize->canvasGroup, 0);
}

// What the sub-screens share ------------------------------------------------------------------------------------------

void TrainBuilderScreenController::LoadBarController(int alpha) {
  panels::fadeTo(loadingBar->rotateObj, static_cast<float>(alpha), 0.5f);
}

void TrainBuilderScreenController::BlackIn() {
  // Two fades at once would both lower the same alpha and finish in half the time.
  blackFade.stop();
  blackFade = start(fadeFromBlack());
}

// Counts frames, not time: about 1.7 seconds at 60 frames per second. The clamp ends the loop on
// exactly 0 even if rounding leaves a small remainder.
Sequence TrainBuilderScreenController::fadeFromBlack() {
  for (blackoutin->color.a = 1; blackoutin->color.a > 0;) {
    co_await nextFrame;
    blackoutin->color.a = std::max(blackoutin->color.a - 0.01f, 0.0f);
  }
}

void TrainBuilderScreenController::BuildGarageLight(bool on) {
  // Outside the menu even a request to switch the light on turns it off.
  buildingGarage->directionLight->setEnabled(on && isInMenu());
}

void TrainBuilderScreenController::showShed(bool shown) { buildingGarage->object().setActive(shown); }

// For the download queue and the overlay ------------------------------------------------------------------------------

Ref<DownloadLoadingItem> TrainBuilderScreenController::downloadWidget() const {
  return trainBuilderCommon->downloadingScreenDetails->downloadLoadingItem;
}

Ref<CanvasGroup> TrainBuilderScreenController::blueprintPanel() const {
  return trainBuilderCommon->trainBuilderBluePrintBuyingScreen->container;
}

// A disabled canvas means that the garage is closed, so there is nothing to redraw. In
// customisation the current option is chosen again by its stored pair of indexes, which rebuilds
// its panel for the packages now present.
void TrainBuilderScreenController::refreshAfterDownload(bool isComplete) {
  if (!trainBuilderCanvas->enabled()) return;
  CustomizationScreenController& options = *customizationScreenController;
  if (trainBuilderEnum == TrainBuilderEnu::selection) trainBuilderSelection->AfterDownloadStatusUpdate();
  if (trainBuilderEnum == TrainBuilderEnu::customization)
    options.SubOptions(options.currentIndex, options.selectionIndex, false);
  if (trainBuilderCommon->container->isActive() && isComplete) trainBuilderCommon->Init(_trainBuilderRequirements);
}
