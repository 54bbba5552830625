#include "trip/doors/AtThePlatform.h"

#include "Complaints.h"
#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/space/NavAgent.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/cameras/PassengerCamera.h"
#include "trip/cab/DoorControl.h"
#include "trip/ending/EndController.h"

namespace {

using Doors = AtThePlatform;
using Chosen = DoorScript::DoorTypeEnum;
using namespace MessageId;

const List<StationName> twoLegs{StationName::Chennai, StationName::Vaaniyambadi};

Vector3 middleOfLeaf(const DoorType& door) {
  const MeshRenderer& leaf = *door.object().child(0)->find<MeshRenderer>();
  return door.object().findAbove<CompartmentData>()->object().toLocal(
      leaf.object().toWorld(leaf.mesh->bounds.centre()));
}

TEST_F(Doors, EveryKindClearsItsDoorwayInItsTimeAndClosesFlush) {
  const struct {
    TrainEngine engine;
    TrainCoach coach;
    float seconds;                                                  // that the slowest door takes
  } trains[] = {{TrainEngine::WAP7, TrainCoach::ICF_Blue, 2.125f},  // hinged, and twin doors on the luggage vans
                {TrainEngine::WAP7, TrainCoach::Palace_On_Wheels, 0},
                {TrainEngine::Train_18, TrainCoach::None, 80 / 48.0f},  // sliding, with steps
                {TrainEngine::DEMU, TrainCoach::None, 2.125f}};
  for (const auto& [engine, coach, seconds] : trains) {
    SCOPED_TRACE(nameOf(engine) + " " + nameOf(coach));
    ASSERT_TRUE(start({.engine = engine, .coach = coach}));
    player.startEngine();
    ASSERT_EQ(doors().leftDoors.count(), doors().rightDoors.count());
    List<Vector3> closed;
    for (const Ref<DoorType>& door : doors().doors) closed.add(middleOfLeaf(*door));

    for (Chosen side : {Chosen::left, Chosen::right}) {
      const List<Ref<DoorType>> moved = side == Chosen::left ? doors().leftDoors : doors().rightDoors;
      doors().OpenEveryDoor(moved);
      const double from = realTime();
      runUntil([&] { return std::ranges::none_of(moved, [](auto door) { return door->movement.running(); }); });
      if (seconds > 0) {
        EXPECT_NEAR(realTime() - from, seconds, 0.04);
      }
      for (const Ref<DoorType>& door : moved) {
        const Vector3 was = closed[doors().doors.indexOf(door)], is = middleOfLeaf(*door);
        const float outward = std::abs(is.x) - std::abs(was.x);
        EXPECT_EQ(dot(door->object().position() - Game::player->position(), -door->cameraPoint->right()) > 0,
                  side == Chosen::right);
        if (door->slides()) {
          EXPECT_NEAR(outward, 0.04f, 0.001f);
          EXPECT_GT(std::abs(is.z - was.z), 0.27f);
          EXPECT_LT(std::abs(is.z), 5.6f) << "past the end of the coach";
        } else if (door->doorCategory == DoorType::Category::step) {
          EXPECT_TRUE(outward > 0.05f && is.y < was.y);
        } else {
          EXPECT_LT(outward, -0.15f) << "a hinged door swings inwards";
        }
      }
      doors().CloseEveryDoor(moved);
      runSeconds(2.2f);
    }
    for (int i = 0; i < closed.count(); ++i) EXPECT_LT(distance(middleOfLeaf(*doors().doors[i]), closed[i]), 0.001f);
  }
}

TEST_F(Doors, EveryPassengerCoachCanBeWalkedIntoThroughEachDoor) {
  ASSERT_TRUE(prepare());
  Ref<NavAgent> walker = SceneObject::make("walker")->add<NavAgent>();
  List<std::string> seen;
  for (const Ref<CoachClass>& entry : MainController::coachInfo->coachClass)
    for (const Ref<SceneObject>& kind :
         findTemplate(entry->object().find<AssetBundleClass>()->local_link)->child("Coach")->children()) {
      SCOPED_TRACE(kind->path());
      Ref<SceneObject> coach = kind->copy(SceneObject::make("siding"));
      runFrame();
      const CompartmentData& unit = *coach->find<CompartmentData>();
      unit.doorData->addWalkways();
      EXPECT_EQ(unit.platformLinkPoints.count() >= 2, entry->coachType == CoachType::Passenger);
      ASSERT_TRUE(unit.surfaces.empty() || runUntil([&] { return unit.surfaces[0]->built(); }, 2));
      for (const Ref<SceneObject>& point : unit.platformLinkPoints) {
        const Vector3 inside = point->parent()->find<NavLink>()->from->position();
        EXPECT_NEAR(inside.y, 0.64f, 0.01f);
        EXPECT_GT(std::abs(point->position().x), 1);
        walker->warp(inside);
        EXPECT_EQ(walker->pathTo({0, inside.y, inside.z}), NavPathStatus::complete);
      }
      coach->parent()->destroyNow();
    }
}

TEST_F(Doors, AreScoredByWhatThePlayerDoesAtTheStop) {
  const auto driveOff = [this] {
    player.worksDoors = false;
    player.driveUntil([] { return PlayerTrainManager::speed > 1; });
  };
  // While the other thumb rests on the glass.
  const auto lookBackAtTheSky = [this] {
    cameras().ChangeAngleManualRefresh(CameraPermitType::Standing);
    player.wait(0.5f);
    pressTouch(1, {300, 300});
    camera().find<CamRotate>()->x = 170;
    camera().find<CamRotate>()->y = -88;
    player.wait(0.1f);
  };
  const struct {
    const char* what;
    std::function<void()> play;
    List<int> messages;
  } stops[] = {
      {"opened and closed", [&] { pressDoors(), pressDoors(), driveOff(); }, {doorOpenedCorrectly}},
      {"by the picture", [&] { lookBackAtTheSky(), pressDoors(), pressDoors(), driveOff(); }, {doorOpenedCorrectly}},
      {"wrong side first", [&] { pressDoors(false), pressDoors(), pressDoors(), driveOff(); }, {wrongDoorSide}},
      {"asked for", [&] { player.wait(14), pressDoors(), pressDoors(), driveOff(); }, {doorOpenedCorrectly}},
      {"late", [&] { player.wait(20), pressDoors(), pressDoors(), driveOff(); }, {doorOpenedLate}},
      {"never opened", driveOff, {doorNotOpened}},
      {"driven off as they open", [&] { pressDoors(), driveOff(); }, {doorOpenedCorrectly, doorNotClosed}},
  };
  for (const auto& stop : stops) {
    SCOPED_TRACE(stop.what);
    ASSERT_TRUE(start());
    player.startEngine();
    stop.play();
    EXPECT_EQ(doorMessages(), stop.messages);
    player.wait(2.5f);
    EXPECT_TRUE(DoorScript::DoorTaskHandled && DoorScript::MainDoorState == DoorState::close);
    EXPECT_EQ(displaced(doors().doors), 0);
    EXPECT_FALSE(TestDriver::offersDoors());
    releaseTouch(1);
  }
}

TEST_F(Doors, TheSideMustBeThePlatformsUnlessTheTrainTurnsRound) {
  using enum PlatFormPosition;
  ASSERT_TRUE(start());
  player.startEngine();
  const struct {
    PlatFormPosition platform;
    Chosen before, pressed;
    StopState stop;
    bool accepted;
  } presses[] = {{right, Chosen::none, Chosen::left, StopState::none, false},
                 {both, Chosen::none, Chosen::right, StopState::none, true},
                 {both, Chosen::left, Chosen::right, StopState::none, false},
                 {both, Chosen::none, Chosen::none, StopState::none, false},
                 {left, Chosen::left, Chosen::right, StopState::rotate, true}};
  for (const auto& press : presses) {
    doors().platFormPosition = press.platform;
    doors().doortypeEnum = press.before;
    record().currentStop().stopState = press.stop;
    EXPECT_EQ(doors().ISPlayerOpenCorrectDoor(press.pressed), press.accepted) << &press - presses;
  }
}

TEST_F(Doors, BoardingAtAMiddleStopSurvivesAPauseAndALeftWindow) {
  withCrowds = true;
  ASSERT_TRUE(start({.via = twoLegs}));
  player.startEngine();
  arrive();
  EXPECT_FALSE(DoorScript::DoorTaskHandled);
  EXPECT_LT(hub().messageSystem->timeData, MainController::_gameData->timer + 0.1f) << "an early train need not wait";
  pressDoors();
  pauseFor(3);
  EXPECT_TRUE(doors().EveryDoorRoutine) << "the doors have moved during the pause";
  camera().setLocalPosition({0, -4, 0});
  player.wait(2.5f);
  const bool onLeft = doors().platFormPosition == PlatFormPosition::left;
  EXPECT_EQ(displaced(onLeft ? doors().leftDoors : doors().rightDoors), doors().leftDoors.count());
  EXPECT_EQ(displaced(onLeft ? doors().rightDoors : doors().leftDoors), 0);
  EXPECT_EQ(camera().parent(), Ref(train().currentCoach->trainModel[0]->object()));
  EXPECT_EQ(camera().localPosition().x, onLeft ? 2.5f : -2.5f);
  EXPECT_GT(camera().localPosition().y, 1) << "the view is below the platform";

  leaveTheWindowFor(2);
  const int onBoard = record().passengerCount;
  EXPECT_TRUE(runUntil([&] { return record().passengerCount > onBoard; }, 40)) << "boarding does not go on";
  pressDoors();
  player.wait(1.5f);
  EXPECT_EQ(doorMessages(), List<int>{doorOpenedCorrectly});
  EXPECT_EQ(cameras().currentallAngle, CameraPermitType::Front);

  // The last stop does not wait for the doors.
  arrive();
  runSeconds(1.8f);
  EXPECT_FALSE(hub().endController->hasEnded() || TestDriver::offersDoors());
  runSeconds(0.4f);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_TRUE(hub().endController->hasEnded());
}

TEST_F(Doors, OpenByThemselvesInTheDevelopersTestMode) {
  ASSERT_TRUE(start({.via = twoLegs}));
  player.startEngine();
  MainController::isTestingDriving = true;
  StationStopController::stationStoppedCount = 1;
  doors().StationStopEventFired(true);
  MainController::isTestingDriving = false;
  runSeconds(4.9f);
  EXPECT_EQ(DoorScript::MainDoorState, DoorState::close);
  runSeconds(0.2f);
  EXPECT_EQ(doorMessages(), List<int>{doorOpenedCorrectly});
}

TEST_F(Doors, QuittingWithOpenDoorsLeavesNothingForTheNextTrip) {
  ASSERT_TRUE(start());
  player.startEngine();
  pressDoors();
  quit();
  for (TrainCoach coach : {TrainCoach::Boxcar, TrainCoach::LHB_Shatabdi}) {
    ASSERT_TRUE(start({.coach = coach}));
    player.startEngine();
    player.wait(1);
    EXPECT_EQ(DoorScript::MainDoorState, DoorState::close);
    EXPECT_EQ(TestDriver::offersDoors(), coach != TrainCoach::Boxcar);
    EXPECT_TRUE(player.driveUntil([] { return PlayerTrainManager::speed > 10; }, 30));
  }
}

TEST_F(Doors, TheDoorViewHidesOneLeafUntilAnotherViewIsChosen) {
  ASSERT_TRUE(start({.engine = TrainEngine::Train_18, .coach = TrainCoach::None}));
  ASSERT_TRUE(startEngine());
  player.wait(3);
  PassengerCamera& view = *hub()._passengerCameraSystem;
  for (int time = 0; time < 6; ++time) {
    player.tap(view.button->object());
    const Ref<MeshRenderer> leaf = view._meshRender;
    EXPECT_FALSE(leaf->enabled());
    EXPECT_LT(distance(camera().position(), leaf->worldBounds().centre()), 0.4f);
    const SceneObject& coach = *camera().parent();
    EXPECT_GT(dot(camera().forward(), coach.right()) * camera().localPosition().x, 0) << "it looks into the coach";
    if (time % 3 == 0)
      cameras().ChangeAngleManualRefresh(CameraPermitType::Orbit);
    else if (time % 3 == 1)
      cameras().dropdown->setValue(1);  // the first view of the list
    else
      player.tap(view.button->object());
    player.wait(0.3f);
    EXPECT_TRUE(leaf->enabled() && !view.passengerRoutine);
  }

  ASSERT_TRUE(start({.coach = TrainCoach::Tanker}));
  player.startEngine();
  EXPECT_FALSE(hub()._passengerCameraSystem->button->object().isActive());
}

}  // namespace
