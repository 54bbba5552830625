/*
 * Prepares the shared state of a trip and then sets its parts going in an order that later steps
 * rely on. startUp resets the class-wide fields, creates the train builder, waits until the track
 * network is complete, and starts placing the player's train. Once that train has a driver, each
 * found path leads to SpawnCoach. After this the frame callback just passes control to the input
 * controller, and coachName supplies names to both the player's train and the traffic.
 */
#include "trip/Game.h"

#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "network/routing/PathFinder.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/building/TrainManager.h"
#include "trip/CheckFrameRate.h"
#include "trip/InputController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/loading/LoadRouteAssets.h"
#include "ui/UIManager.h"

using namespace stage;

DESCRIPTION(Game, Component, trainName, freightTrainName, permitAssets)
DESCRIPTION(CheckFrameRate, Component)

namespace {

// The stations of the route at which other trains may start, the player's first.
List<Ref<CityClass>> trafficStations() {
  const Routeinfo& cities = *MainController::routeInfo;
  List<Ref<CityClass>> stations = cities.GetCityClassesFromRouteId(plan().route_id, true);
  Ref<CityClass> start = cities.GetCityClassFromID(trip().currentStop().station_id);
  // Removed first so that the player's station does not appear twice once it is put in front.
  stations.remove(start);
  stations.insertAt(0, start);
  return stations;
}

void markFirstTripOfInstall() {
  // The stored preference outlasts the run, so the frame rate check is created once per
  // installation.
  if (preferences::has("checkFrame")) return;
  hub().checkframerate = SceneObject::make("Checkframerate")->add<CheckFrameRate>();
  preferences::set("checkFrame", 1);
}

}  // namespace

void Game::onStart() { start(startUp()); }

void Game::onFrame() {
  // The controller may not exist yet while the trip is still being set up.
  if (inputController) inputController->MyUpdate();
}

Sequence Game::startUp() {
  // Class-wide fields outlive the scene, so what an earlier trip left in them is cleared here.
  AITrains.clear();
  propsAssetBundles = nullptr;
  cityId = platform_id = link_stationId = link_platformId = 0;
  UIManager::firstGame = true;
  alltrainName = trainName;
  loadRouteAsstes->gameController = this;
  trainManager = spawn("TrainManager")->find<TrainManager>();
  // Must be in place before SpawnPlayer runs, which expects the head point as soon as the builder
  // is done.
  trainManager->EnginePointReturnEvent.add(this, &Game::OnPointReturned);
  co_await nextFrame;

  locomotiveId = 0;
  AI_Stations = trafficStations();
  co_await until([] { return TrackChangeTechController::trackManager != nullptr; });
  usedIDs = {};
  isInitialised = false;
  co_await nextFrame;

  uniqueID = 0;
  pathfinder = object().add<PathFinder>();
  Ref<TrackManager> network = TrackChangeTechController::trackManager;
  co_await until([&] { return network->checkIfAllPlatformsInitialized(); });
  network->calculateTargetsForAllPlatforms();
  network->AssignTrackItemId();
  co_await nextFrame;

  // Not awaited, because this sequence has to subscribe to the path finder while the player's
  // train is still being completed.
  start(SpawnPlayer());
  markFirstTripOfInstall();
  // By then its driver listens to the path finder, and is first to know the new target.
  co_await until([] { return playerTrainManager && playerTrainManager->stationStopController; });
  playerTrainManager->trainController->pathFinder->pathFoundEvent.add(this, &Game::pathFoundEventFired);
}

std::string Game::coachName() {
  uniqueID = rng().integer(0, alltrainName.count());
  std::string name = alltrainName[uniqueID];
  alltrainName.removeAt(uniqueID);
  // With three names the pool is full again after the third call, so the fourth train may repeat a
  // name.
  if (alltrainName.empty()) alltrainName = trainName;
  return name;
}
