/*
 * Sets up a trip for tests and moves it along by waiting on the game's own state. `prepare` writes
 * the plan into the records that MainController shares, `open` loads the driving scene from them,
 * and `startEngine` taps the key; they must come in this order. hub() and driver() dereference
 * objects of the driving scene, so the later steps need it open. The waits run frames up to a time
 * limit, and the functions report failure as false.
 */
#include "trip/RunningTrip.h"

#include "content/AllAssetManager.h"
#include "content/EngineInfo.h"
#include "core/GameConstants.h"
#include "core/records/BuilderData.h"
#include "core/records/OptionsData.h"
#include "network/cities/Routeinfo.h"
#include "stations/stops/StationStopController.h"
#include "trip/TripTimingData.h"
#include "trip/cab/DrivingController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"

namespace {

// The scene can be current while the loading cover still hides it, so both are checked.
bool showsScene(int number) {
  return Scene::current()->number() == number && !DynamicLoad::instance->container->isActive();
}

// Joins the stations between neighbouring cities. One list ends with the city that begins the
// next, so that last entry is dropped first: in Chennai, Arakkonam, Chennai the middle city
// appears once. Fewer than two cities give an empty list, from which prepare could not take a
// first and last stop.
Routeinfo::Stops stopsVia(const List<StationName>& cities) {
  Routeinfo& graph = *MainController::routeInfo;
  auto id = [&](StationName name) { return graph.GetCityClassFromStationName(name)->stationid; };
  Routeinfo::Stops stops;
  for (int i = 1; i < cities.count(); ++i) {
    if (!stops.empty()) stops.pop_back();
    stops.addAll(graph.GetInBetweenStation(id(cities[i - 1]), id(cities[i])));
  }
  return stops;
}

}  // namespace

bool RunningTrip::prepare(const TripPlan& plan) {
  if (!MainController::instance && !game.startAtMenu()) return false;
  Ref<AssetBundleClass> engine = MainController::allAssetManager->GetEngineClassFromCareer(plan.engine);
  Ref<AssetBundleClass> coach = MainController::allAssetManager->GetCoachClassFromCareer(plan.coach);
  Game::gamemode = GameMode::custom_mode;
  MainController::gamePlayScreen = GamePlayScreen::GamePlayScreen;
  record().ClearFinalData();

  // Level 0 still lets cities send out trains; only a negative level empties the line, and it
  // leaves the option as it was.
  for (const Ref<CityClass>& city : MainController::routeInfo->cities) city->isAISpawn = plan.traffic >= 0;
  if (plan.traffic >= 0) MainController::optionData->graphicsData[2].graphicsLevel = plan.traffic;

  GameData& data = *MainController::_gameData;
  record().sampleTimer = data.timer = plan.hour;
  data.weather = plan.weather;
  data.engine_id = engine->id;
  data.is_OnlyEngine = plan.coach == TrainCoach::None;
  // The coach is read only if the train has any.
  data.coach_id = data.is_OnlyEngine ? 0 : coach->id;
  data.number_of_cars = plan.coaches;
  data.direction = SideDetection::Front;
  data.StationList = stopsVia(plan.via);
  // Stops carry their own engine and coaches, so the plan's train is written to all of them before
  // the timetable and route are worked out.
  for (const Shared<StationListClass>& stop : data.StationList) {
    stop->engineId = data.engine_id;
    stop->coachId = data.coach_id;
    stop->isEngineOnly = data.is_OnlyEngine;
    stop->stopState = StopState::none;
  }
  MainController::routeInfo->StopStateChanged();
  MainController::_tripTimingData->TraverseTimeTravelCity(data.timer);
  data.route_id = MainController::routeInfo->routeIdReturn(0);
  record().starting_station = data.StationList.front()->station_id;
  record().ending_station = data.StationList.back()->station_id;
  record().engineClass = engine->object().find<EngineClass>();
  return true;
}

void RunningTrip::ownEveryVehicle() {
  for (const Shared<BuilderDataValue>& vehicle : MainController::builderData->_builderDataValue)
    MainController::builderData->BuilderDataFeedSepartelyRequirement(vehicle->builderId);
}

bool RunningTrip::open() {
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::GAME, false);
  return runUntil([] { return showsScene(GameConstants::SceneIndex::GAME); }, 10);
}

bool RunningTrip::startEngine(bool withDoors) {
  Ref<SceneObject> key = hub().engineStartController->engineStartButton->object();
  // The key grows into view and is tapped at full size. If it never gets there the tap is tried
  // anyway, and the wait below reports the failure.
  runUntil([&] { return key->isActiveInScene() && key->scale().x >= 1; }, 10);
  if (!withDoors) DoorScript::DoorTaskHandled = hub().doorScript->isCameraChanged = true;
  RunningGame::tap(key);
  return waitUntilReadyToLeave();
}

bool RunningTrip::waitUntilReadyToLeave() {
  return runUntil(
      [] {
        // Tested first, because hub() and driver() below would otherwise dereference null.
        if (!InputController::everythingInitialised || !Game::playerTrainManager) return false;
        Ref<SceneObject> levers = hub().drivingControls->container;
        return driver().playerPathStatus == PlayerPathStatus::in_path && levers->isActiveInScene() &&
               levers->scale().x >= 1;
      },
      30);
}

// Sets the speed anew at each check, and to 0 within 3 metres of the target, so that the game
// itself counts the stop. The top speed is raised if needed, never lowered, and put back
// afterwards.
bool RunningTrip::runToNextStop(float kmh) {
  constexpr float standsShortBy = 3;  // metres
  int stopsBefore = StationStopController::stationStoppedCount, topSpeed = PlayerTrainManager::maxspeed;
  PlayerTrainManager::maxspeed = std::max(topSpeed, static_cast<int>(kmh));
  // The limit allows for about 8.3 km at any speed, plus a minute: 160 s at 300 km/h, 360 s at
  // 100.
  runUntil(
      [&] {
        if (StationStopController::stationStoppedCount > stopsBefore || hub().endController->hasEnded()) return true;
        PlayerTrainManager::speed = driver().GetNextStationDistance() > standsShortBy ? kmh : 0;
        return false;
      },
      30000 / kmh + 60);
  PlayerTrainManager::maxspeed = topSpeed;
  // The wait also ends with the trip, so only the count tells whether a stop was made.
  return StationStopController::stationStoppedCount > stopsBefore;
}

bool RunningTrip::waitForMenu() {
  return runUntil([] { return showsScene(GameConstants::SceneIndex::MENU); }, 30);
}
