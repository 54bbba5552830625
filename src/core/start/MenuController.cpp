#include "core/start/MenuController.h"

#include "content/TrainTemplates.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/start/MainController.h"
#include "events/help/onboarding/MenuOnboarding.h"
#include "platform/basics/PoolAllocator.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "store/permits/PermitController.h"
#include "ui/UIManager.h"
#include "ui/transitions/TweenBase.h"

using stage::plan;

DESCRIPTION(MenuController, Component, menuObject)

void MenuController::onStart() { start(setUp()); }

Sequence MenuController::setUp() {
  co_await nextFrame;
  trimPools();  // or the screens would be strewn over all the chunks that the trip has left, and keep them
  ui_manager = object().find<UIManager>();
  tweenBase = object().find<TweenBase>();
  menuOnboarding = spawn("Onboarding Canvas")->find<MenuOnboarding>();
  MainController::DestoryTrainBuilderItems();
  co_await nextFrame;
  menuController = this;
  ui_manager->MenuScreenPlaceMent();
  if (!mainController) {
    mainController = findObject("MainController")->find<MainController>();
    co_await nextFrame;
    mainController->SecondStart();
  } else if (!MainController::permitController) {
    if (Ref<SceneObject> permits = findObject("PermitManager(Clone)"))
      MainController::permitController = permits->find<PermitController>();
  }
  releaseUnusedAssets();
  AssetBundleDownload::instance->removeFromMemory();
  // The last trip's own train is likely to be driven again.
  const List<int> lastTrain{plan().engine_id, plan().coach_id};
  co_await forgetTrainTemplates(lastTrain);
  trimPools();
}
