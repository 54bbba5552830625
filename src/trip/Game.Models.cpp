// Loading the model templates of engines and coaches.
#include "trip/Game.h"
#include "content/AllAssetManager.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/start/MainController.h"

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

Sequence Game::loadTrainModel(Ref<AssetBundleClass> package) {
  if (!package) co_return;
  Ref<SceneObject> model = GetAsyncOperationHandle(package->id);
  if (!model && package->downloadState == DownloadState::built_in) model = package->builtInContent();
  takeModel(*this, package->assetType, model);
  if (!model && AssetBundleDownload::instance->checkIfLocal(package)) {
    co_await loadFromDevice(package);
    model = package->assetType == AssetBundleType::engine ? engineModel : coachModel;
  }
  if (model) AddTrainDetails(package->id, model);
}

void Game::AddTrainDetails(int id, Ref<SceneObject> trainAdressable) {
  if (!GetAsyncOperationHandle(id)) _allTrainData.add({id, trainAdressable});
}

Ref<SceneObject> Game::GetAsyncOperationHandle(int trainId) const {
  auto cached = std::ranges::find(_allTrainData, trainId, &TrainDetails::trainId);
  return cached == _allTrainData.end() ? nullptr : cached->trainAdressable;
}

// One package at a time: its content arrives in fields.
Sequence Game::loadFromDevice(Ref<AssetBundleClass> package) {
  co_await until([this] { return !pendingPackage; });
  LoadAssetBundle(package);
  co_await until([&] { return pendingPackage != package; });
}

void Game::LoadAssetBundle(Ref<AssetBundleClass> asset) {
  pendingPackage = asset;
  AssetBundleDownload::instance->downloadResultEvent.add(this, &Game::OnDownloadComplete);
  AssetBundleDownload::instance->loadFromLocal(asset, BundleType::Manual);
}

void Game::OnDownloadComplete(const DownloadResultDataNew& data) {
  if (!pendingPackage || data.id != pendingPackage->id) return;  // somebody else's request
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &Game::OnDownloadComplete);
  pendingPackage = nullptr;
  if (!data.success) return;
  const AssetBundleType kind = MainController::allAssetManager->GetAssetFromID(data.id)->assetType;
  if (kind == AssetBundleType::engine || kind == AssetBundleType::coach)
    takeModel(*this, kind, data.asset);
  else
    arrivedDressing = data.asset;
}
