// The gang on the track.
#include "SeasonLevels.h"

#include "missions/maintenance/MaintenanceSeason.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

TEST_F(SeasonLevels, TheTrackGangIsPassedAndTheNextLevelOpens) {
  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  ASSERT_TRUE(level.playToReport(90)) << "the order of the day";
  EXPECT_FALSE(level.report()->contentParent->isActive());
  EXPECT_NE(stateOf(EventEnum::maintenanceSeason), State_Chapter_Level::finished);
  level.goOn();

  driver.topSpeed = 45;
  ASSERT_TRUE(level.playUntil([] { return currentMission<MaintenanceEventSeason>()->position.ahead() < 100; }));
  driver.pause();
  driver.tap(RunningTrip::hub().pauseMenuManager->resume_btn->object());
  ASSERT_TRUE(level.playToReport()) << "the works";
  EXPECT_TRUE(wasSaid("Twelve went out. Twelve are here."));
  ASSERT_EQ(level.report()->_objectiveDisplayData.count(), 1);
  EXPECT_EQ(currentMission<EventBaseClass>()->_objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::Completed);
  driver.wait(15);
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  level.goOn();

  ASSERT_TRUE(level.playToReport(60)) << "the marks";
  EXPECT_EQ(stateOf(EventEnum::maintenanceSeason), State_Chapter_Level::finished);
  level.goOn();
  expectTheMenuAndASoundFreeDrive();
}

TEST_F(SeasonLevels, WhoIsTooFastPastTheGangLosesAndBeginsAgain) {
  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(30));
  level.goOn();
  driver.topSpeed = 70;
  ASSERT_TRUE(level.playToReport());
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(currentMission<EventBaseClass>()->_objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::Failed);
  level.goOn();
  ASSERT_TRUE(level.trip.waitForMenu());
  EXPECT_NE(stateOf(EventEnum::maintenanceSeason), State_Chapter_Level::finished);

  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  EXPECT_TRUE(currentMission<MaintenanceKavithaKarthik>());
}

}  // namespace
