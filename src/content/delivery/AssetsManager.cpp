#include "content/delivery/AssetsManager.h"

#include "core/Settings.h"
#include "platform/services/Files.h"

RECORD_DESCRIPTION(AssetType, link, version, changes, label, checksum)
DESCRIPTION(AssetTypeMono, Component, link, version, changes, label, checksum)
DESCRIPTION(AssetInfo, Component, id, myCategory, trainIDs)
DESCRIPTION(AssetsManager, Component, online_XML_URL, asset_bundles_temp, localXML)

namespace {
constexpr const char* storedListKey = "XMLString";
constexpr double stallLimit = 10;  // real seconds
}  // namespace

void AssetTypeMono::setValues(const AssetType& values) {
  link = values.link;
  version = values.version;
  changes = values.changes;
  label = values.label;
  checksum = values.checksum;
}

// The version list ----------------------------------------------------------------------------------------------------

void AssetsManager::onStart() {
  syncLocalXML(false);
  if (!localXML.empty()) current_asset_bundles = Deserialize(localXML);
}

void AssetsManager::syncLocalXML(bool store) {
  if (store || !preferences::has(storedListKey))
    preferences::set(storedListKey, localXML);
  else
    localXML = preferences::getText(storedListKey);
}

Sequence AssetsManager::downloadWhatsRequired() {
  WebRequest request(online_XML_URL.empty() ? settings().versionList : online_XML_URL, {.stallLimit = stallLimit});
  co_await until([&] { return request.done(); });
  if (!request.error().empty()) status += "\nError Downloading XML";
  try {
    online_asset_bundles = Deserialize(request.body());
    isInitialized = true;
  } catch (const Error& error) {
    status += std::string("\nSerialize  error") + error.what();
  }
  if (!online_asset_bundles.empty()) status += "\nSerialized" + online_asset_bundles[0].label;
}

// Packages ------------------------------------------------------------------------------------------------------------

Sequence AssetsManager::loadFromWeb(int i) {
  const AssetType entry = asset_bundles_temp[i]->getValue();
  status += "\nload:" + entry.link;
  WebRequest request = packageFiles::download(entry.link, 0, stallLimit);
  while (!request.done()) {
    co_await nextFrame;
    percentage = request.progress() * 100;
  }
  if (!request.error().empty()) {
    status += "\nAsset loading Error";
    deliver(i, nullptr);
    throw Error("WWW download had an error:" + request.error());
  }

  status += "\ndownload completeTrue";
  packageFiles::Opened opened;
  if (packageFiles::hasChecksum(request, entry.checksum))
    co_await packageFiles::open(request.file(), entry.label, opened);
  if (!opened.package) co_return deliver(i, nullptr);
  status += "\nloaded from web";
  if (!SaveDownloadedAsset(request, i)) {
    opened.package->release(Package::Objects::end);
    co_return deliver(i, nullptr);
  }
  status += "\nAsset loaded" + entry.label;
  flag = true;
  deliver(i, opened.package);
}

bool AssetsManager::SaveDownloadedAsset(const WebRequest& request, int index) {
  status += "\nEntered save\n before write";
  try {
    packageFiles::install(request, fileOf(index));
  } catch (const Error& error) {
    const std::string message = std::string("Couldn't save file: \n") + error.what();
    logError(message);
    status += message;
    return false;
  }
  status += "\n after write";
  logNote("Saved to local");
  return true;
}

Sequence AssetsManager::loadFromDevice(int index) {
  packageFiles::Opened opened;
  co_await packageFiles::open(fileOf(index), asset_bundles_temp[index]->label, opened);
  deliver(index, opened.package);
  if (!opened.package) throw Error("WWW download had an error:cannot open " + fileOf(index));
}

void AssetsManager::deliver(int index, const Shared<Package>& package) {
  Ref<SceneObject> asset = package ? package->object(asset_bundles_temp[index]->label) : nullptr;
  downloadResultEvent.raise({asset, static_cast<bool>(asset), index});
  if (package) package->release(Package::Objects::stay);
}

CheckResult AssetsManager::checkIfExists(int index) const {
  logNote("Path:" + fileOf(index));
  return fileExists(fileOf(index)) ? CheckResult::downloaded : CheckResult::not_downloaded;
}
