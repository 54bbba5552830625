/*
 * Carries one package request from its source to one raised result. Each sequence calls begin,
 * obtains a file, opens it through packageFiles and then reports either the package or a failure.
 * The steps share `result`, so an object can serve only one request at a time. The progress values
 * are static, so simultaneous transfers overwrite each other's.
 */
#include "content/delivery/DownloadInstance.h"

#include "content/AllAssetManager.h"
#include "content/delivery/AssetInstaller.h"
#include "core/start/MainController.h"
#include "platform/services/phone/Phone.h"

DESCRIPTION(DownloadInstance, Component, bundleType)

namespace {

using PackStatus = InstallPacks::Status;

// The remainder lets the counter grow without leaving the list: with 3 mirrors, a count of 4
// selects index 1. Without mirrors the address is the descriptor's link alone.
std::string currentMirror() {
  const List<std::string>& mirrors = MainController::allAssetManager->serverLinks;
  return mirrors.empty() ? "" : mirrors[AssetInstaller::serverCount % mirrors.count()];
}

std::string fileOf(const AssetBundleClass& package) {
  return packageFiles::path(package.local_link, package.asset_name);
}

void reportProgress(float share) {
  DownloadInstance::progressvalue = share;
  DownloadInstance::percentage = share * 100;
}

Sequence askForMobileData(bool& allowed) {
  auto answer = std::make_shared<std::optional<bool>>();  // the dialog may outlive this sequence
  phone().installPacks->confirmMobileData([answer](bool yes) { *answer = yes; });
  co_await until([&] { return answer->has_value(); });
  allowed = **answer;
}

}  // namespace

void DownloadInstance::begin(Ref<AssetBundleClass> package) {
  abc = package;
  isError = 0;
  // Assigning a whole record also clears the template, package and flags of an earlier request.
  result = {.asset_name = package->asset_name, .id = package->id, .instance = &object()};
}

// From a mirror -------------------------------------------------------------------------------------------------------

Sequence DownloadInstance::LoadAsset(Ref<AssetBundleClass> package, float time_limit) {
  begin(package);
  const std::string address = currentMirror() + package->server_link;
  status += "\nload:" + address;
  WebRequest request = packageFiles::download(address, package->file_size, time_limit);
  while (!request.done()) {
    reportProgress(request.progress());
    status = text(progressvalue) + "  link:" + address;
    co_await nextFrame;
  }
  // The loop ends without reporting the last share, so it is reported here.
  reportProgress(request.progress());
  if (!request.error().empty()) {
    logWarning(request.error());
    isError = request.stalled() ? 2 : 1;
    hasNoRoom = request.hasNoRoom();
    status += "\nAsset loading Error";
    co_return downloadResultEvent.raise(result);
  }

  status += "\ndownload completeTrue";
  packageFiles::Opened opened;
  // A wrong checksum leaves `opened` empty, so it ends in the same failure as a file that cannot
  // be opened.
  if (packageFiles::hasChecksum(request, package->checksum))
    co_await packageFiles::open(request.file(), package->asset_name, opened);
  co_await nextFrame;
  if (!opened.package) co_return InvokeDownloadFailureEvent();
  // The file is opened where it was downloaded and moved only afterwards, so one that does not
  // open never replaces an installed package.
  if (!SaveDownloadedAsset(request)) {
    // The result does not hold the package yet, so no handler could release it.
    opened.package->release(Package::Objects::end);
    co_return downloadResultEvent.raise(result);
  }
  status += "\nAsset loaded" + package->asset_name;
  LoadAssetBundleAndInvokeDownloadCompleteEvent(opened.package, false);
}

bool DownloadInstance::SaveDownloadedAsset(const WebRequest& request) {
  status += "\nEntered save\n before write";
  try {
    packageFiles::install(request, fileOf(*abc));
  } catch (const Error& error) {
    logError(error.what());
    return false;
  }
  status += "\n after write";
  return true;
}

// From the device -----------------------------------------------------------------------------------------------------

Sequence DownloadInstance::LoadAssetFromLocal(Ref<AssetBundleClass> package) {
  begin(package);
  packageFiles::Opened opened;
  co_await packageFiles::open(fileOf(*package), package->asset_name, opened);
  co_await nextFrame;
  // A null package alone is no reason to delete: if the package is already loaded, `damaged` is
  // false and the file stays.
  if (opened.damaged) packageFiles::remove(fileOf(*package));
  if (!opened.package) co_return InvokeDownloadFailureEvent();
  LoadAssetBundleAndInvokeDownloadCompleteEvent(opened.package, true);
}

// From the store, which checks its packs itself -----------------------------------------------------------------------

Sequence DownloadInstance::retrievePack(Ref<AssetBundleClass> package, bool isLocal) {
  begin(package);
  std::unique_ptr<InstallPacks::Request> request = phone().installPacks->request(package->asset_name);
  while (request->status() != PackStatus::done && request->status() != PackStatus::failed) {
    const bool waitsForWifi = request->status() == PackStatus::waitingForWifi;
    status = package->asset_name + (waitsForWifi ? " waitingForWifi" : " loading");
    // A local request asks nothing and keeps polling until the store's status changes.
    if (waitsForWifi && !isLocal) {
      bool allowed = false;
      co_await askForMobileData(allowed);
      if (!allowed) co_return InvokeDownloadFailureEvent();
      co_await until([&] { return request->status() != PackStatus::waitingForWifi; });
    }
    reportProgress(request->progress());
    co_await nextFrame;
  }

  packageFiles::Opened opened;
  // After a failed request `opened` stays empty, which leads to the failure below.
  if (request->status() == PackStatus::done) co_await packageFiles::open(request->file(), package->asset_name, opened);
  co_await nextFrame;
  if (!opened.package) co_return InvokeDownloadFailureEvent();
  reportProgress(1);
  status += "\nAsset loaded" + package->asset_name;
  LoadAssetBundleAndInvokeDownloadCompleteEvent(opened.package, isLocal);
}

// The result ----------------------------------------------------------------------------------------------------------

void DownloadInstance::LoadAssetBundleAndInvokeDownloadCompleteEvent(const Shared<Package>& package, bool isLocal) {
  // With no handler nobody would take over the package, so it is released at once.
  if (!downloadResultEvent.hasHandlers()) return package->release(Package::Objects::end);
  // A Manual download skips this step and delivers the package with a null template.
  if (isLocal || bundleType != BundleType::Manual) {
    result.asset = AssetBundleClass::contentOf(package->object(result.asset_name));
    // `result.ab` is still unset here, so the handlers of the failure do not receive the released
    // package.
    if (!result.asset) {
      package->release(Package::Objects::end);
      return InvokeDownloadFailureEvent();
    }
    result.asset->rename(result.asset->name() + (isLocal ? "local" : "web"));
  }
  result.success = true;
  result.ab = package;
  downloadResultEvent.raise(result);
}

// Serves the failures after a transfer, and a refusal of mobile data. The two endings of LoadAsset
// that raise the result themselves, a failed transfer and a failed save, leave `alreadyExists`
// false, so a handler can tell them apart from these.
void DownloadInstance::InvokeDownloadFailureEvent() {
  logNote("Couldn't load asset name:" + result.asset_name);
  result.alreadyExists = true;
  downloadResultEvent.raise(result);
}
