// The garage's first sub-screen: a card for every engine and coach, in three tabs.
#pragma once

#include "content/Vocabulary.h"
#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"
#include "ui/ScreenType.h"

class SampleButtonCommon;
class TrainBuilderRequirements;

class TrainSelectionCard : public Component {
 public:
  Ref<Label> trainType, titleName, bluePrintValue;  // the last is the status line
  Ref<Image> icon;
  Ref<Image> bluePrintProgress, serviceIcon;  // either may be missing
  Ref<Label> bluePrintCount;                  // "BLUEPRINTS 3/12", beside the progress bar
  Ref<Button> selectionBtn;
  Ref<SceneObject> newTag;
  List<Asset<Texture>> _icon;  // for serviceIcon: service needed, download needed
  int selectionCardIndex = 0;
  Ref<TrainBuilderRequirements> trainBuilderRequirements;

  // `message` is the status line, unless a download is needed.
  void TrainSelectionDetails(Ref<TrainBuilderRequirements> record, const std::string& message);
  static bool IsDownloadButtonAvailable(Ref<TrainBuilderRequirements> record);

  DESCRIBED(TrainSelectionCard)

 private:
  void showMark();
};

class TrainBuilderSelection : public ScreenType {
 public:
  Ref<SceneObject> container;
  Ref<GridLayout> trainSelectionContent;
  Ref<ScrollView> scrollView;
  int rows = 2;
  Ref<TrainSelectionCard> sampleTrainBuilderCardFinishedBuild;
  List<Ref<SampleButtonCommon>> categories;  // all, engines, coaches

  List<Ref<TrainSelectionCard>> cardList;
  List<Ref<TrainBuilderRequirements>> trainBuilderRequirements;  // the available trains, in card order
  int selectionTrainCount = 0;                                   // index of the card last chosen
  int trainIdSelection = -1;  // an engine to open with the list, where memory exceeds 4 GB; the game sets none

  void onOpen() override;
  void onClose() override { ClearScreen(); }

  void ButtonClicked(int i);  // opens the train of that card
  void CategoriesSelection(int categoryIndex);
  void EnableTab(bool on);
  void ButtonEnableBasedOnCategories(AssetBundleType kind);  // `none`: both kinds
  int ReturnCardIndex(int id) const;                         // -1 if no card has that id
  static std::string GetTrainSelectionCardMessage(Ref<TrainBuilderRequirements> record);
  void AfterDownloadStatusUpdate();
  void ClearScreen();

  DESCRIBED(TrainBuilderSelection)

 private:
  Sequence Initialize();
  void addCard(Ref<TrainBuilderRequirements> record, bool isNew);
  void prefetchFirstPictures() const;
  void showCategory(int categoryIndex);

  SequenceHandle opening;
};
