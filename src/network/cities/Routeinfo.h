// The route catalogue: the city graph, trip planning on it, and queries on a trip's list of stops.
//
// Cities lie on lines. A train running forward goes to the next cities of its line, one running backward to the
// previous ones. Lines branch where routes meet, at a city or a junction; only there may a train reverse.
//
// Routeinfo.cpp implements the graph, Routeinfo.TripStops.cpp the stops.
#pragma once

#include "content/IconInfoController.h"
#include "network/cities/CityClass.h"
#include "network/cities/RouteClass.h"

struct StationListClass;

// One path from city to city.
struct RouteInfoMenu {
  List<Ref<CityClass>> cities;
};

class Routeinfo : public Component {
 public:
  using Stops = List<Shared<StationListClass>>;

  Ref<IconInfoController> routeInfoController;
  List<Ref<CityClass>> cities;
  List<Ref<RouteClass>> routeClass;  // by route id

  // These return the first matching city, or null.
  Ref<CityClass> GetCityClassFromID(int id) const;
  Ref<CityClass> GetCityClassFromStationName(StationName stationName) const;
  Ref<RailNetworkData> GetCityClassFromRailNetworkStationName(StationName stationName) const;  // not used
  // Optionally only those where trains may start.
  List<Ref<CityClass>> GetCityClassesFromRouteId(int route_id, bool isSpawn) const;
  Asset<Texture> GetThumbnail(int id);
  Asset<Texture> GetThumbnail(int id, int type);

  // Neighbours -------------------------------------------------------------------------------------------------------
  // On a city's own line, or all others at the junction there; each learns its direction. The game uses neither.
  List<Ref<CityClass>> GetNextCities(Ref<CityClass> currentCity) const;
  List<Ref<CityClass>> GetPreviousCities(Ref<CityClass> currentCity) const;
  // How trains leave a city and reach its neighbours, for those that they reach running in that direction.
  struct CityAndDirectionStruct {
    Ref<CityClass> city;
    MapDirection direction;
  };
  List<CityAndDirectionStruct> getAdjacentCities(Ref<CityClass> _city, Direction _direction) const;
  MapDirection getMapDirection(int _current_station, int _next_station) const;
  bool checkIfEndStation(int _station_id) const;  // whether its line ends there

  // Ways to a city: all of them, in CityList_Route -------------------------------------------------------------------
  List<RouteInfoMenu> CityList_Route;
  void ToandFrom(int fromId, int toId);
  void ToandFromBasedOnStopCount(int fromId, int stopCount);     // destinations among that many nearby cities
  void ToBasedOnStopCount(int fromId, int toId, int stopCount);  // the shortest path is counted from its end
  void FromStationOnlyPassing(int fromId, int toId);             // falls back to another city if there is no path
  RouteInfoMenu GetCitiesList() const;                           // the shortest path found; empty if there is none
  List<Ref<CityClass>> GetInBetweenCityClass(int from, int to);  // the shortest path, including both ends
  Stops GetInBetweenStation(int from, int to);                   // the same, as stops

  // Collects the cities reachable from `root`, limited to the stop count if one is given.
  void Traverse(Ref<CityClass> root, List<Ref<CityClass>>& toRoutes, int stopCount) const;
  int toRouteSelection(int cityId, const List<Ref<CityClass>>& toRoutes) const;  // the city's index in the list, or 0
  void TraverseTravelCity(Ref<CityClass> root, Ref<CityClass> dest, Direction _direction, RouteInfoMenu _Route);

  // Ways to the ends of all lines, in Route_List ---------------------------------------------------------------------
  List<RouteInfoMenu> Route_List;
  const List<RouteInfoMenu>& getAllPossibleRoutes(Ref<CityClass> root, Direction direction);
  // The paths without their first city, cut off where they leave the trip's route.
  const List<RouteInfoMenu>& getAllPossibleRoutesTrimmed(Ref<CityClass> root, Direction direction);
  void TraverseTravelCity(Ref<CityClass> root, Direction _direction, RouteInfoMenu _Route);
  void TraverseTravelCityDest(Ref<CityClass> root, Direction direction, RouteInfoMenu _Route, Ref<CityClass> dest);

  // The stops of a trip ----------------------------------------------------------------------------------------------
  // Marks where the train changes to another route.
  const Stops& UpdateCityStateRouteChange(const Stops& _cities) const;
  const Stops& UpdateCityStateRotate(const Stops& _cities) const { return UpdateCityStateRouteChange(_cities); }
  void StopStateChanged();  // marks the trip's route changes and reversals
  void StopStateChanged(const Stops& stops);
  // While stops are being chosen: the directions in which the train would continue to a city, after the trip's stops
  // and an optional extra one.
  MapDirection MapDirectionData(Ref<CityClass> city, Shared<StationListClass> pre) const;
  // The state of a stop that is added at the end: there the train neither turns nor changes. The game does not use it.
  StopState DirectionData(Ref<CityClass> /*nextCity*/) const { return StopState::none; }
  // The station where the train leaves the route or first reverses on it; -1 if the trip doesn't use the route.
  int getLastStationIDinRouteNew(const Stops& cities, int _route_id, int _start_index) const;
  float TotalKilometer(const Stops& stationLists) const;

  // The running trip -------------------------------------------------------------------------------------------------
  int GetTargetStation();  // targets the next stop that is not skipped; -1 if there is none
  int GetTargetStationId() const;
  Ref<CityClass> GetNextCity(int id);  // the city after this one; null at the trip's end
  // The station after `fromStation`: from the trip's stops for the player, on the shortest path for AI trains. Returns
  // 0 if there is none.
  int GetNextStationId(bool IsAi, int fromStation, int toStation);
  int routeIdReturn(int CurrentCity);  // the route that continues from a stop
  // The route that a train uses between two cities. Planning, downloading and driving must agree on it, or a trip could
  // continue past the end of its route's rails.
  static std::optional<int> sharedRoute(const CityClass& from, const CityClass& to);

  DESCRIBED(Routeinfo)

 private:
  void search(Ref<CityClass> from, Ref<CityClass> to);
  List<Ref<CityClass>> reachable(const Ref<CityClass>& from, int stopCount) const;

  MapDirection previous;  // of the last leg
};
