// The companion of an AI driver. It plans the train's stops, tells the network how far the train has got between two
// of them, and holds it at the platform until it has a path and a clear signal.
#pragma once

#include "platform/platform.h"

class AITrainManager;
class CityClass;
class TrackItem;
class TrainController;
struct RouteInfoMenu;

// Above no_deadlock, the network counts the train as bound for its target.
ENUM(StationState, reached_station, deadlock, no_deadlock, target_assigned, path_found, signal_free, cruising)
ENUM(AITrainType, none, local, express, crossRoute)  // the game spawns only local trains

struct StopInfo {
  int stopId = 0;
  bool skipIfNoPlayer = true;  // the city is not on the trip's route
  bool expressSkip = false;    // an express runs through
};

// The game does not use it.
struct TrackTrainStation {
  int currentStation = 0, targetStation = 0;
  Ref<TrackItem> tempStation;
};

class AITrainAssistant : public Component {
 public:
  using Cities = List<Ref<CityClass>>;

  Ref<AITrainManager> aitrainmanager;
  Ref<TrainController> trainController;
  AITrainType aiTrainType = AITrainType::none;
  StationState stationState = StationState::reached_station;
  int spawnStation = 0;
  int currentStation = 0;  // where it stands or last stood
  int comingFromId = 0;    // a cross-route plan avoids this station
  int stopsStopped = 0;
  bool firstTime = false;              // the next plan starts at spawnStation
  Ref<TrackItem> lastTrackItem;        // the platform of its last stop
  List<StopInfo> stopInfos;            // in travel order
  List<StopInfo> stopInfos_projected;  // planned ahead, for a dead end
  List<StopInfo> stopInfosHistory;
  SequenceHandle departTimerRoutine;

  void Init();  // links it with the driver, and closes the departure gate

  // Planning. With `deadEnd` the plan goes to stopInfos_projected ----------------------------------------------------
  void AssignTypeAndStops(bool deadEnd);
  void AssignStops(bool deadEnd);
  // The cities of the trip's route after `root`, along its next cities if `direction` is true; else the other way.
  static Cities SelectLocalCities(Ref<CityClass> root, bool direction);
  static Cities TryChooseRouteWithEndingStation(const List<RouteInfoMenu>& routes);
  static Cities RemoveNonLocalCities(Cities cities);  // cuts the list before the first city that is not installed
  void AssignStopCriteria(const Cities& cities, bool deadEnd, AITrainType type);

  // The departure gate -----------------------------------------------------------------------------------------------
  void ReachedStation();           // opens only after the driver has assigned a new target
  void ReachedStationFirstTime();  // the target is assigned already

  // The game does not use these.
  void sceneReloadInit();
  static List<StopInfo> UpdateSkipIfNoPlayer(List<StopInfo> stops);
  Sequence CheckDependentTrainAndSkip();  // while the train is held, moves those that it waits for to their platforms

  DESCRIBED(AITrainAssistant)

 private:
  Cities citiesBeyond(const Ref<CityClass>& last) const;
  Sequence DepartTimer();
  Sequence DepartTimerFirstTime();
  Sequence DepartStateHandler();
};
