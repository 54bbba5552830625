/*
 * Holds the routes of the game, and small railways laid for the purpose, against what trains need
 * from them. The first test spawns each route file, opens it and compares its platforms with the
 * cities' timetables, the speed boards and the room to stop. The other two lay their own tracks
 * and check that useless or damaged parts are reported, and that a train still arrives despite the
 * damage. The helpers need the manager that open() sets, and they read Game::pathfinder right
 * after a search, as it holds the result of that search.
 */
#include <filesystem>

#include "SmallRailway.h"
#include "TestTrain.h"
#include "network/cities/Routeinfo.h"
#include "network/signals/SpeedLimitController.h"
#include "network/track/TrackSet.h"
#include "platform/interface/Label.h"
#include "trip/Game.h"

namespace {

struct Routes : SmallRailway {
  // Notes are left out, so an empty text means that nothing worse was logged.
  std::string log() {
    std::string text;
    for (const LogLine& line : logLines())
      if (line.severity != Severity::note) text += line.text + "\n";
    return text;
  }

  // Timetables and starting places come from the cities.
  void expectCitiesToKnow(int from, int to) {
    const Routeinfo& cities = *findTemplate("Tvq_Info/routeinfo")->find<Routeinfo>();
    Ref<CityClass> a = cities.GetCityClassFromID(from), b = cities.GetCityClassFromID(to);
    ASSERT_TRUE(a && b) << "Tvq_Info/routeinfo.json lacks the city of station " << (a ? to : from);
    // The second city may follow the first or come before it, depending on the direction of
    // travel, so both lists are tried.
    const CityConnectionData* way = a->CityExistsinNext(b) ? a->CityExistsinNext(b) : a->CityExistsinPrev(b);
    ASSERT_TRUE(way) << from << " to " << to;
    for (int platform : way->racingPlatformID) EXPECT_TRUE(manager->GetReRouteStation(from, to, platform)) << platform;
    Ref<TrackItem> start = manager->GetReRouteStation(from, to, 1);
    // The search has to come first: the length, and paths[0] further down, are read from what it
    // found.
    ASSERT_TRUE(Game::pathfinder->FindIfPathExists(start, start->object().find<PlatformController>()->direction, to));
    EXPECT_NEAR(Game::pathfinder->getDistance(start), way->distance, 25) << from << " to " << to;
    // Allows 1900 to 3000 m between neighbouring stations.
    EXPECT_NEAR(way->distance, 2450, 550) << from << " to " << to;
    expectBoardsToTellTheLimits(start, Game::pathfinder->paths[0]);
  }

  // 140 from 200 m behind the start, 50 for the last 200 m.
  void expectBoardsToTellTheLimits(const Ref<TrackItem>& start, const PathType& way) {
    // The board holds one limit for each direction, forward at 0 and backward at 1.
    const std::size_t direction = start->object().find<PlatformController>()->direction == Direction::forward ? 0 : 1;
    int slowBoards = 0;
    for (const Ref<TrackItem>& item : way.path) {
      Ref<SpeedLimitController> board = item->object().find<SpeedLimitController>();
      if (!board || board->speedlimit[direction] == 0) continue;
      const bool slow = board->speedlimit[direction] == 50;
      // The slow board is measured from the last item of the way, the other from the platform
      // where it starts.
      const Ref<TrackItem> stop = slow ? way.path[way.path.count() - 1] : start;
      EXPECT_EQ(item->object().findBelow<Label>()->text, slow ? "50" : "140");
      EXPECT_NEAR(distance(item->object().position(), stop->object().position()), 200, 5) << item->object().path();
      slowBoards += slow;
    }
    EXPECT_EQ(slowBoards, 1);
  }

  // A stop counts from 100 m short to 30 m past.
  static void expectRoomToStop(const PlatformController& platform) {
    // 20.5 + 180 = 200.5 m, so more than 300.5 m must be free behind the stop.
    constexpr float longestTrain = 2 * 10.25f + 15 * 12;
    const TrackItem& stop = *platform.item();
    const auto nextBeside = [&](Direction direction) {  // the switch, signal or buffer stop that ends the platform
      const TrackItem* item = stop.next(direction);
      // Passes over other stations and over speed boards with something beyond them. A speed limit
      // with nothing after it is the buffer stop, and there the search ends.
      while (item->trackItemType == TrackItemType::station ||
             (item->trackItemType == TrackItemType::speedlimit && item->next(direction)))
        item = item->next(direction);
      return std::pair{std::abs(item->track_position - stop.track_position), item->trackItemType};
    };
    const Direction back = platform.direction == Direction::forward ? Direction::backward : Direction::forward;
    EXPECT_GT(nextBeside(back).first, longestTrain + 100) << platform.object().path();
    const auto [room, end] = nextBeside(platform.direction);
    // Both or neither: less than 30 m is right before a buffer stop and wrong before a switch or
    // signal, where a train may stop up to 30 m late.
    EXPECT_EQ(room < 30, end == TrackItemType::speedlimit) << platform.object().path() << " ends after " << room;
  }
};

TEST_F(Routes, LeadFromEveryPlatformToEveryPlatformOfTheNextStation) {
  // The fixture's own, still empty tracks make way for those of the route.
  tracks->destroyNow();
  for (const auto& file : std::filesystem::directory_iterator(assetFolder() + "/routes")) {
    if (file.path().extension() != ".json") continue;
    SCOPED_TRACE(file.path().stem());
    clearLog();
    Ref<SceneObject> route = spawn("routes/" + file.path().stem().string());
    open();
    EXPECT_EQ(log(), "");
    EXPECT_EQ(gapsInRailway(), List<std::string>());
    List<int> stations = route->find<TrackSetData>()->stationIDs;
    for (const Ref<PlatformController>& platform : manager->platforms)
      for (int i = 0, here = stations.indexOf(platform->station_id); i < stations.count(); ++i)
        EXPECT_EQ(platform->IsCheckPlatformIdIds(stations[i]),
                  platform->direction == Direction::forward ? i > here : i < here)
            << platform->object().path() << " to " << stations[i];
    for (const Ref<PlatformController>& platform : manager->platforms) expectRoomToStop(*platform);
    for (int i = 1; i < stations.count(); ++i) {
      expectCitiesToKnow(stations[i - 1], stations[i]);
      expectCitiesToKnow(stations[i], stations[i - 1]);
    }
    // Clears the scene, so that the next route is not opened together with this one.
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
  }
}

TEST_F(Routes, AreCheckedForWhatNoTrainCanUse) {
  Ref<TrackType> line = track("line"), loop = track("loop");
  platform(1, 1, line, 100);
  platform(2, 1, line, 900);
  platform(2, 2, loop, 900);
  signal(line, 500, "signal");
  signal(line, 600, "signal for nobody", Direction::backward);
  // Leads from the loop to the line, but no platform starts a train on the loop. So neither end of
  // the switch is used, platform 2/2 stays out of reach, and with no backward platform nobody
  // meets the signal at 600.
  connect(loop, 300, line, 380);
  open();
  EXPECT_EQ(gapsInRailway(), (List<std::string>{"platform 1/1 forward: no way leads to platform 2 of station 2",
                                                "signal for nobody: no train meets this signal",
                                                "loop-line: no train takes this switch from its end 0",
                                                "loop-line: no train takes this switch from its end 1"}));
}

TEST_F(Routes, WorkAroundWhatIsDamaged) {
  Ref<TrackType> line = track("line"), siding = track("siding");
  track("empty");
  Ref<PlatformController> start = platform(1, 1, line, 100), end = platform(2, 1, line, 900);
  // Repeats the number of the platform above on purpose. It can be reached over the one intact
  // switch, from 300 to 380.
  platform(2, 1, siding, 900);
  connect(line, 300, siding, 380);
  Ref<SceneObject> broken = connect(line, 200, siding, 280)->object();
  broken->rename("broken switch");
  // This switch loses the item at its second end, while the loose one below keeps the item but
  // lies on no track there.
  broken->child("CP0001")->find<TrackItem>()->destroyNow();
  Ref<ConnectingTrack> loose = connect(line, 250, siding, 290);
  loose->object().rename("loose switch");
  loose->object().child("CP0001")->find<Follower>()->spline = nullptr;
  broken->find<ConnectingTrack>()->force_change = loose->force_change = {true, true};
  SceneObject::make("lost signal")->add<Follower>()->object().add<TrackItem>()->trackItemType = TrackItemType::Signal;
  clearLog();
  open();
  for (const char* message :
       {"main Splines/empty: nothing lies on this track", "lost signal: lies on none of the main tracks",
        "broken switch: a switch needs a main track at both of its ends", "loose switch: a switch needs a main track",
        "platform 2/1 forward: platform 2/1 forward is platform 1 of station 2 too"})
    EXPECT_NE(log().find(message), std::string::npos) << message << "\nin\n" << log();
  // Both platforms numbered 2/1 remain targets: one straight ahead, the other over the intact
  // switch.
  EXPECT_EQ(start->possible_targets.count(), 2);
  EXPECT_TRUE(start->possible_targets.contains(end));

  Ref<TrainController> train = layTrain({"train", 2}, line->track, 90);
  runSeconds(0.1f);
  // Forgets the messages about the damage, so that the check at the end sees those of the journey
  // alone.
  clearLog();
  train->target_station = 2;
  train->pathFinder->refreshState = RefreshState::needs_refresh;
  train->pathFinder->startPathFinding(-1, ShortListEnum::shortest, -1);
  runSeconds(5);
  // The driver comes five seconds after the search was started, so that the train has its way
  // before it moves.
  train->object().add<SteadyDriver>();
  runSeconds(80);
  EXPECT_NEAR(distance(train->object().position(), end->object().position()), 10, 1);
  EXPECT_EQ(log(), "");
}

}  // namespace
