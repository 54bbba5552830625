// The AI driver and its planner, on a line of three stations.
#include <gtest/gtest.h>

#include "core/start/MainController.h"
#include "network/SmallRailway.h"
#include "network/TestTrain.h"
#include "network/cities/Routeinfo.h"
#include "platform/drawing/Camera.h"
#include "stage/GameData.h"
#include "trains/ai/AITrainAssistant.h"
#include "trains/ai/AITrainManager.h"
#include "trains/building/TrainManager.h"
#include "trip/Game.h"

namespace {

// Runs AI trains over a line with stations near 500, 2500 and 4500, and a loop beside it that
// joins at the first station. A test parks a train, hands it to an AI driver with send or
// sendWithAiDriver, and then lets frames pass with within or wait until the driver's state, speed
// or position can be checked. Red signals come from trains parked in the way, which remove takes
// off again. The fixture fills in globals such as Game::AI_Stations and the time scale before a
// test and resets these two after it.
struct AiTrains : SmallRailway {
  Ref<TrackType> line = track("line", 6000), loop = track("loop", 6000);
  Ref<SignalController> middleStarter = signal(line, 2540);
  Ref<PlatformController> middle = platform(2, 1, line, 2500), end = platform(3, 1, line, 4500);

  AiTrains() {
    platform(1, 1, line, 500);
    platform(1, 2, loop, 500);
    signal(loop, 540);
    // A train on the loop leaves it at 600 and enters the line at 680, so from there on both
    // tracks share the line.
    connect(loop, 600, line, 680);
    for (float at : {540.0f, 1400.0f, 3400.0f}) signal(line, at);
    // Platforms for the way back stand 300 short of the forward ones, at 200, 2200 and 4200. Their
    // starters lie 40 further on in the direction of travel, hence the minus: 160, 2160 and 4160.
    for (auto [station, at] : {std::pair{1, 200.0f}, {2, 2200.0f}, {3, 4200.0f}}) {
      platform(station, 1, line, at, Direction::backward);
      signal(line, at - 40, "starter back", Direction::backward);
    }
    MainController::_gameData = Shared<GameData>::make();
    MainController::_gamePlayTripData = Shared<GamePlayTripData>::make();
    MainController::routeInfo = spawn("Tvq_Info/routeinfo")->find<Routeinfo>();
    Game::trainManager = spawn("TrainManager")->find<TrainManager>();
    Game::AI_Stations = {city(1), city(2)};
    open();
    // The game runs three times as fast. The limits below count game time, so they hold at this
    // scale as well.
    setTimeScale(3);
  }
  // Both values are global and would otherwise reach the tests that follow.
  ~AiTrains() override {
    Game::AI_Stations.clear();
    setTimeScale(1);
  }

  static Ref<CityClass> city(int id) { return MainController::routeInfo->GetCityClassFromID(id); }
  Ref<TrainController> park(const std::string& name, const Ref<TrackType>& on, float at) {
    Ref<TrainController> train = layTrain({name, 3, 12}, on->track, at);
    runSeconds(0.1f);
    return train;
  }
  Ref<AITrainManager> send(int to) { return sendWithAiDriver(park("ai", line, 502), 1, to); }

  // Checks the condition before each frame, so one that holds already costs no frame. It is
  // evaluated once more for the result, which makes a condition with side effects run again at the
  // end.
  static bool within(double gameSeconds, const std::function<bool()>& condition) {
    for (const double limit = gameTime() + gameSeconds; !condition() && gameTime() < limit;) runFrame();
    return condition();
  }
  static void wait(double gameSeconds) {
    within(gameSeconds, [] { return false; });
  }
  // The train has to move first; otherwise one that hasn't left yet would pass for one that has
  // stopped.
  static bool comesToAStand(const Ref<AITrainManager>& driver) {
    return within(20, [&] { return driver->speed > 0; }) && within(300, [&] { return driver->speed == 0; });
  }
  // The controller sits on one point of the train, and its parent holds the rest, so the parent is
  // destroyed. The refresh then makes the railway take stock of the trains that are left.
  void remove(const Ref<TrainController>& train) {
    train->object().parent()->destroyNow();
    manager->refreshAllTrains(nullptr);
  }
};

TEST_F(AiTrains, CruiseStopAtTheirPlatformAndTurnRoundForTheNextDestination) {
  Ref<AITrainManager> driver = send(2);
  Ref<TrainController> train = driver->trainController;
  ASSERT_TRUE(within(20, [&] { return driver->speed > 0; }));
  wait(10);
  EXPECT_NEAR(driver->speed, 30, 0.5);
  wait(30);
  // The driver holds 95 while its sound is active and 100 once that is switched off, as the next
  // steps show.
  EXPECT_EQ(driver->speed, 95) << "near the camera";
  driver->soundActiveFunc(false);
  wait(3);
  EXPECT_EQ(driver->speed, 100);
  // The entry at index 2 belongs to the platform at 2500: with the train at 1500 it should read
  // about 1000.
  EXPECT_NEAR(driver->dist_to_trackitem[2], 2500 - train->current_position, 2);

  ASSERT_TRUE(within(200, [&] { return driver->state == AIState::ReRoute; }));
  // The train stops about 30 short of the stop point at 2500.
  EXPECT_NEAR(train->current_position, 2470, 5);
  ASSERT_TRUE(within(20, [&] { return driver->speed > 0; }));
  EXPECT_EQ(train->target_station, 1);
  EXPECT_EQ(train->direction, Direction::backward);
  // Turned round, the head again stands 30 short of its stop point, now that of the backward
  // platform: 2200 + 30 = 2230.
  EXPECT_NEAR(train->current_position, 2230, 1);
  EXPECT_EQ(driver->aiTrainAssistant->stopsStopped, 1);
}

TEST_F(AiTrains, RunTwiceAsFastWhileAnotherTrainWaitsForThem) {
  Ref<AITrainManager> driver = send(2);
  ASSERT_TRUE(within(20, [&] { return driver->speed > 0; }));
  driver->trainController->isDependentTrain = true;
  wait(10);
  // Both figures are double those of a train nobody waits for: 30 after 10 seconds, and a target
  // of 95.
  EXPECT_NEAR(driver->speed, 60, 1);
  EXPECT_EQ(driver->target_speed, 190);
}

TEST_F(AiTrains, BrakeFrom250MetresForARedSignalAndGoOnWhenItClears) {
  // The obstacle stands beyond the next signal at 3400, and still the starter at 2540 has to hold
  // the train.
  Ref<TrainController> obstacle = park("obstacle", line, 3500);
  Ref<AITrainManager> driver = send(3);
  ASSERT_TRUE(within(20, [&] { return driver->speed > 0; }));
  ASSERT_TRUE(within(300, [&] { return driver->state == AIState::signalStop; }));
  EXPECT_EQ(middleStarter->actualState, SignalState::Red);
  // Braking begins at 2540 - 250 = 2290 and ends near 2540 - 93 = 2447, so it takes about 157.
  EXPECT_NEAR(driver->trainController->current_position, 2540 - 250, 2);
  ASSERT_TRUE(within(60, [&] { return driver->speed == 0; }));
  EXPECT_NEAR(driver->trainController->current_position, 2540 - 93, 5);
  remove(obstacle);
  EXPECT_TRUE(within(10, [&] { return driver->speed > 0; }));
}

TEST_F(AiTrains, PassNoSignalThatTurnsRedBeforeTheirPlatform) {
  const Ref<SignalController> home = signal(line, 2440);
  // The railway is already open, so a signal laid now has to be entered by hand.
  manager->AddTrackItem(home->object().find<TrackItem>());
  Ref<AITrainManager> driver = send(2);
  ASSERT_TRUE(within(300, [&] { return driver->state == AIState::approachingStation; }));
  // Makes sure that the train is still on its way to the signal at 2440; past it, the rest would
  // prove nothing.
  ASSERT_LT(driver->trainController->current_position, 2400);
  // The condition is used for its side effect: it sets the signal to red in every frame and
  // returns false, so that the full 60 seconds pass. Once this ends the signal can clear again,
  // and the train reaches its platform.
  within(60, [&] {
    home->changeSignalState(SignalState::Red, "");
    return false;
  });
  EXPECT_EQ(driver->speed, 0);
  EXPECT_LT(driver->trainController->current_position, 2440);
  EXPECT_TRUE(within(100, [&] { return driver->state == AIState::ReRoute; }));
}

TEST_F(AiTrains, WaitAtTheEndOfAHalfPathUntilThePlatformBeyondIsFree) {
  Ref<TrainController> occupant = park("occupant", line, 4490);
  Ref<AITrainManager> driver = send(3);
  ASSERT_TRUE(comesToAStand(driver));
  wait(60);
  EXPECT_EQ(driver->state, AIState::signalStop);
  // The train may wait anywhere from 2405 to 2495, short of the middle platform's stop point.
  EXPECT_NEAR(driver->trainController->current_position, 2450, 45);
  remove(occupant);
  EXPECT_TRUE(within(300, [&] { return driver->state == AIState::ReRoute; }));
  // ReRoute alone doesn't tell which station was reached; the position shows that it is the third.
  EXPECT_GT(driver->trainController->current_position, 4400);
}

TEST_F(AiTrains, AreWithdrawnUnseenAfter30SecondsWithoutAPathFromAStop) {
  Ref<AITrainManager> driver = send(2);
  ASSERT_TRUE(comesToAStand(driver));
  const Ref<SceneObject> camera = SceneObject::make("camera");
  camera->add<Camera>();
  // The camera stands 20 beside the train, so the player would see it vanish.
  camera->setPosition(driver->object().position() + Vector3{20, 2, 0});
  park("occupant", line, 400);
  park("neighbour", loop, 400);
  // Three times the 30 seconds after which an unseen train would be gone.
  wait(90);
  ASSERT_TRUE(driver) << "it would vanish before the player's eyes";
  // Now the camera is more than 2000 away, and the overdue withdrawal follows within 10 seconds.
  camera->setPosition({0, 0, 0});
  EXPECT_TRUE(within(10, [&] { return !driver; }));
}

TEST_F(AiTrains, AreWithdrawnAfter30SecondsWithoutAPathFromAStop) {
  Ref<AITrainManager> driver = send(2);
  ASSERT_TRUE(comesToAStand(driver));
  // From station 2 the train wants to go back to station 1. One train on the line and one on the
  // loop leave it no path there.
  park("occupant", line, 400);
  park("neighbour", loop, 400);
  wait(30);
  ASSERT_TRUE(driver);
  EXPECT_TRUE(within(10, [&] { return !driver; }));
  // The withdrawn train must not go on occupying its platform.
  EXPECT_TRUE(manager->isVacant(*middle));
}

TEST_F(AiTrains, KeepTheirSpacingOverASwitch) {
  Ref<AITrainManager> driver = sendWithAiDriver(park("ai", loop, 502), 1, 2);
  // Beyond 1000 on the line, the whole train has left the loop and passed the switch.
  ASSERT_TRUE(within(100, [&] { return driver->trainController->current_position > 1000; }));
  // Pushes the second unit 3 out of place. One second later the gaps must be 12 again, so the
  // spacing has to be restored while the train runs, not just kept.
  driver->trainController->behind()->mysplinewalkerdistance->position += 3;
  wait(1);
  for (Ref<TrainUnit> unit = driver->trainController; unit->behind(); unit = unit->behind())
    EXPECT_NEAR(unit->current_position - unit->behind()->current_position, 12, 0.01);
}

TEST_F(AiTrains, LeaveThePlayerTheLastPlatformOfAComingStop) {
  Ref<TrainController> player = park("player", loop, 502);
  player->isPlayer = true;
  Game::player = player->object();
  // Station 2 has one forward platform. As long as it is among the player's stops, the AI train
  // may not set out for it.
  for (int station : {1, 2})
    MainController::_gameData->StationList.add(Shared<StationListClass>::make(StationListClass{.station_id = station}));
  Ref<AITrainManager> driver = send(2);
  EXPECT_FALSE(within(40, [&] { return driver->speed > 0; }));
  // Takes station 2 off the player's list, and with it the reason to wait.
  MainController::_gameData->StationList.pop_back();
  EXPECT_TRUE(within(20, [&] { return driver->speed > 0; }));
}

TEST_F(AiTrains, LetThePlayerGoFirstThoughTheyReservedEarlier) {
  Ref<TrainController> obstacle = park("obstacle", line, 1000), player = park("player", loop, 502);
  // The player's platform at station 2, beside the line.
  connect(line, 1800, loop, 1880);
  platform(2, 2, loop, 2500);
  item(TrackItemType::block, loop, 700);
  runSeconds(0.2f);
  Ref<AITrainManager> driver = send(2);
  // The AI train must hold its path before the player looks for one, or the test wouldn't show
  // that the earlier claim gives way.
  ASSERT_TRUE(within(20, [&] { return driver->trainController->pathFinder->selected_path.has_value(); }));
  player->isPlayer = true;
  player->target_station = 2;
  MainController::_gameData->StationList = {Shared<StationListClass>::make(StationListClass{city(2)})};
  MainController::_gamePlayTripData->targetStationIndex = 0;
  player->pathFinder->refreshState = RefreshState::needs_refresh;
  player->pathFinder->startPathFinding(-1, ShortListEnum::shortest, -1);
  ASSERT_TRUE(within(20, [&] { return player->pathFinder->selected_path.has_value(); }));

  remove(obstacle);
  // With the obstacle gone, the AI train looks for its path anew and has to yield: its
  // dependantTrain then names the player.
  driver->trainController->pathFinder->refreshPath();
  wait(20);
  EXPECT_NE(player->pathFinder->getNextSignalItem()->_signalController->actualState, SignalState::Red);
  EXPECT_EQ(driver->speed, 0);
  EXPECT_EQ(driver->trainController->pathFinder->dependantTrain, player);
}

TEST_F(AiTrains, PlanTheirStopsAlongTheTripsRoute) {
  // Plans with a new planner each time and writes the stops as text: a ? marks a stop with
  // skipIfNoPlayer, a ! one with expressSkip.
  const auto plan = [](int from, AITrainType type) {
    Ref<AITrainAssistant> planner = SceneObject::make("planner")->add<AITrainAssistant>();
    planner->spawnStation = planner->comingFromId = from;
    planner->firstTime = true;
    planner->aiTrainType = type;
    planner->AssignStops(false);
    std::string stops;
    for (const StopInfo& stop : planner->stopInfos)
      stops += text(stop.stopId) + (stop.skipIfNoPlayer ? "?" : "") + (stop.expressSkip ? "!" : "") + " ";
    return stops;
  };
  MainController::_gameData->route_id = city(3)->route_id[0];  // Chennai 1, Arakkonam 3, Vaaniyambadi 4, Bengaluru 5
  MainController::_gamePlayTripData->ending_station = 7;
  // Repeated, so that a plan which changes from one call to the next would show.
  for (int round = 0; round < 8; ++round) {
    EXPECT_EQ(plan(5, AITrainType::local), "4 3 1 ");
    EXPECT_EQ(plan(1, AITrainType::express), "3! 4! 5! ");
    // Only the beginning is compared, as further stops may follow. Stations 6 and 7 aren't on the
    // trip's route and so carry the question mark.
    EXPECT_TRUE(plan(1, AITrainType::crossRoute).starts_with("3 4 5 6? 7? "));
    EXPECT_EQ(plan(19, AITrainType::local), "") << "Kota is on other routes";
  }
}

TEST_F(AiTrains, WhoHoldsThemUpCanBeMovedToItsPlatform) {
  park("obstacle", line, 3500);
  Ref<AITrainManager> ahead = send(3);
  ASSERT_TRUE(comesToAStand(ahead));
  Ref<AITrainManager> held = sendWithAiDriver(park("held", loop, 200), 1, 2);
  // With its driver disabled, the held train keeps the values set here by hand, and only the
  // routine started below acts.
  held->setEnabled(false);
  held->target_speed = 0;
  held->trainController->pathFinder->dependantTrain = ahead->trainController;
  // The place expected below is taken from the path, so its length is pinned first. The last item
  // but one is at 4200, which gives 4200 + 2 = 4202.
  ASSERT_EQ(ahead->trainController->pathFinder->selected_path->path.count(), 6);
  held->aiTrainAssistant->start(held->aiTrainAssistant->CheckDependentTrainAndSkip());
  EXPECT_NEAR(ahead->trainController->current_position, 4202, 0.5f) << "2 m behind the last item but one";

  // With a target of -1, the factor grows as the distance shrinks: 50 * 24 and 2 * 600 both make
  // 1200. Slowing from 100 to 30 over the same 50 takes only 4. The speed is set anew each time,
  // so every case starts alike.
  for (auto [distance, target, factor] : {std::tuple{50.0f, -1.0f, 24.0f}, {2, -1, 600}, {50, 30, 4}}) {
    held->speed = 100;
    held->setBraking(distance, target);
    EXPECT_EQ(held->braking_factor, factor);
  }
  AITrainAssistant& planner = *held->aiTrainAssistant;
  MainController::_gameData->route_id = city(3)->route_id[0];
  // Both flags go in the wrong way round, so each must be worked out from the route: station 4 is
  // on it, 7 isn't.
  const List<StopInfo> stops = AITrainAssistant::UpdateSkipIfNoPlayer({{4, true}, {7, false}});
  EXPECT_FALSE(stops[0].skipIfNoPlayer);
  EXPECT_TRUE(stops[1].skipIfNoPlayer) << "on another route";
  planner.stopInfos = stops;
  planner.aiTrainType = AITrainType::express;
  planner.sceneReloadInit();
  EXPECT_TRUE(planner.stopInfos.empty());
  EXPECT_EQ(planner.aiTrainType, AITrainType::none);
  EXPECT_EQ(planner.stationState, StationState::target_assigned);
}

}  // namespace
