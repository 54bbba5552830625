/*
 * Runs the first scene's set-up as two cooperating sequences. setUp finds the scene's objects,
 * prepares the asset registry and then waits, while loadInfos, started by prepareContent, fills
 * the registry's list of catalogues. They meet at Infos: the wait ends once its last place is
 * filled. chooseMigration has by then noted in isVersionChanged which content is outdated, and
 * setUp has it removed before it opens the menu.
 */
#include "core/start/MenuInstantiator.h"

#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"
#include "content/delivery/DeliveryList.h"
#include "core/GameConstants.h"
#include "core/Settings.h"
#include "core/loading/DynamicLoad.h"
#include "core/start/LanguageSelection.h"
#include "core/start/MainController.h"
#include "core/texts/FeatureManager.h"
#include "platform/interface/Rectangle.h"
#include "platform/services/Device.h"
#include "platform/services/Preferences.h"

DESCRIPTION(MenuInstantiator, Component)

void MenuInstantiator::onStart() { start(setUp()); }

Sequence MenuInstantiator::setUp() {
  co_await nextFrame;
  device::keepAwake(true);
  // An exception is logged and offered as a mail, and the set-up goes on with its next step.
  try {
    initiate();
  } catch (const std::exception& error) {
    FeatureManager::SendEmail(error.what());
  }
  co_await nextFrame;
  co_await nextFrame;
  DynamicLoad::instance->Initialize(GameConstants::SceneIndex::MENU);
  co_await nextFrame;
  try {
    prepareContent();
  } catch (const std::exception& error) {
    FeatureManager::SendEmail(error.what());
  }
  // Places are filled in order, so a filled last place means that the others are filled too. The
  // test for an empty list must come first, since back() needs an element.
  co_await until([] {
    const List<Ref<SceneObject>>& catalogues = MainController::allAssetManager->Infos;
    return !catalogues.empty() && catalogues.back();
  });
  DeliveryList::ofThisEdition().applyTo(*MainController::allAssetManager);
  removeOutdatedPackages(isVersionChanged);
  co_await nextFrame;
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MENU, false);
}

void MenuInstantiator::initiate() {
  mainCanvas = findObject("mainCanvas");
  Ref<SceneObject> overlay = spawn("LoadingPrefab", mainCanvas);
  overlay->rename("loadingPrefab");
  overlay->resetTransform();
  overlay->find<Rectangle>()->setOffsets({}, {});
  language = findObject("Language")->find<LanguageSelection>();
  mainController = findObject("MainController")->find<MainController>();
  mainCanvas->setParent(mainController->object());
}

void MenuInstantiator::prepareContent() {
  Ref<MainController> root = mainController;
  SceneObject::make("assetBundleDownload", root->object())->add<AssetBundleDownload>();
  Ref<SceneObject> gameInfo = spawn("Tvq_Info/gameInfoAssetBundle");
  gameInfo->surviveSceneChanges();
  MainController::GameInfoAssetBundle = gameInfo->find<AssetBundleClass>();

  AllAssetManager& registry = *MainController::allAssetManager;
  registry.serverLinks = settings().contentMirrors;
  // One place for each bundle type but the last, empty at first, so that the list has its full
  // length before loading starts and its last place shows when loading is done.
  registry.Infos.assign(allOf<AssetBundleType>().size() - 1, nullptr);
  chooseMigration();
  start(loadInfos());
}

// Loads one catalogue per frame, so that the loading circle keeps turning.
Sequence MenuInstantiator::loadInfos() {
  AllAssetManager& registry = *MainController::allAssetManager;
  // An empty result counts as not loaded yet, and the loops below try the same path again in the
  // next frame.
  auto placed = [this, &registry](const std::string& path) {
    tempInfo = spawn(path, registry.object());
    return static_cast<bool>(tempInfo);
  };
  while (!placed("Tvq_Info/gameinfo_tvq")) co_await nextFrame;
  registry.gameInfo = tempInfo;
  co_await nextFrame;
  for (int i = 0; i < registry.Infos.count(); ++i) {
    std::string path = "Tvq_Info/" + nameOf(static_cast<AssetBundleType>(i)) + "info";
    while (!placed(path)) co_await nextFrame;
    registry.Infos[i] = tempInfo;
    co_await nextFrame;
  }
}

// Outdated content ----------------------------------------------------------------------------------------------------

void MenuInstantiator::chooseMigration() {
  // A stored 302 gives migration 4 and is replaced by 304; the next start finds 304, gives 5 and
  // stores 305; after that the early return leaves the migration at 0. Without a stored version
  // nothing is marked for removal, and 304 is stored.
  constexpr const char* key = "gameversion";
  int stored = preferences::getInt(key);
  isVersionChanged = 0;
  if (preferences::has(key)) {
    if (stored > 304) return;
    if (stored < 300) isVersionChanged = 1;
    if (stored == 300) isVersionChanged = 2;
    if (stored == 301) isVersionChanged = 3;
    if (stored == 302 || stored == 303) isVersionChanged = 4;
    if (stored == 304) isVersionChanged = 5;
  }
  preferences::set(key, isVersionChanged == 5 ? 305 : 304);
}

void MenuInstantiator::removeOutdatedPackages(int migration) {
  AllAssetManager& registry = *MainController::allAssetManager;
  auto remove = [&](std::initializer_list<int> ids) {
    for (int id : ids) registry.DeleteParticularAssets(registry.GetAssetFromID(id));
  };
  if (migration == 1) registry.DeleteAllAssets();
  if (migration == 2 || migration == 3) registry.DeleteAllPlayAssets();
  if (migration == 2) registry.deleteAsset(AssetBundleType::route);
  // Migration 3 takes both this list and the next, 17 packages in all; migration 4 takes only the
  // next.
  if (migration == 3) remove({402, 506, 733, 734, 737, 739, 832, 833, 837, 842, 2014});
  if (migration == 3 || migration == 4) remove({703, 704, 708, 709, 710, 711});
  if (migration == 5) remove({2000});
}
