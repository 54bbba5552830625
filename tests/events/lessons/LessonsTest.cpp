// The first lessons, as different people take them.
#include <gtest/gtest.h>

#include "events/SeasonTrip.h"
#include "events/help/HelpController.h"
#include "events/lessons/DoorHelpEvent.h"
#include "events/lessons/SpeedLimitEvent.h"
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/PassengerCamera.h"
#include "stage/Stage.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/doors/DoorScript.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/hud/TextController.h"
#include "ui/widgets/TweenScale.h"

namespace {

struct Lesson : testing::Test {
  SeasonTrip level;
  TestDriver& driver = level.driver;

  static MapViewEndScreenMapViewController& report() {
    return *RunningTrip::hub().smileyMenuController->careerModeEndScreenController->mapViewEndScreenMapViewController;
  }
  static bool isOver() { return report().continueCanvas->alpha == 1; }
  static bool showsLevers() { return RunningTrip::hub().drivingControls->container->isActiveInScene(); }
  static State_Chapter_Level state(EventEnum lesson) {
    return MainController::seasonCareerData->GetChapterStateLevel(lesson);
  }
  // They outlive the mission.
  static List<Shared<ObjectiveData>> tasks() {
    return MainController::_eventSystemManager->_currentEvent->_objectiveData;
  }
};

TEST_F(Lesson, WhoOnlyLooksOnIsDrivenToSixtyAndHasWon) {
  ASSERT_TRUE(level.start(EventEnum::gameStartHelp));
  const auto objectives = tasks();
  driver.waitFor("the end", isOver, 150);
  for (const Shared<ObjectiveData>& objective : objectives)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
  EXPECT_EQ(report().statusFinal_center->text, "TRIP COMPLETED");
  EXPECT_EQ(RunningTrip::record().CurrentScoreValue, 0) << "nobody is fined in a lesson";

  level.trip.game.kill();
  ASSERT_TRUE(level.trip.game.startAtMenu());
  MainController::seasonCareerData->chapterSelection = 2;
  EXPECT_EQ(state(EventEnum::gameStartHelp), State_Chapter_Level::finished);
  EXPECT_EQ(state(EventEnum::speedLimitHelp), State_Chapter_Level::locked) << "a claim opens it";
}

TEST_F(Lesson, NobodyWhoOnlyLooksOnIsStuck) {
  for (const EventEnum lesson : {EventEnum::speedLimitHelp, EventEnum::doorEvent}) {
    ASSERT_TRUE(level.start(lesson));
    const auto objectives = tasks();
    driver.waitFor("the end", isOver, 600);
    EXPECT_EQ(objectives[0]->objectiveStatus, ObjectiveStatusEnum::Completed);
    EXPECT_EQ(MainController::endResult, TripResult::completed) << nameOf(lesson);
  }
}

// On a slow machine the lesson begins after the key has come.
TEST_F(Lesson, TheKeyStaysUntilTheEngineRuns) {
  ASSERT_TRUE(level.start(EventEnum::speedLimitHelp));
  const Ref<SceneObject> key = &RunningTrip::hub().engineStartController->engineStartButton->object();
  driver.wait(2);
  EventSystemManager& director = *MainController::_eventSystemManager;
  director.StartSearching(director._listOfEventItem, director.player, director.currentCityClass);
  driver.wait(2);
  ASSERT_TRUE(key->isActiveInScene());
  driver.startEngine();
  EXPECT_EQ(tasks()[0]->objectiveStatus, ObjectiveStatusEnum::Completed);
  EXPECT_FALSE(key->isActiveInScene());
}

TEST_F(Lesson, TheDialShowsALimitThatTheTrainReaches) {
  ASSERT_TRUE(level.start(EventEnum::speedLimitHelp));
  float highest = 0;
  driver.driveUntil([&] {
    highest = std::max(highest, TestDriver::read().limit.value_or(0));
    return isOver();
  });
  EXPECT_EQ(highest, 90);
}

// Who never brakes is stopped in time, whatever the speed.
TEST_F(Lesson, FullThrottleStillEndsAtTheMarker) {
  for (const EventEnum lesson : {EventEnum::speedLimitHelp, EventEnum::doorEvent}) {
    ASSERT_TRUE(level.start(lesson));
    driver.startEngine();
    driver.setThrottle(100);
    driver.waitFor("the end", isOver, 400);
    EXPECT_EQ(MainController::endResult, TripResult::completed) << nameOf(lesson);
  }
}

TEST_F(Lesson, ThePushThatIsAskedForIsFeltAtOnce) {
  ASSERT_TRUE(level.start(EventEnum::gameStartHelp));
  driver.waitFor("the lever", [] { return RunningTrip::hub().helpController->leverParent->isActiveInScene(); });
  for (const bool isPaused : {true, false}) stage::pauseMenu().PauseBtn(isPaused);
  ASSERT_TRUE(showsLevers()) << "a pause takes it away";
  driver.setThrottle(100);
  driver.wait(1.5f);
  EXPECT_GT(PlayerTrainManager::speed, 0) << "the guide's card still holds the train";
  driver.setThrottle(0);
  driver.waitFor("the end, whatever second thoughts there were", isOver, 150);
  EXPECT_FALSE(showsLevers()) << "through the report";
}

TEST_F(Lesson, AViewThatThePlayerHasPickedStays) {
  ASSERT_TRUE(level.start(EventEnum::speedLimitHelp));
  driver.startEngine();
  // Meanwhile the lesson shows the train from one side after another.
  ASSERT_TRUE(driver.driveUntil([] { return currentMission<SpeedLimitEvent>()->cameraChanged.running(); }));
  driver.wait(5);
  const PassengerCamera& doorView = *RunningTrip::hub()._passengerCameraSystem;
  driver.tap(doorView.button->object());
  EXPECT_FALSE(driver.driveUntil([&] { return !doorView.passengerRoutine; }, 60));
  EXPECT_GT(PlayerTrainManager::speed, 10);
}

TEST_F(Lesson, WhoLeavesItLeavesItsTaskBehind) {
  ASSERT_TRUE(level.start(EventEnum::speedLimitHelp));
  const ObjectivesCanvasController& tasks = stage::objectives();
  driver.startEngine();
  ASSERT_TRUE(driver.driveUntil([&] { return tasks.objectiveData && tasks.objectiveCanvas->alpha == 1; }));
  driver.pause();
  driver.leaveFromPause();
  driver.wait(0.3f);
  EXPECT_FALSE(tasks._canvasGroup->enabled());
}

TEST_F(Lesson, WhoIsAskedForASpeedSeesIt) {
  for (const bool pushes : {false, true}) {
    ASSERT_TRUE(level.start(EventEnum::gameStartHelp));
    if (pushes) {
      driver.waitFor("the lever", [] { return RunningTrip::hub().helpController->leverParent->isActiveInScene(); });
      driver.setThrottle(100);
    }
    driver.waitFor(
        "some speed", [] { return PlayerTrainManager::speed > 20; }, 90);
    const TextController& hud = stage::hud();
    EXPECT_TRUE(hud.container->enabled()) << pushes;
    for (const bool isPaused : {true, false}) RunningTrip::hub().pauseMenuManager->PauseBtn(isPaused);
    EXPECT_TRUE(hud.container->enabled()) << pushes;
    EXPECT_GT(hud.slot(TextTypes::trainSpeed).object().find<Rectangle>()->worldRect().width, 50) << pushes;
  }
}

TEST_F(Lesson, SpeedingFailsTheTaskButNotTheLesson) {
  for (const bool speeds : {false, true}) {
    ASSERT_TRUE(level.start(EventEnum::speedLimitHelp));
    const Shared<ObjectiveData> limits = tasks()[1];
    driver.obeysLimits = !speeds;
    driver.driveUntil(isOver);
    driver.waitFor("the end", isOver);
    EXPECT_EQ(limits->objectiveStatus, speeds ? ObjectiveStatusEnum::Failed : ObjectiveStatusEnum::Completed);
    EXPECT_EQ(state(EventEnum::speedLimitHelp), State_Chapter_Level::finished);
  }
}

TEST_F(Lesson, WhoReadsTheOrderToBrakeAndObeysKeepsTheLastLimit) {
  ASSERT_TRUE(level.start(EventEnum::speedLimitHelp));
  const Shared<ObjectiveData> limits = tasks()[1];
  driver.obeysLimits = driver.stopsAtStations = false;
  driver.topSpeed = 88;  // by the dial, and blind to what comes next
  ASSERT_TRUE(driver.driveUntil([] { return RunningTrip::hub().helpController->leverParentDown->isActiveInScene(); }));
  driver.wait(4);
  driver.setThrottle(0);
  driver.waitFor(
      "a low speed", [] { return PlayerTrainManager::speed < 50; }, 30);
  driver.driveUntil([&] { return limits->objectiveStatus != ObjectiveStatusEnum::None; });
  EXPECT_EQ(limits->objectiveStatus, ObjectiveStatusEnum::Completed);
}

TEST_F(Lesson, WhoBrakesTooEarlyIsShownTheThrottleAgain) {
  ASSERT_TRUE(level.start(EventEnum::speedLimitHelp));
  const Ref<SceneObject> up = RunningTrip::hub().helpController->leverParent;
  driver.startEngine();
  driver.setThrottle(100);
  driver.waitFor(
      "the order", [] { return RunningTrip::hub().helpController->leverParentDown->isActiveInScene(); }, 400);
  driver.setThrottle(0);
  driver.waitFor(
      "a stand", [] { return PlayerTrainManager::speed <= 0; }, 60);
  ASSERT_GT(stage::toStopPoint(), 100) << "brakes too late";
  driver.waitFor("the hint", [&] { return up->isActiveInScene(); });
  EXPECT_EQ(stage::cameras().currentallAngle, CameraPermitType::Driver) << "who is to stop at a marker must see it";
  driver.setThrottle(50);
  driver.waitFor("its end", [&] { return !up->isActiveInScene(); });
}

TEST_F(Lesson, NoButtonComesUnderAFingerThatWantsToCloseTheDoors) {
  ASSERT_TRUE(level.start(EventEnum::doorEvent));
  const DoorControl& panel = *RunningTrip::hub().doorScript->doorControl;
  const auto asks = [&] { return panel.anim->object().isActiveInScene(); };
  driver.waitFor("the doors' buttons", asks, 60);
  const Vector3 middle = panel.DoorB[1]->object().find<Rectangle>()->centre();
  driver.waitFor(
      "them to go by themselves", [&] { return !asks(); }, 90);
  for (int frame = 0; frame < 60; ++frame) {
    ASSERT_FALSE(widgetAt({middle.x, middle.y})) << "after " << frame << " frames";
    driver.advance();
  }
}

TEST_F(Lesson, APauseWithAPhotoTakesNeitherTheKeyNorTheDoorsAway) {
  ASSERT_TRUE(level.start(EventEnum::doorEvent));
  const DoorScript& doors = *RunningTrip::hub().doorScript;
  const auto pauseForPhoto = [] {
    for (const bool isPaused : {true, true, false}) {
      stage::pauseMenu().PauseBtn(isPaused);
      ASSERT_EQ(stage::pauseMenu().is_pause, isPaused);
    }
  };
  const SceneObject& key = RunningTrip::hub().engineStartController->engineStartButton->object();
  driver.waitFor("the key", [&] { return key.isActive(); });
  pauseForPhoto();
  EXPECT_TRUE(key.isActive());
  driver.startEngine();
  driver.waitFor("the doors' buttons", TestDriver::offersDoors);
  driver.pressDoors();
  ASSERT_TRUE(doors.isBoarding());
  pauseForPhoto();
  driver.waitFor(
      "the end of boarding", [&] { return !doors.isBoarding(); }, 60);
  EXPECT_TRUE(TestDriver::offersDoors());
}

// The lesson itself stops whoever comes too fast, so only the line can end it.
TEST_F(Lesson, WhoPassesARedSignalIsOfferedAnotherTry) {
  ASSERT_TRUE(level.start(EventEnum::doorEvent));
  driver.startEngine();
  ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 20; }));
  RunningTrip::hub().endController->GameEndStatus(TripResult::signalMissed);
  driver.waitFor("the end", isOver);
  EXPECT_EQ(report().status_center->text, "TRIP FAILED");
  EXPECT_NE(report().reason->text, "");
  EXPECT_FALSE(showsLevers()) << "through the report";
  EXPECT_NE(state(EventEnum::doorEvent), State_Chapter_Level::finished);

  driver.tap(report().retryBtn->object());
  driver.waitFor("the next try", [] { return !InputController::everythingInitialised; });
  driver.waitFor("its lesson", [] { return currentMission<DoorHelpEvent>() != nullptr; });
  EXPECT_EQ(tasks()[0]->objectiveStatus, ObjectiveStatusEnum::None);
}

}  // namespace
