#include "content/delivery/AssetInstaller.h"

#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/start/MainController.h"
#include "services/ServiceComponents.h"

DESCRIPTION(AssetInstaller, Component)

namespace {

AssetBundleDownload& loader() { return *AssetBundleDownload::instance; }
int mirrorCount() { return MainController::allAssetManager->serverLinks.count(); }

// Players start on different mirrors, which spreads the load.
void drawMirror() { AssetInstaller::serverCount = rng().integer(0, mirrorCount()); }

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
  if (result.success)
    takeSuccess();
  else
    takeFailure();
}

// The device's network state is not asked here: a package has just arrived, whatever it says.
void AssetInstaller::takeSuccess() {
  assets->downloadState = DownloadState::fully_downloaded;
  assetList.remove(assets);
  retry = 0;
  if (assetList.empty()) return endBatch(true);
  DownloadStatus(true);
  InstallAssetWithPermission();
}

void AssetInstaller::takeFailure() {
  ++retry;
  --totalDownloadCount;
  isDownloadFailed = true;
  const bool hasOtherSource = assets->bundleDownloadType == BundleDownloadType::AssetBundleFromServer;
  if (hasOtherSource && retry < mostAttempts && device::online() && !assetList.empty())
    InstallAssetWithPermission();
  else
    endBatch(false);
}

void AssetInstaller::endBatch(bool status) {
  if (status) drawMirror();
  DownloadStatus(status);
  DownloadNotification();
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
