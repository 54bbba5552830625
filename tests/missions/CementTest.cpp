// Cement for the dam: parking two wagons at a line.
#include "CementHands.h"
#include "SeasonLevels.h"

namespace {

using Cement = CementTransportEvent;

struct CementLevel : SeasonLevels {
  static Cement& mission() { return *currentMission<Cement>(); }
  static int state() { return currentMission<Cement>() ? mission().eventState : -1; }

  void openAndLoad() {
    ASSERT_TRUE(level.playUntil([] { return mission().doorOpenBtnCanvas->interactable; }, 20)) << state();
    driver.tap(mission().doorOpen->object());
    const int wagon = mission().coachStopCount;
    ASSERT_TRUE(runUntil([&] { return mission().coachStopCount > wagon; }, 40)) << state();
    EXPECT_EQ(mission().workerMovement, 6);
  }
};

TEST_F(CementLevel, TwoWagonsAreParkedLoadedAndBroughtToTheDam) {
  ASSERT_TRUE(level.start(EventEnum::Dam_Transport));
  for (const float past : {0.0f, 8.0f}) {
    ASSERT_TRUE(level.playUntil(isParking, 60)) << state();
    if (past > 0) {
      parkWagon(driver, past);
      driver.wait(1);
      ASSERT_TRUE(isParking()) << "it stands behind the line";
    }
    parkWagon(driver);
    openAndLoad();
  }
  ASSERT_TRUE(level.playToReport(600)) << state();
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Dam_Transport), State_Chapter_Level::finished);
  for (const Shared<ObjectiveData>& objective : mission()._objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
}

TEST_F(CementLevel, AWagonThatRollsTwentyMetresPastTheLineLosesTheLevel) {
  ASSERT_TRUE(level.start(EventEnum::Dam_Transport));
  ASSERT_TRUE(level.playUntil(isParking, 60));
  float furthest = 0;
  while (isParking()) {
    furthest = std::min(furthest, metresToLine());
    driver.setThrottle(100);
    driver.advance();
  }
  EXPECT_NEAR(furthest, -20, 0.2f);
  ASSERT_TRUE(level.playToReport(20));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
}

}  // namespace
