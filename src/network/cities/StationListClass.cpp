/*
 * Describes a stop's record field by field, leaving out its references to the city and to the game
 * event.
 */
#include "network/cities/StationListClass.h"

#include "events/ListOfEventItem.h"
#include "network/cities/CityClass.h"

RECORD_DESCRIPTION(StationListClass, stationName, stopState, trainState, coachId, engineId, payload, station_id,
                   isEngineOnly, accuracy, reachedTimer, tripStartTimer, arrivalTimer, depatureTimer,
                   eventEnumForStation, _aiDetails, isRoundTrip, expressName)
