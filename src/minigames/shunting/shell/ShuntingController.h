// Opens the shunting scene: it places the yard from the content package of the chapter that the player has started.
// The yard's manager does the rest, and closes the loading screen. Without a yard the player is taken back to the menu.
#pragma once

#include "platform/platform.h"

class AssetBundleClass;
struct DownloadResultDataNew;

namespace shunting {

class RailYardShuntingManager;

class ShuntingController : public Component {
 public:
  inline static Ref<ShuntingController> instance;

  Ref<AssetBundleClass> playableAssetBundles;
  Ref<SceneObject> playableAssets;  // the yard, once it is placed
  Ref<RailYardShuntingManager> railYardShuntingManager;

  DESCRIBED(ShuntingController)

 protected:
  void onStart() override { start(open()); }

 private:
  Sequence open();
  static Ref<AssetBundleClass> GetCareerAssetBundle();  // null if the chapter is unknown or has no package
  static void PerformanceSetting();
  void InstantiateAbsentChapter();
  void LoadedFromLocal(const DownloadResultDataNew& result);
  void AllCompleted();
  bool placeYard(Ref<SceneObject> yard);
};

}  // namespace shunting
