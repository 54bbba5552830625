// The goods train without brakes.
#include "SeasonLevels.h"

#include "minigames/wires/WireHands.h"
#include "missions/runaway/BrakeFailureEvent.h"
#include "missions/runaway/BreakableObjects.h"
#include "network/followers/TrainController.h"
#include "platform/atmosphere/Sky.h"

namespace {

struct Runaway : SeasonLevels {
  static BrakeFailureEvent& mission() { return *currentMission<BrakeFailureEvent>(); }
  static bool isRunning() { return mission().miniGame->gameStats == WireConnectMiniGameStats::Stats_Running; }

  // What the engine has met flew off, nearly all of it beside the track.
  static void expectASweptLine() {
    constexpr float landed = 100;  // metres behind the engine nothing flies any more
    const SceneObject& engine = *Game::player;
    int thrown = 0, standing = 0, onTrack = 0;
    for (const Ref<SceneObject>& heap : mission().heaps->children()) {
      const bool isBehind = (engine.position() - heap->position()).z > landed;
      if (!isBehind) continue;
      for (const Ref<BreakableObjects>& thing : heap->findAllBelow<BreakableObjects>()) {
        ++(thing->hitColliders.empty() ? standing : thrown);
        const Vector3 there = thing->object().position();
        const Ref<Spline> track = RunningTrip::driver().trainController->current_track;
        const Vector3 rail = track->positionAt(track->nearestTo(there));
        onTrack += distance(Vector3{there.x, 0, there.z}, Vector3{rail.x, 0, rail.z}) < 0.8f;
      }
    }
    EXPECT_GT(thrown, 80);
    EXPECT_EQ(standing, 0);
    EXPECT_LT(onTrack, 5) << "more than a few that bounced back";
  }
};

TEST_F(Runaway, JoinedCablesStopTheTrainAndTheValleyHasLight) {
  driver.advance = [] { runFrame(1 / 20.0f); };  // a slow phone
  ASSERT_TRUE(level.start(EventEnum::Brake_Failure));
  ASSERT_TRUE(level.playUntil([] { return PlayerTrainManager::speed > 40; }));
  const float before = PlayerTrainManager::speed;
  driver.brakeToStand();
  EXPECT_LT(PlayerTrainManager::speed, before) << "the brakes still work";

  driver.setThrottle(12);  // the automatic brake holds the speed, and fails while it does
  ASSERT_TRUE(runUntil(stage::isWarning, 300));
  const float held = PlayerTrainManager::speed;
  driver.setThrottle(0);
  driver.wait(10);
  EXPECT_GT(PlayerTrainManager::speed, held) << "neither brake nor drag slows it";
  ASSERT_TRUE(level.playUntil(isRunning, 200));
  driver.wait(1);
  expectASweptLine();

  const WireConnectMiniGame& game = *mission().miniGame;
  for (int i = 0; i < game.wireDestinations.count(); ++i) joinAny(game, i);
  EXPECT_EQ(game.gameStats, WireConnectMiniGameStats::Stats_GameFinished);
  EXPECT_EQ(game.numberOfLives, 3);
  EXPECT_FALSE(Sky::current()->lampsWork);
  ASSERT_TRUE(runUntil([] { return PlayerTrainManager::speed == 0; }, 30));
  EXPECT_FALSE(mission().tenseMusic->isPlaying()) << "the valley is quiet";
  ASSERT_TRUE(level.playToReport(60));
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  EXPECT_TRUE(Sky::current()->lampsWork);
  EXPECT_TRUE(mission().cutsceneController) << "the valley is seen behind the report, too";
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Brake_Failure), State_Chapter_Level::finished);
  level.goOn();
  expectTheMenuAndASoundFreeDrive();
}

TEST_F(Runaway, WhoJoinsNothingRunsOutOfTimeBeforeTheStation) {
  ASSERT_TRUE(level.start(EventEnum::Brake_Failure));
  ASSERT_TRUE(level.playUntil(isRunning, 300));
  expectASweptLine();
  const double from = gameTime();
  // A cable shows its way, and hangs still again before the next time.
  const ConnectedWireMiniGame& first = *mission().miniGame->connectedWires[0];
  const auto isOut = [&] { return distance(first.object().localPosition(), first.startPos) > 0.1f; };
  for (int time = 0; time < 2; ++time) {
    ASSERT_TRUE(runUntil(isOut, 5));
    ASSERT_TRUE(runUntil([&] { return first.object().localPosition() == first.startPos; }, 5));
  }
  EXPECT_EQ(mission().miniGame->numberOfLives, 3);
  ASSERT_TRUE(level.playToReport(60));
  EXPECT_NEAR(gameTime() - from, 31, 1);
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  driver.wait(30);
  EXPECT_EQ(PlayerTrainManager::speed, 0) << "the brakes work behind the report";
  EXPECT_GT(stage::toStation(), 0);
}

}  // namespace
