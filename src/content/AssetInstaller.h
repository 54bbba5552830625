// The queue of packages to download.
#pragma once

#include "core/loading/DownloadLoadingItem.h"

// stand-in: always empty until packages can be fetched
class AssetInstaller : public Component {
 public:
  bool isEmpty() const { return true; }
  bool isDownloading() const { return false; }
  void GetAssetDownloadData() {}
  void AssignDownloadParent(Ref<DownloadLoadingItem> /*widget*/) {}
  void Install_Asset() {}

  COMPONENT(AssetInstaller, Component)
};
