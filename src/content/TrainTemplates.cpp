/*
 * Frees the cached templates of vehicles that are not to be kept, then their models, then the
 * assets left unused. The order matters, because templates hold on to what the later steps free.
 */
#include "content/TrainTemplates.h"

#include "content/AllAssetManager.h"
#include "core/start/MainController.h"
#include "platform/assets/TemplateCache.h"

Sequence forgetTrainTemplates(List<int> keptPackageIds) {
  List<std::string> unwanted;
  for (const AssetBundleType kind : {AssetBundleType::engine, AssetBundleType::coach})
    for (const Ref<AssetBundleClass>& package :
         MainController::allAssetManager->Infos[static_cast<int>(kind)]->findAllBelow<AssetBundleClass>(Among::all))
      if (!keptPackageIds.contains(package->id)) unwanted.add(package->local_link);

  // Stays false when no unwanted template was cached; the bases and models are then left alone and
  // no frame is spent.
  bool foundAny = false;
  forgetTemplatesIf([&](const std::string& path, const SceneObject&) {
    foundAny |= unwanted.contains(path);
    return unwanted.contains(path);
  });
  if (!foundAny) co_return;
  // The bases hold cabs and interiors.
  forgetTemplatesIf(
      [](const std::string& path, const SceneObject&) { return path.starts_with("Engine and Compartments/bases/"); });
  co_await nextFrame;  // a destroyed object holds its assets until the frame ends
  forgetUnusedModels("models/vehicles/");
  co_await nextFrame;
  releaseUnusedAssets();
}
