/*
 * Works on the stops of the trip, which the game data holds. Before a trip it marks the stops
 * where the route changes or the train turns, and adds up distances; on a trip it moves from stop
 * to stop. The stops are shared objects, so a state written here shows wherever the list is used.
 * The position is kept in the trip data as currentStationIndex and targetStationIndex; GetNextCity
 * moves both, and so does routeIdReturn through it.
 */
#include "core/start/MainController.h"
#include "network/Routeinfo.h"
#include "network/StationListClass.h"
#include "trip/GameData.h"

namespace {

const Routeinfo::Stops& tripStops() { return MainController::_gameData->StationList_; }

// The first stop from there on that isn't skipped; -1 when there is none.
int stopFrom(int i) {
  for (; i < tripStops().count(); ++i)
    if (tripStops()[i]->stopState != StopState::skip) return i;
  return -1;
}

}  // namespace

// Before a trip -------------------------------------------------------------------------------------------------------

const Routeinfo::Stops& Routeinfo::UpdateCityStateRouteChange(const Stops& _cities) const {
  if (_cities.count() < 2) return _cities;
  // The trip starts on a route that the first two cities share, the last such id if there are
  // several. If they share none, the states stay untouched.
  int route = -1;
  for (int id : _cities[0]->city->route_id)
    if (_cities[1]->city->route_id.contains(id)) route = id;
  if (route == -1) return _cities;
  int other = -1;  // the last one met that it could change to
  // Follows the route by looking one stop ahead. With route ids {1}, {1}, {1, 2}, {2} it starts on
  // 1, meets 2 at the third city, and finds 1 missing at the fourth: the third stop becomes change
  // and the route is 2 from there on. The last stop's state is not written.
  for (int i = 0; i + 1 < _cities.count(); ++i) {
    bool goesOn = false;
    for (int id : _cities[i + 1]->city->route_id) {
      if (id == route)
        goesOn = true;
      else
        other = id;
    }
    StopState& state = _cities[i]->stopState;
    if (!goesOn) {
      state = StopState::change;
      route = other;
    } else if (state != StopState::skip) {
      state = StopState::none;
    }
  }
  return _cities;
}

void Routeinfo::StopStateChanged() {
  const Stops& stops = UpdateCityStateRotate(tripStops());
  // Compares how the train reaches a stop with how it leaves; if the directions differ, it has to
  // turn there, even at a stop marked skip.
  for (int i = 0; i + 1 < stops.count(); ++i) {
    StopState& state = stops[i]->stopState;
    if (state == StopState::change) continue;
    MapDirection leg = getMapDirection(stops[i]->city->stationid, stops[i + 1]->city->stationid);
    if (previous.reach_Direction != leg.leave_Direction)
      state = StopState::rotate;
    else if (state != StopState::skip)
      state = StopState::none;
    previous = leg;
  }
  // The first stop was compared with whatever previous held before this call, so its state is
  // reset; a trip doesn't begin with a turn.
  if (!stops.empty()) stops[0]->stopState = StopState::none;
}

MapDirection Routeinfo::MapDirectionData(Ref<CityClass> city, Shared<StationListClass> pre) const {
  // Without a given stop the way is measured from the last stop of the trip, so the trip must have
  // one.
  const Shared<StationListClass>& last = pre ? pre : tripStops()[tripStops().count() - 1];
  return getMapDirection(last->city->stationid, city->stationid);
}

int Routeinfo::getLastStationIDinRouteNew(const Stops& cities, int _route_id, int _start_index) const {
  int last = -1;
  // Goes on while the cities lie on the route, and ends with the first stop where the train turns
  // or changes, which is still included. The result is -1 if the city at the start index isn't on
  // the route.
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
    // The connection may be recorded on either side of the city, so both are tried. Two stops
    // without a direct connection add nothing to the length.
    if (!way) way = from.CityExistsinPrev(to);
    if (way) length += way->distance;
  }
  return length;
}

// On a trip -----------------------------------------------------------------------------------------------------------

int Routeinfo::GetTargetStation() {
  GamePlayTripData& trip = *MainController::_gamePlayTripData;
  int next = stopFrom(trip.currentStationIndex + 1);
  // Returns an index into the stops, not a station id. When only skipped stops are left it returns
  // -1 and the old target stays.
  if (next != -1) trip.targetStationIndex = next;
  return next;
}

int Routeinfo::GetTargetStationId() const {
  return tripStops()[MainController::_gamePlayTripData->targetStationIndex]->station_id;
}

Ref<CityClass> Routeinfo::GetNextCity(int id) {
  int& current = MainController::_gamePlayTripData->currentStationIndex;
  // Starts at the current stop, so the trip can't fall back to one already passed. A match counts
  // only if an unskipped stop follows, which keeps GetTargetStation from returning -1 as an index
  // below.
  for (int i = current; i < tripStops().count(); ++i) {
    if (tripStops()[i]->city->stationid != id || stopFrom(i + 1) == -1) continue;
    // Writes into the trip data, and must come first because GetTargetStation searches from this
    // index.
    current = i;
    return tripStops()[GetTargetStation()]->city;
  }
  return nullptr;
}

int Routeinfo::GetNextStationId(bool IsAi, int fromStation, int toStation) {
  if (!IsAi) return tripStops()[MainController::_gamePlayTripData->currentStationIndex + 1]->station_id;
  List<Ref<CityClass>> way = GetInBetweenCityClass(fromStation, toStation);
  // The search has just refilled CityList_Route. With no way the list is empty, indexOf finds
  // nothing and the result is 0.
  int here = way.indexOf(GetCityClassFromID(fromStation));
  return here >= 0 && here + 1 < way.count() ? way[here + 1]->stationid : 0;
}

int Routeinfo::routeIdReturn(int CurrentCity) {
  int from = stopFrom(CurrentCity);
  // CurrentCity is an index into the stops, while GetNextCity wants a station id. The call also
  // moves the trip on, so this is more than a lookup.
  Ref<CityClass> next = from == -1 ? nullptr : GetNextCity(tripStops()[from]->city->stationid);
  if (!next) return 0;
  for (int id : tripStops()[CurrentCity]->city->route_id)
    if (next->route_id.contains(id)) return id;
  // Without a shared route, the next city's own route is used if it has exactly one; otherwise the
  // result is 0.
  return next->route_id.count() == 1 ? next->route_id[0] : 0;
}
