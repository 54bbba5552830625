// The first day: the crossing whose gates close, and who never sets out.
#include "SeasonLevels.h"

#include "missions/firstday/ClosingGate.h"
#include "missions/firstday/FirstDayEvent.h"
#include "missions/firstday/Prologue.h"
#include "missions/firstday/StationChatter.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Image.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "trip/cab/CabController.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

TEST_F(SeasonLevels, TheGatesCloseBeforeTheFirstTrainAndItStopsByItself) {
  ASSERT_TRUE(level.start(EventEnum::trainingDay));
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(90)) << "the uniform";
  EXPECT_NE(stateOf(EventEnum::trainingDay), State_Chapter_Level::finished) << "the drive can be lost";
  level.goOn();
  const auto drive = [] { return currentMission<FirstDayEvent>(); };
  ASSERT_TRUE(
      level.playUntil([&] { return drive() && drive()->signal && stage::distanceTo(drive()->signal) < 300; }, 90));
  EXPECT_NEAR(distance(drive()->signal->position(), drive()->set->position()), 35, 1)
      << "the route's own guards the gates";
  driver.pause();
  driver.tap(RunningTrip::hub().pauseMenuManager->resume_btn->object());
  ASSERT_TRUE(level.playUntil([&] { return stage::distanceTo(drive()->signal) < 60; }, 40));
  EXPECT_FALSE(RunningTrip::hub().isCanvasOn) << "the film goes on without the levers";
  EXPECT_EQ(timeScale(), 1);
  EXPECT_EQ(drive()->closingGate->gate1->angles().x, 75);
  EXPECT_FALSE(drive()->closingGate->gateKepper->object().isActive());
  ASSERT_TRUE(level.playUntil([&] { return stage::distanceTo(drive()->set) < 12; }, 30));
  EXPECT_EQ(drive()->closingGate->gate1->angles().x, 0);
  EXPECT_EQ(drive()->closingGate->gate2->angles().x, 0);
  EXPECT_TRUE(drive()->closingGate->gateKepper->object().isActive());
  driver.stopsAtStations = false;
  ASSERT_TRUE(level.playUntil([] { return RunningTrip::hub().isCanvasOn; }, 60));
  EXPECT_TRUE(RunningTrip::hub().cameraController->mainCamera->enabled()) << "the talk's view is over";
  EXPECT_EQ(stage::cab().cabControlCanvas->alpha, 0) << "first the throttle; the switches come with speed";
  ASSERT_TRUE(level.playUntil([] {
    PlayerTrainManager::speed = std::min(PlayerTrainManager::speed, 89.7f);  // the dial says 90
    return SeasonTrip::hasReport();
  })) << "the drive";
  driver.wait(1);
  EXPECT_EQ(stage::cameras().cameraEyeController->objectFading->color.a, 0) << "the report shows the platform";
  EXPECT_EQ(stage::cab().cabControlCanvas->alpha, 1);
  for (const Shared<ObjectiveData>& objective : drive()->_objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  EXPECT_EQ(stateOf(EventEnum::trainingDay), State_Chapter_Level::finished) << "only a talk is still to come";

  const Ref<VirtualCamera> pan = drive()->endAngle = SceneObject::make("pan", drive()->arrival)->add<VirtualCamera>();
  drive()->start(drive()->ShowStationMasterArea());
  runSeconds(7.5f);
  EXPECT_NEAR(pan->trackPosition, 0.5f, 0.01f);
  level.goOn();
  ASSERT_TRUE(level.playToReport(60)) << "two minutes";
  EXPECT_FALSE(RunningTrip::hub().cameraController->mainCamera->enabled()) << "the next part has its own view";
  EXPECT_EQ(stateOf(EventEnum::trainingDay), State_Chapter_Level::finished);
}

// The camera rolls past the two who talk about him, which takes them 9 to 13 s.
TEST_F(SeasonLevels, TheFirstJokeIsReadInThePictureBesideThePauseButton) {
  ASSERT_TRUE(level.start(EventEnum::trainingDay));
  ASSERT_TRUE(runUntil([] { return currentMission<Prologue>() && currentMission<Prologue>()->set->isActive(); }, 10));
  const Prologue& scene = *currentMission<Prologue>();
  const PeoplePhrase& talk = *scene.chatter->object().find<PeoplePhrase>();
  const Rectangle& pause = *RunningTrip::hub().pauseMenuManager->pause_btn->object().find<Rectangle>();
  ASSERT_TRUE(runUntil([&] { return talk.isConversationRunning; }, 10));
  for (const double end = gameTime() + 13; gameTime() < end; runFrame())
    for (const Ref<CommonPeopleBehaviour>& person : scene.set->findAllBelow<CommonPeopleBehaviour>()) {
      const Vector3 feet = Camera::main()->worldToView(person->object().position());
      ASSERT_TRUE(feet.z > 0 && feet.x > 0 && feet.x < 1) << "gone " << end - gameTime() << " s too soon";
      if (!person->dialogModel || !person->dialogModel->isActive()) continue;
      const Rect bubble = person->dialogModel->find<Rectangle>()->worldRect();
      ASSERT_GE(std::min(bubble.x, bubble.y), 0) << person->dialogText->text;
      ASSERT_LE(bubble.x + bubble.width, pause.worldRect().x) << person->dialogText->text;
      ASSERT_LE(bubble.y + bubble.height, float(screenHeight())) << person->dialogText->text;
    }
  EXPECT_FALSE(talk.isConversationRunning);
}

TEST_F(SeasonLevels, Below90TheFirstDayIsWonWithoutItsSecondTask) {
  ASSERT_TRUE(level.start(EventEnum::trainingDay));
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  driver.topSpeed = 50;
  const auto drive = [] { return currentMission<FirstDayEvent>(); };
  ASSERT_TRUE(level.playUntil([&] { return drive() && drive()->eventState == FirstDayEvent::State_Near60; }));
  for (const double end = gameTime() + 2; gameTime() < end; driver.setThrottle(20)) driver.setThrottle(25);
  const SceneObject& arrow = *stage::hints().leverParent;
  EXPECT_TRUE(arrow.isActive()) << "to busy hands, too";
  driver.setThrottle(97);
  driver.wait(0.5f);
  EXPECT_FALSE(arrow.isActive()) << "the lever is at the top";
  driver.topSpeed = 80;
  ASSERT_TRUE(level.playUntil([] { return stage::speed() > 65; }));
  driver.setThrottle(50);
  driver.wait(0.5f);
  EXPECT_TRUE(arrow.isActive()) << "until 90";
  EXPECT_EQ(VirtualCamera::chosen(), currentMission<FirstDayEvent>()->playerView) << "from 60 on, in the cab";
  EXPECT_TRUE(RunningTrip::hub().isCanvasOn);
  driver.topSpeed = 30;
  ASSERT_TRUE(level.playUntil([] { return stage::toStopPoint() < 130; }));
  driver.setThrottle(4);  // it rolls out, and would stand before its place
  ASSERT_TRUE(runUntil(SeasonTrip::hasReport, 200));
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(currentMission<FirstDayEvent>()->_objectiveData[1]->objectiveStatus, ObjectiveStatusEnum::Failed);
}

TEST_F(SeasonLevels, WhoNeverPushesTheThrottleLosesTheFirstDay) {
  ASSERT_TRUE(level.start(EventEnum::trainingDay));
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  ASSERT_TRUE(level.playUntil([] { return currentMission<FirstDayEvent>() && isTalkedTo(); }, 90));
  ASSERT_TRUE(runUntil([] { return stage::levers().container->scale().x == 1; }, 60));
  ASSERT_TRUE(runUntil([] { return radio().is_menu_open; }, 25)) << "the pilot says it again";
  ASSERT_TRUE(runUntil(SeasonTrip::hasReport, 60));
  ASSERT_TRUE(level.playToReport());
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  for (const Shared<ObjectiveData>& objective : currentMission<FirstDayEvent>()->_objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Failed) << objective->objectiveMessage;
}

}  // namespace
