/*
 * Brings the main menu up to date each time it opens: the top bar, the featured season, the career
 * tiles and the sign-in button. The listeners for restored progress and for a change of language
 * are added once, at the start, and run the same functions as the opening does. A tap on the
 * sign-in button disables it and sends the request; the result comes back through SignInStatus,
 * which enables the button again or, on success, puts it away.
 */
#include "ui/screens/MainMenuScreenController.h"

#include "career/seasons/LobbySampleCard.h"
#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/LanguageSelection.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/start/MenuInstantiator.h"
#include "core/texts/LocalizationManager.h"
#include "events/help/onboarding/MenuOnboarding.h"
#include "platform/services/Device.h"
#include "platform/services/Preferences.h"
#include "services/ServiceComponents.h"
#include "store/permits/PermitController.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"

using namespace screens;

DESCRIPTION(MainMenuCardClass, Component, bg, icon, text)
DESCRIPTION(MainMenuScreenController, ScreenType, exitIcon, signIn, signInObj, storyMode, challengeMode, featured,
            ButtonClicked, OpenScreen, ChooseLanguage)

namespace {

// The onboarding object has to exist and hold a FirstSteps before the menu opens, because the
// result is dereferenced at once.
FirstSteps& firstSteps() { return *MenuController::menuOnboarding->object().find<FirstSteps>(); }

}  // namespace

void MainMenuScreenController::onStart() {
  PlatformServicesManager::restoredSaveData.add(this, &MainMenuScreenController::RestoredSaveLoadData);
  LocalizationManager::LangChanged.add(this, &MainMenuScreenController::StoryModeUpdate);
}

void MainMenuScreenController::onOpen() {
  MainController::mainMenuScreenController = this;
  MenuInstantiator::isVersionChanged = 0;
  arrangeTopBar();
  StoryModeUpdate();
  const bool hasStories = std::ranges::any_of(MainController::seasonInfo->seasonChapters,
                                              [](const auto& season) { return season->seasonDetails.isAvailable; });
  // The tile's parent is switched, so whatever else lies under it comes and goes too. Without any
  // chapters any_of gives false, and the parent is hidden.
  storyMode->parent()->setActive(hasStories);
  challengeMode->setActive(MainController::seasonCareerData->UnlockedLevelStatus());
  offerSignIn();
  MainController::permitController->PermitCheckStatus();
  // GameInside is static, so coming back to the menu does not count the run a second time.
  if (GameInside) countRun();
  firstSteps().offer(storyMode);
}

void MainMenuScreenController::arrangeTopBar() {
  overlay().SelectionChanges(ButtonType::NoSelection);
  overlay().showHomeButton(false);
  menu().TopBarSwitchItems();
  overlay().backParent->setActive(false);
  show(overlay().topBarCanvasGroup, true);
}

void MainMenuScreenController::countRun() {
  GameInside = false;
  // The stored number carries over from run to run: a stored 4 becomes 5, and 5 is both saved and
  // reported.
  int runs = preferences::getInt("GameInside") + 1;
  preferences::set("GameInside", runs);
  MainController::AnalyticsMultiScreen("User Intention", "Repeat Player", text(runs));
}

void MainMenuScreenController::StoryModeUpdate() {
  int chapter = MainController::seasonCareerData->UnlockIndex();
  const List<Ref<SeasonChapter>>& chapters = MainController::seasonInfo->seasonChapters;
  // The index can lie past the last chapter; the card then keeps what it showed before.
  if (chapter >= chapters.count()) return;
  // Chapters are counted from 0 but shown from 1, so index 2 appears as "03".
  featured->remainingNumber->text = "0" + text(chapter + 1);
  featured->showSeason(chapter);
}

void MainMenuScreenController::onBackButtonPressed() {
  // When dismiss() returns true, this press of back is used up and the question about quitting
  // does not appear.
  if (firstSteps().dismiss()) return;
  Ref<AlertWindow> dialog = AlertWindow::_instance;
  dialog->SetDetails(translated("EXIT"), translated("Are you sure you want to exit?"), exitIcon, translated("YES"),
                     translated("NO"), true);
  onTap(dialog->confirm->mainButton, this, [dialog] {
    dialog->CloseDialogueBox(true);
    quit();
  });
}

// Tiles ---------------------------------------------------------------------------------------------------------------

void MainMenuScreenController::ButtonClicked(int screen) {
  // OpenScreen takes no argument and reads the number from this field, so it has to be set first.
  screenIndex = screen;
  playSound(soundType::click);
  OpenScreen();
}

void MainMenuScreenController::OpenScreen() { menu().ShowScreen(static_cast<ScreenNames>(screenIndex)); }

void MainMenuScreenController::ChooseLanguage() {
  playSound(soundType::click);
  MenuInstantiator::language->Reopen();
}

// Signing in ----------------------------------------------------------------------------------------------------------

void MainMenuScreenController::offerSignIn() {
  // A player who is already signed in gets the finished state at once, and no listener for a
  // sign-in result is added.
  if (MainController::platformServicesManager->isSignedIn()) return RestoredSaveLoadData();
  // RestoredSaveLoadData may have disabled and hidden the button at an earlier opening, so its
  // state, text and object are all set again here.
  signIn->mainButton->interactable = true;
  signIn->buttonText->text = translated("Sign in");  // the player may have signed out in the options
  signInObj->setActive(true);
  // Removing before adding leaves a single registration however often the menu opens; otherwise
  // one result could run SignInStatus several times.
  PlatformServicesManager::platformSignInDelegate.remove(this, &MainMenuScreenController::SignInStatus);
  PlatformServicesManager::platformSignInDelegate.add(this, &MainMenuScreenController::SignInStatus);
  onTap(signIn->mainButton, this, [this] {
    // The disabled state also marks that a tap is waiting for its result, which SignInStatus
    // reads. It is set before the request, so that even a result arriving during the call finds
    // it.
    signIn->mainButton->interactable = !device::online();  // offline no result will come to enable it again
    MainController::platformServicesManager->InitPlatformServices(true);
  });
}

void MainMenuScreenController::RestoredSaveLoadData() {
  signIn->mainButton->interactable = false;
  signIn->buttonText->text = translated("All Progress Loaded");
  signInObj->setActive(false);
}

void MainMenuScreenController::SignInStatus(int status) {
  // The exchange enables the button and returns its former state in one step: a button that was
  // disabled means that a tap led here. After a failure the button is thus ready for another try.
  const bool wasTapped = !std::exchange(signIn->mainButton->interactable, true);  // else the game's start signed in
  // A failed attempt keeps the listener, so the next result is heard as well.
  if (status != 0) return;
  // This has to follow the exchange above, which would otherwise enable the button again.
  RestoredSaveLoadData();
  PlatformServicesManager::platformSignInDelegate.remove(this, &MainMenuScreenController::SignInStatus);
  if (wasTapped)
    overlay().ShowUnlockMessage(translated("SIGN-IN"),
                                formatText(translated("Signed in as {0}"), {PlatformServicesManager::userName()}));
}
