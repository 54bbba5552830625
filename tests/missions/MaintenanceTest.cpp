// The gang on the track.
#include "SeasonLevels.h"

#include "missions/maintenance/MaintenanceSeason.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/ClearView.h"
#include "platform/interface/Layout.h"
#include "platform/motion/VirtualCamera.h"
#include "trip/cab/CabController.h"
#include "trip/cab/CabObject.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

const SceneObject& hornButton() {
  layOutNow();
  return RunningTrip::hub().FindCabObject(CabItemCategory::horn)->cabButton[0]->object();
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
  const MaintenanceEventSeason& works = *currentMission<MaintenanceEventSeason>();
  EXPECT_EQ(Camera::main()->object().find<ClearView>()->ahead, 0) << "nobody's shelter dissolves";
  ASSERT_TRUE(level.playUntil([] { return wasSaid("Twelve went out. Twelve are here."); }));
  int seen = 0;
  for (const Ref<Actor>& person : works.gang->findAllBelow<Actor>()) {
    const Vector3 place = Camera::main()->worldToView(person->topOfHead());
    const bool isInPicture = place.z > 0 && std::min(place.x, place.y) > 0 && std::max(place.x, place.y) < 1;
    seen += isInPicture && person->object().find<Animator>()->state() == "wave";
  }
  EXPECT_EQ(seen, 12) << "they wave while they are counted";
  EXPECT_EQ(stage::cab().cabControlCanvas->alpha, 1) << "the film has given the switches back";
  EXPECT_TRUE(stage::objectives()._canvasGroup->enabled());
  // Whoever greets them is still holding the horn when the report comes.
  constexpr int finger = 1;
  driver.showSideBar();
  const Vector3 horn = hornButton().find<Rectangle>()->centre();
  pressTouch(finger, {horn.x, horn.y});
  ASSERT_TRUE(level.playToReport()) << "the works";
  EXPECT_TRUE(wasSaid("Twelve went out. Twelve are here."));
  ASSERT_EQ(level.report()->_objectiveDisplayData.count(), 1);
  EXPECT_EQ(currentMission<EventBaseClass>()->_objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::Completed);
  driver.wait(15);
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  level.goOn();
  releaseTouch(finger);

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
  EXPECT_EQ(level.reason(), "You were over the speed limit for too long");
  EXPECT_EQ(currentMission<EventBaseClass>()->_objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::Failed);
  level.goOn();
  ASSERT_TRUE(level.trip.waitForMenu());
  EXPECT_NE(stateOf(EventEnum::maintenanceSeason), State_Chapter_Level::finished);

  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  EXPECT_TRUE(currentMission<MaintenanceKavithaKarthik>());
}

// What a set of its own can ask of the mission: an interview with the rival, and a run that has failed.
TEST(MaintenanceSeason, AnInterviewIsFilmedAndAFailedRunStopsByItself) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start());
  ASSERT_TRUE(trip.startEngine());
  const Ref<SceneObject> set = SceneObject::make("set"), eye = SceneObject::make("interview", set);
  MaintenanceEventSeason& mission = *set->add<MaintenanceEventSeason>();
  mission._objectiveData = {Shared<ObjectiveData>::make()};
  mission.allCameras = {eye->add<VirtualCamera>()};
  mission.rajiv = spawn("missions/cast/Rajiv")->find<Animator>();
  for (Ref<SoundSource>* sound : {&mission.cameraSound, &mission.crowdSound}) {
    *sound = set->add<SoundSource>();
    (*sound)->clip = Asset<SoundClip>::load("sounds/station/murmur.ogg");
  }

  mission.RajivConversation();
  runSeconds(1);
  EXPECT_EQ(VirtualCamera::chosen(), mission.allCameras[0]);
  EXPECT_EQ(mission.rajiv->state(), "talk");
  EXPECT_TRUE(mission.cameraSound->isPlaying() && mission.crowdSound->isPlaying());
  EXPECT_EQ(mission.event_state, MaintenanceEnumSeasonSeason::rajivInterviewStart);

  mission.ChangeCutSceneCamera(false, true);
  mission.AutoBreak();
  TestDriver driver;
  driver.stopsAtStations = false;
  EXPECT_TRUE(driver.driveUntil(stage::hasArrived));
  EXPECT_EQ(mission._objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::Failed);
}

}  // namespace
