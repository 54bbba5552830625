// Builds the world of the driving scene: loads the route's package, places its track, starts the bootstrap, and keeps
// the scenery of the cities along the current leg loaded, each in a container scene of its own.
#pragma once

#include "platform/platform.h"

namespace platform {
class Material;
}
class CityClass;
class Game;
class StationAssets;
struct BenchRouteData;
struct CityConnectionData;
struct DownloadResultDataNew;

// A city whose scenery is loaded.
struct RouteObject {
  std::string sceneName;  // its container scene; empty once unloaded
  int id = 0;             // its station id
};

struct CitiesClass {};  // the game does not use it

class LoadRouteAssets : public Component {
 public:
  static inline int timeindex = 0;  // the detail level of animations; wheels turn above 1

  List<Asset<Material>> nightMaterials;  // lit at night

  Ref<SceneObject> routeAssets;  // the route package's template
  Ref<StationAssets> stationAssets;
  Ref<SceneObject> temp;        // "Assets_Parent", which holds all that is made here
  Ref<SceneObject> essentials;  // the track and the scenery that is always loaded
  Ref<Game> gameController;
  List<RouteObject> routeObject;
  List<Ref<CityClass>> toRoutes;            // the cities that the current leg needs
  List<Ref<SceneObject>> _loadRouteObject;  // the pieces that the last pass made
  List<Shared<BenchRouteData>> _BenchRouteData;
  SequenceHandle loadRouteAssets, exitRoutine;
  Event<> terrianSettings;  // the game does not raise it

  // The loading pass. True: the whole set-up at the start of a trip; false: the scenery of a later leg.
  Sequence InstantiateObject(bool _isChange);
  // Unloads all cities; exitRoutine is set until that is done.
  void UnloadScene();
  // Gives up a trip that cannot be set up: logs the cause, tells the player and returns to the menu.
  void abandonTrip(const std::string& cause);

  // Detail and light --------------------------------------------------------------------------------------------------
  static int LevelIndex();  // scenery pieces up to this index are loaded
  static int detailLevel(int quality, int freeMegabytes);
  static int MemorySetup();  // available memory in MB
  void PerformanceSetting();
  void ChangeState();  // lights nightMaterials on a night trip
  static void AnalyticsForNewSeason();

  // Loaded cities -----------------------------------------------------------------------------------------------------
  std::string ReturnSceneName() const;  // the first free container scene; empty when all ten are used
  static bool IsAvailableRoute(const List<CityConnectionData>& _cityConnectionDatas, int stationId);
  bool IsAvailableRoot(int id) const;         // the city is loaded
  bool IsAvailableRouteObject(int id) const;  // the leg needs the city
  void RemoveUnwantedBenchData(int id);
  void RemoveUnwantedRouteObject();

  DESCRIBED(LoadRouteAssets)

 protected:
  void onStart() override;

 private:
  Sequence startUp();
  void InstantiateAbsentChapter();
  void LoadedFromLocal(const DownloadResultDataNew& _drdn);
  void AllCompleted();
  Sequence placeEssentials();
  Sequence loadLegScenery();
  Sequence unloadUnneededCities();
  Sequence loadCity(Ref<CityClass> city, Ref<SceneObject> scenery);
  Sequence LoadSceneAndMoveObject(std::string sceneName, Ref<SceneObject> objectToMove);
  Sequence openTrip();
  Sequence watchLoading();
  Sequence UnLoadAllScene();

  bool opened = false, abandoned = false;
};
