// A new player's first evening, by touches alone: the questions of the first start, the three lessons, the map, the
// first delivery, the menu, and all of it kept the next day.
#include "Tour.h"
#include "career/seasons/SeasonChapterLobbyScreenController.h"
#include "core/start/LanguageSelection.h"
#include "core/start/MenuController.h"
#include "core/start/MenuInstantiator.h"
#include "events/SeasonTrip.h"
#include "events/Staging.h"
#include "events/help/HelpController.h"
#include "events/help/HelpControllerForMessageType.h"
#include "events/help/onboarding/MenuOnboarding.h"
#include "freedrive/FreeDriveMenus.h"
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"
#include "mapview/page/MapFlag.h"
#include "mapview/page/MapPage.h"
#include "services/consent/PrivacyPolicyController.h"
#include "trip/cab/EngineStartController.h"
#include "ui/UIManager.h"

namespace {

// Plays a new player's evening by taps and pictures each step. playLesson, goOn and
// startNextLesson form a circle: a lesson ends at its report, goOn leads from there to the map,
// and startNextLesson opens what the map offers next, at last the delivery. They look up the hub,
// the report and the map anew when needed, since each load brings other scenes. The second stretch
// plays the door lesson alone and taps where the hand points.
MapViewEndScreenMapViewController& report() {
  return *RunningTrip::hub().smileyMenuController->careerModeEndScreenController->mapViewEndScreenMapViewController;
}
// Exactly 1 means that the canvas has faded in fully; a report that is still appearing does not
// count.
bool isOver() { return report().continueCanvas->alpha == 1; }

// Gives the text of the first card whose flag is set, or an empty string when there is none, which
// playLesson reads as no words to picture.
std::string guidesWords() {
  for (const auto& card : RunningTrip::hub().helpController->helpControllerForMessageType->characterHelpMechanisms)
    if (card->isHelpDone) return card->helpdescription->text;
  return "";
}

// Plays the lesson that is being loaded, with a picture of each of the guide's cards.
void playLesson(Tour& tour, const std::string& name, bool onlyLooksOn) {
  const auto isLoaded = [] { return InputController::everythingInitialised && stage::isCurtainUp(); };
  tour.driver.waitFor("the lesson", isLoaded, 40);
  tour.driver.wait(1);
  tour.picture(name + "-begins");
  // When the player only looks on, the engine is not started here and the loop below waits instead
  // of driving.
  if (!onlyLooksOn) {
    tour.driver.tap(RunningTrip::hub().engineStartController->engineStartButton->object());
    tour.driver.wait(6);
    tour.picture(name + "-engine-runs");
  }
  int cards = 0;
  std::string words;
  double unchangedSince = 0, nextLook = gameTime() + 8;
  while (!isOver()) {
    const auto isWorthAPicture = [&] {
      if (const std::string now = guidesWords(); now != words) {
        words = now;
        // New words start the clock again, so a card is pictured only after its text has stood
        // still for 0.6 seconds: words that change at 100 are due after 100.6. When the words
        // vanish, infinity keeps the clock from ever running out.
        unchangedSince = now.empty() ? INFINITY : gameTime();
      }
      return isOver() || gameTime() > unchangedSince + 0.6f || gameTime() > nextLook;
    };
    // The limit of 60 is not reached, because nextLook lies at most 40 seconds ahead and ends the
    // wait by itself.
    if (onlyLooksOn)
      tour.driver.waitFor("something new", isWorthAPicture, 60);
    else
      tour.driver.driveUntil(isWorthAPicture);
    // The trip can end before its report has faded in. The loop is then left without another
    // picture, as the one of the report follows it.
    if (stage::tripHasEnded()) tour.driver.waitFor("the report", isOver);
    if (isOver()) break;
    // Only a card that has stood long enough gets the next number; a picture that is due to
    // nextLook carries the bare name.
    tour.picture(name + (gameTime() > unchangedSince + 0.6f ? "-card-" + std::to_string(++cards) : ""));
    // Marks this card as done, so it is not pictured again until its words change.
    unchangedSince = INFINITY;
    nextLook = gameTime() + 40;
  }
  tour.driver.wait(1);
  tour.picture(name + "-won");
}

// From the report to the map.
void goOn(Tour& tour, const std::string& name) {
  tour.driver.tap(report().continueBtn->object());
  tour.driver.waitFor(
      "the map", [] { return findInScenes<MapPage>() && stage::isCurtainUp(); }, 60);
  tour.driver.wait(2.5f);
  tour.picture(name);
}

void startNextLesson(Tour& tour, const std::string& name) {
  // Of all the flags, the one whose next marker shows is the one to tap. That only selects the
  // level; startLevel below opens it.
  for (const Ref<MapFlag>& flag : findAllInScenes<MapFlag>())
    if (flag->next->isActiveInScene()) tour.trip.game.tap(&flag->button->object());
  tour.driver.wait(1);
  tour.picture(name);
  tour.trip.game.tap(&findInScenes<MapPage>()->startLevel->object());
}

// Loads the diggers, drives them to the quarry and watches them leave the train.
void deliver(Tour& tour, SeasonTrip& delivery) {
  const auto isLoaded = [] { return InputController::everythingInitialised && stage::isCurtainUp(); };
  tour.driver.waitFor("the delivery", isLoaded, 40);
  // The moments stand in the order of the story, as each is waited for from where the last one
  // ended. The first pair spells out its type, so that lambdas and named functions alike become
  // plain function pointers.
  for (const auto& [name, moment] :
       {std::pair<const char*, bool (*)()>{"diggers-drive-aboard", [] { return conversations().isTalking(); }},
        {"diggers-on-their-way", [] { return stage::speed() > 60; }},
        {"diggers-leave", stage::hasArrived},
        {"delivered", isOver}}) {
    if (!delivery.playUntil(moment)) throw Error(std::string("The delivery does not come to: ") + name);
    tour.driver.wait(1.5f);
    tour.picture(name);
  }
}

void openMapFromMenu(Tour& tour) {
  const auto tap = [&](const Ref<SceneObject>& widget) {
    tour.trip.game.tap(widget);
    tour.driver.wait(1);
  };
  tap(MainController::mainMenuScreenController->object().child("tiles/row/seasons/story"));
  const Ref<SceneObject> screen =
      &MenuController::ui_manager->MenuScreens[static_cast<int>(ScreenNames::seansonChapterLobby)]->object();
  auto& lobby = *screen->find<SeasonChapterLobbyScreenController>();
  tour.picture("seasons");
  // The third card; this season continues to the map, so the wait below looks for a MapPage.
  tap(lobby.lobbySampleCards[2]->chapterBtn->object());
  tap(lobby.continueNow->object());
  tour.driver.waitFor(
      "the map", [] { return findInScenes<MapPage>() && stage::isCurtainUp(); }, 60);
  tour.driver.wait(2.5f);
}

const Stretch firstEvening("first-evening", [](Tour& tour) {
  SeasonTrip delivery;
  RunningGame& game = delivery.trip.game;  // the later one's install is in use
  TestDriver& driver = tour.driver;
  // Must be set before the start, or the consent question would not come up.
  game.hasAcceptedPrivacy = false;
  game.start();
  driver.wait(2);
  tour.picture("language");
  LanguageSelection& languages = *MenuInstantiator::language;
  game.tap(&languages.Language[tour.language()]->object());
  game.tap(&languages.confirm->object());
  driver.wait(2);
  tour.picture("consent");
  game.tap(&findInScenes<PrivacyPolicyController>()->accept->object());
  driver.wait(2.5f);
  tour.picture("card");
  game.tap(&MenuController::menuOnboarding->onboardingCard->continueBtn->mainButton->object());
  driver.wait(1);
  tour.picture("loading");

  // The first lesson is only watched; the two after it are driven.
  playLesson(tour, "throttle", true);
  for (const char* lesson : {"limits", "doors"}) {
    goOn(tour, std::string("before-") + lesson);
    startNextLesson(tour, lesson);
    playLesson(tour, lesson, false);
  }
  goOn(tour, "after-the-lessons");
  startNextLesson(tour, "first-delivery");
  deliver(tour, delivery);
  goOn(tour, "after-the-delivery");
  game.tap(&findInScenes<MapPage>()->back->object());
  driver.waitFor(
      "the menu", [] { return Scene::current()->number() == 1 && stage::isCurtainUp(); }, 60);
  driver.wait(2.5f);
  tour.picture("menu");
  // The same game is left and started again, so the menu and the map of the next day show what it
  // has kept.
  game.leave();
  game.start();
  driver.wait(2.5f);
  tour.picture("menu-next-day");
  openMapFromMenu(tour);
  tour.picture("map-next-day");
});

const Stretch doorTask("lesson-doors", [](Tour& tour) {
  SeasonTrip lesson;
  tour.startAtMenu();
  if (!lesson.start(EventEnum::doorEvent)) throw Error("The lesson does not start");
  const HelpController& hints = *RunningTrip::hub().helpController;
  // The icon may not exist yet, so it is tested before its object is asked for. hints is a
  // reference, so each check sees the present icon.
  const auto isPointing = [&] { return hints.helpIcon && hints.helpIcon->object().isActiveInScene(); };
  lesson.driver.tap(RunningTrip::hub().engineStartController->engineStartButton->object());
  for (const char* task : {"open", "close"}) {
    lesson.driver.waitFor("the hand", isPointing);
    lesson.driver.wait(1);
    tour.picture(task);
    // The hand is a child of what it points at, so the tap goes to its parent. The second of
    // waiting afterwards gives the hand time to move on before the next round looks for it.
    lesson.driver.tap(hints.helpIcon->object().parent());
    lesson.driver.wait(1);
  }
  lesson.driver.wait(2);
  tour.picture("closed");
});

}  // namespace
