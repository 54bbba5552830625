#include "stage/GameData.h"

#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"

RECORD_DESCRIPTION(GameData, _tripType, timer, weather, engine_id, coach_id, route_id, number_of_cars, is_OnlyEngine,
                   is_DoubleEngine, is_CouplingEngine, is_RoundTrip, payloadId, fromRouteSelection, toRouteSelection,
                   direction, StationList)

void GameData::SerializedGameData(const std::string& saveDataName, const std::string& filePath) {
  MainController::saveTextFile->SaveData(saveDataName, Serialize(*this), filePath);
}

void GameData::SerializedLoadGameData(const std::string& saveDataName, const std::string& filePath) {
  try {
    std::optional<std::string> saved = MainController::saveTextFile->LoadDataString(saveDataName, filePath);
    if (!saved) return;
    Shared<GameData> layout = DeSerialize<GameData>(*saved);
    for (const Shared<StationListClass>& stop : layout->StationList)
      stop->city = MainController::routeInfo->GetCityClassFromID(stop->station_id);
    MainController::_gameData = layout;
  } catch (const std::exception& error) {
    logWarning("The trip layout " + saveDataName + " cannot be read: " + error.what());
  }
}
