// One request of the package loader: a download from a mirror or from the store, or the opening of an installed file.
// Each of the four sequences ends with one result. The loader runs them, so they outlive this object.
#pragma once

#include "content/AssetBundleClass.h"
#include "content/delivery/PackageFiles.h"

// What happens to a package after its result has been delivered. Permanent: it is released, and its templates stay.
// Temporary: it is released with its templates. Manual: it stays in the loader's cache.
ENUM(BundleType, Permanent, Temporary, Manual)

struct DownloadResultDataNew {
  // The package's template. Null after a Manual download: building it takes longer than a frame, so that is left to
  // loadFromLocal.
  Ref<SceneObject> asset;
  std::string asset_name;
  bool success = false;
  bool alreadyExists = false;  // the package could not be opened, perhaps because it is open already
  int id = -1;                 // of the descriptor
  Shared<Package> ab;
  Ref<SceneObject> instance;  // carries the request's DownloadInstance
};

class DownloadInstance : public Component {
 public:
  // Of the transfer that reported last: from 0 to 100, and from 0 to 1.
  static inline float percentage = 0, progressvalue = 0;

  BundleType bundleType = BundleType::Permanent;
  Ref<AssetBundleClass> abc;
  bool isInitialized = false;
  std::string status = "started";  // a trace for debugging
  int isError = 0;                 // 1: the transfer failed; 2: it stalled
  bool hasNoRoom = false;          // it failed since the device is full
  Event<const DownloadResultDataNew&> downloadResultEvent;

  // From the queue's current mirror; gives up after `time_limit` real seconds without data. The package is installed
  // only if it has the descriptor's checksum and can be opened.
  Sequence LoadAsset(Ref<AssetBundleClass> package, float time_limit);
  // Deletes a damaged file, so that the next trip downloads it again.
  Sequence LoadAssetFromLocal(Ref<AssetBundleClass> package);
  // From the store. Only the first asks the player before it uses mobile data.
  Sequence LoadAssetPlayDelivery(Ref<AssetBundleClass> package) { return retrievePack(package, false); }
  Sequence LoadAssetFromLocalPlayDelivery(Ref<AssetBundleClass> package) { return retrievePack(package, true); }

  DESCRIBED(DownloadInstance)

 protected:
  void onStart() override { isInitialized = true; }

 private:
  void begin(Ref<AssetBundleClass> package);
  Sequence retrievePack(Ref<AssetBundleClass> package, bool isLocal);
  bool SaveDownloadedAsset(const WebRequest& request);
  void LoadAssetBundleAndInvokeDownloadCompleteEvent(const Shared<Package>& package, bool isLocal);
  void InvokeDownloadFailureEvent();

  DownloadResultDataNew result;
};
