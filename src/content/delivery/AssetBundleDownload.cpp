/*
 * Runs downloads and local loads of packages as request objects and announces the results through
 * downloadResultEvent. A request joins InstanceList, reports back through its own event, and is
 * removed after its result has been passed on. The bundle type decides what becomes of a package
 * that was opened: Manual ones stay in assetsCache until removeFromMemory, while Permanent and
 * Temporary ones are released after the event. The remaining methods check for and delete
 * installed packages, with store packs and package files handled separately.
 */
#include "content/delivery/AssetBundleDownload.h"

#include "platform/services/Files.h"
#include "platform/services/phone/Phone.h"

DESCRIPTION(AssetBundleDownload, Component, stallLimit, temporaryStallLimit)

namespace {

bool comesFromStore(const AssetBundleClass& package) {
  return package.bundleDownloadType == BundleDownloadType::PlayAssetDelivery;
}

}  // namespace

void AssetBundleDownload::onCreated() {
  // The first one created becomes the instance and clears the leftovers; a later one does neither.
  if (instance) return;
  instance = this;
  packageFiles::removeLeftovers();
}

// Requests ------------------------------------------------------------------------------------------------------------

Ref<DownloadInstance> AssetBundleDownload::addRequest(Ref<AssetBundleClass> abc, BundleType type) {
  // A request has an object of its own, so that removeFromList can destroy it without touching the
  // others.
  Ref<DownloadInstance> request = SceneObject::make(abc->asset_name, object())->add<DownloadInstance>();
  request->abc = abc;
  request->bundleType = type;
  InstanceList.add(request);
  return request;
}

void AssetBundleDownload::downloadAsset(Ref<AssetBundleClass> abc, BundleType type) {
  Ref<DownloadInstance> request = addRequest(abc, type);
  // The number tells downloads apart: with counter at 4 this one sets web4 and the next sets web5.
  // deliver appends it to the asset's name.
  typeS = "web" + text(counter++);
  // The listener is added before the start, so that even an immediate result would reach it.
  request->downloadResultEvent.add(this, &AssetBundleDownload::OnDownloadComplete);
  if (comesFromStore(*abc))
    start(request->LoadAssetPlayDelivery(abc));
  else
    start(request->LoadAsset(abc, type == BundleType::Temporary ? temporaryStallLimit : stallLimit));
}

void AssetBundleDownload::loadFromLocal(Ref<AssetBundleClass> abc, BundleType type) {
  // A package that is still open is answered from the cache, and the requested type then plays no
  // part: the package stays cached.
  if (Shared<Package> package = cached(abc->asset_name)) {
    start(loadFromCache(abc, package));
    return;
  }
  Ref<DownloadInstance> request = addRequest(abc, type);
  typeS = "local";
  request->downloadResultEvent.add(this, &AssetBundleDownload::OnLoadComplete);
  if (comesFromStore(*abc))
    start(request->LoadAssetFromLocalPlayDelivery(abc));
  else
    start(request->LoadAssetFromLocal(abc));
}

// The cache -----------------------------------------------------------------------------------------------------------

Shared<Package> AssetBundleDownload::cached(const std::string& assetName) const {
  // Released packages may still be in the list, so they are skipped. The match is by the names of
  // the objects inside, not by a name of the package.
  for (const Shared<Package>& package : assetsCache)
    if (!package->released() && package->objectNames().contains(assetName)) return package;
  return nullptr;
}

Sequence AssetBundleDownload::loadFromCache(Ref<AssetBundleClass> abc, Shared<Package> package) {
  constexpr int framesPending = 4;  // after the result
  DownloadResultDataNew result{.asset_name = abc->asset_name, .id = abc->id, .ab = package};
  // Nothing is loaded, yet a request is made so that the result carries an instance and
  // InstanceList counts it as pending.
  result.instance = &addRequest(abc, BundleType::Manual)->object();
  // The caller returns from loadFromLocal before the result is raised.
  co_await nextFrame;
  result.asset = AssetBundleClass::contentOf(package->object(result.asset_name));
  result.success = static_cast<bool>(result.asset);
  downloadResultEvent.raise(result);
  // Keeps the request listed for four more frames, which also delays DownloadResultCompletedEvent.
  for (int frame = 0; frame < framesPending; ++frame) co_await nextFrame;
  removeFromList(result);
}

void AssetBundleDownload::removeFromMemory() {
  // The exchange empties assetsCache before the first release, so cached finds none of these
  // packages meanwhile.
  for (const Shared<Package>& package : std::exchange(assetsCache, {})) package->release(Package::Objects::end);
}

// Results -------------------------------------------------------------------------------------------------------------

void AssetBundleDownload::OnDownloadComplete(const DownloadResultDataNew& result) {
  // The type is read from the request itself, which must therefore still exist at this point.
  if (result.success)
    deliver(result, result.instance->find<DownloadInstance>()->bundleType);
  else
    deliverFailure(result);
}

void AssetBundleDownload::OnLoadComplete(const DownloadResultDataNew& result) {
  if (result.alreadyExists) logNote("assert already exist");
  OnDownloadComplete(result);
}

// A Manual package is cached even if nobody listens any more: it could not be opened a second time.
void AssetBundleDownload::deliver(const DownloadResultDataNew& result, BundleType type) {
  // Done before the event, so listeners see the new name: Coal delivered while typeS is web4
  // becomes Coalduplicateweb4.
  if (result.asset) result.asset->rename(result.asset->name() + "duplicate" + typeS);
  if (type == BundleType::Manual) assetsCache.add(result.ab);
  downloadResultEvent.raise(result);
  // Release comes after the event, so listeners still find the package open. Permanent lets the
  // loaded objects stay; Temporary ends them with it.
  if (type == BundleType::Permanent) result.ab->release(Package::Objects::stay);
  if (type == BundleType::Temporary) result.ab->release(Package::Objects::end);
  removeFromList(result);
}

void AssetBundleDownload::deliverFailure(DownloadResultDataNew result) {
  // A load that failed because the package already exists becomes a success if the cache holds
  // that package with its content. The result is taken by value so that it can be changed here.
  if (Shared<Package> package = result.alreadyExists ? cached(result.asset_name) : nullptr) {
    result.ab = package;
    result.asset = AssetBundleClass::contentOf(package->object(result.asset_name));
    result.success = static_cast<bool>(result.asset);
  }
  downloadResultEvent.raise(result);
  removeFromList(result);
}

// Only this request: a retry of the same package may be pending already.
void AssetBundleDownload::removeFromList(const DownloadResultDataNew& result) {
  // The component has to be found before its object is destroyed.
  InstanceList.remove(result.instance->find<DownloadInstance>());
  result.instance->destroy();
  // A retry that a listener started during downloadResultEvent is already in the list, so the
  // completed event waits for it as well.
  if (InstanceList.empty()) DownloadResultCompletedEvent.raise();
}

// Installed packages --------------------------------------------------------------------------------------------------

bool AssetBundleDownload::isOnDevice(Ref<AssetBundleClass> abc) {
  return abc->downloadState == DownloadState::built_in || checkIfLocal(abc);
}

bool AssetBundleDownload::checkIfLocal(Ref<AssetBundleClass> abc) {
  return comesFromStore(*abc) ? CheckIfExistsPlayAssetDelivery(abc) : CheckIfLocalDeleteAsset(abc);
}

bool AssetBundleDownload::deleteLocalData(Ref<AssetBundleClass> abc) {
  if (!comesFromStore(*abc)) return DeleteAllAsset(abc);
  // Removal reports through callbacks, which are not used here, so true means that it was
  // requested, not that it succeeded.
  DeleteAssetBundlePlayDelivery(abc->asset_name, nullptr, nullptr);
  return true;
}

CheckResult AssetBundleDownload::CheckIfExists(Ref<AssetBundleClass> abc) {
  return CheckIfLocalDeleteAsset(abc) ? CheckResult::downloaded : CheckResult::not_downloaded;
}

bool AssetBundleDownload::CheckIfLocalDeleteAsset(Ref<AssetBundleClass> abc) {
  return packageFiles::isInstalled(packageFiles::path(abc->local_link, abc->asset_name), abc->checksum);
}

bool AssetBundleDownload::DeleteAllAsset(Ref<AssetBundleClass> abc) {
  return packageFiles::remove(packageFiles::path(abc->local_link, abc->asset_name));
}

bool AssetBundleDownload::CheckIfExistsPlayAssetDelivery(Ref<AssetBundleClass> abc) {
  return phone().installPacks->delivered(abc->asset_name);
}

void AssetBundleDownload::DeleteAssetBundlePlayDelivery(const std::string& name,
                                                        std::function<void()> completedCallback,
                                                        std::function<void()> errorCallback) {
  // The callbacks are captured by value, so they remain valid if the answer comes after this call
  // has returned.
  phone().installPacks->remove(name, [completedCallback, errorCallback](bool removed) {
    // Either callback may be empty, as deleteLocalData passes them; the outcome is then dropped.
    if (const std::function<void()>& callback = removed ? completedCallback : errorCallback) callback();
  });
}
