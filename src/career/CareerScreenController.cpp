/*
 * Shows one career page at a time and passes opening, closing and the back button on to it.
 * Opening the screen picks the calendar while the week has something left to play, otherwise the
 * chapter page, and each change of page closes the old one before the new one opens.
 * SubMenuScreens must follow the order of CareerSubScreen, whose values serve as its indexes. The
 * screen listens for sign-in results from its opening until it is left.
 */
#include "career/CareerScreenController.h"

#include "career/calendar/ChapterScreenController.h"
#include "career/chapters/ChapterWeekScreenController.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "platform/motion/Tween.h"
#include "services/account/PlatformServicesManager.h"
#include "trip/Game.h"
#include "ui/Menu.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"

DESCRIPTION(CareerScreenController, ScreenType, SubMenuScreens, ButtonClicked)

void CareerScreenController::onOpen() {
  MainController::instance->gameMode = nameOf(GameMode::career_mode);
  careerSubScreen = CareerSubScreen::none;
  careerScreenController = this;
  overlay().SetLoadStatus(true);
  after(0.5f, this, [] { overlay().SetLoadStatus(false); });
  // Drops a subscription left from an earlier opening, so that one sign-in result is not handled
  // twice.
  stopListening();
  PlatformServicesManager::platformSignInDelegate.add(this, &CareerScreenController::SignInStatusForCareer);
  overlay().showHomeButton(false);
  MainController::playerDetails->Credit_System(0, 0, 0, 0, true);
  menu().TopBarSwitchItems();

  for (const Ref<ScreenType>& page : SubMenuScreens) page->object().setActive(false);
  CommonGenerationBasedOnWeek::AssignCityClassForWeekDays();
  const bool isWeekOpen = !CommonGenerationBasedOnWeek::IsCompletedAllCareer();
  ButtonClicked(static_cast<int>(isWeekOpen ? CareerSubScreen::levelSelection : CareerSubScreen::chapterSelection));
}

void CareerScreenController::ButtonClicked(int page) {
  ShowSubScreen(static_cast<CareerSubScreen>(page));
  Game::gamemode = GameMode::playnow;
}

// A page may hand on to the other one from its onOpen, so it is recorded before that.
void CareerScreenController::ShowSubScreen(CareerSubScreen page) {
  const Ref<ScreenType> item = SubMenuScreens[static_cast<int>(page)];
  // Showing the same page again does not close it first, but its onOpen still runs.
  if (previousSubScreen && previousSubScreen != item) {
    previousSubScreen->onClose();
    previousSubScreen->object().setActive(false);
  }
  careerSubScreen = page;
  currentSubScreen = previousSubScreen = item;
  item->object().setActive(true);
  // This call stays last: if it shows the other page, the inner call has already set the fields,
  // and a later write here would bring back the old page.
  item->onOpen();
}

void CareerScreenController::onBackButtonPressed() {
  DropDown& categories = *SubMenuScreens[0].as<ChapterWeekScreenController>()->categoryDropDown;
  if (careerSubScreen == CareerSubScreen::chapterSelection && categories.isOpen()) return categories.close();
  leavePage();
}

// The condition is read first, because the page's own handlers may change the current page or
// whether back is available.
void CareerScreenController::leavePage() {
  const bool leavesCalendar = careerSubScreen == CareerSubScreen::levelSelection && overlay().IsBackAvailable();
  currentSubScreen->onClose();
  currentSubScreen->onBackButtonPressed();
  if (leavesCalendar) stopListening();
}

// The page gets its back handler here too. leavePage() ends the listening only for the calendar,
// so it is ended here for the other cases.
void CareerScreenController::onClose() {
  leavePage();
  stopListening();
}

void CareerScreenController::SignInStatusForCareer(int status) {
  const bool isCurrent = menu()._currentScreenNames == ScreenNames::Career;
  if (status == 0 && isCurrent && AlertWindow::_instance->isOpen()) AlertWindow::_instance->CloseDialogueBox(true);
}

void CareerScreenController::stopListening() {
  PlatformServicesManager::platformSignInDelegate.remove(this, &CareerScreenController::SignInStatusForCareer);
}

// The reference is only valid while the list holds a ChapterScreenController at this index.
ChapterScreenController& CareerScreenController::calendar() const {
  return *SubMenuScreens[static_cast<int>(CareerSubScreen::levelSelection)].as<ChapterScreenController>();
}
