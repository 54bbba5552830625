/*
 * Lists the fields of a weekday that are saved; those left out, such as availableEngineId and
 * isPlayedAlready, are back at their defaults in a week that was read from a save.
 */
#include "career/GameDataForCareerWeekDays.h"

#include "network/cities/StationListClass.h"

RECORD_DESCRIPTION(GameDataForCareerWeekDays, _pathFindingType, _typeOfEndScreen, eventStationIndex, _chapterEventType,
                   days, weather, time, no_of_Coaches, stopsCount, fromPlatFormId, toPlatFormId, aiCount, payloadId,
                   coachId, _tripType, tradeItem, engineId, spawnCity, stationList, loadingScreen, levelType,
                   isAutoBreak, isDorrAvailability, isStartMaincameraSound, doubleEngine, snowCoverEnable,
                   isSpeedLimitAvailable, isPlatformPeopleAvailable, engineStatus, isNewLever)
