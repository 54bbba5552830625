/*
 * Names the GameData fields that its record description covers, from stops to timer.
 */
#include "trip/GameData.h"

RECORD_DESCRIPTION(GameData, StationList_, route_id, engine_id, coach_id, weather, _tripType, timer)
