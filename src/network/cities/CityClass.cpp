/*
 * Prepares the connections of a city and looks them up by neighbour. On start each connection gets
 * its running time from its distance, which replaces any described timer. A lookup returns a
 * pointer into the city's own list, so it is valid only while that list isn't changed.
 */
#include "network/cities/CityClass.h"

#include "garage/network/RailNetworkData.h"

RECORD_DESCRIPTION(CityConnectionData, City, racingPlatformID, timer, distance)
DESCRIPTION(CityClass, Component, stateName, station, direction, stationid, permitId, isPermit, loyaltyValue, route_id,
            previous_cities, next_cities, isAvailable, isAISpawn, _stopState, cityId, _stationType, _availableState,
            cityIcon, description, longStationPlatformId)

void CityClass::onCreated() { _railNetworkData = object().find<RailNetworkData>(); }

void CityClass::onStart() {
  for (List<CityConnectionData>* side : {&next_cities, &previous_cities})
    for (CityConnectionData& way : *side) way.timer = GetTimerCalculation(way.distance);
}

// A distance of 200 gives 14 * 0.016 = 0.224, and each further 100 adds 2.3 * 0.016 = 0.0368.
float CityClass::GetTimerCalculation(float distance) { return ((distance - 200) / 100 * 2.3f + 14) * 0.016f; }

namespace {

const CityConnectionData* find(const List<CityConnectionData>& connections, const Ref<CityClass>& city) {
  for (const CityConnectionData& way : connections)
    if (way.City == city) return &way;
  return nullptr;
}

}  // namespace

const CityConnectionData* CityClass::CityExistsinNext(Ref<CityClass> city) const { return find(next_cities, city); }
const CityConnectionData* CityClass::CityExistsinPrev(Ref<CityClass> city) const { return find(previous_cities, city); }
