// Loading packages: the model templates of engines and coaches, and what dresses them.
#include "trip/Game.h"
#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"

namespace {

// No template empties the fields.
void takeModel(Game& game, AssetBundleType kind, const Ref<SceneObject>& model) {
  auto part = [&](const char* name) { return model ? model->child(name) : nullptr; };
  if (kind == AssetBundleType::engine) {
    game.engineModel = model;
    game.engine_model = part("EngineModel");
    game.engine_power = part("EnginePower");
  } else if (kind == AssetBundleType::coach) {
    game.coachModel = model;
    game.coach_model = part("Coach");
  }
}

}  // namespace

// Looks in the cache by package id before loading. A failed load still reaches takeModel, which
// clears the fields for that kind, but it is not cached, so a later call tries again.
Sequence Game::loadTrainModel(Ref<AssetBundleClass> package) {
  if (!package) co_return;
  Ref<SceneObject> model = GetAsyncOperationHandle(package->id);
  if (!model) co_await loadContent(package, &model);
  takeModel(*this, package->assetType, model);
  if (model) AddTrainDetails(package->id, model);
}

void Game::AddTrainDetails(int id, Ref<SceneObject> trainAdressable) {
  // The first template stored for an id stays; a second one is ignored.
  if (!GetAsyncOperationHandle(id)) _allTrainData.add({id, trainAdressable});
}

Ref<SceneObject> Game::GetAsyncOperationHandle(int trainId) const {
  auto cached = std::ranges::find(_allTrainData, trainId, &TrainDetails::trainId);
  return cached == _allTrainData.end() ? nullptr : cached->trainAdressable;
}

// Leaves content untouched when the package is neither built in nor local, so callers pass in an
// empty reference and test it afterwards.
Sequence Game::loadContent(Ref<AssetBundleClass> package, Ref<SceneObject>* content) {
  if (package->downloadState == DownloadState::built_in) {
    *content = package->builtInContent();
  } else if (AssetBundleDownload::instance->checkIfLocal(package)) {
    // pendingPackage and arrivedContent hold one request, so a second load must wait for the first
    // to finish.
    co_await until([this] { return !pendingPackage; });  // one at a time
    LoadAssetBundle(package);
    // OnDownloadComplete clears the slot on success and on failure. Comparing with this package,
    // not with null, lets the wait end even if another load has claimed the slot meanwhile.
    co_await until([&] { return pendingPackage != package; });
    *content = std::exchange(arrivedContent, nullptr);
  }
}

void Game::LoadAssetBundle(Ref<AssetBundleClass> asset) {
  pendingPackage = asset;
  // The slot is filled and the handler added before the request, so that a result delivered at
  // once is still recognised.
  AssetBundleDownload::instance->downloadResultEvent.add(this, &Game::OnDownloadComplete);
  AssetBundleDownload::instance->loadFromLocal(asset, BundleType::Manual);
}

void Game::OnDownloadComplete(const DownloadResultDataNew& data) {
  if (!pendingPackage || data.id != pendingPackage->id) return;  // somebody else's request
  // Each request adds the handler again, so it is removed as soon as its own result has come.
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &Game::OnDownloadComplete);
  pendingPackage = nullptr;
  // A failure becomes null, which loadContent hands on to its caller.
  arrivedContent = data.success ? data.asset : nullptr;
}
