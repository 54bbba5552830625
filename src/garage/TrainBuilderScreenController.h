// The garage: one menu screen whose sub-screens replace one another, and the train that they all work on.
//
// Around it: home/ lists the trains, describes the selected one and services it; shed/ puts its model on the turntable;
// customisation/ fits skins, horns and cab props; network/ is the rail-network screen, which borrows the customisation
// panel; unused/ holds screens that the game does not use. TrainBuilderRequirements says what a train offers.
#pragma once

#include "content/Vocabulary.h"
#include "ui/ScreenType.h"

struct BuilderDataValue;
class BuildingGarage;
class CustomizationScreenController;
class DownloadLoadingItem;
class Rotate;
class TrainBuilderCommon;
class TrainBuilderController;
class TrainBuilderObjectPalcement;
class TrainBuilderRequirements;
class TrainBuilderSelection;

ENUM(TrainBuilderEnu, selection, builderHome, trainBuilder, Servicing, customization)

class TrainBuilderScreenController : public ScreenType {
 public:
  static inline Ref<TrainBuilderScreenController> _trainBuilderScreenController;

  List<Ref<ScreenType>> SubMenuScreens;  // by TrainBuilderEnu
  Ref<ScreenType> currentSubScreen, previousSubScreen;
  TrainBuilderEnu trainBuilderEnum = TrainBuilderEnu::selection;  // the one last asked for
  Ref<TrainBuilderSelection> trainBuilderSelection;
  Ref<CustomizationScreenController> customizationScreenController;
  Ref<TrainBuilderController> trainBuilderController;
  Ref<BuildingGarage> buildingGarage;
  Ref<TrainBuilderCommon> trainBuilderCommon;
  Ref<TrainBuilderObjectPalcement> trainBuilderObjectPalcement;
  Ref<Rotate> loadingBar;
  Ref<Image> blackoutin;
  Ref<CanvasGroup> backGround;
  Ref<Canvas> trainBuilderCanvas;  // the garage is open while it is enabled

  // The selected train
  Ref<TrainBuilderRequirements> _trainBuilderRequirements;
  AssetBundleType assetType = AssetBundleType::engine;  // previous and next stay within this kind
  Shared<BuilderDataValue> builderDataValue;

  void Init() override;
  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override;
  static bool acceptsBackKey();  // not over a map, and not during an animation; the back button always works

  // Navigation. Servicing and customisation open only for a train that the player owns.
  void ShowSubScreen(TrainBuilderEnu subScreen);  // replaces a switch that is still under way
  void ButtonClicked(int subScreen) { ShowSubScreen(static_cast<TrainBuilderEnu>(subScreen)); }
  void OpenBuildSection() { ShowSubScreen(TrainBuilderEnu::trainBuilder); }  // the game does not use it
  void OpenServingMenu();
  void OpenCustomizationSection();
  void CustomizationBack();  // takes a previewed skin off again
  void BackButtonCalled();
  void BackButtonMapView();  // closes the garage without the screen manager; the game does not use it

  // What the sub-screens share
  template <class Screen>
  Ref<Screen> subScreen(TrainBuilderEnu which) const {
    return SubMenuScreens[static_cast<int>(which)].as<Screen>();
  }
  void LoadBarController(int alpha);
  void BlackIn();  // from black, in 100 frames
  void BuildGarageLight(bool on);
  void showShed(bool shown);

  // For the download queue and the overlay
  Ref<DownloadLoadingItem> downloadWidget() const;
  Ref<CanvasGroup> blueprintPanel() const;
  void refreshAfterDownload(bool isComplete);  // after each package; `isComplete`: the whole batch has arrived

  DESCRIBED(TrainBuilderScreenController)

 private:
  void arrangeTopBar();
  Sequence switchTo(TrainBuilderEnu subScreen);
  void hidePanel();
  Sequence fadeFromBlack();

  SequenceHandle switching, blackFade;
};
