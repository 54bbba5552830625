/*
 * Lets the player pick an express level and put it on its day of the week. LevelCardSelection
 * raises the matching day card and binds the add buttons; FinalSelectionOfDaysData checks the day,
 * writes it into week() and comes back through LevelCardSelection to redraw. The shared week() is
 * the only record of what is placed: an entry that is null or beyond its end is a free day. Day
 * cards move between calendarLayout and selectionofDays, so ClearAllData puts them back whenever
 * the page opens or closes.
 */
#include "career/unused/LevelScreenController.h"

#include "career/CareerScreenController.h"
#include "career/calendar/EngineSelectionForCareer.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"
#include "platform/motion/Tween.h"
#include "platform/text/Unicode.h"
#include "ui/ScreenTools.h"

using namespace career;
using namespace screens;

DESCRIPTION(CareerCalendarMessageCard, Component, careerMessageCard)
DESCRIPTION(CalendarCardDetails, Component, days, CardStatus, startingStation, endingStation, addtoCalendar,
            removefromCalendar, addCalendarSelection, addCalendarUnSelection, helpCardUp, helpCardDown, day, date,
            currentStationName)
DESCRIPTION(TripAssignCardDetails, Component, expressName, originName, destinationName, totalKilometer, engineIcon,
            coachIcon, engineProgress, coachProgress)
DESCRIPTION(TripHaltCardDetails, Component, stationIcon, haltStationName)
DESCRIPTION(TripTransitCardDetails, Component, destinationName)
DESCRIPTION(CareerCommonScreenController, Component, daysCard, calendarItems)
DESCRIPTION(LevelScreenController, ScreenType, container, cardsParent, calendarLayout, calendarCardDetails,
            previousWeekDays, nextWeekDays, selectionofDays, levelCardDetails, engineSelectionForCareer, done,
            currentLocation)
DESCRIPTION(LevelItem, Component, stations, tier, weather, time)

namespace {

using Week = CommonGenerationBasedOnWeek;

std::string playersCity() { return "<b>" + cityInCapitals(MainController::playerdata->playerCurrentStation) + "</b>"; }

}  // namespace

// The cards -----------------------------------------------------------------------------------------------------------

Sequence CareerCalendarMessageCard::PopUpCalendarCards() {
  // The way from 1 to 1.1 takes about 0.17 seconds, so the whole pulse lasts about a third of a
  // second.
  constexpr float largest = 1.1f, rate = 0.6f;  // the rate is per second
  float scale = 1;
  for (; scale < largest; scale += frameTime() * rate) {
    object().setScale(scale);
    co_await nextFrame;
  }
  for (; scale > 1; scale -= frameTime() * rate) {
    object().setScale(scale);
    co_await nextFrame;
  }
  // The loop stops before it applies a scale of 1 or less, so the exact size is set here.
  object().setScale(1);
  // A null handle tells PopUpCards that the hint may pulse again.
  popUpRoutine = nullptr;
}

void CalendarCardDetails::CardBasicDetails() {
  if (currentStationName) currentStationName->text = playersCity();
  // Without a date label the weekday is not written either.
  if (!date) return;
  date->text =
      text(LevelCardDetails::dateOf(CardStatus == ::CardStatus::None ? static_cast<int>(days) : Week::totaldays));
  if (day) day->text = translated(nameOf(days));
}

void CalendarCardDetails::StatusUpdateForEveryCard() {
  CardBasicDetails();
  // The enum value doubles as the index into week().
  if (!LevelScreenController::IsAlreadyAssignCalendarSlots(static_cast<int>(days))) return CardHelpDetailsFeed();
  helpCardUp->object().setActive(false);
  helpCardDown->object().setActive(false);
}

void CalendarCardDetails::CardHelpDetailsFeed() {
  // A station of 0 or less makes no demand, and the hint's text is then left as it is.
  if (startingStation > 0)
    helpCardUp->careerMessageCard->text =
        formatText(translated("TRIP MUST BEGIN AT <b>{0}</b>"), {cityInCapitals(startingStation)});
  if (endingStation > 0)
    helpCardDown->careerMessageCard->text =
        formatText(translated("TRIP MUST END AT <b>{0}</b>"), {cityInCapitals(endingStation)});
}

// A hint that is still pulsing is left to finish, so quick taps don't start two routines on one
// scale.
void CalendarCardDetails::PopUpCards() {
  for (const Ref<CareerCalendarMessageCard>& help : {helpCardUp, helpCardDown})
    if (!help->popUpRoutine) help->popUpRoutine = help->start(help->PopUpCalendarCards());
}

void CalendarCardDetails::DisableButtonStatus() {
  for (const Ref<Button>& button : {addtoCalendar, removefromCalendar}) {
    button->object().setActive(false);
    // Shrunk in no time, so that AddCalendarStatus can let the button grow from nothing.
    scaleTo(&button->object(), 0, 0);
  }
}

// Shows one of the two buttons: remove if the day is taken, add if it is free.
void CalendarCardDetails::AddCalendarStatus(Level level) {
  DisableButtonStatus();
  (IsAlreadyAssignedTrip(level) ? removefromCalendar : addtoCalendar)->object().setActive(true);
  // This asks about the level, while the choice of button above asks about the day. A free day can
  // therefore show an add button that is greyed out.
  addtoCalendar->interactable = !IsAlreadyAssignedTripCheck(level);
  addtoCalendar->object().find<Image>()->color =
      addtoCalendar->interactable ? addCalendarSelection : addCalendarUnSelection;
  for (const Ref<Button>& button : {addtoCalendar, removefromCalendar}) scaleTo(&button->object(), 1, 0.5f);
}

// A null level gives false. Otherwise only the day counts, whichever level it holds.
bool CalendarCardDetails::IsAlreadyAssignedTrip(Level level) const {
  return level && LevelScreenController::IsAlreadyAssignCalendarSlots(static_cast<int>(days));
}

// The station list must not be empty, since its first and last entries are read. The origin is not
// counted as a stop: five stations give "4 stops".
void TripAssignCardDetails::CalendarDataFeed(const GameDataForCareerWeekDays& day) {
  expressName->text = upperCase(translated(day.levelExpressName));
  totalKilometer->text = formatText(translated("<b>{0}</b>kms with <b> {1}</b>stops"),
                                    {amounts::kilometres(truncated(Week::TotalKilometer(day.stationList)) / 1000),
                                     amounts::counted("{0} stops", day.stationList.count() - 1)});
  originName->text = cityInCapitals(day.stationList.front()->station_id);
  destinationName->text = cityInCapitals(day.stationList.back()->station_id);
  engineIcon->texture = pictureOf(trainOf(day.engineId));
  coachIcon->texture = pictureOf(trainOf(day.coachId));
  engineProgress->fillImage->fill = conditionOf(trainOf(day.engineId));
  coachProgress->fillImage->fill = conditionOf(trainOf(day.coachId));
}

// The id must belong to a known city, as the result of the lookup is used unchecked.
void TripHaltCardDetails::HaltStationDetail(int haltStartStationId) {
  stationIcon->texture = MainController::routeInfo->GetCityClassFromID(haltStartStationId)->cityIcon;
  haltStationName->text = cityInCapitals(haltStartStationId);
}

void CareerCommonScreenController::SelectionDays(const List<int>& days) {
  // A card's position is its day number. Cards not in the list shrink back to 1, so an empty list
  // resets them all.
  for (int i = 0; i < daysCard.count(); ++i) scaleTo(daysCard[i], days.contains(i) ? 1.5f : 1.0f, 0.2f);
}

// The page ------------------------------------------------------------------------------------------------------------

void LevelScreenController::onOpen() {
  // Has to come first: it also hides the container, which the next line shows again.
  ClearAllData();
  container->setActive(true);
  selectionofDays->object().setActive(false);
  CalendarStatus();
  for (const Ref<CalendarCardDetails>& card : calendarCardDetails) card->StatusUpdateForEveryCard();
  _tripAssignCardDetails.resize(calendarCardDetails.size());
  nextWeekDays->CardBasicDetails();
  previousWeekDays->CardBasicDetails();
  // Tops the list up to one card for each express level.
  while (_levelCardDetails.count() < MainController::expressInfo->allLevelDatasGeneration.count())
    _levelCardDetails.add(copyOf(levelCardDetails, cardsParent));
  onTap(done, this, [this] { onBackButtonPressed(); });
  currentLocation->text = playersCity();
}

void LevelScreenController::ClearAllData() {
  destroyCards(_levelCardDetails);
  destroyCards(_tripAssignCardDetails);
  // A day raised earlier is still a child of selectionofDays and would be hidden along with it.
  for (const Ref<CalendarCardDetails>& card : calendarCardDetails)
    card->object().setParent(calendarLayout, Keep::local);
  container->setActive(false);
}

void LevelScreenController::onBackButtonPressed() {
  // While engine cards are open, neither back nor `done`, which is bound to this method, leaves
  // the page.
  if (!engineSelectionForCareer->_careerAllEngineCard.empty()) return;
  container->setActive(false);
  CareerScreenController::careerScreenController->ShowSubScreen(CareerSubScreen::chapterSelection);
}

void LevelScreenController::CalendarStatus() {
  for (const Ref<CalendarCardDetails>& card : calendarCardDetails) card->DisableButtonStatus();
}

void LevelScreenController::LevelCardSelection(int levelCardIndex, Level level) {
  // Hidden first, so that it stays hidden if no card has the level's day.
  selectionofDays->object().setActive(false);
  _levelCardDetails[levelCardIndex]->Bg->color = _levelCardDetails[levelCardIndex]->selection;
  for (int i = 0; i < calendarCardDetails.count(); ++i) {
    CalendarCardDetails& card = *calendarCardDetails[i];
    if (card.days == level->days) {
      EnableSelectedDate();
      selectionofDays->object().setActive(true);
      card.object().setParent(&selectionofDays->object(), Keep::local);
      card.AddCalendarStatus(level);
    } else {
      card.DisableButtonStatus();
      card.object().setParent(calendarLayout, Keep::local);
    }
    card.StatusUpdateForEveryCard();
    card.removefromCalendar->clicked.removeAll();
    // Bound anew at each selection, because the handler carries the level and the card chosen now.
    onTap(card.addtoCalendar, this, [=, this] { FinalSelectionOfDaysData(level, levelCardIndex, i); });
  }
}

void LevelScreenController::EnableSelectedDate() {
  // Fades in only from full transparency, and one fade at a time; once the layer is opaque, later
  // selections show it immediately.
  if (!enableSelectionDaysCard && selectionofDays->alpha == 0) enableSelectionDaysCard = start(EnableBg());
}

Sequence LevelScreenController::EnableBg() {
  while (selectionofDays->alpha < 1) {
    // At 3 per second the fade takes about a third of a second.
    selectionofDays->alpha += frameTime() * 3;
    co_await nextFrame;
  }
  enableSelectionDaysCard = nullptr;
}

// The checks run before anything is written. A taken day is ignored, and a city that doesn't fit
// makes the day's hints pulse.
void LevelScreenController::FinalSelectionOfDaysData(Level level, int levelCardIndex, int calendarCardIndex) {
  if (IsAlreadyAssignCalendarSlots(calendarCardIndex)) return;
  if (!IsAvailableToAddSpace(level, calendarCardIndex)) return calendarCardDetails[calendarCardIndex]->PopUpCards();
  if (level->engineId.count() > 1) {
    scaleTo(&done->object(), 0, 0.5f);
    return;
  }
  // The week may still be short or empty; it gets a slot for each day before one is written by
  // index.
  if (week().count() < Week::totaldays) week().resize(Week::totaldays);
  // From here on the day counts as taken, so the redraw at the end offers to remove the trip.
  week()[calendarCardIndex] = Day::make();
  Week::CareerGenerationWeeklyDays(*level, calendarCardIndex, {});
  // The list must hold an engine; two or more have already returned above.
  Week::SelectionDaysEngine(calendarCardIndex, level->engineId.front());
  CalendarStatusPossibility(level, levelCardIndex, calendarCardIndex);
}

void LevelScreenController::CalendarStatusPossibility(Level level, int levelCardIndex, int calendarCardIndex) {
  // Brings `done` back in case a level with several engines had shrunk it.
  scaleTo(&done->object(), 1, 0.5f);
  calendarCardDetails[calendarCardIndex]->AddCalendarStatus(level);
  LevelCardSelection(levelCardIndex, level);
}

void LevelScreenController::ClearSelectedTripCard(int index) {
  // A day without a trip card has a null slot.
  if (_tripAssignCardDetails[index]) _tripAssignCardDetails[index]->object().destroy();
}

// A short week is no error: with no entries, each day is free. The index must not be negative.
bool LevelScreenController::IsAlreadyAssignCalendarSlots(int calendarCardIndex) {
  return calendarCardIndex < week().count() && week()[calendarCardIndex];
}

// Both ends must fit, and the level needs at least one station. With startingStation -1 and
// endingStation 7, any origin passes, but the last stop must be station 7.
bool LevelScreenController::IsAvailableToAddSpace(Level level, int calendarCardIndex) const {
  const CalendarCardDetails& card = *calendarCardDetails[calendarCardIndex];
  auto fits = [](int demanded, const Shared<StationListClass>& stop) {
    return demanded <= 0 || demanded == stop->station_id;
  };
  return fits(card.startingStation, level->stationList.front()) && fits(card.endingStation, level->stationList.back());
}
