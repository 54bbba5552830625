// Loads content packages.
#pragma once

#include "content/AssetBundleClass.h"
#include "platform/assets/Package.h"

ENUM(BundleType, Permanent, Temporary, Manual)  // Manual: stays cached

// The result of loading one package.
struct DownloadResultDataNew {
  Ref<SceneObject> asset;  // its template
  bool success = false;
  int id = 0;
};

// stand-in: goes by the descriptors until packages can be fetched, and there are files to look at
class AssetBundleDownload : public Component {
 public:
  static inline Ref<AssetBundleDownload> instance;

  List<Shared<Package>> assetsCache;  // loaded, until removeFromMemory

  Event<const DownloadResultDataNew&> downloadResultEvent;
  Event<> DownloadResultCompletedEvent;  // no load is pending any more

  // There are no installed files to read yet, so every load fails, in the next frame.
  void loadFromLocal(Ref<AssetBundleClass> package, BundleType /*bundleType*/) { start(failToLoad(package->id)); }
  bool checkIfLocal(Ref<AssetBundleClass> package) const {
    return package->downloadState == DownloadState::fully_downloaded;
  }
  void deleteLocalData(Ref<AssetBundleClass> package) { package->downloadState = DownloadState::not_downloaded; }
  void removeFromMemory() {}

  DESCRIBED(AssetBundleDownload)

 protected:
  void onCreated() override { instance = this; }

 private:
  Sequence failToLoad(int id) {
    co_await nextFrame;
    downloadResultEvent.raise({.id = id});
    DownloadResultCompletedEvent.raise();
  }
};
