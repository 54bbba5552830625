// The career's list of chapters: small cards, filtered by a category or a tab; a carousel of large cards for the
// details; and the gate through which a chapter is started.
#pragma once

#include "career/CareerWeekClassData.h"
#include "platform/interface/DropDown.h"
#include "platform/interface/ScrollView.h"
#include "ui/ScreenType.h"

class ChapterCard;
class SampleCardItems;
class WeekLargeSampleCard;
class WeekSmallSampleCard;

class ChapterWeekScreenController : public ScreenType {
 public:
  using Chapter = Ref<CareerWeekClassData>;

  Ref<SceneObject> container;
  Ref<SceneObject> smallContainer, largeContainer, nonContainer;  // the last parks the cards that are filtered out
  Ref<CanvasGroup> smallCardContainerObj, largeContainerObj;      // the list, and the detail view
  Ref<Carousel> scrollRect;
  Ref<Label> currentWeekCount;
  Ref<SampleCardItems> sampleCardItems;
  Ref<DropDown> categoryDropDown;
  Ref<Image> dropdownArrow;
  Ref<Button> recommended, competutive, challenge;
  List<Ref<Image>> allTabs;  // by TabSelection
  List<Ref<Label>> tabLabels;
  List<Color> tabHighlight;  // normal, highlighted

  // One pair of cards for each listed chapter, in catalogue order.
  List<Ref<WeekSmallSampleCard>> weekSmallSampleCards;
  List<Ref<::WeekLargeSampleCard>> WeekLargeSampleCard;
  List<Chapter> careerWeekClassDatas;  // those that pass the filter: the carousel's order
  int currentWeekSelection = 0;        // an index into them
  TabSelection tabSelection = TabSelection::Categories;
  SequenceHandle cardAnim, closeAnim, cardSwapping;  // the detail view opens; it closes; a set of cards flips

  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override;

  // The detail view ---------------------------------------------------------------------------------------------------
  void WeekSelection(int catalogueIndex);  // opens it on that chapter
  void CloseCard();
  Ref<::WeekLargeSampleCard> GetLargeSampleCard() const;  // the carousel's selected card, or null
  int IndexReturn(int catalogueIndex) const;              // in careerWeekClassDatas; 0 if it is not there
  int ReturnCardIndex(CareerGenerationType kind) const;   // among the pairs; 0 if it is not there

  // Entering a chapter ------------------------------------------------------------------------------------------------
  // Whether the player owns one of its engines and one of its coaches, as far as it lists any.
  static bool IsAvailableToPlay(const CareerWeekClassData& chapter);
  static bool IsInternetNeed(const CareerWeekClassData& chapter);  // true if the network does not stand in the way
  static bool IsGemsAvailable();                                   // 4 hours have passed since the last chapter began
  void LevelSelection(int index);                                  // selects that chapter and runs the gate
  void onNextButtonPressed() override;                             // the gate
  void StartWeek(bool isrewardWatch);
  void OnButtonClicked(int) { onClose(); }

  DESCRIBED(ChapterWeekScreenController)

 protected:
  void onFrame() override;

 private:
  bool SpecialContionCheck(int catalogueIndex);  // whether the chapter is listed now
  void feedPair(int position, int catalogueIndex);
  void FeedRequirementData(::WeekLargeSampleCard& card) const;
  void RemoveButton();

  void DropDownItem();
  void DropdownValueChanged(int value);
  Sequence RecommendedChapter(TabSelection tab);
  void SetTabHighlight(TabSelection tab);
  bool passesFilter(const CareerWeekClassData& chapter) const;
  void filterPair(int position);
  Sequence suggestChapter();

  Sequence openDetails(int index);
  Sequence closeDetails();
  Sequence SmallCardSwapping(bool isIn);
  Sequence LargeCardSwapping(bool isIn);
  Sequence swap(List<Ref<ChapterCard>> cards, bool isIn);
  Sequence afterSwap(Sequence swapping);  // starts it unless another runs, and waits for the one that runs
  void showDetails(bool shown);
  bool isBusy() const { return cardAnim || closeAnim || cardSwapping; }
  void stopCardSequences();
  void selectShownCard();

  void payEntry(const CareerWeekClassData& chapter);
  Sequence startWhenPaid();

  SequenceHandle tabRoutine, entry;
};
