/*
 * Prepares the scenery of a route package once it has been placed. Each component works alone when
 * it starts: decorations are hidden, finished buildings replace their parts, and terrains are
 * thinned to suit the quality level after a short random delay.
 */
#include "trip/loading/StationAssets.h"

#include "platform/atmosphere/Terrain.h"
#include "platform/drawing/Quality.h"

RECORD_DESCRIPTION(StationDetails, stationAssetss, stationId)
DESCRIPTION(StationAssets, Component, common, _stationDetails, nightMaterials)
RECORD_DESCRIPTION(TrackSetDetail, details)
DESCRIPTION(AssetDetail, Component, assets, assetTypeEnum, stationDecorations)
DESCRIPTION(AssetsType, Component, assetsType)
DESCRIPTION(RouteAssetType, Component, AssetTypeData)
DESCRIPTION(BuildingConstruction, Component, subBuilding, constructionData)
DESCRIPTION(TerrianSettings, Component, terrain, detailDensity, detailDistance)

void StationAssets::ChangeState(bool state) {
  for (const Asset<Material>& material : nightMaterials) material->setKeyword("_EMISSION", state);
}

void AssetDetail::onStart() {
  for (const Ref<SceneObject>& decoration : stationDecorations) decoration->setActive(false);
}

void BuildingConstruction::onStart() {
  for (const ConstructionObject& stage : constructionData.constructionObjects) {
    // One complete stage is enough to hide all parts; if none is complete, the parts stay as they
    // were.
    bool complete = stage.state_Building_Status == State_Building_Status::complete_Construction;
    stage.contructionStage->setActive(complete);
    if (complete)
      for (const Ref<SceneObject>& part : subBuilding) part->setActive(false);
  }
}

Sequence TerrianSettings::applyLater() {
  if (!terrain) terrain = object().find<Terrain>();
  co_await seconds(rng().real(0.5f, 2));  // not all terrains in one frame
  ChangeSettings();
}

void TerrianSettings::ChangeSettings() {
  constexpr float shareByQuality[] = {0.25f, 0.5f, 0.7f, 1};
  // Qualities outside 0 to 3 use the nearest entry of the table.
  float share = shareByQuality[std::clamp(quality(), 0, 3)];
  // A terrain takes both as factors on what its countryside asks for; the default settings stand for factor 1.
  constexpr float usualDensity = 0.4f, usualDistance = 191;
  // At quality 1, the default density 0.4 gives 0.4 / 0.4 * 0.5 = 0.5, and a density of 0.8 gives
  // 1.
  terrain->detailDensity = detailDensity / usualDensity * share;
  terrain->detailDistance = detailDistance / usualDistance * share;
}
