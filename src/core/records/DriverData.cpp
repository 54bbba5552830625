/*
 * Describes the fields of the free-drive choices, and saves and loads the record that
 * MainController holds rather than the object called. DriverData contains the other five records,
 * so a new group needs its own description and a place in DriverData's.
 */
#include "core/records/DriverData.h"

#include "core/start/MainController.h"

RECORD_DESCRIPTION(EngineSelection, driveEngineId)
RECORD_DESCRIPTION(CoachSelection, driveCoachId, drivePayloadId)
RECORD_DESCRIPTION(ConditionSelection, driveWeather, driveTime, driveTimer)
RECORD_DESCRIPTION(RouteSelection, tripType, driveFromRoute, driveToRoute, countryFromRoute, countryToRoute)
RECORD_DESCRIPTION(DriveSelection, driveSelection, payLoad)
RECORD_DESCRIPTION(DriverData, engineSelection, coachSelection, conditionSelection, routeSelection, driveSelection)

void DriverData::SerializedDriverData() { saveRecord(MainController::driverData, SaveGameEnum::DriverDataTVQ_New); }
void DriverData::DeSerializedDriverData() { loadRecord(MainController::driverData, SaveGameEnum::DriverDataTVQ_New); }
