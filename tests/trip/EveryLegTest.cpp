// The test driver runs routes from end to end in the heaviest traffic. The suite drives one of them;
// tools/drive-every-leg drives all, in both directions, and sums up how long the player had to wait.
#include <gtest/gtest.h>

#include "freedrive/setup/StopPlan.h"
#include "network/Collisions.h"
#include "network/cities/CityClass.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "stations/stops/StationStopController.h"
#include "trains/ai/AITrainManager.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/ending/EndController.h"

namespace {

constexpr float longestWait = 180;  // seconds on one leg

// Whether the player stands for want of a path, or at a Red signal. Boarding behind a Red signal counts too.
bool isHeld() {
  const TrainPathFinder& finder = *RunningTrip::driver().trainController->pathFinder;
  if (PlayerTrainManager::speed > 0) return false;
  if (!finder.selected_path) return finder.status != PathFinderStatus::idle;
  Ref<TrackItem> signal = finder.getNextSignalItem();
  return signal && signal->_signalController->actualState == SignalState::Red;
}

// With `changesCoaches` the coaches are left at the second station, and others are fetched from the third.
void driveInTraffic(const List<StationName>& via, bool changesCoaches = false) {
  const char* seed = std::getenv("TRAFFIC_SEED");
  RunningTrip trip;
  ASSERT_TRUE(trip.prepare({.via = via, .traffic = 2}));
  trip.ownEveryVehicle();
  if (GameData& plan = *MainController::_gameData; changesCoaches) {
    stopPlan::setCoachWork(plan.StationList, 1, TrainState::deCouple, -1);
    stopPlan::setCoachWork(plan.StationList, 2, TrainState::couple, plan.coach_id);
  }
  rng().seed(static_cast<std::uint64_t>((seed ? std::atoi(seed) : 1) * 1000 + static_cast<int>(via[0]) * 31 +
                                        static_cast<int>(via[1])));
  ASSERT_TRUE(trip.open());
  const auto stops = MainController::_gameData->StationList;
  TestDriver driver;
  float held = 0;
  std::string touching;
  driver.advance = [&] {
    runFrame();
    if (!InputController::everythingInitialised || !Game::playerTrainManager) return;  // between two routes
    if (isHeld()) held += frameTime();
    if (frameCount() % 20 == 0 && touching.empty()) touching = touchingTrains(*TrackChangeTechController::trackManager);
  };
  driver.startEngine();
  for (int leg = 1; leg < stops.count(); ++leg) {
    const std::string name = stops[leg - 1]->city->object().name() + " - " + stops[leg]->city->object().name();
    ASSERT_TRUE(driver.driveToNextStop()) << name << ": result " << MainController::endResult << ", held " << held;
    ASSERT_EQ(touching, "") << name;
    EXPECT_LE(held, longestWait) << name;
    const auto running = std::ranges::count_if(Game::AITrains, [](const auto& train) { return train != nullptr; });
    if (seed)
      std::cout << "held " << static_cast<int>(held) << " s, " << running << " of " << Game::AITrains.count()
                << " trains left: " << name << std::endl;
    held = 0;
  }
  EXPECT_GT(Game::AITrains.count(), 1);
  driver.driveToTheEnd();
  EXPECT_EQ(MainController::endResult, TripResult::completed);
}

TEST(InTraffic, TheDriverGetsFromChennaiToVaaniyambadi) {
  driveInTraffic({StationName::Chennai, StationName::Vaaniyambadi});
}

TEST(EveryLegOfARoundTrip, DISABLED_IsDrivenInTrafficWithAChangeOfCoaches) {
  driveInTraffic({StationName::Chennai, StationName::Vaaniyambadi, StationName::Chennai}, true);
}

struct EveryLeg : testing::TestWithParam<std::tuple<std::pair<StationName, StationName>, bool>> {};

TEST_P(EveryLeg, DISABLED_IsDrivenInTraffic) {
  auto [from, to] = std::get<0>(GetParam());
  if (std::get<1>(GetParam())) std::swap(from, to);
  driveInTraffic({from, to});
}

using enum StationName;
const std::pair<StationName, StationName> routeEnds[] = {
    {Chennai, Bengalurujn},   {Bengalurujn, Mumbaijn}, {Mumbaijn, Vadodarajn}, {Vadodarajn, Ahmedabad},
    {Vadodarajn, Ratlamjn},   {Ratlamjn, Mathurajn},   {Kota, Jaipur},         {Agra, NewDelhi},
    {Vishakapatnam, Chennai}, {Howrah, Vishakapatnam}, {Asansol, Kharagpur}};
INSTANTIATE_TEST_SUITE_P(, EveryLeg, testing::Combine(testing::ValuesIn(routeEnds), testing::Bool()));

}  // namespace
