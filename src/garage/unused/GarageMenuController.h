// An earlier garage's menu and its goods-level screen, and the components that only hold references for their layouts.
// The game does not use them.
#pragma once

#include "platform/interface/Effects.h"
#include "platform/interface/ScrollView.h"
#include "platform/platform.h"

// A declaration is enough here, because the header only keeps a Ref to this type; code that uses
// its members must include the full definition.
class TrainBuilderRequirements;
namespace platform {
class Light;
}

// The references are public, so other code can fill in the card's picture, texts and lock
// directly. Of its own behaviour only onCreated is declared here, and its body has to stand in a
// source file.
class TrainBuilderCard : public Component {
 public:
  Ref<SceneObject> bgObj, lockOverlay;
  Ref<Image> BgImg, trainImage, progressBar;
  Ref<Label> trainName, blueprint, category;
  Ref<Button> btn;
  Ref<TrainBuilderRequirements> trainBuilderRequirements;

  DESCRIBED(TrainBuilderCard)

 protected:
  void onCreated() override;
};

// Purely a set of references: it declares no method, so whoever holds one must set the texts and
// images itself. GarageMenuController keeps one of these as its sampleInfoContainer.
class InfoContainer : public Component {
 public:
  Ref<Label> name;
  Ref<Button> button;
  Ref<Image> bgImage, componentIcon;
  Ref<SceneObject> got;

  DESCRIBED(InfoContainer)
};

class GarageMenuController : public Component {
 public:
  Ref<SceneObject> engine, enginePositionPoint, infoContainer, palletContainer, SampleTrainPallet, GarageRoom;
  Ref<InfoContainer> sampleInfoContainer;
  Ref<Label> trainName;
  List<Ref<Image>> infoCards, engineCards;
  Ref<ScrollView> scrollRect;
  // An index that starts at 0, so the first engine counts as selected before anybody has chosen
  // one.
  int selectedEngine = 0;
  Ref<TrainBuilderCard> sampleTrainBuilderCard;
  Ref<SceneObject> contentTrainBuilderCard;

  void Init();  // places 18 cards

  DESCRIBED(GarageMenuController)

 protected:
  // GarageRoom is used without a check, so the layout must assign it before this component starts.
  void onStart() override { GarageRoom->setActive(false); }
};

// Groups the parts of a single asset button, so that code holding this component reaches the
// picture and the label without searching the object's children. GoodsLevelScreenController refers
// to one.
class AssetsSampleButton : public Component {
 public:
  Ref<Button> button;
  Ref<Image> assetImage;
  Ref<Label> assetName;

  DESCRIBED(AssetsSampleButton)
};

class GoodsLevelScreenController : public Component {
 public:
  Ref<SceneObject> levelBtnContainer;
  List<Ref<Button>> levelButtons;
  Ref<Button> assetsBtn, playBtn, goodsLearderBoardBtn, assetsMenuCloseBtn;
  List<Ref<Image>> goodsInfoBar;
  Ref<SceneObject> assetsSelectionMenu;  // the picker of engine, coach and payload
  Ref<AssetsSampleButton> assetsSampleButton;
  Ref<SceneObject> engineAssetContainer, coachAssetContainer, payloadAssetContainer;
  // One list for each of the three containers above. Keep the kinds apart, since a Ref<Button> by
  // itself doesn't tell which kind of asset it stands for.
  List<Ref<Button>> engineAssetBtnList, coachAssetBtnList, payloadAssetBtnList;

  void LevelButtons(int index);  // highlights one level
  void OpenAssets();
  void CloseAssets();

  DESCRIBED(GoodsLevelScreenController)

 protected:
  void onStart() override;

 private:
  void moveIn();
  // Being const, it can't store the buttons in the lists above. The caller has to keep the
  // returned list, and calls it once per container with that container as the parent.
  List<Ref<Button>> makeAssetButtons(Ref<SceneObject> parent) const;
};

// Holders of references -----------------------------------------------------------------------------------------------

class AssetsSelectionMenu : public Component {
 public:
  DESCRIBED(AssetsSelectionMenu)
};

class BuildComponentContainer : public Component {
 public:
  Ref<Label> name, bluePrintCount, ironCount, rubberCount, siliconCont;
  Ref<Image> buildElementImage;
  Ref<Button> buildBtn, customization, closeBtn, download;
  List<Ref<SceneObject>> textObj;
  Ref<GraphicEffect> uITransitionEffect;
  Ref<SceneObject> bottomBar, downloadParent;

  DESCRIBED(BuildComponentContainer)
};

// A plain record for one engine. It stores no total cost: with two parts that need 3 and 4 iron,
// the 7 has to be summed over engineParts.
struct EnginePartsInfo {
  struct Part {
    std::string partName;
    Asset<Texture> bgImage;
    // Amounts for this part alone. They start at 0, so a material that is left unset costs
    // nothing.
    int requiredSilicon = 0, requiredIron = 0, requiredPlastic = 0;
    DESCRIBED_RECORD
  };

  int id = 0;
  Asset<Texture> engineSprite;
  std::string engineName, localLink;
  List<Part> engineParts;
  DESCRIBED_RECORD
};

// Each entry carries its own id, which need not equal its position in the list, so look an engine
// up by id and not by index.
class TrainPartsInfo : public Component {
 public:
  List<EnginePartsInfo> enngine;

  DESCRIBED(TrainPartsInfo)
};

class TrainInfo : public Component {
 public:
  Ref<Image> bluePrintImg, progressBar;
  Ref<Label> trainName;
  Ref<SceneObject> criticalStatus, servicingParent;

  DESCRIBED(TrainInfo)
};

class CameraReference : public Component {
 public:
  Ref<Camera> cam;
  // Light is only declared at the top of this header, within its namespace, which suffices for a
  // Ref.
  Ref<Light> spotLight;
  Ref<SceneObject> propsPoint;

  DESCRIBED(CameraReference)
};

// Declares no method, so it moves nothing by itself; it only makes these objects and images
// reachable for other code.
class LeanTweener : public Component {
 public:
  Ref<SceneObject> obj1, obj2, obj11, obj12, obj111, obj112;
  Ref<Image> img1, img2, img3;

  DESCRIBED(LeanTweener)
};

// Has no fields at all, so the only thing it tells is which object carries it.
class Needle : public Component {
 public:
  DESCRIBED(Needle)
};

struct TextureClass {
  int id = 0;
  List<Asset<Texture>> textures;
  DESCRIBED_RECORD
};

// A TextureClass doesn't record whether it is meant for an engine or a coach. Only the list it
// stands in tells that, so an id must be looked up in the right one.
class TextureInfo : public Component {
 public:
  List<TextureClass> engineTexture, CoachTexture;

  DESCRIBED(TextureInfo)
};

class GhostShader : public Component {
 public:
  List<std::string> shaderName;

  DESCRIBED(GhostShader)
};
