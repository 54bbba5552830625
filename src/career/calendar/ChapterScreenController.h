// The calendar of the open week: its chapter, today's trip with the choice of an engine, and the button that starts it.
//
// It can also show the whole week as a strip of day cards. A week has one trip, so the game's layout doesn't call for
// the strip.
#pragma once

#include "career/CareerTools.h"
#include "platform/interface/Toggle.h"
#include "ui/ScreenType.h"

class EngineSelectionForCareer;
class LevelCardDetails;
class SampleCardItems;

class ChapterScreenController : public ScreenType {
 public:
  Ref<SceneObject> container;
  Ref<Image> background;
  List<Ref<Image>> gradients;  // take the chapter's colour
  Ref<Label> currentWeek, completedPercenage;
  Ref<EngineSelectionForCareer> engineSelectionForCareer;
  Ref<Toggle> serviceToggle;
  // The action buttons, each with a CanvasGroup. One shows at a time, by the kind of day.
  Ref<Button> startTrip, Continue, claimBonus, watchAd, skipAds;
  Ref<SampleCardItems> sampleCardItems;
  Ref<SceneObject> cardsParent, playedCardParent;
  Ref<ScrollBar> weekScrollBar;

  List<Ref<LevelCardDetails>> tripAssignCardDetails;  // the strip: the week's days, then those of the next
  Ref<LevelCardDetails> endofCards;
  SequenceHandle cardSwapping, todaySelection;

  void onOpen() override;  // goes back to the chapters if the week is complete, or can't be shown
  void onBackButtonPressed() override;
  void onNextButtonPressed() override;

  // Today's trip ------------------------------------------------------------------------------------------------------
  void StartTrip();  // opens the engine choice, or starts the trip once an engine is chosen
  void GetCurrentPlayableCities();
  void StartTripNow(int selectionIndex);
  void StartButtonStatus();
  void SkipLevels();
  void ChangingToday(bool isPlayed);
  void WeekGeneration();  // ends the week
  void CurrentWeek_Update();
  void ResetAllItem();
  void ResetCardDetails();

  // The strip ---------------------------------------------------------------------------------------------------------
  void CardGeneration();  // the game does not use it
  void RemoveButton();
  Sequence CardSwapping();
  Sequence SelectionCard();  // marks the day just played as completed, then today
  Sequence TodaySelection(int index);
  void ShirtCardPlaced(int days);  // moves the day's card to the played ones
  void UnSeduledCard();
  void UnSeduledDay(int i);  // appends that weekday of the next week
  void EndOfDays();

  // The game does not use these.
  static bool IsCompletionCard();  // every played day was shown as completed
  static bool IsAutoPlayable(int currentLevelSelection);
  static void NewCareerGeneration();
  void OnButtonClicked(int) { onClose(); }

  DESCRIBED(ChapterScreenController)

 protected:
  void onFrame() override;

 private:
  void showWeek();
  void closeWeek();  // takes the page down and forgets the day's engine
  List<Ref<Button>> actionButtons() const { return {startTrip, Continue, claimBonus, watchAd, skipAds}; }
  Sequence showCompletion(int day);
};
