/*
 * Tests how the network manager places trains at stations: getStation picks a platform to start
 * from, ReturnFreeStation tells whether there is room for a train, and checkDeadLock whether a
 * train may go on to a station. The fixture builds tracks, platforms, signals and cities; a test
 * may add platforms, then calls open() and lays its trains, whose places the answers depend on.
 */
#include "core/start/MainController.h"
#include "network/SmallRailway.h"
#include "network/TestTrain.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "stage/GameData.h"
#include "trains/ai/AITrainAssistant.h"
#include "trip/Game.h"

namespace {

// Station 1 with two platforms, then 2 with two, then 3; the cities are connected the same way.
struct Departures : SmallRailway {
  // These members are made in the order they are declared, so tracks come before what lies on
  // them. The switch leads from the loop back to the line, which gives the platforms on the loop a
  // way to station 3.
  Ref<TrackType> line = track("line", 3000), loop = track("loop", 3000);
  Ref<ConnectingTrack> join = connect(loop, 1700, line, 1780);
  Ref<PlatformController> first = platform(1, 1, line, 500), other = platform(1, 2, loop, 500);
  Ref<PlatformController> second = platform(2, 1, line, 1500), third = platform(2, 2, loop, 1500);
  Ref<PlatformController> end = platform(3, 1, line, 2500);
  Ref<Routeinfo> cities = SceneObject::make("cities")->add<Routeinfo>();

  Departures() {
    for (int id : {1, 2, 3}) {
      Ref<CityClass> city = SceneObject::make("city " + text(id))->add<CityClass>();
      city->stationid = id;
      city->route_id = {0};
      if (id > 1) {
        city->previous_cities.add({cities->cities.back()});
        cities->cities.back()->next_cities.add({city});
      }
      cities->cities.add(city);
    }
    signal(line, 800);
    signal(loop, 800);
    // Both platforms of station 2 face both ways.
    platform(2, 1, line, 1200, Direction::backward);
    platform(2, 2, loop, 1200, Direction::backward);
    MainController::routeInfo = cities;
  }

  Ref<TrainController> train(const Ref<PlatformController>& at, MapDirection leg = {}) {
    TrainPlan plan;
    plan.coaches = 2;
    // One past the platform's item: at a platform at 500 the engine stands at 501 and its coaches
    // at 481 and 461.
    Ref<TrainController> train = layTrain(plan, at->item()->connected_track, at->item()->track_position + 1);
    train->mapDirection = leg;
    train->object().add<AITrainAssistant>();
    runSeconds(0.1f);
    return train;
  }
};

TEST_F(Departures, BeginAtAFreePlatformFromWhichTheWayLeadsThere) {
  open();
  train(first);
  auto choose = [&](int from, int to, int notThis) {
    return manager->getStation(from, to, PlatformType::passenger, notThis, true);
  };
  // Asked ten times, so that a choice which ignores the train at first can hardly pass by luck.
  for (int i = 0; i < 10; ++i) EXPECT_EQ(choose(1, 3, -1), other->item());
  EXPECT_TRUE(choose(1, 3, 2)) << "rather an occupied one than none";
  // Station 3 has just a forward platform here, from which no way leads back.
  EXPECT_EQ(choose(3, 1, -1), nullptr);

  MainController::_gameData = Shared<GameData>::make();
  MainController::_gamePlayTripData = Shared<GamePlayTripData>::make();
  for (const Ref<CityClass>& city : cities->cities)
    MainController::_gameData->StationList.add(Shared<StationListClass>::make(StationListClass{city}));
  // In this call the last number names the platform that is wanted, not one to avoid: 1 gives
  // first although a train stands there, and 7, which station 1 does not have, gives nothing.
  EXPECT_EQ(manager->getStation(1, 3, 1), first->item()) << "the player's platform was chosen before";
  EXPECT_EQ(manager->getStation(1, 3, 7), nullptr);
}

TEST_F(Departures, NeedRoomAtThreeStations) {
  platform(3, 1, line, 2200, Direction::backward);
  open();
  Game::AI_Stations = {cities->cities[0], cities->cities[1]};
  EXPECT_FALSE(manager->ReturnFreeStation());
  Game::AI_Stations = cities->cities;
  EXPECT_TRUE(manager->ReturnFreeStation());
  // One train at station 1 is enough to change the answer, although the platform first is still
  // free.
  Ref<TrainController> player = train(other);
  EXPECT_FALSE(manager->ReturnFreeStation());
  EXPECT_EQ(manager->GetPlayerPlatform(1), nullptr);
  player->isPlayer = true;
  EXPECT_EQ(manager->GetPlayerPlatform(1), other);
  // The list is static and would otherwise be carried into later tests.
  Game::AI_Stations.clear();
}

TEST_F(Departures, WaitWhileTheNextStationWouldBeLocked) {
  platform(3, 1, line, 2200, Direction::backward);
  open();
  Ref<TrainController> asking = train(first);
  asking->current_Station = 1;
  EXPECT_TRUE(manager->checkDeadLock(asking, 2)) << "both platforms are free";
  EXPECT_TRUE(manager->checkDeadLock(asking, 3)) << "the last one, but the line ends there";

  MapDirection sameWay{Direction::forward, Direction::forward};
  // With second taken, the asking train would fill the last free platform of station 2. That is
  // refused while the train there leaves and reaches forward, and allowed as soon as its reach
  // direction is backward.
  Ref<TrainController> there = train(second, sameWay);
  EXPECT_EQ(manager->getAllTrainsInStation(2, false), List<Ref<TrainController>>{there});
  EXPECT_FALSE(manager->checkDeadLock(asking, 2)) << "nobody there could make room";
  there->mapDirection.reach_Direction = Direction::backward;
  EXPECT_TRUE(manager->checkDeadLock(asking, 2));
}

}  // namespace
