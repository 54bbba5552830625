/*
 * Marks and walks the stops of a trip. Before a trip, states are written into the shared stop
 * objects: change where the route ends, rotate where the train has to turn. On a trip,
 * currentStationIndex and targetStationIndex in the trip data hold the position. GetNextCity
 * advances both, and routeIdReturn does so through it, so neither can be called just to look.
 */
#include "network/cities/Routeinfo.h"
#include "core/start/MainController.h"
#include "network/cities/StationListClass.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using namespace stage;

namespace {

const Routeinfo::Stops& tripStops() { return stops(); }

// Index of the first stop at or after i that is not skipped, or -1.
int stopFrom(int i) {
  for (; i < tripStops().count(); ++i)
    if (tripStops()[i]->stopState != StopState::skip) return i;
  return -1;
}

}  // namespace

// The order of from's ids decides when several are shared. An empty result keeps "none" apart from
// any id.
std::optional<int> Routeinfo::sharedRoute(const CityClass& from, const CityClass& to) {
  for (int id : from.route_id)
    if (to.route_id.contains(id)) return id;
  return std::nullopt;
}

// Before a trip -------------------------------------------------------------------------------------------------------

const Routeinfo::Stops& Routeinfo::UpdateCityStateRouteChange(const Stops& _cities) const {
  if (_cities.count() < 2) return _cities;
  std::optional<int> route = sharedRoute(*_cities[0]->city, *_cities[1]->city);
  if (!route) return _cities;
  // Looks one city ahead for the current route. With route ids {1}, {1, 2}, {2} it starts on 1;
  // the third city lacks 1, so the second stop becomes change and the route is 2 from there.
  for (int i = 0; i + 1 < _cities.count(); ++i) {
    const CityClass& next = *_cities[i + 1]->city;
    StopState& state = _cities[i]->stopState;
    if (!route || !next.route_id.contains(*route)) {
      state = StopState::change;
      route = sharedRoute(*_cities[i]->city, next);
      // If the two cities share nothing, the next city's last id is taken. If that city has no ids
      // either, route stays empty and the following stop is marked change as well.
      if (!route && !next.route_id.empty()) route = next.route_id.back();
    } else if (state != StopState::skip) {
      state = StopState::none;
    }
  }
  return _cities;
}

void Routeinfo::StopStateChanged() { StopStateChanged(tripStops()); }

void Routeinfo::StopStateChanged(const Stops& stops) {
  UpdateCityStateRotate(stops);
  for (int i = 0; i + 1 < stops.count(); ++i) {
    StopState& state = stops[i]->stopState;
    MapDirection leg = getMapDirection(stops[i]->city->stationid, stops[i + 1]->city->stationid);
    // The exchange stores this leg and hands back the one before it, at every stop, so a change
    // stop doesn't break the chain. A train that arrives in one direction and leaves in the other
    // has to turn.
    bool turns = std::exchange(previous, leg).reach_Direction != leg.leave_Direction;
    // A change mark outranks a turn; a skip mark doesn't.
    if (turns && state != StopState::change) state = StopState::rotate;
  }
  // At the first stop, previous was still left from an earlier call, so what came of that
  // comparison is discarded.
  if (!stops.empty()) stops[0]->stopState = StopState::none;
}

MapDirection Routeinfo::MapDirectionData(Ref<CityClass> city, Shared<StationListClass> pre) const {
  const Shared<StationListClass>& last = pre ? pre : tripStops()[tripStops().count() - 1];
  return getMapDirection(last->city->stationid, city->stationid);
}

int Routeinfo::getLastStationIDinRouteNew(const Stops& cities, int _route_id, int _start_index) const {
  int last = -1;
  // A stop marked rotate or change ends the stretch but belongs to it. For stops A, B, C on the
  // route with B marked rotate, the result from index 0 is B's station id; from a city off the
  // route it is -1.
  for (int i = _start_index; i < cities.count() && cities[i]->city->route_id.contains(_route_id); ++i) {
    last = cities[i]->city->stationid;
    if (cities[i]->stopState == StopState::rotate || cities[i]->stopState == StopState::change) break;
  }
  return last;
}

float Routeinfo::TotalKilometer(const Stops& stationLists) const {
  float length = 0;
  for (int i = 0; i + 1 < stationLists.count(); ++i) {
    const CityClass& from = *stationLists[i]->city;
    const Ref<CityClass>& to = stationLists[i + 1]->city;
    const CityConnectionData* way = from.CityExistsinNext(to);
    // A neighbour may be listed only behind the city, so that side is tried next; a pair without a
    // connection counts as 0.
    if (!way) way = from.CityExistsinPrev(to);
    if (way) length += way->distance;
  }
  return length;
}

// On a trip -----------------------------------------------------------------------------------------------------------

int Routeinfo::GetTargetStation() {
  GamePlayTripData& trip = *MainController::_gamePlayTripData;
  int next = stopFrom(trip.currentStationIndex + 1);
  // Only a stop that was found becomes the target; -1 leaves the earlier target in place.
  if (next != -1) trip.targetStationIndex = next;
  return next;
}

int Routeinfo::GetTargetStationId() const { return tripStops()[trip().targetStationIndex]->station_id; }

Ref<CityClass> Routeinfo::GetNextCity(int id) {
  int& current = trip().currentStationIndex;
  for (int i = current; i < tripStops().count(); ++i) {
    // Requiring an unskipped stop after the match makes sure that GetTargetStation finds one, as
    // its result is used as an index right away.
    if (tripStops()[i]->city->stationid != id || stopFrom(i + 1) == -1) continue;
    // current refers to the trip data, so this moves the trip, and GetTargetStation then searches
    // from the new place. If no stop matches, nothing is moved.
    current = i;
    return tripStops()[GetTargetStation()]->city;
  }
  return nullptr;
}

int Routeinfo::GetNextStationId(bool IsAi, int fromStation, int toStation) {
  // Takes the very next stop, skipped or not, and so needs a stop after the current one. Both
  // station arguments count only for other trains.
  if (!IsAi) return tripStops()[trip().currentStationIndex + 1]->station_id;
  List<Ref<CityClass>> way = GetInBetweenCityClass(fromStation, toStation);
  // The position is negative when there is no way, which leads to 0 below.
  int here = way.indexOf(GetCityClassFromID(fromStation));
  return here >= 0 && here + 1 < way.count() ? way[here + 1]->stationid : 0;
}

int Routeinfo::routeIdReturn(int CurrentCity) {
  // CurrentCity is an index into the stops; a skipped one is passed over to find the city to go on
  // from, but the route is still compared with the city at CurrentCity.
  int from = stopFrom(CurrentCity);
  Ref<CityClass> next = from == -1 ? nullptr : GetNextCity(tripStops()[from]->city->stationid);
  if (!next) return 0;
  return sharedRoute(*tripStops()[CurrentCity]->city, *next)
      .value_or(next->route_id.count() == 1 ? next->route_id[0] : 0);
}
