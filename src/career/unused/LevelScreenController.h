// A page on which the player places express trips on the days of a week, with its cards. The game does not use it: a
// chapter's generator lays out the week.
#pragma once

#include "career/calendar/TripCards.h"
#include "ui/ScreenType.h"

class EngineSelectionForCareer;

ENUM(CardStatus, None, Previous, Next)

// A hint beside a day card.
class CareerCalendarMessageCard : public Component {
 public:
  Ref<Label> careerMessageCard;
  SequenceHandle popUpRoutine;

  Sequence PopUpCalendarCards();  // swells to 1.1 and back

  DESCRIBED(CareerCalendarMessageCard)
};

// A day that a trip can be placed on.
class CalendarCardDetails : public Component {
 public:
  DaysEnum days = DaysEnum::Sunday;
  ::CardStatus CardStatus = ::CardStatus::None;  // a day of the week before or after
  int startingStation = -1, endingStation = -1;  // where its trip must begin and end; 0 or less: anywhere
  Ref<Button> addtoCalendar, removefromCalendar;
  Color addCalendarSelection, addCalendarUnSelection;
  Ref<CareerCalendarMessageCard> helpCardUp, helpCardDown;
  Ref<Label> day, date, currentStationName;  // optional

  void CardBasicDetails();
  void StatusUpdateForEveryCard();  // also the hints, while the day is free
  void CardHelpDetailsFeed();
  void PopUpCards();
  void DisableButtonStatus();
  void AddCalendarStatus(career::Level level);  // offers to add the level, or to remove the day's trip
  bool IsAlreadyAssignedTrip(career::Level level) const;
  static bool IsAlreadyAssignedTripCheck(career::Level level) { return LevelCardDetails::IsAssignedCalendar(*level); }

  DESCRIBED(CalendarCardDetails)
};

// Small cards of a placed trip, a halt and a transit.
class TripAssignCardDetails : public Component {
 public:
  Ref<Label> expressName, originName, destinationName, totalKilometer;
  Ref<Image> engineIcon, coachIcon;
  Ref<widgets::ProgressBar> engineProgress, coachProgress;

  void CalendarDataFeed(const GameDataForCareerWeekDays& day);

  DESCRIBED(TripAssignCardDetails)
};

class TripHaltCardDetails : public Component {
 public:
  Ref<Image> stationIcon;
  Ref<Label> haltStationName;

  void HaltStationDetail(int haltStartStationId);

  DESCRIBED(TripHaltCardDetails)
};

class TripTransitCardDetails : public Component {
 public:
  Ref<Label> destinationName;

  void TripTransiit(int /*origin*/, int destination) { destinationName->text = career::cityInCapitals(destination); }

  DESCRIBED(TripTransitCardDetails)
};

class CareerCommonScreenController : public Component {
 public:
  List<Ref<SceneObject>> daysCard;
  Ref<SceneObject> calendarItems;

  void SelectionDays(const List<int>& days);  // enlarges their cards
  void CalendarStatus(bool shown) { calendarItems->setActive(shown); }

  DESCRIBED(CareerCommonScreenController)
};

class LevelScreenController : public ScreenType {
 public:
  Ref<SceneObject> container, cardsParent, calendarLayout;
  List<Ref<CalendarCardDetails>> calendarCardDetails;  // by DaysEnum
  Ref<CalendarCardDetails> previousWeekDays, nextWeekDays;
  Ref<CanvasGroup> selectionofDays;        // holds the raised day
  Ref<LevelCardDetails> levelCardDetails;  // the template of the trip cards
  Ref<EngineSelectionForCareer> engineSelectionForCareer;
  Ref<Button> done;
  Ref<Label> currentLocation;

  List<Ref<LevelCardDetails>> _levelCardDetails;            // one for each express level
  List<Ref<TripAssignCardDetails>> _tripAssignCardDetails;  // one slot for each day; may be null
  SequenceHandle enableSelectionDaysCard;

  void onOpen() override;
  void onClose() override { ClearAllData(); }
  void onBackButtonPressed() override;
  void ClearAllData();
  void CalendarStatus();  // hides every day's buttons

  void LevelCardSelection(int levelCardIndex, career::Level level);  // raises the card of the level's day
  void EnableSelectedDate();
  // Places the level on a free day whose cities it fits. With a choice of engines it only hides `done`.
  void FinalSelectionOfDaysData(career::Level level, int levelCardIndex, int calendarCardIndex);
  void CalendarStatusPossibility(career::Level level, int levelCardIndex, int calendarCardIndex);
  void ClearSelectedTripCard(int index);

  static bool IsAlreadyAssignCalendarSlots(int calendarCardIndex);
  bool IsAvailableToAddSpace(career::Level level, int calendarCardIndex) const;
  static bool IsAvailableDays(career::Level level, int days) { return LevelCardDetails::DaysAvailable(days, *level); }

  DESCRIBED(LevelScreenController)

 private:
  Sequence EnableBg();
};

// A level as an editor describes it. Nothing reads it.
class LevelItem : public Component {
 public:
  List<int> stations;
  int tier = 0, weather = 0, time = 0;

  DESCRIBED(LevelItem)
};
