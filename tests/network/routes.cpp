/*
 * Opens each route found in the asset folder and checks that it gives no warnings, has no gaps and
 * links its platforms to the right stations. A second test damages a small railway on purpose and
 * checks that the faults are reported while the rest stays usable.
 */
#include <filesystem>

#include "SmallRailway.h"
#include "network/TrackSet.h"

namespace {

struct Routes : SmallRailway {
  std::string log() {
    std::string text;
    for (const LogLine& line : logLines())
      if (line.severity != Severity::note) text += line.text + "\n";
    return text;
  }
};

TEST_F(Routes, LeadFromEveryPlatformToEveryPlatformOfTheNextStation) {
  // The fixture's own tracks make room for those of the routes.
  tracks->destroyNow();
  for (const auto& file : std::filesystem::directory_iterator(assetFolder() + "/routes")) {
    if (file.path().extension() != ".json") continue;
    SCOPED_TRACE(file.path().stem());
    // Cleared before placing, so messages from placing and from opening both count, but none from
    // an earlier route.
    clearLog();
    Ref<SceneObject> route = place("routes/" + file.path().stem().string());
    open();
    EXPECT_EQ(log(), "");
    EXPECT_EQ(gapsInRailway(), List<std::string>());
    List<int> stations = route->find<TrackSetData>()->stationIDs;
    // The order of stationIDs decides: of three stations, a forward platform at the middle one
    // leads to the third, a backward one to the first, and neither to its own.
    for (const Ref<PlatformController>& platform : manager->platforms)
      for (int i = 0, here = stations.indexOf(platform->station_id); i < stations.count(); ++i)
        EXPECT_EQ(platform->IsCheckPlatformIdIds(stations[i]),
                  platform->direction == Direction::forward ? i > here : i < here)
            << platform->object().path() << " to " << stations[i];
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
  }
}

TEST_F(Routes, WorkAroundWhatIsDamaged) {
  Ref<TrackType> line = track("line"), siding = track("siding");
  track("empty");
  Ref<PlatformController> start = platform(1, 1, line, 100), end = platform(2, 1, line, 900);
  platform(2, 1, siding, 900);
  connect(line, 300, siding, 380);
  Ref<SceneObject> broken = connect(line, 200, siding, 280)->object();
  broken->rename("broken switch");
  // Without this item the switch has lost one of its two ends.
  broken->child("CP0001")->find<TrackItem>()->destroyNow();
  SceneObject::make("lost signal")->add<Follower>()->object().add<TrackItem>()->trackItemType = TrackItemType::Signal;
  clearLog();
  open();
  for (const char* message :
       {"main Splines/empty: nothing lies on this track", "lost signal: lies on none of the main tracks",
        "broken switch: a switch needs a main track at both of its ends",
        "platform 2/1 forward: platform 2/1 forward is platform 1 of station 2 too"})
    EXPECT_NE(log().find(message), std::string::npos) << message << "\nin\n" << log();
  // The intact switch at 300 still leads to the siding, so both platforms of station 2 remain
  // targets although they share a number.
  EXPECT_EQ(start->possible_targets.count(), 2);
  EXPECT_TRUE(start->possible_targets.contains(end));
}

}  // namespace
