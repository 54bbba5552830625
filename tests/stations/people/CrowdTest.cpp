// The crowds in the real game.
#include <gtest/gtest.h>

#include <set>

#include "platform/drawing/Camera.h"
#include "platform/drawing/Renderer.h"
#include "presentation/cameras/CameraController.h"
#include "stations/StationAnnouncement.h"
#include "stations/people/CommonPeople.h"
#include "stations/people/FollowBehaviour.h"
#include "stations/people/PeopleAssetController.h"
#include "stations/people/PeopleManager.h"
#include "stations/people/PlatformCollection.h"
#include "stations/people/StationMasterPeople.h"
#include "trains/building/TrainData.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

struct Crowd : testing::Test {
  RunningTrip trip;
  TestDriver driver;
  int population = 0;

  void start(List<StationName> via = {StationName::Chennai, StationName::Arakkonam, StationName::Vaaniyambadi}) {
    ASSERT_TRUE(trip.start({.via = via}));
    population = census();
  }
  PeopleManager& crowds() { return *trip.hub().peopleManager; }
  List<Ref<PeopleBehaviour>>& pool() { return crowds().peopleAssetController->people_list; }
  Ref<PlatformPeople> platform() {
    return crowds().GetPlatform(crowds().current_station_id, crowds().current_platform_id);
  }
  static Ref<TrainData> train() { return Game::player->find<TrainData>(); }

  // Everybody who is on some list. Nobody may be on two.
  int census() {
    List<Ref<PeopleBehaviour>> all = pool();
    all.addAll(crowds().peopleMoveToTrain);
    all.addAll(crowds().peopleMoveToPlatform);
    for (const Ref<PlatformPeople>& record : crowds().platformCollection->platforms) {
      all.addAll(record->peopleInPlatform);
      all.addAll(record->buffer_peopleInPlatform);
    }
    for (int i = 0; i < all.count(); ++i) EXPECT_EQ(all.indexOf(all[i]), i) << all[i]->object().name();
    return all.count();
  }

  std::string flag() {
    const Ref<PeopleBehaviour> master = platform()->stationMasterInPlatform;
    if (master->controller->state() != "Flag") return "down";
    return master->stationMaster->mRenderer->material() == master->stationMaster->signalColors[0] ? "red" : "green";
  }

  // Those who wait or work stay on the paving, and out of what stands on it.
  void expectAllOnTheirPlatforms() {
    for (const Ref<PlatformPeople>& record : crowds().platformsWithPeople)
      for (const Ref<PeopleBehaviour>& person : record->peopleInPlatform) {
        List<Vector3> feet{person->object().position()};
        for (const Ref<FollowBehaviour>& follower : person->co_people) feet.add(follower->object().position());
        const NavSurface& surface = *record->surfaces[0];
        for (const Vector3 at : feet) {
          ASSERT_LT(distance(record->closestPoint(at), at), 0.05f) << person->object().name();
          for (const Box& solid : surface.boxes) {
            const Vector3 slack{0.06f, 0, 0.06f};
            const Box inside{solid.min + slack, solid.max - slack};
            ASSERT_FALSE(inside.contains(surface.object().toLocal(at + Vector3{0, 0.3f, 0})))
                << person->object().name();
          }
        }
      }
  }

  void openDoors() {
    driver.waitFor("the door panel", TestDriver::offersDoors);
    driver.wait(1);
    driver.pressDoors();
  }
  void waitForBoarding() {
    driver.waitFor("boarding", [&] { return !crowds().peopleMoveToTrain.empty(); });
  }
  void expectEverybodySettles() {
    driver.waitFor(
        "all to arrive", [&] { return crowds().peopleMoveToTrain.empty() && crowds().peopleMoveToPlatform.empty(); },
        90);
    EXPECT_EQ(platform()->peopleMovePlatformToTrain, 0);
    EXPECT_EQ(platform()->peopleMoveTrainToPlatform, 0);
    EXPECT_EQ(census(), population);
    for (const Ref<PeopleBehaviour>& person : pool()) EXPECT_FALSE(person->object().isActive());
    for (const Ref<NavLink>& link : crowds().offMeshLinksInPlatform) EXPECT_TRUE(link->enabled());
  }
  void arriveAtSecondStop() {
    start();
    ASSERT_TRUE(trip.startEngine());
    ASSERT_TRUE(trip.runToNextStop());
    driver.wait(3);
  }
};

TEST_F(Crowd, EveryStopHasItsCrowdAndAStationMasterWhoFlagsRedThenGreen) {
  start({StationName::Arakkonam, StationName::Chennai, StationName::Arakkonam, StationName::Vaaniyambadi});
  driver.wait(1);
  EXPECT_EQ(flag(), "red");
  ASSERT_TRUE(trip.startEngine());
  for (int stop = 0; stop < 3; ++stop) {
    SCOPED_TRACE(stop);
    driver.wait(1);
    EXPECT_EQ(flag(), "green");
    const Ref<PlatformPeople> left = platform();
    bool sawRed = false;
    trip.driver().object().find<Component>()->start([&]() -> Sequence {
      co_await until([&] { return platform() != left; });
      const int waiting = platform()->peopleInPlatform.count();
      EXPECT_TRUE(waiting >= 25 && waiting <= 54) << waiting;
      co_await seconds(1);
      sawRed = flag() == "red";
    });
    ASSERT_TRUE(trip.runToNextStop(200));
    ASSERT_TRUE(sawRed);
    EXPECT_TRUE(left->peopleInPlatform.empty());
    EXPECT_GE(crowds().platformsWithPeople.count(), 2);
    for (const Ref<PlatformPeople>& record : crowds().platformsWithPeople)
      EXPECT_EQ(record->stationMasterInPlatform != nullptr,
                record == platform() || record->surfaces != platform()->surfaces);
    EXPECT_LT(distance(platform()->stationMasterPosition, Game::player->position()), 10);
    EXPECT_EQ(census(), population);
    if (stop < 2) {
      ASSERT_TRUE(trip.waitUntilReadyToLeave());
    }
  }
}

TEST_F(Crowd, AllKindsKeepToThePavingAndWalkRoundWhatStandsOnIt) {
  start();
  for (const Ref<PlatformPeople>& record : crowds().platformsWithPeople) {
    EXPECT_TRUE(record->obstacleParents[0]->isActive());
    EXPECT_FALSE(record->benchInfos.empty());
    EXPECT_GT(record->surfaces[0]->boxes.count(), 50);
  }
  for (int fill = 0; fill < 3; ++fill) {
    driver.wait(2);
    for (int glance = 0; glance < 60; ++glance) {
      driver.wait(0.25f);
      ASSERT_NO_FATAL_FAILURE(expectAllOnTheirPlatforms());
    }
    List<Ref<PeopleBehaviour>> shown;
    for (const Ref<PlatformPeople>& record : crowds().platformsWithPeople) shown.addAll(record->peopleInPlatform);
    for (const Ref<PeopleBehaviour>& person : shown) {
      for (const Ref<FollowBehaviour>& follower : person->co_people)
        EXPECT_LT(distance(follower->object().position(), person->object().position()), 3);
    }
    const int spots = platform()->peoplePositions.count() + platform()->peopleInPlatform.count() + 1;
    crowds().ClearPeopleFromPlatforms(crowds().current_station_id, crowds().current_platform_id);
    EXPECT_EQ(platform()->peoplePositions.count(), spots);
    EXPECT_EQ(pool().count(), population);
    EXPECT_TRUE(crowds().object().findAllBelow<Animator>().empty()) << "somebody still shows";
    crowds().SetPeopleInPlatforms(crowds().current_station_id, crowds().current_platform_id);
  }
}

TEST_F(Crowd, ThePlayersPlatformAlwaysHasEveryKind) {
  start();
  const int station = crowds().current_station_id, betweenTwoOthers = 3;
  for (int fill = 0; fill < 100; ++fill) {
    crowds().ClearPeopleFromPlatforms(station, crowds().current_platform_id);
    crowds().SetPeopleInPlatforms(station, betweenTwoOthers);
    std::set<PeopleType> kinds{platform()->stationMasterInPlatform->peopleType};
    for (const Ref<PeopleBehaviour>& person : platform()->peopleInPlatform) kinds.insert(person->peopleType);
    ASSERT_EQ(kinds.size(), 7u) << fill;
  }
}

TEST_F(Crowd, NobodyStandsBetweenTheFirstPictureAndTheEngine) {
  start();
  driver.wait(1);
  const auto onGround = [](Vector3 point) { return Vector2{point.x, point.z}; };
  const Vector2 eye = onGround(Camera::main()->object().position()), nose = onGround(Game::player->position());
  const auto fromLineOfSight = [&](Vector3 spot) {
    const Vector2 sight = nose - eye, there = onGround(spot) - eye;
    const float share = clamp01((there.x * sight.x + there.y * sight.y) / (sight.x * sight.x + sight.y * sight.y));
    return length(there - sight * share);
  };
  float least = 100;
  for (int fill = 0; fill < 100; ++fill) {
    for (const Ref<PeopleBehaviour>& person : platform()->peopleInPlatform)
      least = std::min(least, fromLineOfSight(person->occupiedPosition));
    least = std::min(least, fromLineOfSight(platform()->stationMasterPosition));
    crowds().ClearPeopleFromPlatforms(crowds().current_station_id, crowds().current_platform_id);
    crowds().SetPeopleInPlatforms(crowds().current_station_id, crowds().current_platform_id);
  }
  EXPECT_GT(least, 0.5f);
}

TEST_F(Crowd, AViewFollowsItsPersonButNotIntoTheTrain) {
  start();
  ASSERT_TRUE(trip.startEngine(true));
  driver.wait(2);
  CameraController& cameras = *trip.hub().cameraController;
  const auto fromShoulder = [&](const Ref<PeopleBehaviour>& person) {
    return distance(person->object().toWorld({0.28f, 1.12f, -0.75f}), cameras.mainCamera->object().position());
  };
  Ref<PeopleBehaviour> subject;
  for (const auto& [view, kind] : {std::pair{CameraPermitType::Cleaner, PeopleType::Cleaner},
                                   {CameraPermitType::Porter, PeopleType::Coolie},
                                   {CameraPermitType::Passenger, PeopleType::CommonPeople}}) {
    cameras.ChangeAngleManualRefresh(view);
    driver.wait(3);
    List<Ref<PeopleBehaviour>> ofKind = findAllInScenes<PeopleBehaviour>();
    std::erase_if(ofKind, [kind = kind](const auto& person) { return person->peopleType != kind; });
    subject = std::ranges::min(ofKind, {}, fromShoulder);
    EXPECT_LT(fromShoulder(subject), 0.8f) << nameOf(view);
    EXPECT_TRUE(subject->object().findBelow<Renderer>()->enabled());
  }

  const Vector3 before = cameras.mainCamera->object().position();
  subject->MoveToTrain(platform(), PeopleManager::GetIslePointsAndGroundLinkPoints(platform(), train()).back());
  driver.wait(8);
  EXPECT_LT(distance(cameras.mainCamera->object().position(), before), 0.2f);
}

TEST_F(Crowd, WhoStandsInTheCameraIsNotDrawnMeanwhile) {
  start();
  driver.wait(3);
  const SceneObject& figure = platform()->commonPeopleInPlatform[0]->object();
  SceneObject& camera = Camera::main()->object();
  for (const auto& [away, drawn] : {std::pair{0.3f, false}, {2.0f, true}}) {
    camera.setPosition(figure.position() + Vector3{away, 0.8f, 0});
    driver.wait(0.1f);
    EXPECT_EQ(figure.findBelow<Renderer>()->enabled(), drawn);
  }
}

TEST_F(Crowd, SomebodySentToABenchSitsThereAndReturns) {
  start();
  driver.wait(3);
  const Ref<CommonPeople> person = platform()->commonPeopleInPlatform[0];
  for (const Ref<NavAgent>& other : findAllInScenes<NavAgent>())  // nobody stands in the way
    if (other != person->agent) other->object().setActive(false);
  // Only the nearest seat that is worth the way is left, to keep the walk short.
  List<BenchInfo>& seats = platform()->benchInfos;
  const auto away = [&](const BenchInfo& seat) {
    return distance(seat.bench->position(), person->object().position());
  };
  std::erase_if(seats, [&](const BenchInfo& seat) { return away(seat) < 16; });
  ASSERT_FALSE(seats.empty());
  seats = {std::ranges::min(seats, {}, away)};
  person->StopPeopleAction();
  person->start(person->SitOnBench());
  ASSERT_TRUE(runUntil([&] { return !person->agent->enabled(); }, 150));
  driver.wait(11);
  EXPECT_EQ(person->controller->state(), "Sit");
  EXPECT_LT(distance(person->object().position(), person->currentBenchInfo->sitPoint), 0.01f);
  ASSERT_TRUE(runUntil([&] { return !person->actionRunning; }, 150));
  EXPECT_LT(distance(person->object().position(), person->occupiedPosition), 0.3f);
  EXPECT_FALSE(seats[0].isOccupied);
}

TEST_F(Crowd, OfTwoConnectedRecordsOnlyTheLowerIsFilledAndALateShowIsDropped) {
  start();
  const int station = crowds().current_station_id;
  crowds().ClearPeopleFromPlatforms(station, crowds().current_platform_id);
  crowds().GetPlatform(station, 2)->connectedPlatform = crowds().GetPlatform(station, 1);
  crowds().SetPeopleInPlatforms(station, 1);
  EXPECT_EQ(crowds().platformsWithPeople, List<Ref<PlatformPeople>>{crowds().GetPlatform(station, 1)});
  crowds().ClearPeopleFromPlatforms(station, 1);
  driver.wait(1);
  EXPECT_TRUE(crowds().object().findAllBelow<Animator>().empty());
}

TEST_F(Crowd, PeopleStepOffThenOthersBoardThroughTheDoorsAndEachIsCounted) {
  ASSERT_NO_FATAL_FAILURE(arriveAtSecondStop());
  trip.record().passengerCount = 50;
  const int passengersBefore = platform()->commonPeopleCount;
  openDoors();
  driver.waitFor("somebody to step off", [&] { return !crowds().peopleMoveToPlatform.empty(); });
  EXPECT_TRUE(crowds().peopleMoveToTrain.empty());
  waitForBoarding();
  const List<Ref<PeopleBehaviour>> alighted = platform()->buffer_peopleInPlatform,
                                   boarding = crowds().peopleMoveToTrain;
  EXPECT_GE(alighted.count(), 6);
  EXPECT_GE(boarding.count(), 10);

  driver.wait(3);
  driver.pause();
  const Ref<PeopleBehaviour> walker = crowds().peopleMoveToTrain[0];
  const Vector3 before = walker->object().position();
  driver.wait(3);
  EXPECT_EQ(walker->object().position(), before);
  driver.tap(trip.hub().pauseMenuManager->resume_btn->object());

  expectEverybodySettles();
  EXPECT_EQ(trip.record().passengerCount, 50 - alighted.count() + boarding.count());
  const List<Vector3> isles = PeopleManager::GetIslePointsAndGroundLinkPoints(platform(), train());
  for (const Ref<PeopleBehaviour>& person : boarding) {
    const auto away = [&](Vector3 isle) { return distance(isle, person->object().position()); };
    EXPECT_LT(away(std::ranges::min(isles, {}, away)), 0.7f) << "vanished outside the coach";
  }
  driver.waitFor(
      "all to reach their spots", [&] { return platform()->buffer_peopleInPlatform.empty(); }, 200);
  EXPECT_EQ(platform()->commonPeopleCount, passengersBefore + alighted.count() - boarding.count());
  expectAllOnTheirPlatforms();
}

TEST_F(Crowd, DoorsThatShutOnThoseWhoStepOffLeaveNobodyInTheCoach) {
  ASSERT_NO_FATAL_FAILURE(arriveAtSecondStop());
  openDoors();
  driver.waitFor("two to be sent", [&] { return crowds().peopleMoveToPlatform.count() == 2; });
  const List<Ref<PeopleBehaviour>> sent = crowds().peopleMoveToPlatform;
  crowds().StopPeopleInOut(platform(), train());
  crowds().CheckForPathOffMeshLinks(false);
  expectEverybodySettles();
  EXPECT_EQ(platform()->buffer_peopleInPlatform.count(), 2);
  driver.waitFor(
      "both to reach their spots", [&] { return platform()->buffer_peopleInPlatform.empty(); }, 200);
  for (const Ref<PeopleBehaviour>& person : sent) EXPECT_TRUE(platform()->peopleInPlatform.contains(person));
  expectAllOnTheirPlatforms();
}

TEST_F(Crowd, NobodyIsLostWhicheverMomentTheDoorsShutIn) {
  ASSERT_NO_FATAL_FAILURE(arriveAtSecondStop());
  openDoors();
  for (int framesLater = 0; framesLater < 8; ++framesLater) {
    const int aboard = pool().count();
    crowds().PeopleInOut(platform(), train());
    ASSERT_TRUE(runUntil([&] { return pool().count() < aboard; }));
    for (int frame = 0; frame < framesLater; ++frame) runFrame();
    crowds().StopPeopleInOut(platform(), train());
    EXPECT_EQ(census(), population) << framesLater;
  }
}

TEST_F(Crowd, APoolOfStaffOnlyDoesNotHoldUpBoarding) {
  ASSERT_NO_FATAL_FAILURE(arriveAtSecondStop());
  std::erase_if(pool(), [](const auto& person) { return person->peopleType == PeopleType::CommonPeople; });
  ASSERT_FALSE(pool().empty());
  openDoors();
  waitForBoarding();
  EXPECT_TRUE(platform()->buffer_peopleInPlatform.empty());
}

TEST_F(Crowd, NobodyStepsOffAtTheFirstStationAndATrainThatPullsOutStrandsNobody) {
  start();
  ASSERT_TRUE(trip.startEngine(true));
  openDoors();
  waitForBoarding();
  EXPECT_TRUE(platform()->buffer_peopleInPlatform.empty());
  const int boarding = crowds().peopleMoveToTrain.count(), aboard = trip.record().passengerCount;
  driver.waitFor("somebody in a doorway", [&] {
    return std::ranges::any_of(crowds().peopleMoveToTrain, [](const auto& person) { return person->agent->onLink(); });
  });
  driver.worksDoors = false;
  driver.topSpeed = 15;
  driver.driveUntil([&] { return crowds().peopleMoveToTrain.empty(); }, 60);
  expectEverybodySettles();
  EXPECT_EQ(trip.record().passengerCount, aboard + boarding);
}

TEST_F(Crowd, PeopleBoardWhereTheTrainTurnsRound) {
  start({StationName::Arakkonam, StationName::Chennai, StationName::Arakkonam});
  ASSERT_TRUE(trip.startEngine());
  ASSERT_TRUE(trip.runToNextStop());
  driver.wait(3);
  openDoors();
  waitForBoarding();
  EXPECT_FALSE(platform()->buffer_peopleInPlatform.empty());
  EXPECT_GE(crowds().peopleMoveToTrain.count(), 10);
}

TEST_F(Crowd, TheFirstStationOfTheNextRouteHasItsCrowdItsFlagAndItsAnnouncer) {
  start({StationName::Vaaniyambadi, StationName::Anantapur});
  ASSERT_TRUE(trip.startEngine());
  const Ref<PeopleManager> firstRoutes = trip.hub().peopleManager;
  ASSERT_TRUE(trip.runToNextStop());
  ASSERT_TRUE(driver.driveUntil([&] { return !firstRoutes && PlayerTrainManager::speed > 5; }, 120));
  EXPECT_EQ(flag(), "green");
  EXPECT_LT(distance(platform()->stationMasterPosition, Game::player->position()), 15);
  EXPECT_EQ(census(), population);
  EXPECT_TRUE(runUntil([&] { return trip.hub().stationAnnouncement->mainSource->isPlaying(); }, 2));
}

// Slow; run it after changing a coach's doors.
TEST_F(Crowd, DISABLED_PeopleGetIntoEveryKindOfCoach) {
  for (const TrainCoach coach : allOf<TrainCoach>()) {
    SCOPED_TRACE(nameOf(coach));
    if (MainController::instance) trip.game.kill();
    if (coach == TrainCoach::None || !trip.start({.coach = coach})) continue;
    const List<Vector3> isles = PeopleManager::GetIslePointsAndGroundLinkPoints(platform(), train());
    if (isles.empty()) continue;  // goods
    population = census();
    ASSERT_TRUE(trip.startEngine(true));
    openDoors();
    waitForBoarding();
    const List<Ref<PeopleBehaviour>> boarding = crowds().peopleMoveToTrain;
    expectEverybodySettles();
    for (const Ref<PeopleBehaviour>& person : boarding)
      EXPECT_GT(distance(platform()->closestPoint(person->object().position()), person->object().position()), 0.3f);
  }
}

TEST_F(Crowd, NobodyBoardsWhereCoachesAreLeftBehind) {
  ASSERT_NO_FATAL_FAILURE(arriveAtSecondStop());
  openDoors();
  MainController::_gameData->StationList[1]->trainState = TrainState::deCouple;
  driver.waitFor("the sequence to end", [&] { return !crowds().peopleInOutRoutine.running(); });
  EXPECT_FALSE(platform()->buffer_peopleInPlatform.empty());
  EXPECT_TRUE(crowds().peopleMoveToTrain.empty());
}

TEST_F(Crowd, QuittingWhilePeopleBoardLeavesNothingBehindForTheNextTrip) {
  start();
  ASSERT_TRUE(trip.startEngine(true));
  openDoors();
  waitForBoarding();
  driver.wait(4);
  const Ref<PeopleBehaviour> walker = crowds().peopleMoveToTrain[0];
  driver.pause();
  driver.leaveFromPause();
  ASSERT_TRUE(trip.waitForMenu());
  EXPECT_FALSE(walker);

  const int before = population;
  start();
  EXPECT_EQ(population, before);
  ASSERT_TRUE(trip.startEngine(true));
  openDoors();
  waitForBoarding();
}

// Its place lies in the middle of the platform, where people on their way would cross it.
TEST_F(Crowd, NobodyWalksThroughASceneUntilItIsOver) {
  start();
  ASSERT_TRUE(trip.startEngine());
  driver.wait(2);
  constexpr float room = 4, elbow = 0.5f;  // metres
  List<Vector3> places;
  for (const Ref<PeopleBehaviour>& person : platform()->peopleInPlatform) places.add(person->object().position());
  std::ranges::sort(places, {}, &Vector3::z);
  const Vector3 scene = places[places.count() / 2];
  const auto walkThrough = [&](float seconds) {
    int seen = 0;
    for (float time = 0; time < seconds; time += 0.5f, driver.wait(0.5f))
      for (const Ref<PeopleBehaviour>& person : platform()->peopleInPlatform)
        seen += distance(person->object().position(), scene) < room - elbow;
    return seen;
  };
  crowds().makeRoom(scene, room);
  EXPECT_EQ(walkThrough(90), 0);
  EXPECT_GT(platform()->peopleInPlatform.count(), 5) << "the others stay";
  crowds().openPlatforms();
  EXPECT_GT(walkThrough(120), 0);
}

}  // namespace
