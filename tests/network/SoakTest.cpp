// Twelve trains on the first route, going from station to station for hours, and some on each of the other routes.
// Longer, and with other seeds:
//   SOAK_HOURS=24 SOAK_SEED=7 ./test Soak
// SAVE_PICTURES=/tmp also draws each railway as it is at the end, or when something went wrong.
#include <gtest/gtest.h>
#include <malloc.h>

#include <filesystem>
#include <fstream>

#include "NetworkPicture.h"
#include "TestTrain.h"
#include "network/track/RouteCheck.h"
#include "network/track/TrackSet.h"

namespace {

int setting(const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

double usedMegabytes() { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; }

// What a unit takes up on the ground, seen from above.
struct RigidBody {
  const TrainController* train;
  Vector3 front, back;

  float distanceTo(Vector3 point) const {
    Vector3 way = back - front;
    return distance(point, front + way * clamp01(dot(point - front, way) / squaredLength(way)));
  }
};

bool touch(const RigidBody& a, const RigidBody& b) {
  constexpr float width = 1.6f, length = 11.5f;
  return a.train != b.train && distance(a.front, b.front) < 3 * length &&
         std::min({b.distanceTo(a.front), b.distanceTo(a.back), a.distanceTo(b.front), a.distanceTo(b.back)}) < width;
}

struct Soak : testing::Test {
  static constexpr double patience = 15 * 60;

  Ref<TrackManager> manager;
  List<int> stations;
  List<Ref<RouteDriver>> drivers;
  double longestWait = 0;

  Soak() { Scene::make("railway")->makeCurrent(); }
  ~Soak() override { close(); }

  void close() {
    setTimeScale(1);
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    drivers.clear();
    longestWait = 0;
    runFrame();
  }

  static Ref<TrainController> trainOf(const Ref<RouteDriver>& driver) {
    return driver->object().find<TrainController>();
  }

  void placeTrains(int count) {
    List<Ref<PlatformController>> stops = manager->platforms;
    rng().shuffle(stops);
    List<std::pair<int, int>> taken;
    for (const Ref<PlatformController>& stop : stops) {
      std::pair platform{stop->station_id, stop->platform_id};
      bool isLocal = drivers.count() % 2 == 1;
      if (drivers.count() == count || taken.contains(platform)) continue;
      if (isLocal && stations.indexOf(stop->station_id) > 1) continue;
      taken.add(platform);
      TrainPlan plan{"Train " + text(drivers.count() + 1), rng().integer(2, 16), 12, stop->direction};
      Ref<TrackItem> item = stop->item();
      float before = stop->direction == Direction::forward ? -5.0f : 5.0f;
      Ref<TrainController> train = layTrain(plan, item->connected_track, item->track_position + before);
      train->current_Station = stop->station_id;
      train->trainType = drivers.count() % 3 == 0 ? TrainType::express : TrainType::superfast;
      Ref<RouteDriver> driver = train->object().add<RouteDriver>();
      // Half of them are locals: the small station in the middle has room for few trains.
      driver->stations = isLocal ? List<int>{stations[0], stations[1]} : stations;
      drivers.add(driver);
    }
    ASSERT_EQ(drivers.count(), count);
  }

  void expectNobodyTouches() const {
    std::vector<RigidBody> bodies;
    for (const Ref<RouteDriver>& driver : drivers)
      for (Ref<TrainUnit> unit = trainOf(driver); unit; unit = unit->behind()) {
        Vector3 middle = unit->object().position(), half = unit->object().forward() * 5.75f;
        bodies.push_back({trainOf(driver).get(), middle + half, middle - half});
      }
    for (std::size_t i = 0; i < bodies.size(); ++i)
      for (std::size_t j = i + 1; j < bodies.size(); ++j)
        if (touch(bodies[i], bodies[j])) {
          ADD_FAILURE() << bodies[i].train->object().name() << " touches " << bodies[j].train->object().name();
          return;
        }
  }

  // Who stands for long waits for somebody, who waits for somebody ... who gets on.
  void expectReasonToStand(const Ref<RouteDriver>& driver) const {
    std::string story;
    Ref<TrainController> train = trainOf(driver);
    for (int i = 0; train && i < drivers.count(); ++i) {
      const RouteDriver& its = *train->object().find<RouteDriver>();
      if (gameTime() - its.standsSince < patience) return;
      story += train->object().name() + " " + its.doing + "; ";
      const TrainPathFinder& finder = *train->pathFinder;
      train = finder.selected_path ? finder.dependantTrain : finder.blockingTrain;
    }
    ADD_FAILURE() << "Standing without a reason: " << story;
  }

  // Each one belongs to the way that its train has before it.
  void expectNoForgottenReservations() const {
    for (const Ref<TrackType>& track : manager->tracks)
      for (const Ref<TrackItem>& item : track->track_items)
        for (int i = 0; i < item->getSubscribedNumber(); ++i) {
          Ref<TrackItem> train = item->getSubscribedItem(i);
          const TrainPathFinder& finder = *train->getTrainController()->pathFinder;
          bool wanted = finder.checkIfinPath(item);
          if (!wanted && item->trackItemType == TrackItemType::trackchange)
            for (const Ref<TrackItem>& end : item->_connectingTrack->connectedTrackItems)
              wanted = wanted || finder.checkIfinPath(end);
          EXPECT_TRUE(wanted) << item->object().path() << " is still reserved by " << train->object().name();
        }
  }

  void runMinute() {
    for (int second = 0; second < 60 && !HasFailure(); ++second) {
      for (int frame = 0; frame < 10; ++frame) runFrame();
      expectNobodyTouches();
    }
    for (const Ref<RouteDriver>& driver : drivers) {
      EXPECT_EQ(driver->passedAtRed, "") << driver->object().name();
      if (driver->doing.empty()) continue;
      longestWait = std::max(longestWait, gameTime() - driver->standsSince);
      expectReasonToStand(driver);
    }
    EXPECT_LT(longestWait, 3 * patience) << "others always come first";
    expectNoForgottenReservations();
    for (const LogLine& line : logLines()) EXPECT_EQ(line.severity, Severity::note) << line.text;
    clearLog();
  }

  void expectAllToEndTheirDay() {
    for (const Ref<RouteDriver>& driver : drivers) driver->callsItADay = true;
    for (const Ref<RouteDriver>& driver : drivers)
      for (int minute = 0; !driver->doing.empty() && !HasFailure(); ++minute) {
        EXPECT_LT(minute, 180) << driver->object().name() << " " << driver->doing;
        runMinute();
      }
    if (HasFailure()) return;
    for (const Ref<TrackType>& track : manager->tracks)
      for (const Ref<TrackItem>& item : track->track_items) {
        EXPECT_EQ(item->getSubscribedNumber(), 0) << item->object().path();
        EXPECT_TRUE(!item->_signalController || item->_signalController->actualState == SignalState::Red)
            << item->object().path();
      }
  }

  void soak(const std::string& route, int trains) {
    SCOPED_TRACE(route);
    clearLog();
    rng().seed(static_cast<std::uint64_t>(setting("SOAK_SEED", 1)));
    stations = spawn("routes/" + route)->find<TrackSetData>()->stationIDs;
    manager = openRailway();
    placeTrains(trains);
    setTimeScale(6);  // ten frames a second, as on the slowest phone
    int hours = setting("SOAK_HOURS", 1), arrivals = 0;
    double memory = 0;
    for (int minute = 0; minute < hours * 60 && !HasFailure(); ++minute) {
      runMinute();
      if (minute <= 30) memory = usedMegabytes();
    }
    EXPECT_LT(usedMegabytes() - memory, 1);
    for (const Ref<RouteDriver>& driver : drivers) arrivals += driver->arrivals;
    EXPECT_GT(arrivals, hours * trains);
    if (std::getenv("SOAK_HOURS"))
      std::cout << route << ": " << arrivals << " arrivals, longest wait " << longestWait / 60 << " minutes, memory "
                << memory << " to " << usedMegabytes() << " MB\n";
    if (const char* folder = std::getenv("SAVE_PICTURES"))
      std::ofstream(std::string(folder) + "/" + route + ".svg") << drawNetwork(*manager);
    expectAllToEndTheirDay();
    close();
  }
};

TEST_F(Soak, TwelveTrainsOnTheFirstRoute) { soak("Chennai-Bengaluru", 12); }

TEST_F(Soak, SixTrainsOnEveryRoute) {
  for (const auto& file : std::filesystem::directory_iterator(assetFolder() + "/routes"))
    if (file.path().extension() == ".json" && !HasFailure()) soak(file.path().stem(), 6);
}

}  // namespace
