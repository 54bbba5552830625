// Sets beside the line of a running trip.
#include <gtest/gtest.h>

#include "events/Staging.h"
#include "network/track/PlatformController.h"
#include "network/track/TrackManager.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/motion/Spline.h"
#include "platform/space/NavAgent.h"
#include "trip/Game.h"
#include "trip/RunningTrip.h"

namespace {

float toNearestTrack(Vector3 place) {
  float least = INFINITY;
  for (const Ref<TrackType>& line : stage::network().tracks)
    least = std::min(least, distance(line->track->positionAt(line->track->nearestTo(place)), place));
  return least;
}

struct Sets : testing::TestWithParam<List<StationName>> {};

TEST_P(Sets, StandOnTheLandOnBothSidesAndAnimalsWalkOffTheLineThere) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.via = GetParam()}));
  ASSERT_TRUE(trip.startEngine());
  const Terrain& land = *Terrain::all()[0];

  const Ref<SceneObject> set = SceneObject::make("set");
  const Ref<SceneObject> left = SceneObject::make("left", set), right = SceneObject::make("right", set);
  for (const float metres : {400, 700, 1000, 1300}) {
    for (const float away : {3, 9}) {
      left->setLocalPosition({-away, -0.46f, 20});
      right->setLocalPosition({away, -0.46f, -20});
      stage::placeAlongPath(*set, metres);
      for (const Ref<SceneObject>& piece : {left, right}) {
        const Vector3 place = piece->position();
        EXPECT_NEAR(place.y, land.worldHeightAt(place.x, place.z), 0.01f) << metres;
        EXPECT_GT(toNearestTrack(place), away - 0.5f) << metres;
      }
    }
  }

  // Beside the free side of the line, wherever that is.
  for (const float from : {300, 600, 900}) {
    const float there = stage::levelGroundAhead(from, from + 300);
    const Ref<SceneObject> meadow = SceneObject::make("meadow");
    left->setParent(meadow);
    left->setLocalPosition({-9, -0.46f, 5});
    stage::placeAlongPath(*meadow, there);
    stage::makeWalkable(*meadow, there, 40, 12);
    const Ref<NavSurface> ground = meadow->find<NavSurface>();
    ASSERT_TRUE(runUntil([&] { return ground->built(); }, 5));
    const Ref<NavAgent> elephant = SceneObject::make("elephant")->add<NavAgent>();
    elephant->warp(meadow->position());
    elephant->setDestination(left->position());
    ASSERT_TRUE(runUntil([&] { return !elephant->pathPending() && !elephant->hasPath(); }, 40));
    EXPECT_LT(distance(elephant->object().position(), left->position()), 0.6f) << there;
  }
}
INSTANTIATE_TEST_SUITE_P(BothWays, Sets,
                         testing::Values(List<StationName>{StationName::Godhra, StationName::Dahod},
                                         List<StationName>{StationName::Dahod, StationName::Godhra}));

TEST(PlatformSets, StandOnThePlatformHoweverOftenTheyArePlaced) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start());
  const Ref<SceneObject> set = SceneObject::make("set"), bench = SceneObject::make("bench", set);
  bench->setLocalPosition({2, 0, -5});
  auto& side = Game::currentStation->object().find<PlatformController>()->platformPosition;
  for (const auto& [where, x] : {std::pair{PlatFormPosition::left, -2.0f}, {PlatFormPosition::right, 2.0f}})
    for (int time = 0; time < 2; ++time) {
      side = where;
      stage::placeAtPlatform(*set);
      EXPECT_EQ(bench->localPosition().x, x) << time;
    }
}

}  // namespace
