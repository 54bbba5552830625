// A first evening with the edition that downloads its content, on a network that fails by chance. Every failure says
// why, and leaves the player where the next try begins.
//
//   NETWORK_EVENINGS=12 NETWORK_SEED=7 ./test WeakNetwork     twelve evenings, with every trip driven to its end
#include <gtest/gtest.h>

#include <iostream>

#include "Setting.h"
#include "career/CareerMenus.h"
#include "career/SeasonMenus.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/ServedEdition.h"
#include "core/GameConstants.h"
#include "core/start/LanguageSelection.h"
#include "core/start/MenuInstantiator.h"
#include "events/help/onboarding/MenuOnboarding.h"
#include "missions/StoryHands.h"
#include "platform/services/TestServer.h"
#include "services/consent/PrivacyPolicyController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/messages/MessageCard.h"

namespace {

using GameConstants::SceneIndex;

bool isLoading() { return DynamicLoad::instance->container->isActive(); }
// A scene counts as reached once the loading screen is gone too, so that nobody taps on a covered
// menu.
bool isIn(int scene) { return Scene::current()->number() == scene && !isLoading(); }
bool isInMainMenu() {
  return isIn(SceneIndex::MENU) && MenuController::ui_manager->_currentScreenNames == ScreenNames::MainMenu;
}

// The members' order matters: the edition comes first because the game reads its assets, and the
// server last because its answers use the edition and `chance`. Destruction runs the other way
// round.
struct WeakNetwork : testing::Test {
  ServedEdition edition{{}};
  SeasonTrip story;
  RunningGame& game = story.trip.game;
  Random chance;  // one request comes at a time, so a seed always brings the same failures
  int failures = 0;
  // Setting the variable is enough, even to 1: the trips are then driven to their end instead of
  // being left from the pause menu.
  const bool isLong = std::getenv("NETWORK_EVENINGS");
  TestServer server{[this](const std::string& path) { return answerTo(path); }};

  // One file in seven arrives whole.
  TestServer::Answer answerTo(const std::string& path) {
    // Takes the file from nginx's folder without asking nginx, and then decides by chance what
    // becomes of it.
    const std::string body = readFile(edition.mirror.root() + path);
    const std::string header = "HTTP/1.0 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n";
    const std::string half = header + body.substr(0, body.size() / 2);
    std::string damaged = body;
    damaged[body.size() / 2] ^= 1;
    // Besides the whole file there are a refusal, a sign-in page with status 200, one flipped bit,
    // half a file, half a file on a connection that stays open, and no answer.
    const TestServer::Answer answers[] = {{{header + body}, 50},
                                          {{"HTTP/1.0 503 Service Unavailable\r\n\r\n"}},
                                          {{"HTTP/1.0 200 OK\r\n\r\n<html>Please sign in to this network</html>"}},
                                          {{header + damaged}},
                                          {{half}},
                                          {{half}, 0, true},
                                          {}};
    // The upper bound is exclusive, so the index runs from 0 to 6. With six attempts a package
    // arrives with a chance of 1 - (6/7)^6, about 60 percent, which gives both failures and
    // successes.
    return answers[chance.integer(0, std::ssize(answers))];
  }

  void start() {
    ASSERT_TRUE(game.start());
    // Sends the game to the failing server instead of nginx. The content folder is part of the
    // link, so that the requested path fits below the mirror's root.
    MainController::allAssetManager->serverLinks = {server.root + "/" + contentVersionFolder};
    // An answer that hangs ends after a fifth of a second, which keeps the many tries short.
    AssetBundleDownload::instance->stallLimit = 0.2f;
    runSeconds(1);
  }

  // Tries from the main menu until its scene opens.
  void insist(const std::string& what, int scene, const std::function<void()>& begin) {
    SCOPED_TRACE(what);
    for (int attempt = 0; attempt < 60; ++attempt) {
      // Attempts 4, 9, 14 and so on, counted from 0, are made offline, so that the message about
      // the network comes up as well.
      device::pretendOnline(attempt % 5 != 4);
      std::string obstacle;
      try {
        begin();
      } catch (const Error& error) {
        obstacle = error.what();  // or the download has failed before the menus' hands looked
      }
      ASSERT_TRUE(waitUntil([] { return !isLoading(); }, 60)) << "nothing ends the loading screen";
      if (isIn(scene)) return;
      ++failures;
      runSeconds(2.5f);
      const std::string told = reason();
      EXPECT_TRUE(told == "SOME ASSETS WERE NOT DOWNLOADED" || told == "PLEASE CHECK YOUR NETWORK") << told << obstacle;
      goHome();
      // The expectations above and in goHome() do not end the function by themselves; going on
      // from a wrong menu would just repeat the same failure.
      if (HasFailure()) return;
    }
    FAIL() << "it never opens";
  }

  // What the player can read; empty if nothing says why the trip has not begun.
  static std::string reason() {
    if (isIn(SceneIndex::MAP_MENU)) return MapHands::page().description->text;
    const CommonPop& overlay = *CommonPop::_commonPopController;
    // Asks for full opacity, so a message that is already fading does not count as told.
    return overlay.itemUnlock->alpha == 1 ? overlay.itemUnlockCard->messageText->text : "";
  }

  static OnboardingCard& card() { return *MenuController::menuOnboarding->onboardingCard; }

  static void goHome() {
    for (int step = 0; step < 10 && !isInMainMenu(); ++step) {
      FreeDriveMenus::pressBack();
      waitUntil([] { return !isLoading(); });
      runSeconds(1);
    }
    EXPECT_TRUE(isInMainMenu()) << "back leads nowhere";
    if (card().object().isActiveInScene()) FreeDriveMenus::pressBack();  // it offers the next lesson, or the story
  }

  // Through the pause menu; in a long run at its end.
  void endTrip() {
    // The scene can be open before its controls are ready, and both the pause menu and the driver
    // need them.
    ASSERT_TRUE(runUntil([] { return InputController::everythingInitialised; }));
    if (!isLong)
      leaveFromPause();
    else if (stage::inSeason())
      playStory();
    else
      driveToTheEnd();
    ASSERT_TRUE(waitUntil([] { return isIn(SceneIndex::MENU) || isIn(SceneIndex::MAP_MENU); }));
    runSeconds(1);
    goHome();
  }
  void leaveFromPause() {
    const PauseMenuManager& menu = *RunningTrip::hub().pauseMenuManager;
    const auto canTap = [](const auto& button) { return FreeDriveMenus::isReachable(&button->object()); };
    // Tries once a second, for half a minute at most, and opens the pause menu as soon as its
    // button can be reached.
    for (int second = 0; second < 30 && !canTap(menu.exit_btn); ++second) {  // not while a film fades
      story.driver.wait(1);
      if (canTap(menu.pause_btn)) story.driver.pause();
    }
    story.driver.leaveFromPause();
  }
  void playStory() {
    for (bool isOver = false; !isOver;) {
      ASSERT_TRUE(playPart(story));
      // Read before goOn(), which is called after the last part too and moves the story on.
      isOver = SeasonTrip::isOver();
      story.goOn();
    }
  }
  void driveToTheEnd() {
    story.driver.startEngine();
    story.driver.driveToTheEnd();
    FreeDriveMenus::leaveEndScreen();
  }

  void playEvening(int seed) {
    // Two generators are seeded: one draws the failures and the stories' levels, the other is the
    // game's own. A seed that fails can therefore be played again.
    chance.seed(std::uint64_t(seed));
    rng().seed(std::uint64_t(seed));
    // Has to be set before the start, so that the game asks for consent as on a first evening.
    game.hasAcceptedPrivacy = false;
    start();
    game.tap(MenuInstantiator::language->confirm->object());
    game.tap(findInScenes<PrivacyPolicyController>()->accept->object());
    runSeconds(1);

    EXPECT_TRUE(card().object().isActiveInScene());
    insist("the first lesson", SceneIndex::GAME, [&] {
      // The first try follows the onboarding card. If a failure has taken the card away, the same
      // lesson is started from the season menu.
      card().object().isActiveInScene() ? game.tap(card().continueBtn->object()) : SeasonMenus::startLevel(2, 0);
    });
    endTrip();
    insist("a free drive", SceneIndex::GAME, [] { FreeDriveMenus::startTrip(); });
    endTrip();
    for (int season : {0, 1, 2}) {
      const int level =
          chance.integer(0, MainController::seasonInfo->seasonChapters[season]->seasonChapterLevels.count());
      SeasonMenus::comeAsFarAs(season, level);
      insist("story " + text(season + 1) + "." + text(level + 1), SceneIndex::GAME,
             [&] { SeasonMenus::startLevel(season, level); });
      endTrip();
    }
    insist("a career day", SceneIndex::GAME, [] {
      CareerMenus::openCareer();  // the week stays open
      // After a failed try the career may open inside the chapter already, so the chapter is
      // entered only if its selection is showing.
      if (CareerMenus::page().careerSubScreen == CareerSubScreen::chapterSelection)
        CareerMenus::enterChapter(CareerGenerationType::Chennai);
      CareerMenus::depart();
    });
    endTrip();
    insist("the shunting yard", SceneIndex::SHUNTING_YARD, [] {
      CareerMenus::openCareer();
      CareerMenus::enterChapter(CareerGenerationType::Shunting_Competitive);
    });
  }
};

TEST_F(WeakNetwork, EveryFailureSaysWhyAndLeavesAWayOn) {
  // Without the variables one evening with seed 1 is played. NETWORK_SEED=7 with
  // NETWORK_EVENINGS=12 plays the seeds 7 to 18, or stops at the first that fails.
  const int first = setting("NETWORK_SEED", 1), evenings = setting("NETWORK_EVENINGS", 1);
  for (int seed = first; seed < first + evenings && !HasFailure(); ++seed) {
    SCOPED_TRACE("seed " + text(seed));
    playEvening(seed);
    if (isLong) std::cout << "evening " << seed << ": " << failures << " failed tries so far" << std::endl;
    // The game is ended before its folder is emptied. The next evening then begins with no saves
    // and no packages, and has to download again.
    game.kill();
    std::filesystem::remove_all(game.install.folder);
    makeFolder(game.install.folder);
    game.install.restart();
  }
  // A run in which no try failed would have tested none of the messages.
  EXPECT_GT(failures, 0);
}

}  // namespace
