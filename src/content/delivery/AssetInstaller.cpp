#include "content/delivery/AssetInstaller.h"

#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/start/MainController.h"
#include "services/ServiceComponents.h"
#include "ui/overlay/CommonPop.h"

DESCRIPTION(AssetInstaller, Component)

namespace {

AssetBundleDownload& loader() { return *AssetBundleDownload::instance; }
int mirrorCount() { return MainController::allAssetManager->serverLinks.count(); }

// Players start on different mirrors, which spreads the load.
void drawMirror() { AssetInstaller::serverCount = rng().integer(0, mirrorCount()); }

// A trip can do without it.
bool isDecoration(const AssetBundleClass& package) {
  using enum AssetBundleType;
  return package.assetType == announcement || package.assetType == props || package.assetType == skin;
}

std::string reasonOf(const DownloadInstance& attempt) {
  if (attempt.hasNoRoom) return "THIS DEVICE HAS NO ROOM LEFT";
  return device::online() ? "SOME ASSETS WERE NOT DOWNLOADED" : "PLEASE CHECK YOUR NETWORK";
}

}  // namespace

Sequence AssetInstaller::setUp() {
  co_await nextFrame;
  PermissionCheckingStatus::instance->permissionStatusCallBack.add(this, &AssetInstaller::PermissionCallBackStatus);
  co_await until([] { return mirrorCount() > 0; });
  drawMirror();
  co_await seconds(3);
  if (!assets) Install_Asset();  // what was queued during the start
}

// Filling -------------------------------------------------------------------------------------------------------------

void AssetInstaller::IsAddedAsset(Ref<AssetBundleClass> package) {
  if (!package || AssetBundleDownload::isOnDevice(package)) return;
  auto isSame = [&](const Ref<AssetBundleClass>& queued) { return queued->id == package->id; };
  if (std::ranges::none_of(assetList, isSame)) assetList.add(package);
}

float AssetInstaller::DownloadTotalSize() const {
  float size = 0;
  for (const Ref<AssetBundleClass>& package : assetList) size += package->file_size;
  return size;
}

// Running -------------------------------------------------------------------------------------------------------------

void AssetInstaller::Install_Asset() {
  if (isDownloadFailed && CommonPop::_commonPopController) CommonPop::_commonPopController->HideUnlockMessage();
  retry = 0;
  InstallAssetWithPermission();
}

void AssetInstaller::InstallAssetWithPermission() {
  if (assetList.empty() || downloadstate == AssetDownloadState::Downloading) return;
  isDownloadFailed = false;
  assets = assetList.back();
  downloadstate = AssetDownloadState::Downloading;
  ++totalDownloadCount;
  loader().downloadResultEvent.add(this, &AssetInstaller::OnDownloadComplete);
  loader().downloadAsset(assets, BundleType::Manual);
  showDownload();
}

void AssetInstaller::PermissionCallBackStatus(FolderPermissionType answer) {
  if (answer == FolderPermissionType::Permission_Granted) return InstallAssetWithPermission();
  DownloadStatus(false);
  PermissionCheckingStatus::instance->WarningToast(4);
}

void AssetInstaller::OnDownloadComplete(const DownloadResultDataNew& result) {
  if (result.id != assets->id) return;  // somebody else's request
  loader().downloadResultEvent.remove(this, &AssetInstaller::OnDownloadComplete);
  downloadstate = AssetDownloadState::Not_downloading;
  serverCount = (serverCount + 1) % std::max(mirrorCount(), 1);
  if (!result.success) return takeFailure(*result.instance->find<DownloadInstance>());
  assets->downloadState = DownloadState::fully_downloaded;
  goOn();
}

// The device's network state is not asked here: a package may just have arrived, whatever it says.
void AssetInstaller::goOn() {
  assetList.remove(assets);
  retry = 0;
  if (assetList.empty()) return endBatch(true);
  DownloadStatus(true);
  InstallAssetWithPermission();
}

void AssetInstaller::takeFailure(const DownloadInstance& attempt) {
  ++retry;
  --totalDownloadCount;
  isDownloadFailed = true;
  failureReason = reasonOf(attempt);
  const bool isDispensable = screenNaming == ScreenNames::None && isDecoration(*assets);
  const bool isWorthWaiting = !attempt.hasNoRoom && !(isDispensable && attempt.isError == 2);
  const bool hasOtherSource = assets->bundleDownloadType == BundleDownloadType::AssetBundleFromServer;
  if (hasOtherSource && isWorthWaiting && retry < mostAttempts && device::online() && !assetList.empty())
    InstallAssetWithPermission();
  else if (isDispensable)
    goOn();  // the next trip asks for it again
  else
    endBatch(false);
}

void AssetInstaller::endBatch(bool status) {
  if (status) drawMirror();
  DownloadStatus(status);
  const bool hasArrived = totalDownloadCount >= assetCount;  // a trip may have gone on without a decoration
  if (!status || hasArrived) DownloadNotification();
}

// Loading -------------------------------------------------------------------------------------------------------------

void AssetInstaller::LoadFromLocal(Ref<AssetBundleClass> package) {
  loadingId = package->id;
  loader().downloadResultEvent.add(this, &AssetInstaller::OnLoadComplete);
  loader().loadFromLocal(package, BundleType::Manual);
}

void AssetInstaller::OnLoadComplete(const DownloadResultDataNew& result) {
  if (result.id != loadingId) return;
  loader().downloadResultEvent.remove(this, &AssetInstaller::OnLoadComplete);
  if (result.success) result.asset->copy();
}
