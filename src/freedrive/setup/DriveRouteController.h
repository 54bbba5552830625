// Where a free drive goes: the cities on offer, the chosen origin and destination, and the stop list made from them.
// The ways between the two are in Routeinfo::CityList_Route; the trip takes the first.
#pragma once

#include "network/RailVocabulary.h"
#include "ui/ScreenType.h"

class CityClass;

class DriveRouteController : public ScreenType {
 public:
  List<Ref<CityClass>> fromRoutes, toRoutes;  // offered as origin; as destination or next stop
  Ref<CityClass> fromSelection, toSelection;

  void FromRouteCountrySelection();  // lists the origins afresh
  // Type 1 chooses an origin and lists up to `stopCount` (0: all) cities that it reaches. Any other type chooses a
  // destination, the first if the index is beyond the list, and finds the ways to it.
  void RouteSelection(int index, int type, int stopCount);
  void RouteSelectionRoundingParticularStation(int index, TrainState trainState);  // lists an origin's neighbours
  int FromRouteIndex(Ref<CityClass> city) const;                                   // 0 when it is no origin

  // Fills the trip's stop list if it is empty. Without a way to the destination it stays empty.
  void DataStoredIngameData();
  void IsSelect();  // records the trip's first and last station

  DESCRIBED(DriveRouteController)

 private:
  void ResetgameData();
  void FromRoutesListAdded();
  void chooseOrigin(int index, int stopCount);
  void chooseDestination(int index);
};
