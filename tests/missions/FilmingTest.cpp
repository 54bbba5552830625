// The dance on the wagons.
#include "SeasonLevels.h"

#include "missions/filming/FilmShootEvent.h"
#include "presentation/sound/InGameAudioController.h"

namespace {

// Until the player has the levers with the dancers aboard.
Ref<FilmShootEvent> takeDancersAboard(SeasonTrip& level) {
  if (!level.start(EventEnum::filmShoot) || !level.playToReport(90)) return nullptr;
  level.goOn();
  const auto mission = [] { return currentMission<FilmShootEvent>(); };
  const bool isUnderWay =
      level.playUntil([&] { return mission() && mission()->eventState == FilmShootEvent::State_View1; }, 300);
  return isUnderWay ? mission() : nullptr;
}

TEST_F(SeasonLevels, TheyDanceOnTheWagonsPastTwoCameras) {
  driver.topSpeed = 45;
  const Ref<FilmShootEvent> mission = takeDancersAboard(level);
  ASSERT_TRUE(mission);
  for (const Ref<Actor>& actor : mission->subActors)
    EXPECT_LT(distance(actor->object().position(), mission->mainActor->object().position()), 15);
  const InGameAudioController& sound = *RunningTrip::hub().inGameAudioController;
  EXPECT_EQ(sound.originalVolume, sound.suppressedVolume) << "the song is heard over the train";
  const Vector3 before = mission->mainActor->object().position();
  driver.wait(1);
  EXPECT_GT(distance(mission->mainActor->object().position(), before), 3) << "the dancers ride along";
  driver.topSpeed = 60;
  ASSERT_TRUE(level.playUntil(stage::isWarning));
  driver.topSpeed = 45;  // in time: nobody falls
  ASSERT_TRUE(
      level.playUntil([&] { return mission->eventState == FilmShootEvent::State_View2 && mission->cutsceneObject; }));
  EXPECT_NEAR(stage::distanceTo(mission->secondCamera), 50, 5) << "the second camera films the train as it comes";
  ASSERT_TRUE(level.playToReport());
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  for (const Shared<ObjectiveData>& objective : mission->_objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
  level.goOn();
  ASSERT_TRUE(level.playToReport(60));
  const auto isRajiv = [](const Actor* person) { return person->object().name() == "Rajiv"; };
  EXPECT_EQ(std::ranges::count_if(Actor::shown(), isRajiv), 1) << "he has climbed down to talk";
  EXPECT_EQ(stateOf(EventEnum::filmShoot), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, WhoStandsForMinutesOnTheWayToTheFilmIsShownTheLeverAndGoesOn) {
  driver.topSpeed = 0;
  ASSERT_TRUE(level.start(EventEnum::filmShoot));
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  const Ref<SceneObject> arrow = RunningTrip::hub().helpController->leverParent;
  ASSERT_TRUE(level.playUntil([&] { return arrow->isActiveInScene(); }, 120));
  EXPECT_FALSE(level.playToReport(300)) << "a red signal can take as long";
  driver.topSpeed = 45;
  EXPECT_TRUE(
      level.playUntil([] { return currentMission<FilmShootEvent>()->eventState == FilmShootEvent::State_ShowTrain; }));
  EXPECT_FALSE(arrow->isActiveInScene());
}

TEST_F(SeasonLevels, AboveFiftyTheyFallAndItIsASadFilm) {
  driver.topSpeed = 45;
  const Ref<FilmShootEvent> mission = takeDancersAboard(level);
  ASSERT_TRUE(mission);
  driver.topSpeed = 90;
  ASSERT_TRUE(level.playToReport());
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(mission->_objectiveData[3]->objectiveStatus, ObjectiveStatusEnum::Failed);
}

}  // namespace
