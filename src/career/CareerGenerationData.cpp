/*
 * Saves and loads the record that MainController holds, whichever object the methods are called
 * on. A load that finds nothing saves the current record at once, under the same name.
 */
#include "career/CareerGenerationData.h"

#include "content/AllAssetManager.h"
#include "core/start/MainController.h"

RECORD_DESCRIPTION(CareerGenerationData, weekDaysLevelDatasGeneration, careerGenerationType)

void CareerGenerationData::SerializedCareerGenerationData() {
  saveRecord(MainController::careerGenerationData, SaveGameEnum::ChapterGenerationDataTVQ_New);
}

void CareerGenerationData::DeSerializedCareerGenerationData() {
  constexpr SaveGameEnum name = SaveGameEnum::ChapterGenerationDataTVQ_New;
  if (MainController::allAssetManager) MainController::allAssetManager->deleteSaveData(name, "2020");
  if (loadRecord(MainController::careerGenerationData, name) == Found::nothing) SerializedCareerGenerationData();
}
