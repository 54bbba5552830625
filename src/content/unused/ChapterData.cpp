/*
 * Lists the fields of the chapter, level and stop types for their descriptions. All fields that
 * the header declares are named here, so a field added or renamed there needs the same change in
 * these lists.
 */
#include "content/unused/ChapterData.h"

RECORD_DESCRIPTION(StationData, cityId, engineId, coachId, payload, stopState, trainState, isEngineOnly,
                   is_DoubleEngine)
DESCRIPTION(LevelData, Component, levelImage, title, description, weather, departureHour, departureMinute, _tripType,
            _onBoardCategory, number_of_cars, aiTrainSpawnCount, platformId, is_DoubleEngine, isOnlyEngine, StationList,
            levelOnboarding, _spriteType)
DESCRIPTION(ChapterData, Component, chapterDesignation, title, id, whatsIn, description, displayimage, baseCardColor,
            chapterState, levelData, rewardGems, isBonus, dependencies, chapterCategory, _station, _trainEngine,
            _trainCoach, _payload, _weather)
