// The loader of content packages: fetches them, opens installed ones, caches them, and removes them. Every result goes
// to every subscriber, who recognises its own by the id. It never retries.
//
// Around it: DownloadInstance is one request; AssetInstaller is the queue that retries and shows progress; PackageFiles
// keeps the files; DeliveryList says which packages are not built in; MirrorMaker packs them.
#pragma once

#include "content/delivery/DownloadInstance.h"

class AssetBundleDownload : public Component {
 public:
  static inline Ref<AssetBundleDownload> instance;

  float stallLimit = 10, temporaryStallLimit = 12;  // real seconds without data, by the kind of request

  Event<const DownloadResultDataNew&> downloadResultEvent;  // always in a later frame than the request
  Event<> DownloadResultCompletedEvent;                     // no request is pending any more
  List<Ref<DownloadInstance>> InstanceList;                 // the pending requests
  List<Shared<Package>> assetsCache;                        // the Manual packages
  std::string typeS;  // the latest request's source, "local" or "web<counter>"; it is added to template names
  int counter = 0;    // downloads requested so far

  void downloadAsset(Ref<AssetBundleClass> abc, BundleType type);
  void loadFromLocal(Ref<AssetBundleClass> abc, BundleType type);
  // Releases the cached packages with their templates. Copies in scenes stay whole.
  void removeFromMemory();

  static bool isOnDevice(Ref<AssetBundleClass> abc);  // built in or installed: it needs no download
  // The installed package: a file with the catalogue's checksum, or a pack of the store. Removal returns false if the
  // file system refuses.
  static bool checkIfLocal(Ref<AssetBundleClass> abc);
  static bool deleteLocalData(Ref<AssetBundleClass> abc);
  // The package's file, whatever its way of delivery.
  static CheckResult CheckIfExists(Ref<AssetBundleClass> abc);  // the game does not use it
  static bool CheckIfLocalDeleteAsset(Ref<AssetBundleClass> abc);
  static bool DeleteAllAsset(Ref<AssetBundleClass> abc);
  // The store's pack. Either callback may be empty.
  static bool CheckIfExistsPlayAssetDelivery(Ref<AssetBundleClass> abc);
  static void DeleteAssetBundlePlayDelivery(const std::string& name, std::function<void()> completedCallback,
                                            std::function<void()> errorCallback);

  DESCRIBED(AssetBundleDownload)

 protected:
  void onCreated() override;
  void onDestroyed() override { removeFromMemory(); }

 private:
  Ref<DownloadInstance> addRequest(Ref<AssetBundleClass> abc, BundleType type);
  Shared<Package> cached(const std::string& assetName) const;
  Sequence loadFromCache(Ref<AssetBundleClass> abc, Shared<Package> package);
  void OnDownloadComplete(const DownloadResultDataNew& result);
  void OnLoadComplete(const DownloadResultDataNew& result);
  void deliver(const DownloadResultDataNew& result, BundleType type);
  void deliverFailure(DownloadResultDataNew result);
  void removeFromList(const DownloadResultDataNew& result);
};
