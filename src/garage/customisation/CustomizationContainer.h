// The widgets with which a skin, a horn, a cab prop or a station's announcement is chosen: a card for each option, and
// one panel for the selected one.
#pragma once

#include <functional>

#include "core/wallet/ItemBuyValue.h"
#include "platform/platform.h"

class AssetBundleClass;
class CustomizationScreenController;
class TrainBuilderRequirements;

class CustomizeOptionCard : public Component {
 public:
  Ref<Button> button;
  Ref<Label> objName;
  Ref<Image> objIcon;
  Ref<SceneObject> locked, selected, download;  // marks
  Ref<CanvasGroup> bulited;                     // the mark of the equipped option

  // A copy of this template below `parent`, without marks.
  Ref<CustomizeOptionCard> copyInto(Ref<SceneObject> parent, const std::string& name, Asset<Texture> icon,
                                    std::function<void()> onTapped) const;
  void AppliedStatus(bool show);
  void DownloadStatus(Ref<TrainBuilderRequirements> record);  // downloads the train's missing packages

  DESCRIBED(CustomizeOptionCard)
};

using OptionCards = List<Ref<CustomizeOptionCard>>;
void markSelected(const OptionCards& cards, int index);
void markApplied(const OptionCards& cards, int index);  // -1: none
void destroyCards(OptionCards& cards);

class CustomizationContainer : public Component {
 public:
  Ref<Label> title, subTitle, subTitleType, description;
  Ref<Image> Icon, iconItem;  // the option's, and the train's
  Ref<Label> gemsValue;       // the price; its parent is the price line
  Ref<Image> _buyIcon;
  List<Asset<Texture>> buyIcon;  // by ItemBuyValue
  Ref<SceneObject> status;       // the "equipped" badge
  Ref<Button> unlock, download, preview, equip;
  Ref<CanvasGroup> equipCanvas, unlockCanvas, downloadCanvas;
  Ref<CustomizationScreenController> customizationScreenController;  // null on the rail-network screen

  void CustomizationInit();  // names the garage's train
  // Shows an option. Its price is shown only if the player doesn't own it.
  void describe(const std::string& name, const std::string& about, Asset<Texture> picture);
  void showPrice(float credits, ItemBuyValue currency, bool isOwned);
  void removeListeners();  // of preview, unlock and equip

  void EquipStatus(bool show);
  void UnlockStatus(bool show);
  void DissloveDownload();
  static void CanvasEnable(Ref<CanvasGroup> group);
  void CanvasRemove();  // hides the pictures of the horn and prop tabs

  static bool IsDownloaded(Ref<AssetBundleClass> package);
  void DownloadStatus(Ref<AssetBundleClass> package);  // offers the download, if the package is missing
  static void DownloadFunCalled(Ref<AssetBundleClass> package);

  DESCRIBED(CustomizationContainer)
};
