/*
 * Answers questions about the city graph by walking it depth first. Searches between two cities
 * leave their ways in CityList_Route, from which GetCitiesList picks the shortest; walks to the
 * ends of lines leave theirs in Route_List. Each search clears its list first, so results last
 * only until the next one. Two neighbouring cities need not agree on which way is forward, so the
 * walks work out the running direction anew at each step. Ways in CityList_Route contain the
 * junctions they cross, those in Route_List pass over them.
 */
#include "network/cities/Routeinfo.h"

#include "core/start/MainController.h"
#include "garage/network/RailNetworkData.h"
#include "network/cities/StationListClass.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using namespace stage;

DESCRIPTION(Routeinfo, Component, cities, routeClass)

namespace {

bool isStation(const CityClass& city) { return city.stationid != -1; }

const List<CityConnectionData>& connections(const CityClass& city, Direction side) {
  return side == Direction::forward ? city.next_cities : city.previous_cities;
}

// Whether a train coming from that neighbour arrives at the city running in this direction.
bool reaches(const CityClass& city, const Ref<CityClass>& from, Direction direction) {
  // A train running forward has the city it came from behind it, so that city must be among the
  // previous ones.
  return direction == Direction::forward ? city.checkIfCityExistsinPrev(from) : city.checkIfCityExistsinNext(from);
}

// Shortest by number of cities, not by distance; the first wins a tie. With no ways this is the
// end iterator, so callers test for empty before they use it.
auto shortest(auto& ways) {
  return std::min_element(ways.begin(), ways.end(),
                          [](const auto& a, const auto& b) { return a.cities.count() < b.cities.count(); });
}

}  // namespace

Ref<CityClass> Routeinfo::GetCityClassFromID(int id) const {
  // All junctions share the id -1, so asking for -1 gives the first junction.
  for (const Ref<CityClass>& city : cities)
    if (city->stationid == id) return city;
  return nullptr;
}

Ref<CityClass> Routeinfo::GetCityClassFromStationName(StationName stationName) const {
  for (const Ref<CityClass>& city : cities)
    if (city->cityId == stationName) return city;
  return nullptr;
}

Ref<RailNetworkData> Routeinfo::GetCityClassFromRailNetworkStationName(StationName stationName) const {
  Ref<CityClass> city = GetCityClassFromStationName(stationName);
  return city ? city->_railNetworkData : nullptr;
}

List<Ref<CityClass>> Routeinfo::GetCityClassesFromRouteId(int route_id, bool isSpawn) const {
  List<Ref<CityClass>> onRoute;
  // Junctions are left out. With isSpawn set, only cities with isAISpawn remain; without it, that
  // flag is ignored.
  for (const Ref<CityClass>& city : cities)
    if (isStation(*city) && city->route_id.contains(route_id) && (city->isAISpawn || !isSpawn)) onRoute.add(city);
  return onRoute;
}

Asset<Texture> Routeinfo::GetThumbnail(int id) {
  return iconSet(routeInfoController, "InfoIcon/RouteCityIcon").GetThumbnailIcon(id);
}

Asset<Texture> Routeinfo::GetThumbnail(int id, int type) {
  return iconSet(routeInfoController, "InfoIcon/RouteCityIcon").GetThumbnailIcon(id, type);
}

// Neighbours ----------------------------------------------------------------------------------------------------------

namespace {

// The other cities at a junction, and whether trains stay on the same route to reach them.
struct Branch {
  Ref<CityClass> city;
  bool sameRoute;
};
// Relies on the junction's route_id running parallel to its connections on this side. If these are
// A, B, C with routes 1, 2, 1 and the train comes from A, the result is B on another route and C
// on the same one.
List<Branch> branches(const Ref<CityClass>& from, const CityClass& junction, Direction side) {
  const List<CityConnectionData>& ways = connections(junction, side);
  int route = 0;
  // Runs backwards so that the first entry for the city has the last word.
  for (int i = ways.count(); i-- > 0;)
    if (ways[i].City == from) route = junction.route_id[i];
  List<Branch> others;
  for (int i = 0; i < ways.count(); ++i)
    if (ways[i].City != from) others.add({ways[i].City, junction.route_id[i] == route});
  return others;
}

// Goes by the first connection alone: either it is a station, the only neighbour, or a junction,
// which is replaced by the other cities it joins. The answer's side is also written into each
// city's direction, where the next query that returns the same city overwrites it.
List<Ref<CityClass>> neighbours(const Ref<CityClass>& city, Direction side) {
  const List<CityConnectionData>& ways = connections(*city, side);
  if (ways.empty()) return {};
  Ref<CityClass> first = ways[0].City;
  if (isStation(*first)) {
    first->direction = static_cast<int>(side);
    return {first};
  }
  List<Ref<CityClass>> others;
  for (const Branch& branch : branches(city, *first, side)) {
    branch.city->direction = static_cast<int>(branch.sameRoute ? opposite(side) : side);
    others.add(branch.city);
  }
  return others;
}

// Whether the city's line ends on that side, or continues as a different line.
bool endsAt(const CityClass& city, Direction side) {
  const List<CityConnectionData>& ways = connections(city, side);
  if (ways.empty()) return true;
  const CityClass& next = *ways[0].City;
  // A junction ahead doesn't end the line. Otherwise the first route ids are compared, so both
  // stations need at least one.
  return isStation(next) && next.route_id[0] != city.route_id[0];
}

}  // namespace

List<Ref<CityClass>> Routeinfo::GetNextCities(Ref<CityClass> currentCity) const {
  return neighbours(currentCity, Direction::forward);
}

List<Ref<CityClass>> Routeinfo::GetPreviousCities(Ref<CityClass> currentCity) const {
  return neighbours(currentCity, Direction::backward);
}

List<Routeinfo::CityAndDirectionStruct> Routeinfo::getAdjacentCities(Ref<CityClass> _city, Direction _direction) const {
  List<CityAndDirectionStruct> adjacent;
  // If A has B ahead and B has A behind, a train leaves A forward and reaches B forward. If B has
  // A ahead too, B turns up only when asked for backward, as leaving forward and arriving
  // backward.
  for (Direction leave : {Direction::forward, Direction::backward})
    for (const CityConnectionData& way : connections(*_city, leave))
      if (reaches(*way.City, _city, _direction)) adjacent.add({way.City, {leave, _direction}});
  return adjacent;
}

MapDirection Routeinfo::getMapDirection(int _current_station, int _next_station) const {
  Ref<CityClass> current = GetCityClassFromID(_current_station);
  if (!current) return {};
  // Arriving forward is preferred where both would do. An unknown station, or one that isn't a
  // direct neighbour, gives a default MapDirection.
  for (Direction reach : {Direction::forward, Direction::backward})
    for (const CityAndDirectionStruct& adjacent : getAdjacentCities(current, reach))
      if (adjacent.city->stationid == _next_station) return adjacent.direction;
  return {};
}

bool Routeinfo::checkIfEndStation(int _station_id) const {
  // The id must belong to a city in the list, as the result is dereferenced at once.
  const CityClass& city = *GetCityClassFromID(_station_id);
  return endsAt(city, Direction::forward) || endsAt(city, Direction::backward);
}

// Ways to a city ------------------------------------------------------------------------------------------------------

void Routeinfo::search(Ref<CityClass> from, Ref<CityClass> to) {
  // Cleared before the null check, so an unknown city leaves no ways instead of those of an
  // earlier search.
  CityList_Route.clear();
  if (!from || !to) return;
  TraverseTravelCity(from, to, Direction::forward, {});
  // The first city is left in one direction only, so the other is tried when the first gave
  // nothing.
  if (CityList_Route.empty()) TraverseTravelCity(from, to, Direction::backward, {});
}

// Finds every way that visits no city twice. _Route is passed by value: each branch extends its
// own copy, so different ways may share cities. The number of ways can grow quickly with the
// number of loops in the graph. The _stopState of each city visited is reset along the way.
void Routeinfo::TraverseTravelCity(Ref<CityClass> root, Ref<CityClass> dest, Direction _direction,
                                   RouteInfoMenu _Route) {
  root->_stopState = StopState::none;
  _Route.cities.add(root);
  if (root == dest) CityList_Route.add(_Route);
  // If the next city doesn't have this one on the matching side, its line counts the other way
  // round, and the walk goes on there in the opposite direction. For example, A and B that list
  // each other as next are left forward at A and backward at B.
  auto leave = [&](Direction side) {
    for (const CityConnectionData& way : connections(*root, side))
      if (!_Route.cities.contains(way.City))
        TraverseTravelCity(way.City, dest, reaches(*way.City, root, side) ? side : opposite(side), _Route);
  };
  leave(_direction);
  // Where two lines enter a station side by side, trains change between them by reversing.
  if (isStation(*root) && _Route.cities.count() > 1) leave(opposite(_direction));
}

List<Ref<CityClass>> Routeinfo::reachable(const Ref<CityClass>& from, int stopCount) const {
  List<Ref<CityClass>> around;
  if (from) Traverse(from, around, stopCount);
  // The walk can come back to its start and add it. It then used up one of the stopCount places,
  // so fewer cities than that may be returned.
  around.remove(from);
  return around;
}

void Routeinfo::ToandFrom(int fromId, int toId) { search(GetCityClassFromID(fromId), GetCityClassFromID(toId)); }

void Routeinfo::ToandFromBasedOnStopCount(int fromId, int stopCount) {
  Ref<CityClass> from = GetCityClassFromID(fromId);
  List<Ref<CityClass>> around = reachable(from, stopCount);
  // With nothing in reach, the null destination makes search leave no ways.
  search(from, around.empty() ? nullptr : rng().pick(around));
}

void Routeinfo::ToBasedOnStopCount(int fromId, int toId, int /*stopCount*/) {
  ToandFrom(fromId, toId);
  if (CityList_Route.empty()) return;
  // This refers to the entry within CityList_Route, so the reversal stays there: GetCitiesList
  // then gives the way from toId to fromId. The other ways keep their order.
  List<Ref<CityClass>>& way = shortest(CityList_Route)->cities;
  std::reverse(way.begin(), way.end());
}

void Routeinfo::FromStationOnlyPassing(int fromId, int toId) {
  Ref<CityClass> from = GetCityClassFromID(fromId);
  // A stop count of 0 means no limit, so this takes in all that can be reached.
  List<Ref<CityClass>> around = reachable(from, 0);
  search(from, around.empty() ? nullptr : around[toRouteSelection(toId, around)]);
}

// toRoutes is shared by the whole recursion and doubles as the list of visited cities, which ends
// loops. A city that isn't available is neither added nor passed through. As the walk goes deep
// first, a limit doesn't pick the nearest cities, and junctions count towards it.
void Routeinfo::Traverse(Ref<CityClass> root, List<Ref<CityClass>>& toRoutes, int stopCount) const {
  for (Direction side : {Direction::forward, Direction::backward})
    for (const CityConnectionData& way : connections(*root, side)) {
      bool isFull = stopCount != 0 && toRoutes.count() >= stopCount;
      if (isFull || toRoutes.contains(way.City) || way.City->_availableState != AvailableState::available) continue;
      toRoutes.add(way.City);
      Traverse(way.City, toRoutes, stopCount);
    }
}

int Routeinfo::toRouteSelection(int cityId, const List<Ref<CityClass>>& toRoutes) const {
  for (int i = 0; i < toRoutes.count(); ++i)
    if (toRoutes[i]->stationid == cityId) return i;
  // An id that isn't in the list selects the first city, so the caller has to make sure that the
  // list isn't empty.
  return 0;
}

RouteInfoMenu Routeinfo::GetCitiesList() const {
  return CityList_Route.empty() ? RouteInfoMenu() : *shortest(CityList_Route);
}

List<Ref<CityClass>> Routeinfo::GetInBetweenCityClass(int from, int to) {
  // Refills CityList_Route, so the ways of an earlier search are gone after this.
  ToandFrom(from, to);
  return GetCitiesList().cities;
}

Routeinfo::Stops Routeinfo::GetInBetweenStation(int from, int to) {
  Stops stops;
  // One new stop for each city on the way, both ends included; a junction gives a stop with
  // station_id -1.
  for (const Ref<CityClass>& city : GetInBetweenCityClass(from, to)) {
    auto stop = Shared<StationListClass>::make();
    stop->city = city;
    stop->station_id = city->stationid;
    stop->stationName = city->cityId;
    stops.add(stop);
  }
  return stops;
}

// Ways to the ends of all lines ---------------------------------------------------------------------------------------

const List<RouteInfoMenu>& Routeinfo::getAllPossibleRoutes(Ref<CityClass> root, Direction direction) {
  Route_List.clear();
  // The caller gets a reference to Route_List itself and must copy it to keep it past the next
  // call.
  TraverseTravelCity(root, direction, {});
  return Route_List;
}

const List<RouteInfoMenu>& Routeinfo::getAllPossibleRoutesTrimmed(Ref<CityClass> root, Direction direction) {
  List<RouteInfoMenu> trimmed;
  for (const RouteInfoMenu& route : getAllPossibleRoutes(root, direction)) {
    RouteInfoMenu local;
    // Starts at 1 to leave out the root. The way is cut at the first city off the planned route,
    // while cities without any route ids pass: for route 4 and the ids {4}, {4, 5}, {}, {6}, the
    // second and third remain.
    for (int i = 1; i < route.cities.count(); ++i) {
      const List<int>& routes = route.cities[i]->route_id;
      if (!routes.empty() && !routes.contains(plan().route_id)) break;
      local.cities.add(route.cities[i]);
    }
    if (!local.cities.empty()) trimmed.add(local);
  }
  // Collected separately because the loop above reads Route_List itself.
  return Route_List = trimmed;
}

void Routeinfo::TraverseTravelCity(Ref<CityClass> root, Direction _direction, RouteInfoMenu _Route) {
  TraverseTravelCityDest(root, _direction, _Route, nullptr);
}

void Routeinfo::TraverseTravelCityDest(Ref<CityClass> root, Direction direction, RouteInfoMenu _Route,
                                       Ref<CityClass> dest) {
  const List<CityConnectionData>& ways = connections(*root, direction);
  // On a loop A, B, C the walk meets A again; it stops there and records A, B, C without a second
  // A.
  bool cameRound = _Route.cities.contains(root);
  bool ends = ways.empty() || cameRound;
  if (!cameRound) _Route.cities.add(root);
  // With a destination, only ways that arrive there are recorded; without one, each way is
  // recorded where its line ends or closes a loop.
  if (dest ? root == dest : ends) Route_List.add(_Route);
  if (ends || root == dest) return;
  for (const CityConnectionData& way : ways) {
    if (isStation(*way.City)) {
      TraverseTravelCityDest(way.City, direction, _Route, dest);
      continue;
    }
    // The junction itself isn't added to the way. As in neighbours, a branch on the same route is
    // followed in the opposite direction, any other in the present one.
    for (const Branch& branch : branches(root, *way.City, direction))
      TraverseTravelCityDest(branch.city, branch.sameRoute ? opposite(direction) : direction, _Route, dest);
  }
}
