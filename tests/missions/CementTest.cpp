// Cement for the dam: parking two wagons at a line.
#include "CementHands.h"
#include "SeasonLevels.h"
#include "network/followers/TrainController.h"
#include "network/track/TrackManager.h"
#include "trains/ai/AITrainManager.h"
#include "trip/Game.h"

namespace {

using Cement = CementTransportEvent;

// Plays the cement level with the shared parking hands. state() gives -1 once the mission is gone,
// so the failure messages can be written even after the level has ended.
struct CementLevel : SeasonLevels {
  static Cement& mission() { return *currentMission<Cement>(); }
  static int state() { return currentMission<Cement>() ? mission().eventState : -1; }

  // Opens the wagon standing at the line and waits until it is loaded, which shows in
  // coachStopCount going up. That count also tells metresToLine which wagon to measure, so the
  // next parking aims with the next wagon. At least the given number of sacks must have been
  // carried.
  void openAndLoad(int sacks) {
    ASSERT_TRUE(level.playUntil([] { return mission().doorOpenBtnCanvas->interactable; }, 20)) << state();
    driver.tap(mission().doorOpen->object());
    const int wagon = mission().coachStopCount;
    ASSERT_TRUE(runUntil([&] { return mission().coachStopCount > wagon; }, 60)) << state();
    EXPECT_GE(mission().workerMovement, sacks);
  }
};

TEST_F(CementLevel, TwoWagonsAreParkedLoadedAndBroughtToTheDam) {
  ASSERT_TRUE(level.start(EventEnum::Dam_Transport));
  // Keeps the highest opacity of the fade seen during the talk, as the dark moment between two
  // views lasts only some frames.
  float darkest = 0;
  ASSERT_TRUE(level.playUntil(
      [&] {
        const Ref<CutsceneController> rig = mission().cutsceneController;
        if (isTalkedTo() && rig) darkest = std::max(darkest, rig->fadeIn_out->objectFading->color.a);
        return isParking();
      },
      60))
      << state();
  EXPECT_GT(darkest, 0.75f) << "between two views of the talk";
  parkWagon(driver);
  openAndLoad(6);

  // The second one overshoots and comes back; it holds more than the first.
  ASSERT_TRUE(level.playUntil(isParking, 60)) << state();
  // Fills the second wagon up to 12 sacks with copies of its first, before it is parked and
  // loaded.
  auto& sacks = mission().coachController[1]->cementAssets;
  while (sacks.count() < 12) sacks.add(sacks[0]->copy(sacks[0]->parent()));
  // Aims 8 m behind the line and brakes from about 7.5 m behind it. That must not count as parked,
  // nor lose the level, so the next call finds the line behind the train, throws the reverser and
  // comes back.
  parkWagon(driver, 8);
  driver.wait(1);
  ASSERT_TRUE(isParking()) << "it stands behind the line";
  parkWagon(driver, 0, [](float) {
    EXPECT_FALSE(SeasonTrip::isReverserPointedAt());
    return true;
  });
  openAndLoad(12);

  // Another train passes on the other line.
  float nearest = INFINITY;
  ASSERT_TRUE(level.playUntil(
      [&] {
        for (const Ref<AITrainManager>& other : Game::AITrains) {
          // Goes on only for a train nearer than any seen before, so nearest ends as the closest
          // approach of the whole way. Below 50 m the other train must be on another track than
          // the player's.
          if (!other || stage::distanceTo(other->object()) > nearest) continue;
          nearest = stage::distanceTo(other->object());
          EXPECT_TRUE(stage::network().train_list.contains(other->trainController));
          if (nearest > 50) continue;  // it may leave from a platform on the player's track
          EXPECT_NE(other->trainController->current_track, stage::follower().current_track);
        }
        return SeasonTrip::report() != nullptr;
      },
      600))
      << state();
  EXPECT_LT(nearest, 8);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Dam_Transport), State_Chapter_Level::finished);
  for (const Shared<ObjectiveData>& objective : mission()._objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
  level.goOn();
  expectTheMenuAndASoundFreeDrive();
}

TEST_F(CementLevel, AWagonThatRollsTwentyMetresPastTheLineLosesTheLevel) {
  ASSERT_TRUE(level.start(EventEnum::Dam_Transport));
  ASSERT_TRUE(level.playUntil(isParking, 60));
  float furthest = 0;
  // isParking is asked before each measurement, because metresToLine needs the mission. The lowest
  // value is kept, and the loop must end by itself at about 20 m behind the line.
  while (isParking()) {
    furthest = std::min(furthest, metresToLine());
    driver.setThrottle(100);
    driver.advance();
  }
  EXPECT_NEAR(furthest, -20, 0.2f);
  ASSERT_TRUE(level.playToReport(20));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
}

TEST_F(CementLevel, WhoLeavesWhileParkingFindsASoundGame) {
  ASSERT_TRUE(level.start(EventEnum::Dam_Transport));
  ASSERT_TRUE(level.playUntil(isParking, 60));
  driver.setThrottle(100);
  driver.wait(2);
  driver.pause();
  driver.leaveFromPause();
  expectTheMenuAndASoundFreeDrive();
  // maxspeed is static, so a low limit set for parking would last into the free drive if leaving
  // did not lift it.
  EXPECT_GT(PlayerTrainManager::maxspeed, 60);
}

}  // namespace
