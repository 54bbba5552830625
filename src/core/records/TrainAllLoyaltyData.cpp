/*
 * Keeps a loyalty value from 0 to 10 for engines, coaches and cities. The first load with an
 * engine catalogue adds the missing entries at 0 and marks the record, so that later loads skip
 * this. Each update then goes through a whole list: the matching entry gains and the others lose.
 */
#include "core/records/TrainAllLoyaltyData.h"

#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"

RECORD_DESCRIPTION(TrainLoyaltyData, id, lovaltyValue)
RECORD_DESCRIPTION(TrainAllLoyaltyData, trainEngineLoyaltyDatas, trainCoachLoyaltyDatas, citiesLoyaltyDatas,
                   isInitCalled)

namespace {

using Loyalties = List<TrainLoyaltyData>;

bool holds(const Loyalties& loyalties, int id) {
  return std::ranges::any_of(loyalties, [&](const TrainLoyaltyData& loyalty) { return loyalty.id == id; });
}

void addPackages(Loyalties& loyalties, const Component* catalogue) {
  if (!catalogue) return;
  for (const Ref<AssetBundleClass>& package : catalogue->object().findAllBelow<AssetBundleClass>(Among::all))
    if (!holds(loyalties, package->id)) loyalties.add({package->id, 0});
}

// A gain adds 2 and a loss takes 1, held within 0 and 10: 8 becomes 10, 10 stays 10 after a gain,
// and 0 stays 0 after a loss.
void change(TrainLoyaltyData& loyalty, bool gains) {
  loyalty.lovaltyValue += gains ? 2 : -1;
  if (loyalty.lovaltyValue < 0) loyalty.lovaltyValue = 0;
  if (loyalty.lovaltyValue > 9) loyalty.lovaltyValue = 10;
}

}  // namespace

void TrainAllLoyaltyData::SerializedTrainData() {
  saveRecord(MainController::trainAllLoyaltyData, SaveGameEnum::TrainAllDataTVQ_DataNew_2023);
}

void TrainAllLoyaltyData::DeSerializedTrainData() {
  Shared<TrainAllLoyaltyData> before = MainController::trainAllLoyaltyData;
  loadRecord(MainController::trainAllLoyaltyData, SaveGameEnum::TrainAllDataTVQ_DataNew_2023);
  TrainAllLoyaltyData& loaded = *MainController::trainAllLoyaltyData;
  // Without an engine catalogue the mark stays unset, so a later load tries again.
  if (!MainController::engineInfo || loaded.isInitCalled) return;
  loaded.Initialize();
  // Set before saving, so that the mark is stored with the new entries.
  loaded.isInitCalled = true;
  SerializedTrainData();
}

// Ids already present are skipped, so existing values survive.
void TrainAllLoyaltyData::Initialize() {
  addPackages(trainEngineLoyaltyDatas, MainController::engineInfo.get());
  addPackages(trainCoachLoyaltyDatas, MainController::coachInfo.get());
  if (!MainController::routeInfo) return;
  for (const Ref<CityClass>& city : MainController::routeInfo->cities)
    if (!IsCityAvailable(city->stationid)) citiesLoyaltyDatas.add({city->stationid, 0});
}

bool TrainAllLoyaltyData::IsEngineAvailable(int engineId) const { return holds(trainEngineLoyaltyDatas, engineId); }
bool TrainAllLoyaltyData::IsCoachAvailable(int coachId) const { return holds(trainCoachLoyaltyDatas, coachId); }
bool TrainAllLoyaltyData::IsCityAvailable(int cityId) const { return holds(citiesLoyaltyDatas, cityId); }

// An id that is not in the list lowers every entry.
void TrainAllLoyaltyData::TrainLoyaltyUpdate(int id, bool isEngine) {
  for (TrainLoyaltyData& loyalty : isEngine ? trainEngineLoyaltyDatas : trainCoachLoyaltyDatas)
    change(loyalty, loyalty.id == id);
}

// Only the first stop gains; with no stops, every city loses.
void TrainAllLoyaltyData::CityLoyaltyData(const List<Shared<StationListClass>>& stops) {
  for (TrainLoyaltyData& loyalty : citiesLoyaltyDatas)
    change(loyalty, !stops.empty() && stops[0]->station_id == loyalty.id);
}
