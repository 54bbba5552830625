/*
 * Lets permits register themselves, take over their saved state and tell whether their content
 * packages are on the device. The package checks resolve the ids in assetBundleId through the
 * asset manager at each call, so they follow the current download state.
 */
#include "store/permits/Permit.h"

#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/start/MainController.h"
#include "store/permits/PermitController.h"
#include "ui/UIManager.h"

DESCRIPTION(Permit, Component, _permitStatus, name, permitId, minimumDriverLevel, permitCategory, description,
            baseCreditValue, gems, price, creditRewarded, icon, dependency, assetBundleId, assetBundleDescription,
            novaltyLimit, isPurchased, isReward, _adSupportCategory, state)
DESCRIPTION(AnnouncementPermit, Permit, type_, HUDIcon)
DESCRIPTION(CameraPermit, Permit, type_, HUDIcon)
DESCRIPTION(DrivingPermit, Permit, type_, condition, rangeMin, rangeMax)
DESCRIPTION(FeaturePermit, Permit, type_, Range)
RECORD_DESCRIPTION(MapPosition, MapPage)
DESCRIPTION(LocationPermit, Permit, cityId, mapPostion)
DESCRIPTION(LocoPermit, Permit, type_, payloadType, enginetype, weight)
DESCRIPTION(PayloadPermit, Permit, type_)

namespace {

Ref<AssetBundleClass> packageWith(int id) { return MainController::allAssetManager->GetAssetFromID(id); }

bool isBuiltIn(int id) {
  Ref<AssetBundleClass> package = packageWith(id);
  return package && package->downloadState == DownloadState::built_in;
}

}  // namespace

// Permits put themselves on the list once the registry is there.
void Permit::onStart() {
  start([this]() -> Sequence {
    co_await nextFrame;
    if (MainController::permitController) MainController::permitController->permits.add(this);
  });
}

void Permit::setState(const PermitSaveData& permitData) {
  // A saved state of none leaves the present state alone, while novelty is taken over in either
  // case.
  if (permitData.state != PermitState::none) state = permitData.state;
  novelty = permitData.novelty;
}

bool Permit::needsDownload() const {
  return std::ranges::any_of(assetBundleId, [](int id) {
    Ref<AssetBundleClass> package = packageWith(id);
    // An id without a package does not count as a download, whereas isBuiltIn turns it down.
    return package && !AssetBundleDownload::isOnDevice(package);
  });
}

bool Permit::getBundleAvailablility() const {
  return getAssetsPossibility() && std::ranges::all_of(assetBundleId, isBuiltIn);
}

bool Permit::getAssetsBundleAvailablility() const {
  // The first test must stay in front: it keeps back() from being called on an empty list.
  return getAssetsPossibility() && !needsDownload() && packageWith(assetBundleId.back());
}
