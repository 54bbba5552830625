// The root of a trip.
#pragma once

#include "trip/GameMode.h"

class CityClass;
class InputController;
class PathFinder;
class PlayerTrainManager;
class TrackSet;
class TrackSetData;

// Takes the route's scenery away with the trip.
// stand-in: the trip's route loader
class LoadRouteAssets : public Component {
 public:
  SequenceHandle exitRoutine;
  void UnloadScene() {}

  DESCRIBED(LoadRouteAssets)
};

// stand-in: what menus and records ask of a trip; the trip itself comes with its own code
class Game : public Component {
 public:
  static inline GameMode gamemode = GameMode::playnow;
  static inline bool RepeatGamePlay = false;
  static inline bool reLoadScene = false;  // the trip is starting again
  static inline Ref<LoadRouteAssets> loadRouteAsstes;
  static inline Ref<InputController> inputController;  // none outside of a trip
  static inline List<Ref<CityClass>> AI_Stations;      // where other trains may start
  static inline Ref<PathFinder> pathfinder;
  static inline Ref<PlayerTrainManager> playerTrainManager;
  static inline Ref<TrackSet> trackSet;
  static inline Ref<TrackSetData> trackSetData;

  DESCRIBED(Game)
};
