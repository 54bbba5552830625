/*
 * Lets an edition leave packages to the mirrors. The stored list is read from the asset folder,
 * and each catalogue descriptor with a listed id takes over the list's links, size and checksum.
 */
#include "content/delivery/DeliveryList.h"

#include "content/AllAssetManager.h"

RECORD_DESCRIPTION(ServedPackage, id, server_link, local_link, file_size, checksum)
RECORD_DESCRIPTION(DeliveryList, mirrors, packages)

DeliveryList DeliveryList::ofThisEdition() {
  try {
    if (std::optional<std::string> bytes = readAssetBytes(file)) return *readRecord<DeliveryList>(*bytes, file);
  } catch (const Error& error) {
    logError(error.what());
  }
  return {};
}

void DeliveryList::applyTo(AllAssetManager& registry) const {
  // Without mirrors of its own, the list leaves the registry's as they are.
  if (!mirrors.empty()) registry.serverLinks = mirrors;
  for (const Ref<AssetBundleClass>& package : registry.object().findAllBelow<AssetBundleClass>(Among::all)) {
    // With two entries of one id the first wins; a descriptor without an entry keeps its own
    // values.
    auto served = std::ranges::find(packages, package->id, &ServedPackage::id);
    if (served == packages.end()) continue;
    package->downloadState = DownloadState::not_downloaded;
    package->bundleDownloadType = BundleDownloadType::AssetBundleFromServer;
    package->server_link = served->server_link;
    package->local_link = served->local_link;
    package->file_size = served->file_size;
    package->checksum = served->checksum;
  }
}
