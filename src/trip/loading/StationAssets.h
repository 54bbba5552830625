// What a route package holds: the scenery that is always loaded, with the track, and each city's own.
//
//   StationAssets            on the package's template
//     common                 placed once, as "Essentials"
//     _stationDetails        per city, an object with an AssetDetail: placed while a leg passes that city
//       assets[set].details[level]   a piece, placed when LoadRouteAssets::LevelIndex() is at least its index
#pragma once

#include "core/records/ConstructionData.h"
#include "platform/drawing/Material.h"

namespace platform {
class Terrain;
}

ENUM(AssetTypeEnum, terrains, buildings, trees, props, essentials, stations, vegetations, specials, people, common,
     accessory)

struct StationDetails {
  Ref<SceneObject> stationAssetss;  // carries an AssetDetail
  int stationId = 0;
  DESCRIBED_RECORD
};

class StationAssets : public Component {
 public:
  Ref<SceneObject> common;
  List<StationDetails> _stationDetails;
  List<Asset<Material>> nightMaterials;

  void ChangeState(bool state);  // lights nightMaterials, or puts them out

  DESCRIBED(StationAssets)
};

// One set of scenery.
struct TrackSetDetail {
  List<Ref<SceneObject>> details;  // by detail level; entries may be empty
  DESCRIBED_RECORD
};

// The scenery sets of a city.
class AssetDetail : public Component {
 public:
  List<TrackSetDetail> assets;
  AssetTypeEnum assetTypeEnum = AssetTypeEnum::terrains;
  List<Ref<SceneObject>> stationDecorations;  // hidden until a story shows them

  DESCRIBED(AssetDetail)

 protected:
  void onStart() override;
};

// Two ways to group scenery in a package. The game does not read them.
class AssetsType : public Component {
 public:
  List<Ref<AssetDetail>> assetsType;
  DESCRIBED(AssetsType)
};
class RouteAssetType : public Component {
 public:
  List<Ref<SceneObject>> AssetTypeData;
  DESCRIBED(RouteAssetType)
};

// A building that shows its finished stage in place of its parts.
class BuildingConstruction : public Component {
 public:
  List<Ref<SceneObject>> subBuilding;
  ConstructionData constructionData;

  DESCRIBED(BuildingConstruction)

 protected:
  void onStart() override;
};

// Thins out a terrain's plants on low quality levels.
class TerrianSettings : public Component {
 public:
  Ref<Terrain> terrain;  // the one beside it unless another is named
  float detailDensity = 0.4f;
  float detailDistance = 191;

  void ChangeSettings();

  DESCRIBED(TerrianSettings)

 protected:
  void onStart() override { start(applyLater()); }

 private:
  Sequence applyLater();
};
