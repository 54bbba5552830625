// The scenery of the cities along the current leg. Each city lives in a container scene, and goes with it.
#include "trip/loading/LoadRouteAssets.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/people/BenchComponent.h"
#include "trip/loading/StationAssets.h"

using namespace stage;

namespace {

// ReturnSceneName tries City0 to City9, so at most ten cities can be loaded at once; loadCity
// refuses another with a warning.
constexpr int containerScenes = 10;

// The cities on the way to the target stop, and those on the lines that branch off along it. Some appear twice.
List<Ref<CityClass>> citiesOfLeg() {
  const GamePlayTripData& trip = *MainController::_gamePlayTripData;
  Routeinfo& graph = *MainController::routeInfo;
  List<Ref<CityClass>> way = graph.GetInBetweenCityClass(trip.currentStop().station_id, trip.targetStop().station_id);
  List<Ref<CityClass>> cities = way;
  // For each pair of neighbours on the way, the first list that leads on to the next stop adds all
  // its cities. With a way of A, B, C and A's next_cities holding B and D, the result gains D and
  // a second B. The last city has no successor and adds nothing.
  for (int i = 0; i + 1 < way.count(); ++i)
    for (const auto* connections : {&way[i]->next_cities, &way[i]->previous_cities}) {
      if (!LoadRouteAssets::IsAvailableRoute(*connections, way[i + 1]->stationid)) continue;
      for (const CityConnectionData& connection : *connections) cities.add(connection.City);
      break;
    }
  // Season levels can name extra cities by id; ids that the graph does not know or that are
  // already listed are skipped.
  if (inSeason() && trip._gameDataForCareerWeekDays)
    for (int id : trip._gameDataForCareerWeekDays->spawnCity)
      if (Ref<CityClass> city = graph.GetCityClassFromID(id); city && !cities.contains(city)) cities.add(city);
  return cities;
}

std::string containerPath(const std::string& sceneName) { return "scenes/cities/" + sceneName; }

// The name is taken by value because the sequence lives on across frames. If no such scene is
// open, the wait ends at once.
Sequence closeScene(std::string name) {
  Ref<Scene> scene = Scene::named(containerPath(name));
  if (scene) scene->close();
  co_await until([&] { return !scene; });
}

}  // namespace

// toRoutes must be renewed first, since unloadUnneededCities compares against it. Unloading comes
// before loading so that the container scenes it frees can be used again in the same pass.
Sequence LoadRouteAssets::loadLegScenery() {
  toRoutes = citiesOfLeg();
  co_await nextFrame;
  co_await unloadUnneededCities();
  co_await nextFrame;

  _loadRouteObject.clear();
  // The loop runs over a copy because loadCity suspends and toRoutes may be replaced meanwhile. A
  // city that appears twice is loaded once: its first load enters it in routeObject, and
  // IsAvailableRoot then skips it.
  for (const Ref<CityClass>& city : List<Ref<CityClass>>(toRoutes))
    for (const StationDetails& details : stationAssets->_stationDetails)
      if (details.stationId == city->stationid && !IsAvailableRoot(city->stationid))
        co_await loadCity(city, details.stationAssetss);
  co_await nextFrame;
}

Sequence LoadRouteAssets::unloadUnneededCities() {
  // Entries are only marked here by emptying their scene name, so the index stays valid across the
  // waits; RemoveUnwantedRouteObject erases them together at the end.
  for (int i = 0; i < routeObject.count(); ++i) {
    RouteObject city = routeObject[i];
    if (IsAvailableRouteObject(city.id)) continue;
    co_await nextFrame;
    co_await closeScene(city.sceneName);
    // Once the exit has finished, exitRoutine is null again, but routeObject is then empty and the
    // index test still stops this pass.
    if (exitRoutine || i >= routeObject.count()) co_return;  // the trip is being left
    routeObject[i].sceneName.clear();
    RemoveUnwantedBenchData(city.id);
  }
  RemoveUnwantedRouteObject();
}

Sequence LoadRouteAssets::loadCity(Ref<CityClass> city, Ref<SceneObject> scenery) {
  std::string sceneName = ReturnSceneName();
  if (sceneName.empty()) co_return logWarning("No container scene is free for " + city->object().name());
  Ref<SceneObject> holder = SceneObject::make(city->object().name(), temp);
  // The entry reserves the container scene before the first wait, so ReturnSceneName cannot hand
  // out the same name again.
  routeObject.add({sceneName, city->stationid});

  int level = LevelIndex();
  Ref<AssetDetail> sets = scenery->find<AssetDetail>();
  // At level 2, a set with four details gets pieces 0, 1 and 2. An empty entry is skipped without
  // ending the set. The wait after each copy spreads the work over frames.
  for (const TrackSetDetail& set : sets->assets)
    for (int i = 0; i < set.details.count() && i <= level; ++i) {
      if (!set.details[i]) continue;
      _loadRouteObject.add(set.details[i]->copy(holder));
      co_await nextFrame;
    }
  // Benches are collected only now, when all pieces hang below the holder.
  _BenchRouteData.add(
      Shared<BenchRouteData>::make(BenchRouteData{city->stationid, holder->findAllBelow<BenchComponent>()}));
  // Started without waiting, so the next city can be built while this container scene opens.
  start(LoadSceneAndMoveObject(sceneName, holder));
}

Sequence LoadRouteAssets::LoadSceneAndMoveObject(std::string sceneName, Ref<SceneObject> objectToMove) {
  std::shared_ptr<SceneLoad> load = Scene::open(containerPath(sceneName), Opening::added);
  co_await until([&] { return load->done(); });
  if (!load->scene()) co_return logWarning("Target scene is not valid.");
  // The holder leaves its parent, temp, before the container scene takes it over.
  objectToMove->setParent(nullptr);
  load->scene()->take(objectToMove);
}

void LoadRouteAssets::UnloadScene() { exitRoutine = start(UnLoadAllScene()); }

Sequence LoadRouteAssets::UnLoadAllScene() {
  for (const RouteObject& city : List<RouteObject>(routeObject)) co_await closeScene(city.sceneName);
  routeObject.clear();
  exitRoutine = nullptr;
}

std::string LoadRouteAssets::ReturnSceneName() const {
  for (int i = 0; i < containerScenes; ++i) {
    // With City0 and City2 in use, this returns City1.
    std::string name = "City" + text(i);
    if (std::ranges::find(routeObject, name, &RouteObject::sceneName) == routeObject.end()) return name;
  }
  return "";
}

bool LoadRouteAssets::IsAvailableRoute(const List<CityConnectionData>& _cityConnectionDatas, int stationId) {
  return std::ranges::any_of(_cityConnectionDatas, [&](const auto& to) { return to.City->stationid == stationId; });
}

bool LoadRouteAssets::IsAvailableRoot(int id) const {
  return std::ranges::find(routeObject, id, &RouteObject::id) != routeObject.end();
}

bool LoadRouteAssets::IsAvailableRouteObject(int id) const {
  return std::ranges::any_of(toRoutes, [&](const Ref<CityClass>& city) { return city->stationid == id; });
}

void LoadRouteAssets::RemoveUnwantedBenchData(int id) {
  std::erase_if(_BenchRouteData, [&](const Shared<BenchRouteData>& benches) { return benches->routeId == id; });
}

void LoadRouteAssets::RemoveUnwantedRouteObject() {
  std::erase_if(routeObject, [](const RouteObject& city) { return city.sceneName.empty(); });
}
