// Twelve AI trains on the first route, going from station to station for hours, and some on each of the other routes.
// Longer, and with other seeds:
//   SOAK_HOURS=24 SOAK_SEED=7 ./test Soak
// SAVE_PICTURES=/tmp also draws each railway as it is at the end, or when something went wrong.
#include <gtest/gtest.h>
#include <malloc.h>

#include <filesystem>
#include <fstream>

#include "Collisions.h"
#include "NetworkPicture.h"
#include "Setting.h"
#include "TestTrain.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/track/RouteCheck.h"
#include "network/track/TrackSet.h"
#include "trains/ai/AITrainAssistant.h"
#include "trains/ai/AITrainManager.h"
#include "trains/building/TrainManager.h"
#include "trip/Game.h"

namespace {

// Adds the heap's blocks in use and those mapped on their own. Freed memory that the allocator
// keeps for later is not counted, so it does not look like a leak.
double usedMegabytes() { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; }

// Notes what a driver must never do.
struct Inspector : Component {
  std::string passedAtRed;
  // Starts at the moment the inspector is added, so a new train has its full patience before it.
  double movedAt = gameTime();
  void signalCrossed(Ref<TrackItem> signal) {
    if (signal->_signalController->actualState == SignalState::Red) passedAtRed = signal->object().path();
  }
  DESCRIBED(Inspector)
};

struct Soak : testing::Test {
  // Seconds of game time that a train may stand still before the test fails.
  static constexpr double patience = 20 * 60;

  Ref<TrackManager> manager;
  List<int> stations;
  List<Ref<AITrainManager>> drivers;
  int placed = 0, arrivals = 0;
  double longestWait = 0;

  Soak() { Scene::make("railway")->makeCurrent(); }
  ~Soak() override { close(); }

  void open(const std::string& route) {
    // Must be set before the loop below asks it for the cities.
    MainController::routeInfo = spawn("Tvq_Info/routeinfo")->find<Routeinfo>();
    Game::trainManager = spawn("TrainManager")->find<TrainManager>();
    stations = spawn("routes/" + route)->find<TrackSetData>()->stationIDs;
    Game::AI_Stations.clear();  // an earlier trip leaves its own
    for (int station : stations) Game::AI_Stations.add(MainController::routeInfo->GetCityClassFromID(station));
    manager = openRailway();
  }

  void close() {
    setTimeScale(1);
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    Game::AI_Stations.clear();
    drivers.clear();
    longestWait = placed = arrivals = 0;
    runFrame();
  }

  // Also replaces the trains that were withdrawn for want of a path.
  void fillUpTo(int count) {
    // References to withdrawn trains compare equal to null; dropping them frees their places in
    // the count.
    std::erase(drivers, nullptr);
    List<Ref<PlatformController>> stops = manager->platforms;
    rng().shuffle(stops);
    for (const Ref<PlatformController>& stop : stops) {
      // Passes over stops once there are enough trains, and those with nowhere to go or with a
      // train in the way. So fewer than count may be placed, and the next minute tries again.
      if (drivers.count() == count || stop->possible_targets_ids.empty() || !manager->isVacant(*stop)) continue;
      Ref<TrackItem> item = stop->item();
      TrainPlan plan{"Train " + text(++placed), rng().integer(2, 16), 12, stop->direction};
      float past = stop->direction == Direction::forward ? 2.0f : -2.0f;
      Ref<TrainController> train = layTrain(plan, item->connected_track, item->track_position + past);
      drivers.add(sendWithAiDriver(train, stop->station_id, rng().pick(stop->possible_targets_ids)));
      train->trainSignalCrossed.add(train->object().add<Inspector>().get(), &Inspector::signalCrossed);
      if (item->getSubscribedNumber() > 0) manager->RemoveAllSubscribtion(train, drivers.back()->_trainData);
    }
  }

  // Who waits for whom, beginning with that train.
  static std::string queueBehind(Ref<TrainController> train) {
    std::string story;
    // Stops after eight trains, since trains that wait for each other in a circle would have no
    // last one.
    for (int i = 0; train && i < 8; ++i, train = train->pathFinder->dependantTrain) {
      Ref<TrackItem> signal = train->pathFinder->getNextSignalItem();
      story += train->object().name() + " " + nameOf(train->object().find<AITrainManager>()->state) + " before " +
               (signal ? signal->object().name() : "no signal") + "; ";
    }
    return story;
  }

  // Each one belongs to the way that its train has before it.
  void expectNoForgottenReservations() const {
    for (const Ref<TrackType>& track : manager->tracks)
      for (const Ref<TrackItem>& item : track->track_items)
        for (int i = 0; i < item->getSubscribedNumber(); ++i) {
          Ref<TrackItem> train = item->getSubscribedItem(i);
          const TrainPathFinder& finder = *train->getTrainController()->pathFinder;
          // A switch may be reserved at an end that is not in the way itself, so it also counts as
          // wanted if one of its other ends is.
          bool wanted = finder.checkIfinPath(item);
          if (!wanted && item->trackItemType == TrackItemType::trackchange)
            for (const Ref<TrackItem>& end : item->_connectingTrack->connectedTrackItems)
              wanted = wanted || finder.checkIfinPath(end);
          EXPECT_TRUE(wanted) << item->object().path() << " is still reserved by " << train->object().name();
        }
  }

  void runSecond() {
    // Ten frames make a second of game time at the scale that soak sets, so the two numbers belong
    // together.
    for (int frame = 0; frame < 10; ++frame) runFrame();
    EXPECT_EQ(touchingTrains(*manager), "");
    for (const Ref<AITrainManager>& driver : drivers) {
      if (!driver) continue;
      Inspector& inspector = *driver->object().find<Inspector>();
      if (driver->speed > 0) inspector.movedAt = gameTime();
      longestWait = std::max(longestWait, gameTime() - inspector.movedAt);
      // A failed ASSERT leaves this method alone, which is why the loops in soak ask HasFailure
      // themselves.
      ASSERT_LT(longestWait, patience) << queueBehind(driver->trainController);
      ASSERT_EQ(inspector.passedAtRed, "") << driver->object().name();
      // Takes the count and sets it back to zero, so that a stop is not added again in the next
      // second.
      arrivals += std::exchange(driver->aiTrainAssistant->stopsStopped, 0);
    }
  }

  void expectEmptyRailwayWithoutTrains() {
    for (const Ref<AITrainManager>& driver : drivers)
      if (driver) manager->RemoveAllSubscribtion(driver->trainController, driver->_trainData);
    // The reservations are given back first; the railway then has a second to settle before its
    // items are checked.
    runSeconds(1);
    for (const Ref<TrackType>& track : manager->tracks)
      for (const Ref<TrackItem>& item : track->track_items) {
        EXPECT_FALSE(item->isTrainOrCoach()) << item->object().path();
        EXPECT_EQ(item->getSubscribedNumber(), 0) << item->object().path();
        EXPECT_TRUE(!item->_signalController || item->_signalController->actualState == SignalState::Red)
            << item->object().path();
      }
  }

  void soak(const std::string& route, int trains) {
    SCOPED_TRACE(route);
    // Seeded anew for each route, so that a route draws the same numbers whether or not others ran
    // before it.
    rng().seed(static_cast<std::uint64_t>(setting("SOAK_SEED", 1)));
    open(route);
    setTimeScale(6);  // ten frames a second, as on the slowest phone
    int hours = setting("SOAK_HOURS", 1);
    double memory = 0;
    for (int minute = 0; minute < hours * 60 && !HasFailure(); ++minute) {
      fillUpTo(trains);
      for (int second = 0; second < 60 && !HasFailure(); ++second) runSecond();
      expectNoForgottenReservations();
      // The figure of the first 31 minutes is replaced until the railway has warmed up, then
      // stays. Growth after that must be below 1 MB.
      if (minute <= 30) memory = usedMegabytes();
    }
    EXPECT_LT(usedMegabytes() - memory, 1);
    // More than two arrivals per train and hour: above 24 for twelve trains in one hour.
    EXPECT_GT(arrivals, 2 * hours * trains);
    // Trains placed beyond the wanted number replaced withdrawn ones: 15 placed for 12 makes 3.
    if (std::getenv("SOAK_HOURS"))
      std::cout << route << ": " << arrivals << " arrivals, " << placed - trains << " trains withdrawn, longest wait "
                << longestWait / 60 << " minutes, memory " << memory << " to " << usedMegabytes() << " MB\n";
    if (const char* folder = std::getenv("SAVE_PICTURES"))
      std::ofstream(std::string(folder) + "/" + route + ".svg") << drawNetwork(*manager);
    // Comes after the picture, because it gives back the reservations that the picture shows.
    expectEmptyRailwayWithoutTrains();
    close();
  }
};

TEST_F(Soak, TwelveTrainsOnTheFirstRoute) { soak("Chennai-Bengaluru", 12); }

TEST_F(Soak, SixTrainsOnEveryRoute) {
  // After a route has failed, the remaining ones are skipped.
  for (const auto& file : std::filesystem::directory_iterator(assetFolder() + "/routes"))
    if (file.path().extension() == ".json" && !HasFailure()) soak(file.path().stem(), 6);
}

}  // namespace

DESCRIPTION(Inspector, Component)
