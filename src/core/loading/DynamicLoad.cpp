/*
 * Covers scene changes with a loading overlay that outlives the scenes. OpenScene starts switchTo,
 * which puts up the overlay and, after a short wait, starts load; that leaves the old scene, plays
 * the clouds, downloads packages and opens the new scene. Closing is asked for from outside and
 * goes through shutContainer, which lets onFrame hide the overlay. The handle dynamicLoad is
 * shared by both halves: load clears it when finished, so one still set in CloseLoadingScreen
 * means that loading was broken off, and returnToMenu takes over.
 */
#include "core/loading/DynamicLoad.h"

#include "content/SeasonInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/AssetInstaller.h"
#include "core/GameConstants.h"
#include "core/records/SeasonCareerData.h"
#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"
#include "core/texts/FeatureManager.h"
#include "core/utilities/Panels.h"
#include "core/wallet/PlayerDetails.h"
#include "platform/motion/Tween.h"
#include "presentation/SoundManager.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "trip/loading/LoadRouteAssets.h"
#include "ui/overlay/CommonPop.h"

using stage::inSeason;
using stage::scenery;

DESCRIPTION(DynamicLoad, Component, container, gameBG, normalBG, conversationBG, instantiationBG, mainLoadingParent,
            curtain, loadingImage, loadingUi, loader, _gameLoadingDetails, downloadLoadingItem, _loadingScreenAnimation)

using GameConstants::SceneIndex;

namespace {

constexpr Color grey{0.53f, 0.53f, 0.53f, 1};

// The selected season's type; nothing until the catalogue is loaded.
std::optional<Seasontype> selectedSeason() {
  if (!MainController::seasonInfo) return {};
  const List<Ref<SeasonChapter>>& chapters = MainController::seasonInfo->seasonChapters;
  int selected = MainController::seasonCareerData->chapterSelection;
  // A selection outside the list gives nothing; comparing that with a season type is false for ==
  // and true for !=, which matters in chooseBackdrop.
  if (selected < 0 || selected >= chapters.count()) return {};
  return chapters[selected]->seasonDetails._seasontype;
}

bool hasClouds(int scene) {
  return scene == SceneIndex::MENU || scene == SceneIndex::GAME || scene == SceneIndex::MAP_MENU;
}

LoadingScreenTransition transitionTo(int scene) {
  return scene == SceneIndex::MAP_MENU ? LoadingScreenTransition::MainGameToMinimap
                                       : LoadingScreenTransition::MinimapToMainGame;
}

}  // namespace

void DynamicLoad::onCreated() {
  // The first one stays in charge; a copy from a later scene neither replaces it nor is made to
  // survive.
  if (instance) return;
  instance = this;
  object().surviveSceneChanges();
}

void DynamicLoad::onStart() {
  ResetAllSCreen();
  tintNormalBackdrop(grey);
  downloadLoadingItem->object().setActive(false);
  LoadingScreenAnimation::FadeOutTransitionCompletedEvent.add(this, &DynamicLoad::FadeOutTransitionCompletedListener);
}

// The overlay ---------------------------------------------------------------------------------------------------------

void DynamicLoad::ResetAllSCreen() {
  for (const Ref<CanvasGroup>& backdrop :
       {gameBG, normalBG, conversationBG, instantiationBG, mainLoadingParent, curtain})
    panels::show(backdrop, false);
}

void DynamicLoad::FadeInLoadingCircle() {
  loader->object().setActive(true);
  panels::show(loader->rotateObj, true);
}

void DynamicLoad::FadeInBGndLoadingCircle() {
  for (const Ref<CanvasGroup>& group : {gameBG, normalBG, instantiationBG, loader->rotateObj})
    panels::show(group, true);
}

void DynamicLoad::tintNormalBackdrop(Color color) { normalBG->object().find<Image>()->color = color; }

void DynamicLoad::Initialize(int scene) {
  // Cancels a hiding that shutContainer has ordered but onFrame has not yet done; it would take
  // away the overlay that is being put up.
  isOpening_ = false;
  tintNormalBackdrop(grey);
  downloadLoadingItem->object().setActive(false);
  _gameLoadingDetails->Initialize();
  ResetAllSCreen();  // the previous scene change may have left another backdrop
  panels::show(Game::reLoadScene ? curtain : chooseBackdrop(scene), true);
  if (Game::reLoadScene) loader->rotateObj->alpha = 0;  // it turns unseen behind the curtain
  if (!container->isActive())                           // don't change a picture that is on screen
    for (const Ref<Image>& image : loadingUi) image->texture = rng().pick(loadingImage);
  container->setActive(true);  // last, so that a failure above leaves the current scene usable
}

Ref<CanvasGroup> DynamicLoad::chooseBackdrop(int scene) {
  // shutContainer sets this flag when it ends, so instantiationBG serves as long as no closing has
  // run through.
  if (!isFirstTime) return instantiationBG;
  GameMode mode = Game::gamemode;
  bool toTrip = scene == SceneIndex::GAME;
  if ((toTrip || scene == SceneIndex::MENU) && mode == GameMode::seasonChapter &&
      selectedSeason() == Seasontype::CinematicSeason) {
    _gameLoadingDetails->FeedDataUpdate();
    panels::show(mainLoadingParent, true);
    return gameBG;
  }
  if (toTrip && (mode == GameMode::career_mode || mode == GameMode::custom_mode)) {
    _gameLoadingDetails->FeedDataUpdate();
    if (mode == GameMode::career_mode)
      panels::show(mainLoadingParent, true);
    else
      tintNormalBackdrop({});
    return normalBG;
  }
  // Without a known season the second test is true, so in the other modes the details are updated
  // then too.
  if (mode != GameMode::seasonChapter && selectedSeason() != Seasontype::MapView) _gameLoadingDetails->FeedDataUpdate();
  return conversationBG;
}

// Switching -----------------------------------------------------------------------------------------------------------

void DynamicLoad::OpenScene(int scene, bool withClouds) {
  stopAllTweens();
  // It would stay over the loading screen, since its end was one of the tweens.
  if (CommonPop::_commonPopController) CommonPop::_commonPopController->HideUnlockMessage();
  isNewLoadingScreenNeeded = withClouds;
  try {
    start(switchTo(scene));
  } catch (const std::exception& error) {
    FeatureManager::SendEmail(error.what());
  }
}

Sequence DynamicLoad::switchTo(int scene) {
  if (scene == SceneIndex::MENU) MainController::DestoryTrainBuilderItems();
  Initialize(scene);
  // Stops a load still under way, so that it can't open its own scene during the wait below.
  dynamicLoad.stop();
  if (scene == SceneIndex::GAME || scene == SceneIndex::AD_SHOW) {
    // Silent until shutContainer sets the volume back to 1.
    Listener::volume = 0;
    freeMemory();
  }
  co_await realSeconds(0.1);  // real time: a trip starts at time scale 0
  dynamicLoad.stop();         // cancel a scene change that began during the wait
  // Started on its own, not awaited, so that the handle can stop it apart from this sequence.
  dynamicLoad = start(load(scene));
}

// Scene::current() is still the scene being left here, since load opens the new one later.
void DynamicLoad::freeMemory() {
  Package::clearCache();
  // A trip still uses its packages' templates until its scene ends. They are released when the menu starts.
  if (AssetBundleDownload::instance && Scene::current()->number() != SceneIndex::GAME)
    AssetBundleDownload::instance->removeFromMemory();
  releaseUnusedAssets();
}

Sequence DynamicLoad::load(int scene) {
  sceneReload.raise();
  co_await leaveOldScene();
  if (MainController::playerDetails) MainController::playerDetails->StopAllCoreRoutine();
  if (isNewLoadingScreenNeeded) co_await playClouds(scene);
  // CloseLoadingScreenManual needs it to play the closing animation that fits this scene.
  index = scene;
  co_await downloadPackages(scene);

  asyncOperation = Scene::open(scene, Opening::main, true);
  if (scene == SceneIndex::GAME && inSeason() && MainController::seasonCareerData->chapterSelection <= 1)
    MainController::DestoryTrainBuilderItems();
  while (!asyncOperation->done()) {
    // At a progress of 0.5 the loop just waits for another frame; from 0.9 on activation is
    // allowed, and the loop goes on until the scene is done.
    if (asyncOperation->progress() >= 0.9f) asyncOperation->allowActivation();
    co_await nextFrame;
  }
  // Tells CloseLoadingScreen that loading went through; otherwise it would treat the finished load
  // as broken off.
  dynamicLoad = nullptr;
}

Sequence DynamicLoad::leaveOldScene() {
  if (!scenery()) {
    co_await nextFrame;
    co_return;
  }
  scenery()->UnloadScene();
  co_await until([] { return !scenery() || !scenery()->exitRoutine; });
}

Sequence DynamicLoad::playClouds(int scene) {
  if (!hasClouds(scene)) co_return;
  // Set before the animation starts: set afterwards, it could overwrite an answer that came at
  // once, and the wait would never end.
  waitForLoadingScreenAnimationCallback = true;
  _loadingScreenAnimation->TurnOnLoadingScreenAnimation([this] { LoadingScreenAnimationCompleted(); },
                                                        transitionTo(scene));
  co_await until([this] { return !waitForLoadingScreenAnimationCallback; });
}

Sequence DynamicLoad::downloadPackages(int scene) {
  Ref<AssetInstaller> queue = MainController::assetInstaller;
  const bool isNewTrip = scene == SceneIndex::GAME && !Game::reLoadScene;
  // A list that is already filled is kept, and a reloaded trip asks for nothing.
  if (queue && queue->assetList.empty() && isNewTrip) queue->GetAssetDownloadData();
  co_await nextFrame;

  Ref<SoundManager> sounds = MainController::soundManager;
  // Says only that this scene takes downloads; whether there are some is asked below. The listener
  // is turned off in both cases.
  bool mayDownload = queue && !Game::reLoadScene &&
                     (scene == SceneIndex::GAME || scene == SceneIndex::MAP_MENU || scene == SceneIndex::SHUNTING_YARD);
  if (sounds) sounds->listener->setEnabled(!mayDownload);
  if (mayDownload && sounds && scene != SceneIndex::MAP_MENU) sounds->StopSoundOnLoop(soundType::bgLoop);
  if (mayDownload && !queue->assetList.empty()) {
    if (isNewLoadingScreenNeeded) _loadingScreenAnimation->SetLoadingBarCanvasGroupStatus(false);
    loader->object().setActive(false);
    queue->totalDownloadCount = 0;
    // Taken before Install_Asset, as the list empties while the packages are installed.
    queue->totalSize = queue->DownloadTotalSize();
    queue->AssignDownloadParent(ScreenNames::None);
    queue->Install_Asset();
    co_await until([&] { return queue->assetList.empty(); });
    downloadLoadingItem->currentDownloadIcon->texture = nullptr;
    if (isNewLoadingScreenNeeded) _loadingScreenAnimation->SetLoadingBarCanvasGroupStatus(true);
    FadeInLoadingCircle();
  } else {
    FadeInLoadingCircle();
    co_await nextFrame;
  }
}

// Closing -------------------------------------------------------------------------------------------------------------

// Before the frame's sequences: a story that waits for it clears the screen before anything of it is drawn.
void DynamicLoad::onFrame() {
  if (std::exchange(isOpening_, false)) container->setActive(false);
}

Sequence DynamicLoad::shutContainer() {
  co_await nextFrame;
  if (container->isActiveInScene()) {
    tintNormalBackdrop(grey);
    co_await nextFrame;
    Listener::volume = 1;
    // The curtain fades while the container is still active; hidden together with it, the curtain
    // would vanish at once.
    if (curtain->alpha > 0) {
      panels::show(curtain, false);
      co_await realSeconds(panels::fadeTime);
    }
    // onFrame does the hiding and clears the flag, which ends the wait. Initialize clears it too
    // when a new scene change begins.
    isOpening_ = true;
    co_await until([this] { return !isOpening_; });
  }
  _gameLoadingDetails->tripImage->texture = nullptr;
  isFirstTime = true;
}

Sequence DynamicLoad::CloseLoadingScreen(bool) {
  co_await shutContainer();
  ResetAllSCreen();
  MainController::InAppUpdateFunction();
  // Emptied before returnToMenu, which may open a scene and so fill the handle again. The stop
  // keeps the old load from opening its scene after all.
  if (SequenceHandle running = std::exchange(dynamicLoad, nullptr)) {
    running.stop();
    returnToMenu();
  }
}

// After a failed download: as if the trip had never been chosen. The map goes on by itself.
void DynamicLoad::returnToMenu() {
  const int scene = Scene::current()->number();
  // Only a trip is left for another scene; in the menu it is enough to reset the mode and undo
  // what downloadPackages did to the sound.
  if (scene == SceneIndex::GAME) return leaveTrip({"DOWNLOAD FAILED", MainController::assetInstaller->failureReason});
  Ref<SoundManager> sounds = MainController::soundManager;
  if (!sounds || scene != SceneIndex::MENU) return;
  Game::gamemode = GameMode::playnow;
  sounds->listener->setEnabled(true);
  sounds->PlaySoundOnLoop(soundType::bgLoop);
}

void DynamicLoad::leaveTrip(const PlayerNotice& reason) {
  tellPlayerAgain(reason);
  if (inSeason() && selectedSeason() == Seasontype::MapView)
    Game::gamemode = GameMode::playnow;  // or the map would open, which shows no notices
  OpenScene(SceneIndex::AD_SHOW, false);
}

void DynamicLoad::CloseLoadingScreenManual(bool isContainer) {
  // With clouds, the closing waits for the end of their animation, and index tells which one
  // plays: 4 gives MainGameToMinimap, 2 gives MinimapToMainGame. A scene without clouds, such as
  // 5, starts no closing here.
  if (!isNewLoadingScreenNeeded) {
    start(CloseLoadingScreen(isContainer));
  } else if (hasClouds(index)) {
    _loadingScreenAnimation->TurnOffLoadingScreenAnimation(
        [this, isContainer] { start(CloseLoadingScreen(isContainer)); }, transitionTo(index));
  }
}

void DynamicLoad::FadeOutTransitionCompletedListener(const LoadingScreenAnimationFinishedEventArgs&) {
  // Hides the overlay only; unlike CloseLoadingScreen it neither resets the backdrops nor looks
  // for a load that was broken off.
  start(shutContainer());
}
