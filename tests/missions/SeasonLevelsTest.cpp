// The levels of the seasons, from their first talk to the next level, by touches alone.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "career/SeasonMenus.h"
#include "events/SeasonTrip.h"
#include "missions/maintenance/MaintenanceSeason.h"
#include "presentation/cameras/CameraController.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/ObjectivesCanvasController.h"

namespace {

struct SeasonLevels : testing::Test {
  SeasonTrip level;
  TestDriver& driver = level.driver;

  static State_Chapter_Level stateOf(EventEnum story) {
    return MainController::seasonCareerData->GetChapterStateLevel(story);
  }
  static bool wasSaid(const std::string& line) {
    return std::ranges::count(conversations()._communicationHistory, line, &History::content) == 1;
  }
  void expectTheMenuAndASoundFreeDrive() {
    ASSERT_TRUE(level.trip.waitForMenu());
    ASSERT_TRUE(level.trip.start());
    ASSERT_TRUE(level.trip.startEngine());
    EXPECT_EQ(timeScale(), 1);
    EXPECT_EQ(Listener::volume, 1);
    EXPECT_TRUE(RunningTrip::hub().drivingControls->container->isActiveInScene());
    EXPECT_FALSE(currentMission<EventBaseClass>());
  }
};

TEST_F(SeasonLevels, FromTheMainMenuToTheNextLevelsCardThroughARestart) {
  constexpr int trackGang = 2, next = 3;
  const auto openMenu = [&] {
    ASSERT_TRUE(level.trip.game.startAtMenu());
    runSeconds(1.5f);
    const auto& levels = MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels;
    for (int before : {0, 1}) levels[before]->availableState = AvailableState::notAvailable;
    for (int offered : {trackGang, next}) levels[offered]->availableState = AvailableState::available;
    MainController::seasonCareerData->Init();
  };
  openMenu();
  SeasonMenus::startLevel(0, trackGang);
  ASSERT_TRUE(level.hasOpened());
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(60));
  level.goOn();
  ASSERT_TRUE(level.playUntil(stage::isMoving));
  finishWriting();
  level.trip.game.kill();

  openMenu();
  SeasonMenus::startLevel(0, trackGang);
  ASSERT_TRUE(level.hasOpened());
  EXPECT_TRUE(currentMission<MaintenanceKavithaKarthik>()) << "it begins again";
  driver.topSpeed = 45;
  for (const char* part : {"the order", "the works", "the marks"}) {
    ASSERT_TRUE(level.playToReport()) << part;
    const Ref<Button> goOn = level.report()->continueButn;
    goOn->click(), goOn->click();  // an eager thumb
  }
  EXPECT_FALSE(currentMission<EventBaseClass>()) << "the story does not begin again";
  ASSERT_TRUE(level.trip.waitForMenu());
  runSeconds(3);
  EXPECT_EQ(MenuController::ui_manager->_currentScreenNames, ScreenNames::seasonChapter);
  EXPECT_EQ(SeasonMenus::offeredLevel(), "There are no elephants here");
}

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

TEST_F(SeasonLevels, ACrashInTheSecondPartOpensItsReport) {
  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  ASSERT_TRUE(level.playUntil([] { return conversations().isTalking(); }));
  RunningTrip::hub().endController->GameEndStatus(TripResult::signalMissed);
  driver.wait(3);
  ASSERT_TRUE(level.report());
  EXPECT_EQ(level.report()->reason->text, "You passed a red signal");
  EXPECT_FALSE(radio().is_menu_open);
}

TEST_F(SeasonLevels, AStoryGoesOnForWhoAnswersNobodyAndCanBeLeftInTheMiddle) {
  level.answersNobody = true;
  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  driver.topSpeed = 45;
  ASSERT_TRUE(level.playUntil([] { return CutsceneController::_activeSequence.running(); }));
  driver.pause();
  driver.leaveFromPause();
  expectTheMenuAndASoundFreeDrive();
}

TEST_F(SeasonLevels, TheEveningAndTheWeddingRunToTheirEndForWhoAnswersNobody) {
  level.answersNobody = true;
  for (const EventEnum story : {EventEnum::rewardDay, EventEnum::epilogue}) {
    ASSERT_TRUE(level.start(story));
    ASSERT_TRUE(level.playToReport());
    EXPECT_EQ(stateOf(story), State_Chapter_Level::finished);
    level.goOn();
    ASSERT_TRUE(level.trip.waitForMenu());
  }
}

// The clock leaves an ordinary driver about a third more than a brisk run takes.
TEST_F(SeasonLevels, ARaceIsLostByWhoDawdlesAndWonAtTheNextTry) {
  for (const EventEnum story : {EventEnum::packageDelivery}) {
    SCOPED_TRACE(nameOf(story));
    for (const bool dawdles : {true, false}) {
      ASSERT_TRUE(level.start(story));
      driver.topSpeed = dawdles ? 45 : 1000;
      driver.repliesAfter = 3;
      ASSERT_TRUE(level.playToReport());
      EXPECT_EQ(MainController::endResult, dawdles ? TripResult::missionFailed : TripResult::completed);
      EXPECT_EQ(stateOf(story) == State_Chapter_Level::finished, !dawdles);
      level.goOn();
      ASSERT_TRUE(level.trip.waitForMenu());
    }
  }
}

TEST_F(SeasonLevels, WithoutItsMissionALevelEndsWithANeutralReport) {
  ASSERT_TRUE(level.trip.game.startAtMenu());
  expectComplaint("the package of speedLimitTest is missing");
  ASSERT_TRUE(level.start(EventEnum::speedLimitTest));
  driver.wait(3);
  ASSERT_TRUE(level.report());
  EXPECT_EQ(level.report(), RunningTrip::hub().smileyMenuController->careerModeEndScreenController->neturalEndScreen);
  level.goOn();
  EXPECT_TRUE(level.trip.waitForMenu());
  EXPECT_NE(stateOf(EventEnum::speedLimitTest), State_Chapter_Level::finished);
}

}  // namespace
