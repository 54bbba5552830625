/*
 * Takes pictures of the season lobby, its chapters and levels, and the cards that the main menu
 * puts before a player. The menus are first shown as they are; then all levels are offered, and
 * preferences and career data are set by hand to bring about one state after another. The main
 * menu is told to open again after such a change, so that it chooses its card from the new state.
 * Later pictures build on earlier changes, so the steps depend on their order.
 */
#include "career/Seasons.h"
#include "Tour.h"
#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "career/seasons/SeasonInGameAds.h"
#include "career/seasons/SeasonUnlockedScreenController.h"
#include "core/start/MenuController.h"
#include "events/help/onboarding/MenuOnboarding.h"
#include "platform/services/Preferences.h"
#include "ui/overlay/AlertWindow.h"

namespace {

// Waits long enough for the screen to come to rest, so callers can take a picture straight away.
void show(ScreenNames name) {
  MenuController::ui_manager->ShowScreen(name);
  runSeconds(1.5f);
}

// Taken from the menu's list by the screen's number, so it does not depend on which screen is
// current.
SeasonChapterLobbyScreenController& lobby() {
  return *MenuController::ui_manager->MenuScreens[static_cast<int>(ScreenNames::seansonChapterLobby)]
              .as<SeasonChapterLobbyScreenController>();
}

const Stretch stretch("seasons", [](Tour& tour) {
  tour.startAtMenu();
  show(ScreenNames::seansonChapterLobby);
  tour.picture("lobby-today");
  show(ScreenNames::seasonChapter);
  tour.picture("levels-today");
  show(ScreenNames::MainMenu);

  // The rest as it will be once all stories are built.
  offerAllLevels();
  preferences::set("firstDriveAnswered", 0);
  // Calls the menu's opening step directly, so that it reads the preference just set without a
  // change of screen.
  MainController::mainMenuScreenController->onOpen();
  runSeconds(2.5f);
  tour.picture("first-drive");
  tour.trip.game.tap(&MenuController::menuOnboarding->onboardingCard->closeBtn->object());
  preferences::set("storyShown", 0);
  // A reference into the career data, so the assignments below change the level itself. Finished
  // first, it leads to the card for the next lesson; playable again, it leads to the story's card.
  State_Chapter_Level& firstLesson =
      MainController::seasonCareerData->careerSeasonChapters[2].seasonLevel[0]->state_Chapter_Level;
  firstLesson = State_Chapter_Level::finished;
  MainController::mainMenuScreenController->onOpen();
  runSeconds(2.5f);
  tour.picture("next-lesson");
  tour.trip.game.tap(&MenuController::menuOnboarding->onboardingCard->closeBtn->object());
  firstLesson = State_Chapter_Level::playable;
  MainController::mainMenuScreenController->onOpen();
  runSeconds(2.5f);
  tour.picture("story");
  tour.trip.game.tap(&MenuController::menuOnboarding->onboardingCard->continueBtn->object());
  runSeconds(1.5f);
  tour.picture("lobby");
  // Picks the second chapter, counted from 0, which is still locked; trying to unlock it then
  // brings the message about the gems.
  lobby().SeasonChapter(1);
  runSeconds(1);
  tour.picture("locked");
  lobby().UnlockNow();
  runSeconds(1);
  tour.picture("too-few-gems");
  tour.trip.game.tap(&AlertWindow::_instance->seasonUnlockedScreenController->closeBtn->object());
  // Back to the first chapter after the locked one above, before the level screen opens.
  MainController::seasonCareerData->chapterSelection = 0;
  show(ScreenNames::seasonChapter);
  tour.picture("first-level");
  // Finishes the first five levels of the first chapter, which sets the stage for the offer.
  for (int level = 0; level < 5; ++level)
    MainController::seasonCareerData->ChangeFinishedState(
        MainController::seasonCareerData->careerSeasonChapters[0].seasonLevel[level]->eventEnum);
  // Leaving for the main menu and coming back makes the chapter screen open anew, now with the
  // finished levels.
  show(ScreenNames::MainMenu);
  show(ScreenNames::seasonChapter);
  tour.picture("offer");
  tour.trip.game.tap(&AlertWindow::_instance->seasonInGameAds->closeButton->object());
  runSeconds(1);
  tour.picture("levels");
});

}  // namespace
