/*
 * Checks what the manager and the path finder know about stations: which platforms can be reached
 * from which, how many are free, and how long the ways between them are. The fixture lays tracks
 * and platforms, and a test adds its own before open(). No train runs; where one is needed, a bare
 * track item stands in for it.
 */
#include "network/SmallRailway.h"
#include "trip/Game.h"

namespace {

// Station 1 has a platform on the line and one on the loop, station 2 lies behind both, station 3 behind that.
struct Stations : SmallRailway {
  Ref<TrackType> line = track("line", 3000), loop = track("loop", 1000);
  Ref<ConnectingTrack> join = connect(loop, 800, line, 880);
  Ref<PlatformController> main = platform(1, 1, line, 700), side = platform(1, 2, loop, 700);
  Ref<PlatformController> back = platform(1, 1, line, 400, Direction::backward);
  Ref<PlatformController> second = platform(2, 1, line, 1500), third = platform(3, 1, line, 2500);
};

TEST_F(Stations, KnowWhatComesNextAndWhatLiesBeyond) {
  open();
  using Platforms = List<Ref<PlatformController>>;
  // Only the next platform is a direct target, while the ids below name every station further on.
  EXPECT_EQ(main->possible_targets, Platforms{second}) << "what lies behind the next platform is reached from there";
  EXPECT_EQ(side->possible_targets, Platforms{second});
  EXPECT_EQ(back->possible_targets, Platforms{});
  EXPECT_EQ(side->possible_targets_ids, (List<int>{2, 3}));
  EXPECT_EQ(manager->getAllPossibleTargets(1, 1), (List<int>{2, 3}));
  // One entry for each platform item, so platform 1 appears twice, once for each direction.
  EXPECT_EQ(manager->getPlatformIDs(1), (List<int>{1, 1, 2}));
  EXPECT_EQ(manager->GetReRouteStation(1, 3, 2), side->item());
  EXPECT_EQ(manager->GetReRouteStation(3, 1, 1), nullptr);
}

TEST_F(Stations, CountAPlatformAsFreeWhenNoTrainStandsAtEitherEnd) {
  platform(1, 2, loop, 400, Direction::backward);
  // Stands between the two ends of platform 1, at 400 and 700, and 50 from the nearer one.
  Ref<TrackItem> train = item(TrackItemType::Compartment, line, 450);
  open();
  StationStatusData data = manager->getStationData(1);
  EXPECT_EQ(data.text(), "Total Platforms :2  available platforms:1");
  EXPECT_EQ(manager->GetNumberOfStationItems(1), 2);
  // Taken out and added again, so that the manager takes note of the new place.
  train->track_position = 1000;
  manager->removeTrackItem(train, nullptr);
  manager->AddTrackItem(train);
  EXPECT_EQ(manager->getStationData(1).available_platforms, 2);
  side->item()->AddItem(train);
  EXPECT_EQ(manager->getStationData(1).available_platforms, 1) << "somebody is on the way there";
}

TEST_F(Stations, WaysLeadOverSwitchesToo) {
  open();
  PathFinder& finder = *Game::pathfinder;
  float over = 100 + join->spline->length() + (1500 - 880);
  EXPECT_NEAR(finder.FindDistanceBetween(side->item(), second->item()), over, 0.01f);
  EXPECT_NEAR(finder.FindDistanceBetween(third->item(), second->item()), 1000, 0.01f) << "backward";
  EXPECT_EQ(finder.FindDistanceBetween(back->item(), side->item()), 0) << "there is none";
  // Counted back from the last item, main is 1800 away and second 1000. The result is the index of
  // the nearest item at least toStop away, so 1000 still gives 2 and 1001 gives 1. For 1801 it is
  // -1, although back comes earlier in the list.
  List<Ref<TrackItem>> way{back->item(), main->item(), second->item(), third->item()};
  for (auto [toStop, from] : {std::pair{1000.0f, 2}, {1001.0f, 1}, {1801.0f, -1}, {0.0f, 3}})
    EXPECT_EQ(PathFinder::getTrackItemDistance(way, toStop), from) << toStop;
}

TEST_F(Stations, TrainsTurnRoundOverACurve) {
  Ref<PlatformController> arrival = platform(1, 2, loop, 400, Direction::backward);
  // Joins the loop at 900 against its direction, so the train runs down from there to the platform
  // at 400, which faces backward.
  connect(line, 2000, loop, 900)->directionCompatible = {Direction::forward, Direction::forward};
  open();
  EXPECT_EQ(second->possible_targets, (List<Ref<PlatformController>>{arrival, third}));
  ASSERT_TRUE(Game::pathfinder->FindIfPathExists(second->item(), Direction::forward, 1));
  EXPECT_EQ(Game::pathfinder->paths[0].directions.back().direction, Direction::backward);
}

}  // namespace
