/*
 * Checks which speed limit the driver is told, and how far off the next one is. Nothing drives
 * here: find() sets the length of a way and raises the event for it, then at() sets the distance
 * left to the station and reads the result a good second later.
 */
#include "network/SmallRailway.h"
#include "network/TestTrain.h"
#include "network/signals/SpeedLimitManager.h"
#include "trip/Game.h"
#include "trip/driver/PlayerTrainManager.h"

namespace {

struct SpeedLimits : SmallRailway {
  Ref<TrainController> train;
  Ref<PlayerTrainManager> driver;
  Ref<SpeedLimitManager> limits;

  SpeedLimits() {
    Ref<TrackType> line = track("line", 3000);
    platform(1, 1, line, 500);
    open();
    train = layTrain({}, line->track, 100);
    train->isPlayer = true;
    Game::playerTrainManager = driver = train->object().add<PlayerTrainManager>();
    driver->setEnabled(false);  // the test says where the train is
    limits = train->object().add<SpeedLimitManager>();
    runSeconds(0.1f);
    limits->Initailzed();
  }

  void find(PathCompletionState way, float toStation) {
    train->pathFinder->completion_state = way;
    driver->stored_distance[2] = driver->dist_to_trackitem[2] = toStation;
    train->pathFinder->pathFoundEvent.raise();
  }
  // "limit/next limit in metres", as the driver is told after a second.
  std::string at(float toStation) {
    driver->dist_to_trackitem[2] = toStation;
    runSeconds(1.1f);
    if (!limits->GetSpeedLimit()) return "none";
    return text(driver->current_speedlimit) + "/" + text(driver->next_speedlimit) + " in " +
           text(limits->NextSpeedLimitDistance());
  }
};

// 50 holds for the first 200 of the way and the last 200 before the station, 140 in between: at
// 799.5 the next change is 599.5 off, shown as 599. The factor 2 replaces 0.5 and isn't multiplied
// with it, hence 100/280.
TEST_F(SpeedLimits, AreLowNearStations) {
  find(PathCompletionState::full_path, 1000);
  EXPECT_EQ(at(1000), "50/140 in 200");
  EXPECT_EQ(at(799.5f), "140/50 in 599");
  limits->SetSpeedLimitFactor(0.5f);
  EXPECT_EQ(at(700), "70/25 in 500");
  EXPECT_EQ(at(100), "25/70 in 100");
  limits->ResetSpeedLimit(2);
  EXPECT_EQ(at(100), "100/280 in 100");
  EXPECT_EQ(at(-1), "none");
}

// Half a way ends at no station, so 50 comes only at its very end, 300 ahead.
TEST_F(SpeedLimits, FollowTheRestOfAWayFoundLater) {
  find(PathCompletionState::half_path, 600);
  EXPECT_EQ(at(300), "140/50 in 300");
  EXPECT_EQ(at(-1), "none");
  find(PathCompletionState::full_path, 900);
  EXPECT_EQ(at(900), "140/50 in 700") << "the train has left the first station behind";
  EXPECT_EQ(at(150), "50/140 in 150");
}

}  // namespace
