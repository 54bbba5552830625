// Loads content packages.
#pragma once

#include "content/AssetBundleClass.h"
#include "platform/assets/Package.h"

// stand-in: goes by the descriptors until packages can be fetched, and there are files to look at
class AssetBundleDownload : public Component {
 public:
  static inline Ref<AssetBundleDownload> instance;

  List<Shared<Package>> assetsCache;  // loaded, until removeFromMemory

  bool checkIfLocal(Ref<AssetBundleClass> package) const {
    return package->downloadState == DownloadState::fully_downloaded;
  }
  void deleteLocalData(Ref<AssetBundleClass> package) { package->downloadState = DownloadState::not_downloaded; }
  void removeFromMemory() {}

  DESCRIBED(AssetBundleDownload)

 protected:
  void onCreated() override { instance = this; }
};
