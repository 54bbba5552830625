// The route catalogue: the graph of all cities.
#pragma once

#include "content/IconInfoController.h"
#include "network/CityClass.h"

// One way from city to city.
struct RouteInfoMenu {
  List<Ref<CityClass>> cities;
};

class Routeinfo : public Component {
 public:
  Ref<IconInfoController> routeInfoController;
  List<Ref<CityClass>> cities;

  // The first city in the list that has it; none when there is none.
  Ref<CityClass> GetCityClassFromID(int id) const;
  Ref<CityClass> GetCityClassFromStationName(StationName stationName) const;

  // How trains leave a city and reach its neighbours, for those that they reach running in that direction.
  struct CityAndDirectionStruct {
    Ref<CityClass> city;
    MapDirection direction;
  };
  List<CityAndDirectionStruct> getAdjacentCities(Ref<CityClass> _city, Direction _direction) const;
  MapDirection getMapDirection(int _current_station, int _next_station) const;
  bool checkIfEndStation(int _station_id) const;  // of its line

  // All ways between two stations, in CityList_Route; and the shortest of them, without cities when there is none.
  List<RouteInfoMenu> CityList_Route;
  void ToandFrom(int fromId, int toId);
  RouteInfoMenu GetCitiesList() const;
  List<Ref<CityClass>> GetInBetweenCityClass(int from, int to);
  // The station that comes after the first one: for the player by the trip's stops, for others on the shortest way; 0
  // when there is none.
  int GetNextStationId(bool IsAi, int fromStation, int toStation);

  Asset<Texture> GetThumbnail(int id);
  Asset<Texture> GetThumbnail(int id, int type);

  DESCRIBED(Routeinfo)

 private:
  void TraverseTravelCity(Ref<CityClass> root, Ref<CityClass> dest, Direction _direction, RouteInfoMenu _Route);
};
