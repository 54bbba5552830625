/*
 * Saves and loads the trip record that MainController holds. If loading finds nothing, the current
 * values are saved at once, so that a later load has a record to find.
 */
#include "core/records/GameRunningData.h"

#include "core/start/MainController.h"

RECORD_DESCRIPTION(GameStationDetails, StartingStationIndex, careerType)
RECORD_DESCRIPTION(GameRunningData, gameStationDetails)

void GameRunningData::SerializedGameRunningDataData() {
  saveRecord(MainController::gameRunningData, SaveGameEnum::GameRunningDataTVQ_New);
}

void GameRunningData::DeSerializedGameRunningDataData() {
  if (loadRecord(MainController::gameRunningData, SaveGameEnum::GameRunningDataTVQ_New) == Found::nothing)
    SerializedGameRunningDataData();
}
