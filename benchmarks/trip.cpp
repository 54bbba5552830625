// What a trip costs, played by the test driver from a fixed seed.
#include <algorithm>

#include "Aims.h"
#include "Heap.h"
#include "core/GameConstants.h"
#include "core/texts/LocalizationManager.h"
#include "events/SeasonTrip.h"
#include "freedrive/FreeDriveMenus.h"
#include "platform/assets/TemplatePreload.h"
#include "platform/services/Files.h"
#include "stations/people/PeopleManager.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"

namespace {

// From the tap on "start" to the trip's first frame, as the player waits for it: a frame lasts 1/60 s or as long as its
// work.
void startOfATrip(benchmark::State& state) {
  aimAt(state, 1500);
  RunningGame game;
  game.startAtMenu();
  runSeconds(0.5f);
  FreeDriveMenus::open();
  FreeDriveMenus::choose({});
  FreeDriveMenus::next();
  for (auto _ : state) {
    TestDriver player;
    double waited = 0;
    player.advance = [&] { waited += std::max(millisecondsOfFrame(), 1000.0 / 60); };
    player.tap(CommonPop::_commonPopController->nextB->object());
    player.waitFor("the trip", [] {
      return Scene::current()->number() == GameConstants::SceneIndex::GAME &&
             !DynamicLoad::instance->container->isActive();
    });
    state.SetIterationTime(waited / 1000);
  }
}
BENCHMARK(startOfATrip)->Iterations(1)->UseManualTime();

// Every frame of two legs with fifteen coaches in the heaviest traffic, from the trip's first frame to the end. The
// player owns every vehicle, so most AI trains are built from models that are not loaded yet. The figure in the first
// line is the median.
void frameOfATrip(benchmark::State& state) {
  aimAt(state, 0.5);
  rng().seed(1);
  RunningTrip trip;
  trip.prepare({.via = {StationName::Chennai, StationName::Vaaniyambadi}, .coaches = 15, .traffic = 2});
  trip.ownEveryVehicle();
  if (!trip.open()) return state.SkipWithError("the trip never started");
  readInBackgroundWithoutDisplay(true);  // as it is for a player
  List<double> frames;
  for (auto _ : state) {
    TestDriver driver;
    driver.advance = [&] { frames.add(millisecondsOfFrame()); };
    driver.startEngine();
    driver.driveToTheEnd();
    std::ranges::sort(frames);
    state.SetIterationTime(frames[frames.count() / 2] / 1000);
  }
  readInBackgroundWithoutDisplay(false);
  aimAt(state, "99th percentile, ms", frames[frames.count() * 99 / 100], 2);
  aimAt(state, "longest, ms", frames.back(), 16);
}
BENCHMARK(frameOfATrip)->Iterations(1)->UseManualTime();

// The first 30 s with open doors at a great terminus, with fifteen coaches in the heaviest traffic. The figure in the
// first line is the median.
void frameWhileBoarding(benchmark::State& state) {
  aimAt(state, 0.5);
  rng().seed(1);
  RunningTrip trip;
  if (!trip.start(
          {.via = {StationName::Arakkonam, StationName::Chennai, StationName::Arakkonam}, .coaches = 15, .traffic = 2}))
    return state.SkipWithError("the trip never started");
  List<double> frames;
  int boarded = 0;
  for (auto _ : state) {
    TestDriver driver;
    driver.startEngine();
    driver.driveUntil([] { return TestDriver::read().toStation.value_or(INFINITY) < 250; });
    List<double> approach;
    driver.advance = [&] { approach.add(millisecondsOfFrame()); };
    driver.driveToNextStop();
    aimAt(state, "longest as the platforms fill, ms", std::ranges::max(approach), 16);
    driver.waitFor("the door panel", TestDriver::offersDoors);
    driver.wait(2);
    driver.advance = [&] {
      frames.add(millisecondsOfFrame());
      boarded = std::max(boarded, trip.hub().peopleManager->peopleMoveToTrain.count());
    };
    driver.pressDoors();
    driver.wait(30);
    std::ranges::sort(frames);
    state.SetIterationTime(frames[frames.count() / 2] / 1000);
  }
  if (boarded == 0) return state.SkipWithError("nobody boarded");
  aimAt(state, "99th percentile, ms", frames[frames.count() * 99 / 100], 2);
  aimAt(state, "longest, ms", frames.back(), 16);
}
BENCHMARK(frameWhileBoarding)->Iterations(1)->UseManualTime();

struct Census {
  double heapKilobytes = 0, objects = 0, components = 0, listeners = 0;

  static Census take() {
    finishWriting();
    clearLog();
    Census census{.heapKilobytes = static_cast<double>(heapBytes()) / 1024};
    for (const Ref<SceneObject>& root : allRoots()) census.count(*root);
    census.listeners = DynamicLoad::instance->sceneReload.handlerCount() +
                       DynamicLoad::instance->loadingScreen.handlerCount() +
                       LocalizationManager::LangChanged.handlerCount();
    return census;
  }
  void count(const SceneObject& object) {
    ++objects;
    components += object.components().count();
    for (const Ref<SceneObject>& child : object.children()) count(*child);
  }
};

// What ten more trips leave behind.
void countGrowth(benchmark::State& state, const std::function<void()>& driveTen) {
  const Census before = Census::take();
  for (auto _ : state) driveTen();
  const Census after = Census::take();
  // Lists and pools keep some room, which varies by a few kilobytes.
  aimAt(state, "heap growth, kB", after.heapKilobytes - before.heapKilobytes, 64);
  aimAt(state, "more objects", after.objects - before.objects, 0);
  aimAt(state, "more components", after.components - before.components, 0);
  aimAt(state, "more listeners", after.listeners - before.listeners, 0);
}

// Through the menus, after two that fill the caches.
void tenTrips(benchmark::State& state) {
  RunningGame game;
  game.startAtMenu();
  runSeconds(0.5f);
  const auto drive = [](int trips) {
    for (int trip = 0; trip < trips; ++trip) {
      rng().seed(1);
      FreeDriveMenus::startTrip();
      TestDriver driver;
      driver.startEngine();
      driver.driveToTheEnd();
      FreeDriveMenus::leaveEndScreen();
    }
  };
  drive(2);
  countGrowth(state, [&] { drive(10); });
}
BENCHMARK(tenTrips)->Iterations(1);

// Five stories twice, after each has been played once: with several parts, cables, a cricket match, a helicopter and
// animals.
void tenStories(benchmark::State& state) {
  SeasonTrip story;
  story.isImpatient = true;
  const auto playAll = [&] {
    for (const EventEnum level : {EventEnum::maintenanceSeason, EventEnum::filmShoot, EventEnum::Cricket_Bat,
                                  EventEnum::People_Rescue, EventEnum::Snow_Leopard}) {
      rng().seed(1);
      story.driver.topSpeed = level == EventEnum::maintenanceSeason || level == EventEnum::filmShoot ? 45 : 1000;
      if (!story.start(level)) throw Error(nameOf(level) + " does not open");
      for (bool isOver = false; !isOver; story.goOn()) {
        if (!story.playToReport(1200)) throw Error(nameOf(level) + " does not end");
        isOver = SeasonTrip::isOver();
      }
      if (!story.trip.waitForMenu()) throw Error(nameOf(level) + " does not lead back");
      runSeconds(3);
    }
  };
  playAll();
  countGrowth(state, [&] { playAll(), playAll(); });
}
BENCHMARK(tenStories)->Iterations(1);

}  // namespace
