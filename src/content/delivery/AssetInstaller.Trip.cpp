// Which packages a trip needs.
#include "content/delivery/AssetInstaller.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/AllAssetManager.h"
#include "content/AnnouncementInfo.h"
#include "content/CoachInfo.h"
#include "content/PayLoadInfo.h"
#include "content/PropsInfo.h"
#include "content/SeasonInfo.h"
#include "content/SkinInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/RouteNetworkData.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using stage::day;
using stage::inFreeDrive;
using stage::inSeason;
using stage::plan;
using stage::stops;

namespace {

// Null if the catalogue has no entry at that index.
template <class Entry>
Ref<AssetBundleClass> packageAt(const List<Ref<Entry>>& entries, int index) {
  if (index < 0 || index >= entries.count()) return nullptr;
  return entries[index]->object().template find<AssetBundleClass>();
}

List<int> routesAt(const StationListClass& stop) {
  Ref<CityClass> city = MainController::routeInfo->GetCityClassFromID(stop.station_id);
  return city ? city->route_id : List<int>();
}

// Null while the vehicle wears its own livery.
Ref<AssetBundleClass> chosenSkin(const Ref<AssetBundleClass>& vehicle) {
  Shared<BuilderDataValue> garage = vehicle ? MainController::builderData->GetBuilderData(vehicle->id) : nullptr;
  if (!garage || garage->customizationSelection.builderSkinSelection == 0 || garage->_skinRequirementData.empty())
    return nullptr;
  return MainController::skinInfo->SkinAssets(vehicle);
}

// The selection is an index into the catalogue. The biscuits are always built in.
Ref<AssetBundleClass> chosenProp(int engineId) {
  Shared<BuilderDataValue> garage = MainController::builderData->GetBuilderData(engineId);
  if (!garage || inSeason()) return nullptr;
  Ref<AssetBundleClass> prop =
      packageAt(MainController::propsInfo->propsClass, garage->customizationSelection.propsSelection);
  return prop && prop->object().find<PropsClass>()->propsItems != PropsItems::Biscuit ? prop : nullptr;
}

}  // namespace

void AssetInstaller::GetAssetDownloadData() {
  // A single entry is a season's package that its screen has queued. One whose download failed would only keep the
  // player from trips that don't need it.
  if (assetList.count() > 1 || (isDownloadFailed && assetList.contains(assets))) assetList.clear();
  if (stops().empty()) return;
  for (const Shared<StationListClass>& stop : stops()) {
    addTrainOf(*stop);
    addExtrasOf(*stop);
  }
  addRoutes();
  Shared<GameDataForCareerWeekDays> day = stage::day();
  if (day && day->_chapterEventType != EventEnum::none && !inFreeDrive())
    IsAddedAsset(MainController::seasonInfo->GetAssetBundleClass(day->_chapterEventType));
}

void AssetInstaller::addTrainOf(const StationListClass& stop) {
  IsAddedAsset(MainController::allAssetManager->GetAssetFromID(stop.engineId));
  Ref<AssetBundleClass> coach = MainController::allAssetManager->GetAssetFromID(stop.coachId);
  IsAddedAsset(coach);
  Ref<CoachClass> wagon = coach ? coach->object().find<CoachClass>() : nullptr;
  if (!wagon || !wagon->isPayloadAvalaible) return;
  // The trip draws its load by chance, so it may need any of them.
  const List<Ref<PayLoadClass>>& loads = MainController::payloadInfo->payLoadClass;
  for (int i = 0; i < loads.count(); ++i) IsAddedAsset(packageAt(loads, i));
}

void AssetInstaller::addExtrasOf(const StationListClass& stop) {
  if (Shared<RouteNetworkDataValue> station =
          MainController::routeNetworkData->GetRouteNetworkAvailable(stop.station_id))
    IsAddedAsset(packageAt(MainController::announcementInfo->announcementClass, station->announcementSelection));
  IsAddedAsset(chosenProp(stop.engineId));
  for (int vehicle : {stop.engineId, stop.coachId})
    IsAddedAsset(chosenSkin(MainController::allAssetManager->GetAssetFromID(vehicle)));
}

// One route for each leg. A trip changes its route only where the next stop does not lie on it.
void AssetInstaller::addRoutes() {
  std::optional<int> route;
  for (int i = 0; i + 1 < stops().count(); ++i) {
    const CityClass &here = *stops()[i]->city, &next = *stops()[i + 1]->city;
    if (route && next.route_id.contains(*route)) continue;
    route = Routeinfo::sharedRoute(here, next).value_or(next.route_id.back());
    IsAddedAsset(packageAt(MainController::routeInfo->routeClass, *route));
  }
}

bool AssetInstaller::IsAvailableRoute(int routeId) {
  auto liesOnRoute = [&](const Shared<StationListClass>& stop) { return routesAt(*stop).contains(routeId); };
  return std::ranges::count_if(stops(), liesOnRoute) > 1;
}
