// The older list of content packages, which only developers use.
#pragma once

#include "platform/platform.h"

ENUM(CheckResult, not_downloaded, downloaded)

struct DownloadResultData {
  Ref<SceneObject> asset;  // the template
  bool success = false;
  int id = -1;
};

// stand-in: has no packages until they can be fetched
class AssetsManager : public Component {
 public:
  bool isInitialized = false;
  float percentage = 0;
  std::string status;
  Event<const DownloadResultData&> downloadResultEvent;

  void LoadAsset(int i) { downloadResultEvent.raise({.id = i}); }
  void LoadAssetFromLocal(int index) { downloadResultEvent.raise({.id = index}); }
  bool deleteLocalData(int /*index*/) { return false; }
  CheckResult checkIfExists(int /*index*/) const { return CheckResult::not_downloaded; }

  DESCRIBED(AssetsManager)
};
