// The panel that describes the selected train: name, details, specification bars, the way to its neighbours, and the
// cards that service, customise and download it.
#pragma once

#include "content/EngineInfo.h"

class DownloadLoadingItem;
class TrainBuilderRequirements;
namespace widgets {
class ProgressBar;
}

// An action card.
class TrainBuilderCardItems : public Component {
 public:
  Ref<Button> mainButton;
  Ref<CanvasGroup> canvasGroup;
  Ref<Label> label;  // its price, if it has one

  DESCRIBED(TrainBuilderCardItems)
};

// The prompt for a train whose packages are missing.
class DownloadingScreenDetails : public Component {
 public:
  Ref<Button> download;
  Ref<DownloadLoadingItem> downloadLoadingItem;  // the download queue shows its progress here
  Ref<CanvasGroup> downloadParentCanvasGroup;

  void DownloadStatus(Ref<TrainBuilderRequirements> record);        // shows the prompt if there is anything to download
  static void startDownload(Ref<TrainBuilderRequirements> record);  // ignored while the queue is running

  DESCRIBED(DownloadingScreenDetails)

 private:
  static void DownloadItems(
      Ref<TrainBuilderRequirements> record);  // queues the train's missing packages, and no others
};

// Where blueprints were traded. They now come from packs alone, so both groups stay hidden.
class TrainBuilderBluePrintBuyingScreen : public Component {
 public:
  Ref<CanvasGroup> container, containerBluePrintAdded;  // the trade panel, and the section that leads to it

  DESCRIBED(TrainBuilderBluePrintBuyingScreen)

 protected:
  void onCreated() override;
};

// One specification: the engine's present value over its nominal one, both against the catalogue's maximum.
class TrainSpecificationDisplayClass : public Component {
 public:
  Ref<Image> indication;  // an arrow that points down
  Ref<SceneObject> marker;
  Ref<Image> engineSpecIcon;
  Ref<widgets::ProgressBar> fillIndication, bottomEngineIcon;  // present and nominal
  Ref<Label> engineSepcName, engineSpecValue, unit;

  void FeedTrainSpecificData(SpecType type, int id);
  void StopCoureroutine();
  static EngineSpecsData GetEngineSpecsData(SpecType type, const List<EngineSpecsData>& list);  // value 0 if missing

  DESCRIBED(TrainSpecificationDisplayClass)

 private:
  void IndicationShow(float current, float nominal);
};

class TrainBuilderCommon : public Component {
 public:
  Ref<SceneObject> container;
  Ref<CanvasGroup> bg;  // covers the menu while there is no shed
  Ref<Image> icon;
  Ref<SceneObject> topBar, critical;
  Ref<Rectangle> topBarRect;  // grows into the details pane
  Ref<Label> trainType, trainTitle, detailsWindowName, detailsWindowValue, coachDescription;
  Ref<Button> info, nextButton, previousButton;
  Ref<CanvasGroup> nextButtonCanVasGroup, previousButtonCanVasGroup;
  Ref<TrainBuilderCardItems> customize, servicing;
  Ref<DownloadingScreenDetails> downloadingScreenDetails;
  Ref<TrainBuilderBluePrintBuyingScreen> trainBuilderBluePrintBuyingScreen;
  Ref<CanvasGroup> trainSpecParent, servicingCanvas, servicingBottomCanvas;
  List<Ref<TrainSpecificationDisplayClass>> trainSpecDisplay;

  // Makes the train the garage's selected one, fills the panel and places the model.
  void Init(Ref<TrainBuilderRequirements> record);
  void InfoDisplay(int type);  // opens the details pane, or closes one that is at least GetTargetHeight(type) high
  static float GetTargetHeight(int type) { return type == 0 ? 400 : 595; }
  void ChangeBgStatus(float alpha);
  void CustomizeOn();  // shows the customise card if the train has anything to customise
  void makeRoomForServicing(bool hasCard);
  void OnNextClicked() { step(1); }
  void OnPreviousClicked() { step(-1); }

  // Fades a group in 0.25 s; it takes touches exactly while its alpha is not to be 0.
  static void CanvasGroupUpdate(Ref<CanvasGroup> group, float alpha);
  static bool IsAvailableEngineAssets(Ref<TrainBuilderRequirements> record);
  static bool IsAvailableOfAssets(Ref<TrainBuilderRequirements> record);  // the same, and its skins are there too

  DESCRIBED(TrainBuilderCommon)

 private:
  void FeedInfoData(Ref<TrainBuilderRequirements> record);
  void TopBarDetailsFeeding(Ref<TrainBuilderRequirements> record);
  void TrainCurrentStatus(Ref<TrainBuilderRequirements> record);
  void bindButtons(Ref<TrainBuilderRequirements> record);
  void BuilderEnginePartsDetails(Ref<TrainBuilderRequirements> record);
  void Previos_NextButtonStatus();
  void step(int direction);
  Sequence resizeDetails(float height);

  SequenceHandle detailsWindowCoreRoutine;
};
