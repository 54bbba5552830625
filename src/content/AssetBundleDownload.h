// Loads content packages.
#pragma once

#include "content/AssetBundleClass.h"

// stand-in: nothing is installed until packages can be fetched
class AssetBundleDownload : public Component {
 public:
  static inline Ref<AssetBundleDownload> instance;

  bool checkIfLocal(Ref<AssetBundleClass> /*package*/) const { return false; }
  void deleteLocalData(Ref<AssetBundleClass> /*package*/) {}
  void removeFromMemory() {}

  COMPONENT(AssetBundleDownload, Component)

 protected:
  void onCreated() override { instance = this; }
};
