/*
 * Finds the skin package for an engine or a coach, either among the packages below the catalogue's
 * object or through the skinClass entries.
 */
#include "content/SkinInfo.h"

DESCRIPTION(SkinClass, Component, seasonImage, seasonImageColor)
DESCRIPTION(SkinData, Component, skinTypeTexture)
DESCRIPTION(SkinInfo, Component, skinClass)

Ref<AssetBundleClass> SkinInfo::SkinAssets(Ref<AssetBundleClass> assets) const {
  for (const Ref<AssetBundleClass>& skin : object().findAllBelow<AssetBundleClass>(Among::all)) {
    // A skin that names an engine is judged by the engine alone; its coachId is then not compared.
    if (skin->engineId != TrainEngine::None) {
      if (skin->engineId == assets->engineId) return skin;
    } else if (skin->coachId != TrainCoach::None && skin->coachId == assets->coachId) {
      return skin;
    }
  }
  return nullptr;
}

Ref<AssetBundleClass> SkinInfo::ReturnSkinAssetBundle(TrainEngine trainEngine, TrainCoach trainCoach) const {
  for (const Ref<SkinClass>& entry : skinClass) {
    Ref<AssetBundleClass> skin = entry->object().find<AssetBundleClass>();
    // Without the None tests, a request for a coach alone would match the first skin that names no
    // engine.
    if (trainEngine != TrainEngine::None && skin->engineId == trainEngine) return skin;
    if (trainCoach != TrainCoach::None && skin->coachId == trainCoach) return skin;
  }
  return nullptr;
}
