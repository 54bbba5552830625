/*
 * Finds the content package of the current chapter and puts a copy of its yard into the scene. An
 * installed package is loaded through the shared loader, whose answer arrives in LoadedFromLocal,
 * while built-in content is placed at once. Both paths meet in placeYard, and the failures checked
 * on the way end in returnToMenu. The static instance is set first, as other components reach the
 * yard through it.
 */
#include "minigames/shunting/shell/ShuntingController.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/CareerInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"
#include "minigames/shunting/RailYardShuntingManager.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"

using stage::day;

namespace shunting {

DESCRIPTION(ShuntingController, Component)

namespace {

// The reason goes to the log only; the player gets the same notice whatever went wrong.
void returnToMenu(const std::string& reason) {
  logError("The shunting yard can't be opened: " + reason);
  tellPlayerAgain({"DOWNLOAD FAILED", "SOME ASSETS WERE NOT DOWNLOADED"});
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MENU, false);
}

}  // namespace

Sequence ShuntingController::open() {
  co_await nextFrame;
  instance = this;
  playableAssetBundles = GetCareerAssetBundle();
  PerformanceSetting();
  InstantiateAbsentChapter();
}

Ref<AssetBundleClass> ShuntingController::GetCareerAssetBundle() {
  // The call is qualified because the local variable hides the function's name, even in its own
  // initializer.
  const Shared<GameDataForCareerWeekDays> day = stage::day();
  const auto chapter = day ? MainController::careerInfo->GetCareerWeekClassData(day->_chapterName) : nullptr;
  return chapter ? chapter->object().find<AssetBundleClass>() : nullptr;
}

// Shadows follow the same options and start hour as everywhere else.
void ShuntingController::PerformanceSetting() { MainController::OptionQuality(); }

void ShuntingController::InstantiateAbsentChapter() {
  if (!playableAssetBundles) return returnToMenu("no chapter with a content package has been started");
  if (AssetBundleDownload::checkIfLocal(playableAssetBundles)) {
    AssetBundleDownload& loader = *AssetBundleDownload::instance;
    // Both listeners are added before the load starts, so a result raised during the call isn't
    // missed. AllCompleted takes them off again.
    loader.downloadResultEvent.add(this, &ShuntingController::LoadedFromLocal);
    loader.DownloadResultCompletedEvent.add(this, &ShuntingController::AllCompleted);
    loader.loadFromLocal(playableAssetBundles, BundleType::Manual);
  } else if (playableAssetBundles->downloadState == DownloadState::built_in) {
    placeYard(playableAssetBundles->builtInContent());
  } else {
    returnToMenu("its package is not installed");
  }
}

void ShuntingController::LoadedFromLocal(const DownloadResultDataNew& result) {
  // The loader's event can also report other packages, so the id must match. Once a yard is
  // placed, further results are ignored, or a second copy would be made.
  if (result.id != playableAssetBundles->id || playableAssets) return;
  if (!result.success) return returnToMenu("its package could not be loaded");
  if (placeYard(AssetBundleClass::contentOf(result.asset))) DynamicLoad::instance->CloseLoadingScreenManual(false);
}

void ShuntingController::AllCompleted() {
  AssetBundleDownload& loader = *AssetBundleDownload::instance;
  loader.downloadResultEvent.remove(this, &ShuntingController::LoadedFromLocal);
  loader.DownloadResultCompletedEvent.remove(this, &ShuntingController::AllCompleted);
}

// Returns false, and leaves for the menu, if the template is missing or is no yard.
bool ShuntingController::placeYard(Ref<SceneObject> yard) {
  if (!yard || !yard->find<RailYardShuntingManager>()) {
    returnToMenu("its package holds no yard");
    return false;
  }
  // The manager is looked up in the copy, not in the template, because the copy is the yard that
  // is played.
  playableAssets = yard->copy();
  railYardShuntingManager = playableAssets->find<RailYardShuntingManager>();
  return true;
}

}  // namespace shunting
