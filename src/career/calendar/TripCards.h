// The cards of the career's pages, other than the chapters' own, and the holder of all their templates.
#pragma once

#include "career/CareerTools.h"
#include "platform/interface/Effects.h"
#include "ui/widgets/ProgressBar.h"

class WeekLargeSampleCard;
class WeekSmallSampleCard;

// One day of the week. Its last child is its cover, which the flip turns away.
class LevelCardDetails : public Component {
 public:
  Ref<Image> Bg, coachIcon, stationIcon, weatherIcon;
  Ref<Label> expressName, origin, destination, totalkms_stops, salary, tripScheduledDays, timer, mentionDays;
  Ref<widgets::ProgressBar> coachServiceProgress;
  Ref<SceneObject> completion, cardBlocker, expressTypeBox;
  Ref<Dissolve> overLayForCareer;  // its image shows the kind of day
  Asset<Texture> haltIcon, rewardIcon;
  List<Asset<Texture>> specialCardIcon;  // 0: a day with a trip; 5: a day of the next week
  Ref<CanvasGroup> canvasGroup;
  Color selection, unSelection;
  int currentLevelIndex = 0;

  void FeedLevelDatas(career::Day day, int index);  // without a day the card stays blank
  void CardBasicDetails(int index, int days);       // the weekday, and the date `index` days into the week
  void RewardMechanism(int currentDays);            // the overlay's icon
  Sequence StartAnimation(Ref<SceneObject> cardTransform);

  static int HaltStopId(int days);  // where the last trip before that day ends; -1 if there is none
  static Asset<Texture> WeatherIcon(int id);
  static int dateOf(int position);  // the day of the month, that many days after the week's date
  static std::string GetDateSuffix(int date);

  // The game does not use these.
  static bool DaysAvailable(int days, const GameDataForCareerLevel& level);
  static bool IsAssignedCalendar(const GameDataForCareerLevel& level);  // a day of the week has its express
  static std::string GetFinalHexValue(float r, float g, float b, float a);
  static std::string GetFloatNormalizedToHex(float value);
  static std::string DecToHex(int value);

  DESCRIBED(LevelCardDetails)

 private:
  void showTrip(const GameDataForCareerWeekDays& day);
};

// An engine or coach that opens a chapter.
class RequirementSampleCard : public Component {
 public:
  Ref<Label> kind, titleName, bluePrintData;
  Ref<Image> icon;

  void FeedRequirementDetails(const career::Train& train);

  DESCRIBED(RequirementSampleCard)
};

// An engine to choose for the day's trip.
class CareerEngineCard : public Component {
 public:
  Ref<Image> engineIcon, bg;
  Ref<Label> engineName;
  Ref<SceneObject> status;  // marks the chosen one
  Ref<SceneObject> lockSymbols;
  Ref<Button> engineSelectionCard;
  Ref<widgets::ProgressBar> tempprogressBar;  // its condition

  DESCRIBED(CareerEngineCard)
};

class SampleCardItems : public Component {
 public:
  Ref<LevelCardDetails> tripAssignCardDetails, haltCardDetails, specialCardDetails, endofWeek;
  Ref<WeekSmallSampleCard> weekSmallSampleCard;
  Ref<WeekLargeSampleCard> weekLargeSampleCard;
  Ref<RequirementSampleCard> requirementSampleCardLocked, requirementSampleCardUnLocked;

  DESCRIBED(SampleCardItems)
};

template <class Card>
Ref<Card> copyOf(const Ref<Card>& original, const Ref<SceneObject>& parent) {
  return original->object().copy(parent)->template find<Card>();
}

// The cards leave their layout at once, although they are destroyed only at the end of the frame.
template <class Card>
void destroyCards(List<Ref<Card>>& cards) {
  for (const Ref<Card>& card : std::exchange(cards, {})) {
    if (!card) continue;
    card->object().setActive(false);
    card->object().destroy();
  }
}
