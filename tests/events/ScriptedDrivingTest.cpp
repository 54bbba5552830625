#include <gtest/gtest.h>

#include "events/Staging.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/cab/DrivingController.h"

using namespace stage;

namespace {

struct Train {
  TrainEngine engine;
  TrainCoach coach;
  int coaches;
};

struct DrivenByScript : testing::TestWithParam<Train> {
  RunningTrip trip;
  TestDriver player;
};

TEST_P(DrivenByScript, RunsAtASpeedStopsAtAPlaceAndIsThePlayersAgain) {
  const auto& [engine, coach, coaches] = GetParam();
  ASSERT_TRUE(trip.start({.engine = engine, .coach = coach, .coaches = coaches}));
  ASSERT_TRUE(trip.startEngine());
  const Milestone place(350);
  const SequenceHandle run = hub().start(driveAt(50));
  const double from = gameTime();
  ASSERT_TRUE(runUntil([] { return speed() > 49; }, 20));
  EXPECT_NEAR(gameTime() - from, 8, 3);
  player.wait(5);
  EXPECT_NEAR(speed(), 50, 1);
  EXPECT_EQ(levers().container->scale().x, 0);
  run.stop();

  const SequenceHandle arrival = hub().start(driveTo(place, 50));
  float fastestChange = 0;
  for (float before = speed(); arrival.running(); before = speed()) {
    runFrame();
    fastestChange = std::max(fastestChange, std::abs(speed() - before) / frameTime());
  }
  EXPECT_LT(fastestChange, 10) << "km/h a second";
  EXPECT_EQ(speed(), 0);
  EXPECT_NEAR(place.ahead(), 0, 1);

  offerLevers();
  player.wait(1);
  EXPECT_TRUE(player.driveUntil([] { return speed() > 20; }, 20));
  player.brakeToStand();
}

TEST(ScriptedDriving, RunsForwardsForWhoHasSetTheReverserBack) {
  RunningTrip trip;
  TestDriver player;
  ASSERT_TRUE(trip.start());
  ASSERT_TRUE(trip.startEngine());
  player.throwReverser();
  player.setThrottle(100);
  ASSERT_TRUE(runUntil([] { return speed() > 10; }, 20));
  const float before = toStation();
  const SequenceHandle run = hub().start(driveAt(30));
  player.wait(20);
  EXPECT_NEAR(speed(), 30, 1);
  EXPECT_LT(toStation(), before);
  EXPECT_FALSE(levers().isReverseImage);
}

INSTANTIATE_TEST_SUITE_P(Trains, DrivenByScript,
                         testing::Values(Train{TrainEngine::WAP7, TrainCoach::LHB_Rajdhani, 4},
                                         Train{TrainEngine::WAG9, TrainCoach::Flatbed, 8}));

}  // namespace
