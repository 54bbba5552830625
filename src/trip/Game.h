// The root of a trip. It waits for the route's track network, places the player's train on its platform, has the hub
// initialise the controllers, and then drives the hub every frame. Its class-wide fields are the state that all parts
// of a trip share.
//
// A trip comes to life in this order: LoadRouteAssets (route package, scenery) -> Gameinstantiator (hub, weather, this
// root, clock) -> Game (train) -> InputController (controllers) -> StationStopController (first stop, path).
#pragma once

#include <optional>

#include "stage/EventCustom.h"
#include "stage/GameMode.h"

class AITrainAssistant;
class AITrainManager;
class AssetBundleClass;
class CityClass;
class InputController;
class LoadRouteAssets;
class PathFinder;
class PayLoadResourceManager;
class PlayerTrainManager;
class TierData;
class TimeData;
class TrackItem;
class TrackSet;
class TrackSetData;
class TrainManager;
struct CityConnectionData;
struct DownloadResultDataNew;

// The loaded model template of a train package.
struct TrainDetails {
  int trainId = 0;  // the package id
  Ref<SceneObject> trainAdressable;
};

class Game : public Component {
 public:
  static inline GameMode gamemode = GameMode::playnow;
  static inline EngineState engineState = EngineState::Off;

  // The parts of the running trip; all empty outside of one.
  static inline Ref<SceneObject> GameScene;  // holds everything that the trip makes
  static inline Ref<SceneObject> player;     // the head point of the player's train
  static inline Ref<PlayerTrainManager> playerTrainManager;
  static inline Ref<InputController> inputController;
  static inline Ref<TrainManager> trainManager;
  static inline Ref<TimeData> gameTimeData;
  static inline Ref<TierData> tierData;
  static inline Ref<LoadRouteAssets> loadRouteAsstes;
  static inline Ref<PathFinder> pathfinder;
  static inline Ref<TrackSet> trackSet;
  static inline Ref<TrackSetData> trackSetData;

  // Where the player's train is and goes.
  static inline Ref<TrackItem> currentStation;                // the platform it started from; later its target
  static inline Ref<TrackItem> target_station;                // the platform it heads for or stands at
  static inline int cityId = 0;                               // the station it stands at or last left
  static inline int platform_id = 0;                          // and the platform's number there
  static inline int link_stationId = 0, link_platformId = 0;  // where its path ends
  static inline int compartment_count = 0, total_target_stations = 0;

  // Other trains.
  static inline List<Ref<CityClass>> AI_Stations;  // where they may start; the player's station first
  static inline List<Ref<AITrainManager>> AITrains;
  static inline List<std::string> alltrainName;  // the names not handed out yet
  static inline std::array<List<int>, 2> usedIDs;
  static inline int uniqueID = 0;
  static inline bool isInitialised = false;  // the first of them are placed: the hub may complete

  static inline bool reLoadScene = false;    // the trip goes on in a new driving scene, on another route
  static inline bool isJuction = false;      // this scene is such a continuation
  static inline bool isReload = false;       // a driving scene has been opened in this run
  static inline bool RepeatGamePlay = true;  // the menu was shown since the last trip

  List<std::string> trainName, freightTrainName;
  Ref<SceneObject> permitAssets;  // a load for units with a "LoadPoint", or none

  int locomotiveId = 0;                                      // the last id given to a train set
  Ref<SceneObject> engineModel, coachModel;                  // the packages' templates
  Ref<SceneObject> engine_model, engine_power, coach_model;  // their children "EngineModel", "EnginePower", "Coach"
  Ref<SceneObject> returned_point;                           // the head point of the train built last
  List<TrainDetails> _allTrainData;

  // The player's train ------------------------------------------------------------------------------------------------
  Sequence SpawnPlayer();
  static int No_Of_CompartmentCount();
  // Places the coaches that wait at the target platform, if it is a coupling stop and the full path to it is found.
  void SpawnCoach();
  Sequence CoachSpawnOnly();

  // Train models ------------------------------------------------------------------------------------------------------
  // Fills the model fields from the cache, the built-in resources or the local store. They stay empty when the
  // package cannot be loaded.
  Sequence loadTrainModel(Ref<AssetBundleClass> package);
  void AddTrainDetails(int id, Ref<SceneObject> trainAdressable);
  Ref<SceneObject> GetAsyncOperationHandle(int trainId) const;  // the cached template; none when there is none
  void LoadAssetBundle(Ref<AssetBundleClass> asset);
  void OnDownloadComplete(const DownloadResultDataNew& data);
  void OnPointReturned(Ref<SceneObject> engine);

  // Dressing. Each step sets its flag when it is done, with or without its package ------------------------------------
  bool isTextureChanged = false, isPropsPlaced = false, tradeItemPlaced = false;
  Ref<AssetBundleClass> skinEngineAssetBundles, skinCoachAssetBundles, propsAssetBundles;  // in use
  Ref<SceneObject> coachmodle;                     // the head point of the train whose wagons are loaded
  Sequence TextureChanging(int skinId);            // the skin of this engine package, then those of the coaches
  Sequence PropsPlaced(int propsId);               // the cab prop chosen for this engine package
  Sequence PropsPlacement(Ref<SceneObject> temp);  // from the prop package's template
  Sequence loadWagons(Ref<SceneObject> head);      // those behind that point, with one kind of load that suits them
  void TradeItemPayloadClass();                    // the same for coachmodle, without waiting; the game does not use it
  void PlacedTradeItem(Ref<PayLoadResourceManager> payloadResourceManager);
  std::string coachName();  // a name that no other train of the trip has, until all are used

  // Other trains: Game.Traffic.cpp ------------------------------------------------------------------------------------
  int row = 0;                   // spawn attempts so far
  bool spawnTrainCheck = false;  // a train is being placed: the builder and the model fields are in use
  // What the player owns and has installed. AI trains take no goods engines.
  List<Ref<AssetBundleClass>> totalengineclassList, goodsEngineList, engineclassList, coachList;
  Sequence SpawnEnemy();
  // Places nothing if the station is too full, or if the train could deadlock its destination.
  Sequence spawnTrain(Ref<CityClass> aiStation, std::optional<AiStationDetails> aiStationDetails);
  // One of the planned stops; -1 if there is none.
  static int DestinationStationId(int aiStationId, Ref<AITrainAssistant> aITrainAssistant, bool isParallelAction);
  static bool AvailableAiStation(int stationId);
  static bool AvailableAiStationGameData(int stationId);  // whether a coming stop asks for a train at that station
  static void RemoveUnwantedData();
  // The game does not use these three.
  static void getUniqueID(int type, int length);        // draws an unused number below `length` into uniqueID
  static const CityConnectionData* PlayerPlatFormId();  // of the player's leg; null if there is none
  static int GetPlatFormId();                           // one of its racing platforms without a train; -1 if none

  DESCRIBED(Game)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence startUp();
  Sequence placeWaitingCoaches();
  Sequence dressPlayer();
  Sequence applySkin(Ref<AssetBundleClass> vehicle);
  Sequence loadContent(Ref<AssetBundleClass> package, Ref<SceneObject>* content);  // leaves it empty on failure
  void pathFoundEventFired() { SpawnCoach(); }

  struct TrainOrder;
  Sequence spawnRandomTraffic();
  Sequence spawnTrainsOfLevel();
  static void planJourney(TrainOrder& order);
  Sequence buildTrain(TrainOrder order);
  Ref<AITrainManager> addDriver(SceneObject& head, const TrainOrder& order);

  // Between loadContent() and the loader's event.
  Ref<AssetBundleClass> pendingPackage;
  Ref<SceneObject> arrivedContent;
};
