// Willow for the bat factory, and the end of an over.
#include "SeasonLevels.h"

#include "minigames/cricket/CricketMiniGame.h"
#include "missions/goods/GoodsTrain.h"
#include "missions/willow/WillowWoodEvent.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

struct Willow : SeasonLevels {
  // The resting thumb stays down for the whole test. It is lifted here so that a test that breaks
  // off early does not leave it to the next one.
  ~Willow() override { releaseTouch(1); }

  const WillowWoodEvent& mission() const { return *currentMission<WillowWoodEvent>(); }
  const CricketMiniGame& game() const { return *mission().cricketMiniGame; }

  // To the first ball of the player's own.
  void playToCricket() {
    ASSERT_TRUE(level.start(EventEnum::Cricket_Bat));
    ASSERT_TRUE(level.playUntil([&] { return game().object().isActiveInScene(); })) << mission().eventState;
    pressTouch(1, {300, 300});  // the other thumb rests on the glass
    // Taps through the introduction, which has to be over within 12 s of game time.
    const double from = gameTime();
    while (game().gameState == CricketMiniGameState::Intro) tap(), driver.wait(0.5f);  // knows the game already
    EXPECT_LT(gameTime() - from, 12);
    // The taps that skipped the introduction must not count as a throw: the first ball still has
    // to be waiting.
    ASSERT_TRUE(level.playUntil([&] { return game().isMiniGameRunning; }, 10)) << "the taps have bowled";
  }
  // Uses finger 0, because finger 1 is resting on the glass. The frame in between lets the game
  // see the press.
  static void tap(float x = 0.5f, float y = 0.33f) {  // shares of the screen, from below
    pressTouch(0, {x * float(screenWidth()), y * float(screenHeight())});
    runFrame();
    releaseTouch(0);
  }
  // Taps when the pointer is there, and waits for the next ball or for the end.
  void bowl(HitStatus wanted) {
    ASSERT_TRUE(level.playUntil([&] { return game().isMiniGameRunning; }, 30));
    // The tap is worth what the pointer shows at that moment, so it follows in the same breath,
    // with no frame run between.
    ASSERT_TRUE(runUntil([&] { return game().barSystem->currentHit == wanted; }, 5));
    tap();
    EXPECT_FALSE(game().isMiniGameRunning) << "the ball leaves at once";
    EXPECT_EQ(game().markerStatus, wanted);
    // Noted before the wait, since the count rises only when the ball has been played out. After
    // that the card can be read.
    const int bowled = game().ballsBowled;
    ASSERT_TRUE(runUntil([&] { return game().ballsBowled > bowled; }, 15));
  }
  // Looks through the labels of all scenes for exactly this text and skips those that are not
  // active.
  static bool isSaid(const std::string& line) {
    const auto shown = [&](const Ref<Label>& label) { return label->active() && label->text == line; };
    return std::ranges::any_of(findAllInScenes<Label>(), shown);
  }
  // The two scores mirror each other: 24 runs for one wicket read 24-1 for the batter and 1-24 for
  // the bowler.
  void expectCard(const char* batter, const char* bowler, const char* over) {
    EXPECT_EQ(game().score->text, batter);
    EXPECT_EQ(game().bowlerScore->text, bowler);
    EXPECT_EQ(game().ballsToGo->text, over);
  }
};

TEST_F(Willow, AWicketInTheLastThreeBallsWinsTheGame) {
  playToCricket();
  // The first wagon carries the wood and the last one is the guard's van, which must stay empty.
  EXPECT_TRUE(stage::wagon(0)->child("load")->children().count() == 1) << "logs";
  EXPECT_TRUE(stage::wagon(stage::wagonCount() - 1)->child("load")->children().empty()) << "the guard's van";
  expectCard("18-0", "0-18", "0.3");
  driver.pause();
  // A touch in the pause menu and one on its button, neither of which may bowl. If one did, the
  // game would not be waiting for a ball below.
  tap(0.02f, 0.5f);  // beside the menu's buttons
  driver.tap(stage::pauseMenu().resume_btn->object());
  EXPECT_TRUE(game().isMiniGameRunning) << "those touches were for the buttons";
  bowl(HitStatus::NoRun);
  expectCard("18-0", "0-18", "0.4");
  bowl(HitStatus::Six);
  expectCard("24-0", "0-24", "0.5");
  bowl(HitStatus::Out);
  expectCard("24-1", "1-24", "0.6");
  EXPECT_EQ(mission()._objectiveData[1]->objectiveStatus, ObjectiveStatusEnum::Completed);

  EXPECT_TRUE(level.playUntil([] { return isSaid("Bowled! By a train driver!"); }, 30));
  ASSERT_TRUE(level.playToReport(60)) << mission().eventState;
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Cricket_Bat), State_Chapter_Level::finished);
  level.goOn();
  expectTheMenuAndASoundFreeDrive();
}

// Whoever touches nothing loses the game, and still has delivered the wood.
TEST_F(Willow, BallsThatNobodyAimsAreHitForSix) {
  playToCricket();
  ASSERT_TRUE(runUntil([&] { return game().gameState == CricketMiniGameState::GameEnds; }, 120));
  // Three balls are left at 18 runs, and each that nobody aims costs six: 18 + 3 × 6 = 36.
  expectCard("36-0", "0-36", "0.6");
  EXPECT_TRUE(level.playUntil([] { return isSaid("The ball is back on Tuesday."); }, 40));
  EXPECT_EQ(mission()._objectiveData[1]->objectiveStatus, ObjectiveStatusEnum::Failed);
  ASSERT_TRUE(level.playToReport(60)) << mission().eventState;
  EXPECT_EQ(MainController::endResult, TripResult::completed);
}

}  // namespace
