#include "freedrive/setup/DriveRouteController.h"

#include "core/start/MainController.h"
#include "freedrive/setup/StopPlan.h"
#include "network/cities/Routeinfo.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using stage::plan;
using stage::trip;

DESCRIPTION(DriveRouteController, ScreenType)

void DriveRouteController::FromRouteCountrySelection() {
  ResetgameData();
  FromRoutesListAdded();
}

void DriveRouteController::ResetgameData() {
  fromRoutes.clear();
  toRoutes.clear();
}

void DriveRouteController::FromRoutesListAdded() {
  for (const Ref<CityClass>& city : MainController::routeInfo->cities)
    if (city->_availableState == AvailableState::available) fromRoutes.add(city);
}

void DriveRouteController::RouteSelection(int index, int type, int stopCount) {
  if (type == 1)
    chooseOrigin(index, stopCount);
  else
    chooseDestination(index);
}

void DriveRouteController::chooseOrigin(int index, int stopCount) {
  toRoutes.clear();
  fromSelection = fromRoutes[index];
  MainController::routeInfo->Traverse(fromSelection, toRoutes, stopCount);
  toRoutes.remove(fromSelection);
}

void DriveRouteController::chooseDestination(int index) {
  Routeinfo& network = *MainController::routeInfo;
  network.CityList_Route.clear();
  toSelection = toRoutes.empty() ? nullptr : toRoutes[index < toRoutes.count() ? index : 0];
  if (toSelection) network.ToandFrom(fromSelection->stationid, toSelection->stationid);
}

void DriveRouteController::RouteSelectionRoundingParticularStation(int index, TrainState /*trainState*/) {
  toRoutes.clear();
  for (const CityConnectionData& way : fromRoutes[index]->next_cities) toRoutes.add(way.City);
  for (const CityConnectionData& way : fromRoutes[index]->previous_cities) toRoutes.add(way.City);
}

int DriveRouteController::FromRouteIndex(Ref<CityClass> city) const {
  return MainController::routeInfo->toRouteSelection(city->stationid, fromRoutes);
}

void DriveRouteController::DataStoredIngameData() {
  const Routeinfo& network = *MainController::routeInfo;
  bool hasEnds = stopPlan::hasDestination(plan()._tripType);
  if (hasEnds && (!fromSelection || !toSelection || network.CityList_Route.empty())) return;
  if (!plan().StationList.empty()) {
    for (const Shared<StationListClass>& stop : plan().StationList)
      stop->city = network.GetCityClassFromID(stop->station_id);
    return;
  }
  plan().StationList =
      stopPlan::stopsAt(hasEnds ? network.CityList_Route[0].cities : List<Ref<CityClass>>{fromSelection});
  if (plan()._tripType == TripType::RoundTrip) stopPlan::addWayBack(plan().StationList);
  IsSelect();
}

void DriveRouteController::IsSelect() {
  const stopPlan::Stops& stops = plan().StationList;
  trip().starting_station = stops.front()->city->stationid;
  trip().ending_station = stops.back()->city->stationid;
}
