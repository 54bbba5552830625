// The whole game under hands that tap, drag and press back by chance, through menus, trips, stories and the map, with
// kills, restarts and a clock that jumps. Nothing may log an error, overdraw the wallet, leave the player without a way
// out, or leave a trip in a state from which a good driver could not bring it to its end.
//
//   HANDS_MINUTES=600 HANDS_SEED=7 ./test RandomHands     ten hours of game time
//
// A failure prints the last moves; SHOW_LOG=1 prints all.
#include <gtest/gtest.h>

#include <deque>
#include <set>

#include "Setting.h"
#include "career/CareerMenus.h"
#include "career/SeasonMenus.h"
#include "core/GameConstants.h"
#include "core/RunningGame.h"
#include "core/start/MenuController.h"
#include "core/wallet/bdtCLS.h"
#include "events/SeasonTrip.h"
#include "events/Staging.h"
#include "minigames/shunting/YardHands.h"
#include "minigames/shunting/shell/ShuntingPanels.h"
#include "platform/interface/Control.h"
#include "platform/interface/Layout.h"
#include "stage/Stage.h"
#include "trains/parts/PantoAnim.h"
#include "trip/InputController.h"
#include "trip/TestDriver.h"
#include "trip/cab/CabController.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"

namespace {

// Without a loader the game counts as loading, so the questions below answer no before they ask
// for a scene or a menu.
bool isLoading() { return !DynamicLoad::instance || DynamicLoad::instance->container->isActive(); }
bool isInTrip() { return !isLoading() && Scene::current()->number() == GameConstants::SceneIndex::GAME; }
bool isInMenu() { return !isLoading() && Scene::current()->number() == GameConstants::SceneIndex::MENU; }
bool isPaused() { return isInTrip() && Game::inputController && Game::inputController->pauseMenuManager->is_pause; }
bool isUnderway() { return isInTrip() && !isPaused() && PlayerTrainManager::speed > 0; }
bool isOn(ScreenNames screen) {
  return !isLoading() && MenuController::ui_manager && MenuController::ui_manager->_currentScreenNames == screen;
}

bool asksWhetherToExit() {
  Ref<AlertWindow> dialog = AlertWindow::_instance;
  // The title is compared in the language in use, so the dialog is recognised in whichever one the
  // game runs.
  return dialog && dialog->isOpen() && dialog->title->text == screens::translated("EXIT");
}

bool isOnShownCanvas(const SceneObject& widget) {
  // A disabled canvas anywhere above hides the widget; so does a scale of zero.
  for (const SceneObject* above = &widget; above; above = above->parent().get())
    if (Ref<Canvas> canvas = above->find<Canvas>(); canvas && !canvas->enabled()) return false;
  return widget.worldScale().x > 0;
}

// Some of them lie under others; the finger then touches what is on top.
List<Ref<Control>> usableControls() {
  List<Ref<Control>> controls;
  for (const Ref<SceneObject>& root : allRoots())
    if (root && root->isActive()) controls.addAll(root->findAllBelow<Control>());
  // tap() aims at the centre of the rectangle, so a control without one cannot be used.
  std::erase_if(controls, [](const Ref<Control>& control) {
    return !control->isUsable() || !control->object().find<Rectangle>() || !isOnShownCanvas(control->object());
  });
  return controls;
}

// Plays by a loop of random moves, each followed by a short wait. All game time passes through
// frame(), which moves the stopped clock and runs one frame, also while the test driver is at the
// levers. Moves leave a note behind, and the loop ends at the first failure, logged error or when
// the time is used up.
class RandomHands : public testing::Test {
 protected:
  RandomHands() {
    setenv("PATH", "/nowhere", 1);  // a tap on a link or on "share" must not start a browser
    stopClockAt(now);
    device::pretendOnline(true);
  }
  ~RandomHands() override {
    setenv("PATH", path.c_str(), 1);
    letClockRun();
  }

  void play(int seed, int minutes) {
    // The driver waits by calling this, so the clock goes on while it drives.
    story.driver.advance = [this] { frame(); };
    // The hands draw from a generator of their own, so numbers that the game uses up do not shift
    // theirs. Both are seeded, to make a run repeatable.
    hands.seed(static_cast<std::uint64_t>(seed));
    rng().seed(static_cast<std::uint64_t>(seed));
    game.hasAcceptedPrivacy = false;
    ASSERT_TRUE(game.start());
    // Sixty frames a second make 3600 a minute, so ten minutes are 36000 frames. The limit is
    // looked at between moves only, so a long move may overrun it.
    while (frames() < minutes * 3600LL && !HasFailure() && !hasLoggedError()) {
      move();
      const bdt::bdtCLS& wallet = *MainController::bdt;
      EXPECT_GE(std::min({wallet.GetCT(), wallet.GetGt(), wallet.GetTt(), wallet.GetRp()}), 0);
    }
    if (HasFailure() || hasLoggedError())
      for (const std::string& line : lastMoves) std::puts(line.c_str());
    if (std::getenv("HANDS_MINUTES"))
      std::printf(
          "%d moves, %d of them in trips (%d in the career, %d in stories), %d with the train moving, %d on the map, "
          "%d "
          "in the yard\n%d trips seen to their end, %d different stories begun\n",
          moves, movesInTrips, movesInCareer, movesInStories, movesUnderway, movesOnMap, movesInYard, tripsEnded,
          static_cast<int>(storiesBegun.size()));
  }

 private:
  // Stops the loop soon after an error, while the moves that led to it are still among the last
  // ones kept.
  static bool hasLoggedError() { return std::ranges::count(logLines(), Severity::error, &LogLine::severity) > 0; }

  void note(const std::string& what) {
    lastMoves.push_back(text(frames() / 60) + " s: " + what);
    if (std::getenv("SHOW_LOG")) std::fprintf(stderr, "%s\n", lastMoves.back().c_str());
    // Fifteen notes are kept; the oldest goes when a sixteenth arrives.
    if (lastMoves.size() > 15) lastMoves.pop_front();
  }

  // Counted from the making of this fixture, since earlier tests may have run frames too.
  long long frames() const { return frameCount() - firstFrame; }
  void frame() {
    stopClockAt(now = now + TimeSpan::ofSeconds(1 / 60.0));
    runFrame();
  }
  void wait(float seconds) {
    // Parts of a frame are rounded up: 0.03 seconds are 1.8 frames, so two are run.
    for (int i = 0; i < seconds * 60; ++i) frame();
  }

  void move() {
    ++moves;
    // The counts describe where the hands are before the move, not where it takes them.
    movesInTrips += isInTrip();
    movesInCareer += isInTrip() && Game::gamemode == GameMode::career_mode;
    movesInStories += isInTrip() && stage::inSeason();
    movesOnMap += !isLoading() && Scene::current()->number() == GameConstants::SceneIndex::MAP_MENU;
    movesInYard += !isLoading() && findInScenes<shunting::PauseMenuCommonController>();
    movesUnderway += isUnderway();
    // One roll from 0 to 999 shares out the moves, and the first branch that fits wins, so the
    // order matters. The exit dialog comes before all else, as a random tap could hit its "yes".
    // Below it, 3 in 1000 kill the game, 3 shift the clock and 6 look for the way out. Setting off
    // is tried only while less than half of the moves were made in trips. A moving train is left
    // alone more than a standing one: 2 chances in 100 to drive against 15.
    const int roll = hands.integer(0, 1000);
    if (asksWhetherToExit())  // its "yes" would end the test program
      roll < 900 ? pressBack() : restart(false);
    else if (roll < 3)
      restart(true);
    else if (roll < 6)
      jumpInTime();
    else if (roll < 12)
      findTheWayOut();
    else if (hands.chance(0.06f) && isInMenu() && 2 * movesInTrips < moves)
      setOff();
    else if (isPaused() && hands.chance(0.5f))
      tap(Game::inputController->pauseMenuManager->resume_btn->object());
    else if (isInTrip() && !isPaused() && hands.chance(isUnderway() ? 0.02f : 0.15f))
      drive();
    else if (roll < 60 && isOn(ScreenNames::MainMenu))
      hands.chance(0.5f) ? visitTheYard() : visitTheMap();
    else if (roll < 60)
      pressBack();
    else if (roll < 170)
      drag();
    else if (roll < 220)
      tapAt(anywhere());
    else
      tapAControl();
    // Nearly a third of the moves follow after two frames, to catch the game in the middle of a
    // change.
    wait(hands.chance(0.3f) ? 0.03f : hands.real(0.1f, 1.2f));
  }

  Vector2 anywhere() {
    return {hands.real(0, static_cast<float>(screenWidth())), hands.real(0, static_cast<float>(screenHeight()))};
  }

  void touch(Vector2 place) {
    // Press and release come within one frame, the shortest tap possible. Two frames then let the
    // game respond.
    pressTouch(0, place);
    releaseTouch(0);
    frame();
    frame();
  }
  void tapAt(Vector2 place) {
    note("tap at " + text(place.x) + ", " + text(place.y));
    touch(place);
  }
  void tap(const SceneObject& widget) {
    note("tap " + widget.path());
    // The move before may have shifted the widget, so the layout is brought up to date before its
    // centre is read.
    layOutNow();
    const Vector3 middle = widget.find<Rectangle>()->centre();
    touch({middle.x, middle.y});
  }

  // "Next" is favoured, or the hands would seldom get as far as a trip.
  void tapAControl() {
    Ref<CommonPop> overlay = CommonPop::_commonPopController;
    if (overlay && screens::isShown(overlay->nextB->canvasGroup) && hands.chance(0.25f))
      return tap(overlay->nextB->object());
    // While nothing can be pressed the move passes without a tap.
    if (List<Ref<Control>> controls = usableControls(); !controls.empty()) tap(hands.pick(controls)->object());
  }

  void drag() {
    const Vector2 from = anywhere(), to = anywhere();
    note("drag from " + text(from.x) + ", " + text(from.y) + " to " + text(to.x) + ", " + text(to.y));
    pressTouch(0, from);
    // Ten steps of a tenth, starting at the first point, so the finger lets go at nine tenths of
    // the way.
    for (float share = 0; share < 1; share += 0.1f) {
      frame();
      moveTouch(0, from + (to - from) * share);
    }
    releaseTouch(0);
  }

  void pressBack() {
    note("back");
    pressKey(Key::back);
    releaseKey(Key::back);
    frame();
    frame();
  }

  void restart(bool isKilled) {
    note(isKilled ? "kill" : "exit");
    // The game has to start again after either kind of end. If it does not, the failure ends the
    // loop in play().
    isKilled ? game.kill() : game.leave();
    ASSERT_TRUE(game.start());
  }

  void jumpInTime() {
    // From three hours back to thirty ahead, so the date can change either way. The length of the
    // run is counted in frames and is not affected.
    const float hours = hands.real(-3, 30);
    note("the clock jumps by " + text(hours) + " hours");
    now = now + TimeSpan::ofHours(hours);
  }

  // Chance alone would seldom find the way through all the pages before a trip.
  void setOff() {
    // The starts below begin at the main menu. If it cannot be reached, this already records a
    // failure.
    findTheWayOut();
    try {
      const float choice = hands.real(0, 1);
      // A quarter free drives, a quarter career trips and half stories.
      choice < 0.25f ? startFreeDrive() : choice < 0.5f ? startCareerTrip() : startStory();
    } catch (const Error& covered) {
      note(covered.what());
    }
    // At most ten seconds, so a load that never ends does not hold up the loop.
    for (int i = 0; i < 600 && isLoading(); ++i) frame();
  }

  void startFreeDrive() {
    note("start a free drive");
    FreeDriveMenus::startTrip();
  }

  void startCareerTrip() {
    List<Ref<CareerWeekClassData>> open = MainController::careerInfo->weekClassDatas;
    // Only cards that belong to a chapter and can be played now remain to choose from.
    std::erase_if(open, [](const Ref<CareerWeekClassData>& card) {
      return !card->chapterTypeClass || !ChapterWeekScreenController::IsAvailableToPlay(*card);
    });
    const CareerGenerationType chapter = hands.pick(open)->chapterName;
    note("start a career trip, of " + nameOf(chapter) + " unless a week is open");
    CareerMenus::openCareer();
    // Something may have kept the career page from opening; then there is no trip this time.
    if (!isOn(ScreenNames::Career)) return;
    // With a week already open the career shows another page, and the chapter picked above is not
    // used.
    if (CareerMenus::page().careerSubScreen == CareerSubScreen::chapterSelection) CareerMenus::enterChapter(chapter);
    CareerMenus::depart();
  }

  // Any story of any season.
  void startStory() {
    const auto& seasons = MainController::seasonInfo->seasonChapters;
    const int season = hands.integer(0, seasons.count());
    // The upper bound is left out, so the result is a valid index. The note counts from one:
    // season 0, level 2 reads "1.3".
    const int level = hands.integer(0, seasons[season]->seasonChapterLevels.count());
    note("start the story " + text(season + 1) + "." + text(level + 1));
    SeasonMenus::comeAsFarAs(season, level);
    SeasonMenus::startLevel(season, level);
    // Reached only when the start threw nothing. A story begun again is not counted twice.
    storiesBegun.insert({season, level});
  }

  void visitTheMap() {
    note("to the map");
    const int last = MainController::seasonInfo->seasonChapters.count() - 1;
    try {
      SeasonMenus::comeAsFarAs(last, 0);
      SeasonMenus::openSeason(last);
    } catch (const Error& covered) {
      note(covered.what());
    }
  }

  // Gets the train moving and leaves it to chance at speed. Now and then it drives on until a station is near, or to
  // the trip's end, which chance alone would never reach.
  void drive() {
    if (hands.chance(0.15f)) return seeItThrough();
    note("drive");
    // The train is left at a random speed, or at a random distance from the station ahead.
    const float near = hands.real(0, 150), speed = hands.real(5, 40);
    const bool isFar = hands.chance(0.12f);
    const auto isThere = [&] {
      // Also true once the trip is over or left, as there is nothing to drive then. With no
      // station ahead the distance is infinite, so a far drive goes on until its time is up.
      return !isInTrip() || hasEnded() ||
             (isFar ? TestDriver::read().toStation.value_or(INFINITY) < near : PlayerTrainManager::speed > speed);
    };
    playOn(isThere, isFar ? 200 : 20);
  }

  static bool hasEnded() {
    // This means the ending screen is showing. stage::tripHasEnded() can be true earlier, and
    // seeItThrough() waits for the time between.
    return isInTrip() && Game::inputController && Game::inputController->smileyMenuController->smileyCanvas &&
           Game::inputController->smileyMenuController->smileyCanvas->enabled();
  }

  // As a player who means it. The hands may have left a panel open, which covers what is needed.
  void playOn(const std::function<bool()>& condition, float seconds) {
    try {
      // As long as the goal is not met, a conversation that may hold up the trip is carried on.
      // The goal is asked again afterwards, since the talk can have changed it.
      story.driver.driveUntil([&] { return condition() || (story.converse(), condition()); }, seconds);
    } catch (const Error& covered) {
      note(covered.what());
    }
  }

  static std::string stateOfTrip() {
    const Ref<EventBaseClass> mission = MainController::_eventSystemManager->_currentEvent;
    // Gives ", engine" or ", no engine". The curtain is asked the other way round: "curtain" means
    // that it is down.
    const auto tell = [](const char* what, bool is) { return std::string(is ? ", " : ", no ") + what; };
    return (mission ? mission->object().name() : "no mission") + tell("engine", stage::engineRuns()) +
           tell("path", stage::hasPath()) + tell("levers", stage::levers().container->isActiveInScene()) +
           tell("talk", conversations().isTalking()) + tell("curtain", !stage::isCurtainUp()) +
           tell("ending", stage::tripHasEnded());
  }
  // Tries what a driver tries whose train does not move.
  void lookAround() {
    note("nothing moves: " + stateOfTrip());
    const auto tapIfShown = [this](const Ref<SceneObject>& widget) {
      if (usable(*widget)) tap(*widget);
    };
    tapIfShown(stage::cab().reverser->button->object());
    if (PantoAnim::isAvailable)  // lowered
      for (const Ref<Button>& button : stage::hub().FindCabObject(CabItemCategory::pantograph)->cabButton)
        tapIfShown(button->object());
    // Back may close a panel that is in the way, or open the pause menu, which the next round of
    // seeItThrough() resumes from.
    pressBack();
    // Stops early if one of the taps leads out of the trip.
    for (int i = 0; i < 3 && isInTrip(); ++i, wait(1)) tapAControl();
  }

  // Whatever the hands have done to the trip, a player who means it can bring it to its end.
  void seeItThrough() {
    note("see it through");
    constexpr int longestHold = 10;  // minutes
    Vector3 place;
    // Each round drives for up to a minute and then compares places. Ten rounds in a row without
    // progress are a failure; the hands look around after each of them.
    for (int minutesHeld = 0; isInTrip() && !hasEnded(); ++minutesHeld) {
      if (minutesHeld == longestHold) {
        ADD_FAILURE() << "The trip does not go on";
        return;
      }
      if (isPaused()) tap(Game::inputController->pauseMenuManager->resume_btn->object());
      playOn([] { return !isInTrip() || isPaused() || hasEnded(); }, 60);
      // The trip is decided but its ending screen is still to come: up to a minute is allowed for
      // that.
      for (int i = 0; i < 60 && isInTrip() && stage::tripHasEnded() && !hasEnded(); ++i) wait(1);
      if (!isInTrip() || hasEnded()) break;
      const Vector3 now = Game::player ? Game::player->position() : Vector3();
      // Stores the new place and compares it with the former one. More than 5 units count as
      // progress, and -1 becomes 0 at the loop's increment, so the full ten rounds are granted
      // again.
      if (distance(now, std::exchange(place, now)) > 5)
        minutesHeld = -1;
      else
        lookAround();
    }
    // A trip that was left without its ending screen does not count.
    tripsEnded += hasEnded();
  }

  // Its card is one of 34.
  void visitTheYard() {
    note("to the shunting yard");
    try {
      YardHands::enterYard();
    } catch (const Error& covered) {
      note(covered.what());
    }
  }

  // Back, the pause menu's exit, and whatever button a panel offers must lead to the main menu.
  void findTheWayOut() {
    note("looking for the way out");
    // Sixty attempts a second apart. In a running trip, three of four tap pause or exit, and the
    // fourth goes back or, every other time, taps some control. Once the trip has ended the pause
    // button is no longer tried and controls take its place. Elsewhere it is back seven times,
    // then one control. The yard's exit button goes first whenever it is shown.
    for (int attempt = 0; attempt < 60 && !isOn(ScreenNames::MainMenu); ++attempt, wait(1)) {
      // Asked anew at each attempt, since a tap may have changed the scene and the former menu
      // would be gone.
      Ref<PauseMenuManager> pause =
          isInTrip() && Game::inputController ? Game::inputController->pauseMenuManager : nullptr;
      const auto yardPause = findInScenes<shunting::PauseMenuCommonController>();
      if (yardPause && screens::isShown(yardPause->exitMenuObj))
        tap(yardPause->exitButton->object());
      else if (pause && attempt % 4 != 3 && !Game::inputController->endController->hasEnded())
        tap((pause->is_pause ? pause->exit_btn : pause->pause_btn)->object());
      else if (attempt % 8 == 7 || (pause && attempt % 4 != 3))
        tapAControl();
      else
        pressBack();
    }
    EXPECT_TRUE(isOn(ScreenNames::MainMenu)) << "There is no way out";
  }

  // Declared before the reference below, which points into it.
  SeasonTrip story;
  RunningGame& game = story.trip.game;
  Random hands;
  // Members are set before the constructor's body runs, so this still holds the real path, which
  // the destructor puts back.
  const std::string path = std::getenv("PATH");
  // A fixed start, so that what depends on the date is the same in each run with the same seed.
  DateTime now = DateTime::of(2027, 3, 1, 9);
  const long long firstFrame = frameCount();
  int moves = 0, movesInTrips = 0, movesInCareer = 0, movesInStories = 0, movesUnderway = 0, movesOnMap = 0,
      movesInYard = 0, tripsEnded = 0;
  std::set<std::pair<int, int>> storiesBegun;  // season and level
  std::deque<std::string> lastMoves;
};

// Without the two variables it plays ten minutes with seed 1.
TEST_F(RandomHands, NeverBreakTheGame) { play(setting("HANDS_SEED", 1), setting("HANDS_MINUTES", 10)); }

}  // namespace
