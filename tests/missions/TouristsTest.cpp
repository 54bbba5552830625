// The tour in the coach of glass.
#include "SeasonLevels.h"

#include <set>

#include "events/cutscenes/CutsceneController.h"
#include "missions/tourists/SummerTourEvent.h"
#include "missions/tourists/TourProps.h"
#include "platform/motion/Spline.h"

namespace {

Ref<SummerTourEvent> tour() { return currentMission<SummerTourEvent>(); }

// Copies the states into a plain vector, so that one comparison checks their number and order as
// well.
std::vector<ObjectiveStatusEnum> objectivesOf(const SummerTourEvent& mission) {
  std::vector<ObjectiveStatusEnum> found;
  for (const Shared<ObjectiveData>& objective : mission._objectiveData) found.push_back(objective->objectiveStatus);
  return found;
}

TEST_F(SeasonLevels, ATouristSeesThreeSightsFromTheGlassCoach) {
  ASSERT_TRUE(level.start(EventEnum::Tourists));
  // The buttons in the order in which the tour offers them, each with the sight the train must
  // have stopped at by then, or none. The list is filled once, right after the start, while the
  // mission is there to ask.
  const List<std::pair<Ref<SceneObject>, Ref<SceneObject>>> steps{{tour()->enterCoachBtn, nullptr},
                                                                  {tour()->openDoorsBtn, nullptr},
                                                                  {tour()->enterLuggageCabinBtn, nullptr},
                                                                  {tour()->beSeatedBtn, nullptr},
                                                                  {tour()->lookAroundBtn, nullptr},
                                                                  {tour()->openBlindsBtn, nullptr},
                                                                  {tour()->enterObservationBtn, tour()->tulipGarden},
                                                                  {tour()->goToDoorBtn, tour()->lake},
                                                                  {tour()->openDoors, tour()->lake}};
  const SceneObject& coach = tour()->coachVistadomeCoach->object();
  for (const auto& [button, sight] : steps) {
    // Begins anew for each button. Only frames at speed 0 count, so driving past a sight is not
    // enough; if the train never stands, the value stays infinite and the check below fails.
    float nearest = INFINITY;  // while the train stands
    ASSERT_TRUE(level.playUntil(
        [&] {
          if (sight && PlayerTrainManager::speed == 0)
            nearest = std::min(nearest, distance(coach.position(), sight->position()));
          return button->isActiveInScene();
        },
        150))
        << button->name();
    EXPECT_TRUE(!sight || nearest < 2) << button->name() << ": " << nearest << " m from the sight";
    if (button == tour()->openBlindsBtn) {
      // An active door is a closed one: the leaf on the side where people board is switched off.
      EXPECT_TRUE(tour()->coachVistadomeCoach->leftDoor->isActive() &&
                  tour()->coachVistadomeCoach->rightDoor->isActive())
          << "nobody rides with an open door";
    }
    if (button == tour()->enterObservationBtn) {
      EXPECT_GT(coach.child("passengers/he")->localPosition().x, coach.child("passengers/she")->localPosition().x)
          << "they have changed seats, one was told";
    }
    driver.wait(0.3f);
    driver.tap(button);
  }
  ASSERT_TRUE(level.playToReport(60));
  // Round brackets make seven completed objectives; braces would make a list of two values.
  EXPECT_EQ(objectivesOf(*tour()), std::vector(7, ObjectiveStatusEnum::Completed));
  EXPECT_EQ(tour()->visitedPlacesMeter->currentIndex, 3);
  // The blinds have to be drawn up to a fifth of their height, with a thousandth left for
  // rounding.
  for (const Ref<SceneObject>& blind : tour()->coachVistadomeCoach->glassToOpen) EXPECT_LE(blind->scale().y, 0.201f);
  level.goOn();
  EXPECT_EQ(stateOf(EventEnum::Tourists), State_Chapter_Level::finished);
  expectTheMenuAndASoundFreeDrive();
}

TEST_F(SeasonLevels, TheGlassCoachIsEnteredThroughAnOpenDoorFromAPlatformOnEitherSide) {
  std::set<bool> sides;
  // Tries the seeds 1 to 11 until boarding has been seen from both sides. The set holds at most
  // true and false, so two entries mean both. Fixed seeds make the search the same on each run.
  for (std::uint64_t chance = 1; sides.size() < 2; ++chance) {
    ASSERT_LT(chance, 12) << "it is always the same platform";
    rng().seed(chance);
    ASSERT_TRUE(level.start(EventEnum::Tourists));
    // The doors and the camera's path are read only once the lake is active.
    ASSERT_TRUE(runUntil([] { return tour()->lake->isActive(); }, 30));
    const GlassCoach& coach = *tour()->coachVistadomeCoach;
    const Spline& way = *tour()->playerPerspectiveEnterCoach->track;
    // In the coach's own coordinates the left side has negative x, however the train stands in the
    // world. The path starts outside, so its first point tells the side of the platform.
    const bool isLeft = coach.object().toLocal(way.positionAt(0)).x < 0;
    sides.insert(isLeft);
    // Boarding from the left needs the left door switched off and the right one in place, and the
    // other way round.
    EXPECT_EQ(coach.leftDoor->isActive(), !isLeft) << chance;
    EXPECT_EQ(coach.rightDoor->isActive(), isLeft) << chance;
    // The path has to end where the next camera stands, within 0.3 m, or the view would jump when
    // one takes over from the other.
    const Vector3 inside = coach.object().toLocal(way.positionAt(way.length()));
    EXPECT_LT(distance(inside, tour()->playerPerspectiveOpenDoors->object().localPosition()), 0.3f) << chance;
  }
}

TEST_F(SeasonLevels, AGlassCoachThatNobodyDrivesShowsKashmirAllTheSame) {
  ASSERT_TRUE(level.start(EventEnum::Tourists));
  bool wasTooFast = false;  // while the dial shows the limit
  ASSERT_TRUE(runUntil(
      [&] {
        // One frame over the limit is enough and is remembered to the end. Frames without the
        // canvas do not count, because the player has no dial to go by then.
        wasTooFast |= RunningTrip::hub().isCanvasOn && stage::driver().isOverLimit();
        return SeasonTrip::report() != nullptr;
      },
      700))
      << tour()->eventState;
  EXPECT_FALSE(wasTooFast);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(objectivesOf(*tour()), std::vector(7, ObjectiveStatusEnum::Completed));
}

TEST(TourProps, ABoatKeepsItsSpeedAndACameraTurnsEachAngleByItself) {
  const Ref<SceneObject> set = SceneObject::make("set");
  // Two points 50 m apart along z, so the distance travelled can be read from z alone: 3 m/s for 5
  // s makes 15 m.
  for (int i = 0; i < 2; ++i) SceneObject::make("CP000" + text(i), set)->setPosition({0, 0, 50.0f * float(i)});
  const Ref<SceneObject> boat = SceneObject::make("boat");
  const Ref<Follower> follower = boat->add<Follower>();
  follower->spline = set->add<Spline>();
  const Ref<BoatController> controller = boat->add<BoatController>();
  controller->splineController = follower;
  controller->boatSpeed = 3;
  runSeconds(5);
  EXPECT_NEAR(boat->position().z, 15, 0.2f);

  List<Ref<VirtualCamera>> cameras;
  for (int i = 0; i < 3; ++i) cameras.add(SceneObject::make("camera")->add<VirtualCamera>());
  CameraSequenceController& sequencer = *set->add<CameraSequenceController>();
  sequencer.AddCamera({cameras[0], cameras[1]});
  // Showing a camera switches off those added before, and works for one that was not added itself.
  sequencer.ShowCamera(cameras[2]);
  EXPECT_FALSE(cameras[0]->object().isActive() || cameras[1]->object().isActive());
  EXPECT_TRUE(cameras[2]->object().isActive());
  // From 350 to 10 degrees each angle runs straight through the numbers, so halfway it stands at
  // 180. Turning the shorter way would pass through 0 instead.
  sequencer.start(sequencer.RotateCameraAngle({0, 350, 0}, {0, 10, 0}, 2));
  runSeconds(1);
  EXPECT_NEAR(cameras[2]->object().angles().y, 180, 5);
  // Starts while the turn still has a second to go, so both run side by side. After 1.5 of its 2 s
  // the trolley is at 0.75, and the turn has ended at 10. One more second takes it past its time,
  // where it must stop at exactly 1.
  sequencer.start(sequencer.MoveTrolleyCamera(cameras[2], 2, 0));
  runSeconds(1.5f);
  EXPECT_NEAR(cameras[2]->object().angles().y, 10, 0.01f);
  EXPECT_NEAR(cameras[2]->trackPosition, 0.75f, 0.02f);
  runSeconds(1);
  EXPECT_EQ(cameras[2]->trackPosition, 1);
}

TEST(TourProps, SomebodyWhoWalksStandsStillOnceSetUpAnew) {
  const Ref<SceneObject> place = SceneObject::make("place");
  const Ref<PeopleSpecificMove> person = place->add<PeopleSpecificMove>();
  // Setting up must also work while peopleMoveControl holds no walk yet.
  person->Init();  // nobody walks yet
  int steps = 0;
  // The walk is handed to the person, as this is what Init has to stop. The counter rises only
  // when a MoveToPoint has come back, so it counts finished steps.
  person->peopleMoveControl = person->start([&]() -> Sequence {
    for (;; ++steps) co_await person->MoveToPoint();
  });
  runFrame();
  runFrame();
  EXPECT_EQ(steps, 2) << "a step a frame";
  // The frame after this one would make a third step if the old walk were still running.
  person->Init();
  runFrame();
  EXPECT_EQ(steps, 2);
  place->destroyNow();
}

}  // namespace
