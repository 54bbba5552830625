/*
 * Finds package descriptors in the catalogues, and removes installed packages and save files.
 * Lookups by id walk Infos, while those by engine or coach read the catalogues that MainController
 * holds. Package removals gather descriptors and pass them through the local remove(), which
 * accepts null. Save files take a separate path that ends in the one-string deleteSaveData, where
 * the file's path is built.
 */
#include "content/AllAssetManager.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/start/MainController.h"
#include "platform/services/Files.h"

DESCRIPTION(AllAssetManager, Component, gameInfo, Infos, serverLinks)

namespace {

// Whatever version of it is there.
void remove(const Ref<AssetBundleClass>& package) {
  if (package) AssetBundleDownload::deleteLocalData(package);
}

}  // namespace

// Searches only the direct children of each catalogue. The first match wins, so of two packages
// with the same id the one in the earlier catalogue is returned.
Ref<AssetBundleClass> AllAssetManager::GetAssetFromID(int id) const {
  for (const Ref<SceneObject>& catalogue : Infos) {
    if (!catalogue) continue;
    for (const Ref<SceneObject>& entry : catalogue->children())
      if (Ref<AssetBundleClass> package = entry->find<AssetBundleClass>(); package && package->id == id) return package;
  }
  return nullptr;
}

// Compares the package's engineId, not its id. Asking for None matches the first package whose
// engineId was left at its default.
Ref<AssetBundleClass> AllAssetManager::GetEngineClassFromCareer(TrainEngine engine) const {
  for (const Ref<EngineClass>& entry : MainController::engineInfo->engineClass)
    if (Ref<AssetBundleClass> package = entry->_engineAssetBundleClass; package && package->engineId == engine)
      return package;
  return nullptr;
}

Ref<AssetBundleClass> AllAssetManager::GetCoachClassFromCareer(TrainCoach coach) const {
  for (const Ref<CoachClass>& entry : MainController::coachInfo->coachClass)
    if (Ref<AssetBundleClass> package = entry->_coachAssetBundleClass; package && package->coachId == coach)
      return package;
  return nullptr;
}

// The engine takes precedence: the coach is looked up only if no engine package matches.
Ref<AssetBundleClass> AllAssetManager::GetTrainRelatedDetails(TrainEngine engine, TrainCoach coach) const {
  Ref<AssetBundleClass> package = GetEngineClassFromCareer(engine);
  return package ? package : GetCoachClassFromCareer(coach);
}

// Packages ------------------------------------------------------------------------------------------------------------

List<Ref<AssetBundleClass>> AllAssetManager::packages() const {
  List<Ref<AssetBundleClass>> all;
  for (const Ref<SceneObject>& catalogue : Infos)
    if (catalogue) all.addAll(catalogue->findAllBelow<AssetBundleClass>());
  return all;
}

void AllAssetManager::DeleteAllAssets() {
  for (const Ref<AssetBundleClass>& package : packages()) remove(package);
  deleteAllInfos();
}

// Covers the catalogues, gameInfo and the GameInfoAssetBundle, but touches only packages with
// PlayAssetDelivery as their type.
void AllAssetManager::DeleteAllPlayAssets() {
  List<Ref<AssetBundleClass>> all = packages();
  if (gameInfo) all.addAll(gameInfo->findAllBelow<AssetBundleClass>());
  all.add(MainController::GameInfoAssetBundle);
  for (const Ref<AssetBundleClass>& package : all) {
    // The list can hold null, because GameInfoAssetBundle is added unchecked.
    if (!package || package->bundleDownloadType != BundleDownloadType::PlayAssetDelivery) continue;
    remove(package);
    // An earlier version may have fetched the same package from a mirror.
    AssetBundleDownload::DeleteAllAsset(package);
  }
}

void AllAssetManager::deleteAllInfos() {
  if (gameInfo)
    for (const Ref<AssetBundleClass>& package : gameInfo->findAllBelow<AssetBundleClass>()) remove(package);
  remove(MainController::GameInfoAssetBundle);
}

void AllAssetManager::deleteAsset(AssetBundleType type) {
  for (const Ref<AssetBundleClass>& package : packages())
    if (package->assetType == type) remove(package);
}

void AllAssetManager::DeleteParticularAssets(Ref<AssetBundleClass> package) { remove(package); }

// Save files ----------------------------------------------------------------------------------------------------------

void AllAssetManager::deleteSaveData(SaveGameEnum name, const std::string& suffix) {
  deleteSaveData(nameOf(name) + suffix);
}

// Takes a bare name, without folder or extension: "Props2020" becomes Temp/Props2020.dat below the
// data folder.
void AllAssetManager::deleteSaveData(const std::string& name) {
  deleteFileSoon(dataFolder() + "/Temp/" + name + ".dat");
}

// The limit compares enumerators by value, so the order of SaveGameEnum decides what goes: records
// declared after PropsDataTvq_New are kept.
void AllAssetManager::DeleteLocalAssets() {
  for (SaveGameEnum name : allOf<SaveGameEnum>())
    if (name <= SaveGameEnum::PropsDataTvq_New) deleteSaveData(name, "");
}

// Has its own, separate limit, and deletes only the files whose names end in 2020.
void AllAssetManager::DeleteLocalAssets2020() {
  for (SaveGameEnum name : allOf<SaveGameEnum>())
    if (name <= SaveGameEnum::SeasonCareerTVQ_New) deleteSaveData(name, "2020");
}
