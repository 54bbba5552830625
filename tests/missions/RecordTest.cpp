// The run for the record.
#include "SeasonLevels.h"

#include "missions/record/SpeedTestEvent.h"
#include "trip/hud/ObjectivesCanvasController.h"

namespace {

TEST_F(SeasonLevels, TheRecordInTheLastSecondCountsInFull) {
  level.isImpatient = true;
  ASSERT_TRUE(level.start(EventEnum::speedLimitTest));
  currentMission<SpeedTestEvent>()->countDownTimer = 10;
  const Ref<Label> clock = stage::objectives().objectiveTimerContainer->_timer;
  ASSERT_TRUE(level.playUntil([&] { return stage::isMoving() && clock->text == "00:00"; }));
  PlayerTrainManager::speed = 207;
  ASSERT_TRUE(level.playToReport());
  EXPECT_FALSE(SeasonTrip::isLost());
  for (const Shared<ObjectiveData>& task : currentMission<SpeedTestEvent>()->_objectiveData)
    EXPECT_EQ(task->objectiveStatus, ObjectiveStatusEnum::Completed) << task->objectiveMessage;
}

TEST_F(SeasonLevels, WhoeverHoldsTheThrottleLosesTheRecordWithTheClock) {
  level.isImpatient = driver.leavesThumb = true;
  ASSERT_TRUE(level.start(EventEnum::speedLimitTest));
  currentMission<SpeedTestEvent>()->countDownTimer = 20;
  ASSERT_TRUE(level.playUntil([] { return PlayerTrainManager::speed > 50; }));
  ASSERT_TRUE(runUntil([] { return !stage::hub().isCanvasOn; }, 30)) << "the time is up";
  const float fastest = PlayerTrainManager::speed;
  TestDriver::liftThumb();
  driver.wait(5);
  EXPECT_LT(PlayerTrainManager::speed, fastest);
  ASSERT_TRUE(level.playToReport());
  EXPECT_TRUE(SeasonTrip::isLost());
}

}  // namespace
