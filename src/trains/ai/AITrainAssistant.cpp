/*
 * Plans an AI train's stops and holds the train at a platform until it may leave. A plan takes
 * cities from the route graph, extends them for a cross-route train, cuts them where the installed
 * content ends and stores them as stops. The departure gate is one polling routine whose progress
 * is kept in stationState; the driver moves that state on when it has a new target, and the gate
 * then waits for the path and the signal. Init has to come first, as it sets the links to the
 * driver and the train controller that the gate relies on.
 */
#include "trains/ai/AITrainAssistant.h"

#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"

using namespace stage;

DESCRIPTION(AITrainAssistant, Component, stationState)

namespace {

// A change that the gate waits for is noticed up to this much late.
constexpr float gatePeriod = 0.1f;  // seconds

Routeinfo& graph() { return *MainController::routeInfo; }
bool isOnTripRoute(const CityClass& city) { return city.route_id.contains(plan().route_id); }

// One installed route is enough for a city that lies on several, and a city without routes counts
// as installed.
bool isInstalled(const Ref<CityClass>& city) {
  return city->route_id.empty() || std::ranges::any_of(city->route_id, [](int id) {
           Ref<AssetBundleClass> package = graph().routeClass[id]->object().find<AssetBundleClass>();
           return AssetBundleDownload::isOnDevice(package);
         });
}

bool passes(const RouteInfoMenu& route, int station) {
  return std::ranges::any_of(route.cities, [&](const Ref<CityClass>& city) { return city->stationid == station; });
}

// The routes to the ends of all lines, without the city that they start from.
List<RouteInfoMenu> routesAfter(const Ref<CityClass>& city, Direction direction) {
  List<RouteInfoMenu> routes = graph().getAllPossibleRoutes(city, direction);
  // citiesBeyond appends these cities to a plan that already ends with the starting city, which
  // would otherwise be in it twice. Each route must hold at least that city.
  for (RouteInfoMenu& route : routes) route.cities.removeAt(0);
  return routes;
}

}  // namespace

void AITrainAssistant::Init() {
  aitrainmanager = object().find<AITrainManager>();
  aitrainmanager->aiTrainAssistant = this;
  trainController = object().find<TrainController>();
  ReachedStationFirstTime();
}

void AITrainAssistant::sceneReloadInit() {
  // With this cleared, the next plan starts at currentStation and not at spawnStation.
  firstTime = false;
  aiTrainType = AITrainType::none;
  stopInfos.clear();
  Init();
}

// Planning ------------------------------------------------------------------------------------------------------------

void AITrainAssistant::AssignTypeAndStops(bool deadEnd) {
  // A dead-end plan keeps the train's type and the current stops, since it only looks ahead from
  // them.
  if (!deadEnd) {
    stopInfos_projected.clear();
    aiTrainType = AITrainType::local;
  }
  AssignStops(deadEnd);
}

void AITrainAssistant::AssignStops(bool deadEnd) {
  (deadEnd ? stopInfos_projected : stopInfos).clear();
  // Read after the clearing above: a normal plan has just emptied stopInfos and so starts at
  // currentStation, while a dead-end plan still finds the current stops and starts at the first of
  // them. With firstTime set, both start at spawnStation.
  const int from = firstTime ? spawnStation : stopInfos.empty() ? currentStation : stopInfos[0].stopId;
  const bool direction =
      firstTime ? rng().integer(0, 2) == 1 : trainController->mapDirection.leave_Direction != Direction::forward;
  Cities cities = SelectLocalCities(graph().GetCityClassFromID(from), direction);
  if (aiTrainType == AITrainType::crossRoute && !cities.empty()) cities.addAll(citiesBeyond(cities.back()));
  AssignStopCriteria(RemoveNonLocalCities(cities), deadEnd, aiTrainType);
  firstTime = false;
}

AITrainAssistant::Cities AITrainAssistant::SelectLocalCities(Ref<CityClass> root, bool direction) {
  // The wanted direction is only a preference. At the end of a line it may have no routes, and
  // then the other one is tried; the plan is empty only if both have none.
  for (bool forward : {direction, !direction}) {
    const auto& routes = graph().getAllPossibleRoutesTrimmed(root, forward ? Direction::forward : Direction::backward);
    if (!routes.empty()) return rng().pick(routes).cities;
  }
  return {};
}

AITrainAssistant::Cities AITrainAssistant::citiesBeyond(const Ref<CityClass>& last) const {
  List<RouteInfoMenu> routes = routesAfter(last, Direction::forward);
  // One forward route through comingFromId is enough to reject them all and take the backward
  // routes, which are not checked in the same way.
  bool leadsBack = std::ranges::any_of(routes, [&](const RouteInfoMenu& route) { return passes(route, comingFromId); });
  return TryChooseRouteWithEndingStation(leadsBack ? routesAfter(last, Direction::backward) : routes);
}

AITrainAssistant::Cities AITrainAssistant::TryChooseRouteWithEndingStation(const List<RouteInfoMenu>& routes) {
  // The first route that passes the trip's ending station wins; chance decides only when none
  // does.
  for (const RouteInfoMenu& route : routes)
    if (passes(route, trip().ending_station)) return route.cities;
  return routes.empty() ? Cities() : rng().pick(routes).cities;
}

AITrainAssistant::Cities AITrainAssistant::RemoveNonLocalCities(Cities cities) {
  auto missing = std::ranges::find_if_not(cities, isInstalled);
  // Installed, installed, missing, installed leaves two cities. If the very first is missing, the
  // list stays whole.
  if (missing != cities.begin()) cities.erase(missing, cities.end());
  return cities;
}

// In a local plan, a city on the trip's route gets false for both flags, and one off it gets true
// for skipIfNoPlayer. Only an express plan sets expressSkip, and only for cities on the trip's
// route.
void AITrainAssistant::AssignStopCriteria(const Cities& cities, bool deadEnd, AITrainType type) {
  for (const Ref<CityClass>& city : cities)
    (deadEnd ? stopInfos_projected : stopInfos)
        .add({city->stationid, !isOnTripRoute(*city), isOnTripRoute(*city) && type == AITrainType::express});
  stopInfosHistory.addAll(stopInfos);
}

List<StopInfo> AITrainAssistant::UpdateSkipIfNoPlayer(List<StopInfo> stops) {
  for (StopInfo& stop : stops) stop.skipIfNoPlayer = !isOnTripRoute(*graph().GetCityClassFromID(stop.stopId));
  return stops;
}

// The departure gate --------------------------------------------------------------------------------------------------

void AITrainAssistant::ReachedStation() {
  // The old gate is stopped first, so that two of them never write stationState or release the
  // train side by side.
  departTimerRoutine.stop();
  departTimerRoutine = start(DepartTimer());
}

void AITrainAssistant::ReachedStationFirstTime() {
  departTimerRoutine.stop();
  departTimerRoutine = start(DepartTimerFirstTime());
}

Sequence AITrainAssistant::DepartTimer() {
  stationState = StationState::reached_station;
  co_await DepartStateHandler();
}

Sequence AITrainAssistant::DepartTimerFirstTime() {
  stationState = StationState::target_assigned;
  co_await DepartStateHandler();
}

Sequence AITrainAssistant::DepartStateHandler() {
  // ReRouteNew in the driver sets deadlock while it looks for a platform and target_assigned once
  // it has one, which ends this wait. After DepartTimerFirstTime the state is already past it.
  while (stationState == StationState::reached_station || stationState == StationState::deadlock)
    co_await seconds(gatePeriod);
  co_await until([this] { return trainController && trainController->pathFinder; });
  Ref<TrainPathFinder> finder = trainController->pathFinder;
  while (finder->completion_state == PathCompletionState::no_path) co_await seconds(gatePeriod);
  stationState = StationState::path_found;

  // The signal is fetched anew at each poll, and having none counts as not clear, so the train
  // stays until there is one that isn't red.
  const auto isSignalClear = [&] {
    Ref<TrackItem> signal = finder->getNextSignalItem();
    return signal && signal->_signalController->actualState != SignalState::Red;
  };
  while (!isSignalClear()) co_await seconds(gatePeriod);
  stationState = StationState::signal_free;
  co_await nextFrame;

  // Only this call sets the train going, and the driver ignores it unless the train is stopped.
  aitrainmanager->ReadyToDepart();
  stationState = StationState::cruising;
  departTimerRoutine = nullptr;
}

Sequence AITrainAssistant::CheckDependentTrainAndSkip() {
  for (;; co_await seconds(1)) {
    if (!aitrainmanager || !trainController || !trainController->pathFinder || aitrainmanager->target_speed != 0)
      continue;
    // An even chance between clearing the whole chain of waiting trains and only the first of
    // them.
    const bool wholeChain = rng().integer(0, 2) == 0;
    List<Ref<TrainController>> awaited;
    // The check against the list ends the walk when trains wait for each other in a circle: if A
    // waits for B and B for A, each is added once. The list is complete before any train is moved,
    // so a move can't disturb the walk.
    for (Ref<TrainController> train = trainController->pathFinder->dependantTrain; train && !awaited.contains(train);
         train = wholeChain ? train->pathFinder->dependantTrain : nullptr)
      awaited.add(train);
    for (const Ref<TrainController>& train : awaited)
      if (!train->isPlayer) network().SkipTrackItemForSingleTrain(train);
  }
}
