// The skins that engines and coaches can wear.
#pragma once

#include "content/AssetBundleClass.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Texture.h"

class SkinClass : public Component {
 public:
  List<Asset<Texture>> seasonImage;
  List<Color> seasonImageColor;

  DESCRIBED(SkinClass)
};

// The skins of one model. A train with several kinds of coach has one for each, on children of the package's object.
class SkinData : public Component {
 public:
  List<Asset<Material>> skinTypeTexture;  // a material for each variant

  DESCRIBED(SkinData)
};

class SkinInfo : public Component {
 public:
  List<Ref<SkinClass>> skinClass;

  // The skin package for the same engine or coach as the given package's; none when there is none.
  Ref<AssetBundleClass> SkinAssets(Ref<AssetBundleClass> assets) const;
  // The game does not use it.
  Ref<AssetBundleClass> ReturnSkinAssetBundle(TrainEngine trainEngine, TrainCoach trainCoach) const;

  DESCRIBED(SkinInfo)
};
