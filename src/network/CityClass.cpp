/*
 * Describes the fields of a city and its connections; _railNetworkData is not among them, since
 * onCreated finds it on the city's own object.
 */
#include "network/CityClass.h"

#include "garage/RailNetworkData.h"

RECORD_DESCRIPTION(CityConnectionData, City, racingPlatformID, timer, distance)
DESCRIPTION(CityClass, Component, stateName, station, direction, stationid, permitId, isPermit, loyaltyValue, route_id,
            previous_cities, next_cities, isAvailable, isAISpawn, _stopState, cityId, _stationType, _availableState,
            cityIcon, description, longStationPlatformId)

void CityClass::onCreated() { _railNetworkData = object().find<RailNetworkData>(); }
