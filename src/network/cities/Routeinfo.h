// The route catalogue: the graph of all cities, which plans trips, and what becomes of a trip's list of stops.
//
// Cities lie on lines. A train that runs forward goes to the next cities of its line, one that runs backward to the
// previous ones. Where routes meet, lines branch, at a city or at a junction; only there may a train turn round.
//
// The source is in two files: Routeinfo.cpp for the graph, and TripStops.cpp for the stops.
#pragma once

#include "content/IconInfoController.h"
#include "network/cities/CityClass.h"
#include "network/cities/RouteClass.h"

struct StationListClass;

// One way from city to city.
struct RouteInfoMenu {
  List<Ref<CityClass>> cities;
};

class Routeinfo : public Component {
 public:
  using Stops = List<Shared<StationListClass>>;

  Ref<IconInfoController> routeInfoController;
  List<Ref<CityClass>> cities;
  List<Ref<RouteClass>> routeClass;  // by route id

  // The first city in the list that fits; none when there is none.
  Ref<CityClass> GetCityClassFromID(int id) const;
  Ref<CityClass> GetCityClassFromStationName(StationName stationName) const;
  Ref<RailNetworkData> GetCityClassFromRailNetworkStationName(StationName stationName) const;
  List<Ref<CityClass>> GetCityClassesFromRouteId(int route_id, bool isSpawn) const;  // or only where trains may start
  Asset<Texture> GetThumbnail(int id);
  Asset<Texture> GetThumbnail(int id, int type);

  // Neighbours -------------------------------------------------------------------------------------------------------
  // On a city's own line, or all others at the junction there; each learns its direction.
  List<Ref<CityClass>> GetNextCities(Ref<CityClass> currentCity) const;
  List<Ref<CityClass>> GetPreviousCities(Ref<CityClass> currentCity) const;
  // How trains leave a city and reach its neighbours, for those that they reach running in that direction.
  struct CityAndDirectionStruct {
    Ref<CityClass> city;
    MapDirection direction;
  };
  List<CityAndDirectionStruct> getAdjacentCities(Ref<CityClass> _city, Direction _direction) const;
  MapDirection getMapDirection(int _current_station, int _next_station) const;
  bool checkIfEndStation(int _station_id) const;  // of its line

  // Ways to a city: all of them, in CityList_Route -------------------------------------------------------------------
  List<RouteInfoMenu> CityList_Route;
  void ToandFrom(int fromId, int toId);
  void ToandFromBasedOnStopCount(int fromId, int stopCount);     // to any of that many cities around
  void ToBasedOnStopCount(int fromId, int toId, int stopCount);  // the shortest one is told from its end
  void FromStationOnlyPassing(int fromId, int toId);             // to another city when there is no such one
  RouteInfoMenu GetCitiesList() const;                           // the shortest; without cities when there is none
  List<Ref<CityClass>> GetInBetweenCityClass(int from, int to);  // the shortest way, with both ends
  Stops GetInBetweenStation(int from, int to);                   // the same as stops

  // Every city that rails lead to; with a stop count, no more than that many.
  void Traverse(Ref<CityClass> root, List<Ref<CityClass>>& toRoutes, int stopCount) const;
  int toRouteSelection(int cityId, const List<Ref<CityClass>>& toRoutes) const;  // its place there, or 0
  void TraverseTravelCity(Ref<CityClass> root, Ref<CityClass> dest, Direction _direction, RouteInfoMenu _Route);

  // Ways to the ends of all lines, in Route_List ---------------------------------------------------------------------
  List<RouteInfoMenu> Route_List;
  const List<RouteInfoMenu>& getAllPossibleRoutes(Ref<CityClass> root, Direction direction);
  // Without the first city, and only as far as they stay on the trip's route.
  const List<RouteInfoMenu>& getAllPossibleRoutesTrimmed(Ref<CityClass> root, Direction direction);
  void TraverseTravelCity(Ref<CityClass> root, Direction _direction, RouteInfoMenu _Route);
  void TraverseTravelCityDest(Ref<CityClass> root, Direction direction, RouteInfoMenu _Route, Ref<CityClass> dest);

  // The stops of a trip ----------------------------------------------------------------------------------------------
  // Marks where the train changes to another route.
  const Stops& UpdateCityStateRouteChange(const Stops& _cities) const;
  const Stops& UpdateCityStateRotate(const Stops& _cities) const { return UpdateCityStateRouteChange(_cities); }
  void StopStateChanged();  // marks changes of route on the trip to play, and where its train turns round
  // While stops are chosen: how the train would go on to a city, after the trip's stops and perhaps one more.
  MapDirection MapDirectionData(Ref<CityClass> city, Shared<StationListClass> pre) const;
  StopState DirectionData(Ref<CityClass> /*nextCity*/) const { return StopState::none; }  // nothing follows it yet
  // Where the train leaves the route, or first turns round on it; -1 when it isn't on it.
  int getLastStationIDinRouteNew(const Stops& cities, int _route_id, int _start_index) const;
  float TotalKilometer(const Stops& stationLists) const;

  // The running trip -------------------------------------------------------------------------------------------------
  int GetTargetStation();  // heads for the next stop that isn't skipped; -1 when there is none
  int GetTargetStationId() const;
  Ref<CityClass> GetNextCity(int id);  // the train is at that city: where to now? None at the end
  // The station that comes after the first one: for the player by the trip's stops, for others on the shortest way; 0
  // when there is none.
  int GetNextStationId(bool IsAi, int fromStation, int toStation);
  int routeIdReturn(int CurrentCity);  // the route that leads on from a stop

  DESCRIBED(Routeinfo)

 private:
  void search(Ref<CityClass> from, Ref<CityClass> to);
  List<Ref<CityClass>> reachable(const Ref<CityClass>& from, int stopCount) const;

  MapDirection previous;  // of the last leg
};
