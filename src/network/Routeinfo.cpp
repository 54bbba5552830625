/*
 * Answers questions about the city graph: which cities adjoin, in which directions a train leaves
 * and arrives, where a line ends and which way leads from one city to another. A way is searched
 * in two steps: ToandFrom fills CityList_Route with the routes it finds, and GetCitiesList picks
 * the shortest. That list is shared state, so each new search replaces the last result.
 */
#include "network/Routeinfo.h"

#include "core/start/MainController.h"
#include "trip/GameData.h"

DESCRIPTION(Routeinfo, Component, cities)

Ref<CityClass> Routeinfo::GetCityClassFromID(int id) const {
  // Junctions share the id -1, so looking that up gives just the first of them.
  for (const Ref<CityClass>& city : cities)
    if (city->stationid == id) return city;
  return nullptr;
}

Ref<CityClass> Routeinfo::GetCityClassFromStationName(StationName stationName) const {
  for (const Ref<CityClass>& city : cities)
    if (city->cityId == stationName) return city;
  return nullptr;
}

// Directions ----------------------------------------------------------------------------------------------------------

namespace {

bool lists(const List<CityConnectionData>& connections, const Ref<CityClass>& city) {
  return std::any_of(connections.begin(), connections.end(), [&](const auto& way) { return way.City == city; });
}

// Nothing goes on there, or another line does.
bool endsAt(const CityClass& city, const List<CityConnectionData>& connections) {
  if (connections.empty()) return true;
  const CityClass& next = *connections[0].City;
  // A junction as neighbour never ends a line. Otherwise the first route ids decide: a city on
  // route 1 followed by a station on route 2 is an end.
  return next.stationid != -1 && next.route_id[0] != city.route_id[0];
}

}  // namespace

List<Routeinfo::CityAndDirectionStruct> Routeinfo::getAdjacentCities(Ref<CityClass> _city, Direction _direction) const {
  List<CityAndDirectionStruct> adjacent;
  for (Direction leave : {Direction::forward, Direction::backward})
    for (const CityConnectionData& way : leave == Direction::forward ? _city->next_cities : _city->previous_cities) {
      // The neighbour's own lists tell how it is reached: a train arrives forward if this city is
      // among its previous_cities, backward if among its next_cities.
      bool reached = lists(_direction == Direction::forward ? way.City->previous_cities : way.City->next_cities, _city);
      if (reached) adjacent.add({way.City, {leave, _direction}});
    }
  return adjacent;
}

MapDirection Routeinfo::getMapDirection(int _current_station, int _next_station) const {
  Ref<CityClass> current = GetCityClassFromID(_current_station);
  if (!current) return {};
  for (Direction reach : {Direction::forward, Direction::backward})
    for (const CityAndDirectionStruct& adjacent : getAdjacentCities(current, reach))
      if (adjacent.city->stationid == _next_station) return adjacent.direction;
  // The default is backward for both directions, so an unknown pair looks the same as a real
  // backward connection.
  return {};
}

bool Routeinfo::checkIfEndStation(int _station_id) const {
  const CityClass& city = *GetCityClassFromID(_station_id);
  return endsAt(city, city.next_cities) || endsAt(city, city.previous_cities);
}

// Ways ----------------------------------------------------------------------------------------------------------------

void Routeinfo::ToandFrom(int fromId, int toId) {
  Ref<CityClass> from = GetCityClassFromID(fromId), to = GetCityClassFromID(toId);
  CityList_Route.clear();
  if (!from || !to) return;
  TraverseTravelCity(from, to, Direction::forward, {});
  // Backward is tried only if the forward walk found nothing.
  if (CityList_Route.empty()) TraverseTravelCity(from, to, Direction::backward, {});
}

// Walks depth first and takes _Route by value, so each branch extends its own copy. Reaching dest
// records the route but does not stop the walk, which ends where a city has no connections on the
// side being followed.
void Routeinfo::TraverseTravelCity(Ref<CityClass> root, Ref<CityClass> dest, Direction _direction,
                                   RouteInfoMenu _Route) {
  root->_stopState = StopState::none;
  _Route.cities.add(root);
  if (root == dest) CityList_Route.add(_Route);
  bool forward = _direction == Direction::forward;
  for (const CityConnectionData& way : forward ? root->next_cities : root->previous_cities) {
    // Lines may meet head to head. If the next city does not list this one behind it, as seen in
    // the direction of travel, the walk continues there in the opposite direction.
    bool goesOn = lists(forward ? way.City->previous_cities : way.City->next_cities, root);
    TraverseTravelCity(way.City, dest, goesOn ? _direction : opposite(_direction), _Route);
  }
}

RouteInfoMenu Routeinfo::GetCitiesList() const {
  const RouteInfoMenu* shortest = nullptr;
  // Length is the number of cities, junctions included, not the distance. Of equally long routes
  // the first one found wins.
  for (const RouteInfoMenu& route : CityList_Route)
    if (!shortest || route.cities.count() < shortest->cities.count()) shortest = &route;
  return shortest ? *shortest : RouteInfoMenu();
}

// Both ends are part of the result, and it is empty if no way exists.
List<Ref<CityClass>> Routeinfo::GetInBetweenCityClass(int from, int to) {
  ToandFrom(from, to);
  return GetCitiesList().cities;
}

int Routeinfo::GetNextStationId(bool IsAi, int fromStation, int toStation) {
  // For the player both station arguments are ignored; the next stop comes from the trip's station
  // list.
  if (!IsAi)
    return MainController::_gameData->StationList_[MainController::_gamePlayTripData->currentStationIndex + 1]
        ->station_id;
  List<Ref<CityClass>> way = GetInBetweenCityClass(fromStation, toStation);
  int here = way.indexOf(GetCityClassFromID(fromStation));
  // On a way through stations 3, 7 and 9, starting at 3, this gives 7. It gives 0 if there is no
  // way or the train is already at its target.
  return here >= 0 && here + 1 < way.count() ? way[here + 1]->stationid : 0;
}

// Pictures ------------------------------------------------------------------------------------------------------------

Asset<Texture> Routeinfo::GetThumbnail(int id) {
  return iconSet(routeInfoController, "InfoIcon/RouteCityIcon").GetThumbnailIcon(id);
}

Asset<Texture> Routeinfo::GetThumbnail(int id, int type) {
  return iconSet(routeInfoController, "InfoIcon/RouteCityIcon").GetThumbnailIcon(id, type);
}
