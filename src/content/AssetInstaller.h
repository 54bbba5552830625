// The queue of packages to download.
#pragma once

#include "content/AssetBundleClass.h"
#include "ui/ScreenType.h"

ENUM(AssetDownloadState, Downloading, Not_downloading)

// stand-in: nothing fills or empties the queue until packages can be fetched
class AssetInstaller : public Component {
 public:
  List<Ref<AssetBundleClass>> assetList;
  AssetDownloadState downloadstate = AssetDownloadState::Not_downloading;
  float totalDownloadCount = 0, totalSize = 0;

  void GetAssetDownloadData() {}
  void AssignDownloadParent(ScreenNames /*screen*/) {}
  void Install_Asset() {}

  // In megabytes.
  float DownloadTotalSize() const {
    float size = 0;
    for (const Ref<AssetBundleClass>& package : assetList) size += package->file_size;
    return size;
  }

  DESCRIBED(AssetInstaller)
};
