/*
 * Runs one setup page that keeps two records in step: the trip in plan() and the player's choices
 * in choices(), which SelectStation and SetTripType save. onOpen copies the last trip from the
 * first into the second, then replays it through the same methods that the buttons call, so cards
 * and data are filled by one path. A city choice goes through SelectStation, which branches on
 * stationType, so that field must be set beforehand. A swap is kept apart from the chosen cities
 * as isSwapped plus reversed city lists, and chooseSwapped turns it into a real choice when the
 * selector or a change of trip type needs one.
 */
#include "freedrive/setup/DriveTripController.h"

#include "core/records/DriverData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "freedrive/setup/DriveCommonController.h"
#include "freedrive/setup/DriveRouteController.h"
#include "freedrive/setup/DriveScreenController.h"
#include "freedrive/setup/StopPlan.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "platform/text/Unicode.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/TimeData.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

using stage::plan;

using namespace driveMenu;
using namespace screens;

DESCRIPTION(DriveWeatherCard, Component, _type, button, title, icon, _title, rangeMin, rangeMax)
DESCRIPTION(DriveTripController, ScreenType, tripTypeButton, Origin, destination, swapButton, Time, Weather,
            WeatherDetail, TimeDetail, weatherVariant, timeVariant, select, CloseConditionSelector)

namespace {

constexpr Color white{1, 1, 1, 1}, chosenTripType{1, 0.92156863f, 0.015686275f, 1};
constexpr int originList = 0, destinationList = 1;

DriverData& choices() { return *MainController::driverData; }
EditableButton& nextButton() { return *overlay().nextB; }

// An index from an earlier list, or from another game mode, may not fit this one: it then means the first entry.
int within(int index, int count) { return index >= 0 && index < count ? index : 0; }

Asset<Texture> pictureOf(const CityClass& city) { return MainController::routeInfo->GetThumbnail(city.stationid, 1); }

// A null city gives a card with dashes, no description and no picture, so a choice not yet made
// can be shown, too.
void showCity(EditableButton& card, const Ref<CityClass>& city) {
  card.buttonText->text = city ? upperCase(cityName(*city)) : "--";
  card.label->text = city ? translated(city->description) : "";
  showPicture(card.icon, city ? pictureOf(*city) : nullptr);
}

}  // namespace

// The cards stay hidden until onOpen has filled them; its last step shows them.
void DriveTripController::onCreated() {
  CardAnim(0);
  CloseConditionSelector();
}

void DriveTripController::onOpen() {
  const bool wasSwapped = isSwapped;  // the cities are chosen anew below
  selectionPage().CanvasUpdate(0);
  routes().FromRouteCountrySelection();
  bindControls();
  // The order matters: ResetAllData zeroes the choices that FeedTripType then fills from the plan.
  // The other way round, the last trip would be lost and the first entries chosen.
  ResetAllData();
  NextButtonStatus();
  FeedTripType();
  SetTripType(choices().routeSelection.tripType);
  // Needed again here, because selectOrigin leaves stationType at the destination list. Without it
  // the origin's index would be taken for a destination. The call repeats the one in SetTripType,
  // which is left out while saveDataLoading is set.
  stationType = originList;
  SelectStation(choices().routeSelection.driveFromRoute);
  SetWeatherValue(within(choices().conditionSelection.driveWeather, weatherVariant.count()));
  if (hasGoneOn) {
    // Choosing the stations has cleared isSwapped by way of selectDestination, so one swap brings
    // back the direction that the player left with.
    if (wasSwapped) SwapRoute();
    showTime(TimerIndex());
  } else {
    // Two draws: first a card, then, in SetTimeValue, an hour within its range. The branch above
    // draws nothing and only shows the hour that the plan holds.
    SetTimeValue(rng().integer(0, timeVariant.count()));
  }
  hasGoneOn = false;
  // This shows the canvas groups of destination and swap button even if SetTripType has just
  // hidden them. For trip types without a destination their objects remain inactive.
  CardAnim(1);
}

void DriveTripController::bindControls() {
  for (int i = 0; i < tripTypeButton.count(); ++i)
    onTap(tripTypeButton[i]->mainButton, this, [this, i] { SetTripType(i); });
  // Handlers from an earlier opening are removed first, so that one tap does not act several
  // times. While saveDataLoading is set, a button bound here is left without any action.
  auto bind = [this](const Ref<Button>& button, std::function<void()> action) {
    button->clicked.removeAll();
    if (!host().saveDataLoading) onTap(button, this, std::move(action));
  };
  bind(Origin->mainButton, [this] { OpenSelector(originList); });
  bind(destination->mainButton, [this] { OpenSelector(destinationList); });
  bind(swapButton->mainButton, [this] { SwapRoute(); });
  bind(Weather->mainButton, [this] { OpenConditionSelector(0); });
  bind(Time->mainButton, [this] { OpenConditionSelector(1); });
  for (int i = 0; i < weatherVariant.count(); ++i) bind(weatherVariant[i]->button, [this, i] { SetWeatherValue(i); });
  for (int i = 0; i < timeVariant.count(); ++i) bind(timeVariant[i]->button, [this, i] { SetTimeValue(i); });
  // Must run before a weather or time is set: showCondition copies the title of the chosen card
  // into the summary card.
  for (const auto* cards : {&weatherVariant, &timeVariant})
    for (const Ref<DriveWeatherCard>& card : *cards) card->title->text = upperCase(translated(card->_title));
}

void DriveTripController::ResetAllData() {
  stationType = originList;
  RouteSelection& route = choices().routeSelection;
  route.tripType = route.driveFromRoute = route.driveToRoute = 0;
}

void DriveTripController::FeedTripType() {
  RouteSelection& route = choices().routeSelection;
  route.tripType = static_cast<int>(plan()._tripType);
  // The saved index is checked against the present list: 7 with five origins becomes 0.
  route.driveFromRoute = within(plan().fromRouteSelection, routes().fromRoutes.count());
  route.driveToRoute = plan().toRouteSelection;
  choices().conditionSelection.driveWeather = plan().weather;
  choices().conditionSelection.driveTimer = TimerIndex();
}

// The button belongs to the overlay and not to this page, so its visibility, text and action are
// set at each opening. A tap goes through the menu.
void DriveTripController::NextButtonStatus() {
  show(nextButton().canvasGroup, true);
  show(nextButton().reasonCanvasGroup, false);
  nextButton().buttonText->text = translated("NEXT");
  onTap(nextButton().mainButton, this, [] { menu().onNextButtonPressed(); });
}

// 0 hides the cards, any other value shows them.
void DriveTripController::CardAnim(int alphaIndex) {
  for (const Ref<EditableButton>& card : {Origin, destination, swapButton, Time, Weather})
    show(card->canvasGroup, alphaIndex != 0);
  for (const Ref<EditableButton>& button : tripTypeButton) show(button->canvasGroup, alphaIndex != 0);
}

void DriveTripController::onBackButtonPressed() {
  playSound(soundType::click);
  // Back undoes one layer at a time: the city selector, then an open weather or time panel, and
  // only then the page itself.
  if (!host().isBackAvailable()) return CloseSelector();
  if (isShown(WeatherDetail) || isShown(TimeDetail)) return CloseConditionSelector();
  host().saveDataLoading = false;
  menu().ShowScreen(ScreenNames::MainMenu);
  if (menu().showScreenRoutine) CardAnim(0);
}

void DriveTripController::onNextButtonPressed() {
  routes().DataStoredIngameData();
  // SetTripType empties this list, so it is checked only after the routes have stored the trip. If
  // it is still empty, the page stays open and hasGoneOn remains false.
  if (plan().StationList.empty()) return;
  CloseConditionSelector();
  hasGoneOn = true;
  host().ShowSubScreen(DriveSubScreenNames::loco);
}

// Trip type -----------------------------------------------------------------------------------------------------------

void DriveTripController::SetTripType(int type) {
  TripTypeSelection(type);
  const bool hasDestination = stopPlan::hasDestination(static_cast<TripType>(type));
  // Has to come before the new type is written to the plan. selectOrigin reads the plan's type,
  // and only with a type that has a destination does it reach selectDestination, which clears
  // isSwapped. If A to B was swapped, B becomes the real origin and is still on the card
  // afterwards.
  if (isSwapped && !hasDestination) chooseSwapped();  // the origin's card stays
  plan()._tripType = static_cast<TripType>(type);
  for (const Ref<EditableButton>& card : {swapButton, destination}) {
    card->object().setActive(hasDestination);
    show(card->canvasGroup, hasDestination);
  }
  if (!host().saveDataLoading) {
    // Without a former destination to look for, selectOrigin falls back to the index in
    // driveToRoute. SwapRoute changes neither index, so a swapped trip returns to its first
    // direction here.
    routes().toSelection = nullptr;
    plan().StationList.clear();
    stationType = originList;
    if (hasDestination) SelectStation(choices().routeSelection.driveFromRoute);
  }
  choices().routeSelection.tripType = type;
  choices().SerializedDriverData();
}

void DriveTripController::TripTypeSelection(int type) {
  for (int i = 0; i < tripTypeButton.count(); ++i) {
    tripTypeButton[i]->buttonText->color = i == type ? chosenTripType : white;
    tripTypeButton[i]->btnIcon->setEnabled(i == type);
  }
}

// Origin and destination ----------------------------------------------------------------------------------------------

void DriveTripController::OpenSelector(int type) {
  // The lists and the marked entry follow the chosen indexes, which a swap does not touch, so the
  // swap is made a real choice first. That call can leave stationType at the destination list,
  // which is why the type is set only after it.
  if (isSwapped) chooseSwapped();
  stationType = type;
  bool isOrigin = type == originList;
  DriveCommonController& page = selectionPage();
  page.CanvasUpdate(1);
  show(nextButton().canvasGroup, false);
  page.HeaderUpdate(translated(isOrigin ? "SELECT ORIGIN" : "SELECT DESTINATION"));
  const List<Ref<CityClass>>& cities = isOrigin ? routes().fromRoutes : routes().toRoutes;
  for (int i = 0; i < cities.count(); ++i) {
    const CityClass& city = *cities[i];
    page.addButton(page.stationSample, cityName(city), translated(replaced(nameOf(city.stateName), "_", " ")),
                   pictureOf(city))
        ->mainButton->clicked.add(this, [this, i] { SelectStation(i); });
  }
  if (cities.empty()) return;
  const RouteSelection& route = choices().routeSelection;
  // An index remembered from another origin's destinations can be too high for this list: 6 among
  // four cities marks the first one.
  Ref<EditableButton> chosen =
      page.tempStations[within(isOrigin ? route.driveFromRoute : route.driveToRoute, cities.count())];
  chosen->btnIcon->color = select;
  page.scrollTo(chosen);
}

// Callers that mean an origin must set stationType first, since choosing an origin moves it on to
// the destinations.
void DriveTripController::SelectStation(int station) {
  if (stationType == originList)
    selectOrigin(station);
  else
    selectDestination(station);
  OriginAndDestination();
  CloseSelector();
  choices().SerializedDriverData();
}

// The destination stays, if the new origin reaches it.
void DriveTripController::selectOrigin(int index) {
  const Ref<CityClass> target = routes().toSelection;
  plan().fromRouteSelection = choices().routeSelection.driveFromRoute = index;
  routes().RouteSelection(index, 1, 0);
  if (!stopPlan::hasDestination(plan()._tripType)) return;
  stationType = destinationList;
  // The city is looked up again, because its place depends on the origin: fifth in the old list,
  // it may be third in the new one. If it is not there, the remembered index is used.
  const int again = routes().toRoutes.indexOf(target);
  selectDestination(again >= 0 ? again : choices().routeSelection.driveToRoute);
}

void DriveTripController::selectDestination(int index) {
  plan().toRouteSelection = choices().routeSelection.driveToRoute = index;
  routes().RouteSelection(index, 0, 0);
  // A freshly chosen route runs from origin to destination, so an earlier swap no longer applies.
  isSwapped = false;
}

void DriveTripController::CloseSelector() {
  // SelectStation calls this even when no selector is open, as during onOpen. The Next button,
  // which OpenSelector hid, comes back only when a selector really closes.
  if (selectionPage().IsCommonScreenClose()) return;
  selectionPage().CanvasUpdate(0);
  show(nextButton().canvasGroup, true);
}

void DriveTripController::SwapRoute() {
  isSwapped = !isSwapped;
  // Reverses each way in place in the shared route data: A, B, C becomes C, B, A, and a second
  // swap restores it. The selected cities and their indexes keep the old direction.
  for (RouteInfoMenu& way : MainController::routeInfo->CityList_Route) std::ranges::reverse(way.cities);
  OriginAndDestination();
}

// What the selector lists hangs on the chosen origin, which a swap leaves as it was.
void DriveTripController::chooseSwapped() {
  // For A to B swapped, B is sought among the origins. If no trip can start there, nothing changes
  // and the swap stays. Otherwise A is put in as the former destination, so that selectOrigin
  // looks for it among the cities that B reaches.
  const int origin = routes().fromRoutes.indexOf(routes().toSelection);
  if (origin < 0) return;
  routes().toSelection = routes().fromSelection;
  selectOrigin(origin);
  OriginAndDestination();
}

void DriveTripController::OriginAndDestination() {
  const List<RouteInfoMenu>& ways = MainController::routeInfo->CityList_Route;
  // With a way, the cards show its two ends, which already reflect a swap. The selections, which
  // do not, are used only when there is no way or the trip type has no destination.
  bool hasWay = !ways.empty() && stopPlan::hasDestination(plan()._tripType);
  showCity(*Origin, hasWay ? ways[0].cities.front() : routes().fromSelection);
  showCity(*destination, hasWay ? ways[0].cities.back() : routes().toSelection);
}

// Weather and time ----------------------------------------------------------------------------------------------------

void DriveTripController::OpenConditionSelector(int condition) {
  show(WeatherDetail, condition == 0);
  show(TimeDetail, condition == 1);
}

void DriveTripController::CloseConditionSelector() {
  show(WeatherDetail, false);
  show(TimeDetail, false);
}

// The index is used unchecked here, so onOpen passes a saved one through within first.
void DriveTripController::SetWeatherValue(int weather) {
  plan().weather = weather;
  if (weatherVariant[weather]->_type != DrivingPermitType::Snow) {
    showCondition(weatherVariant, weather, *Weather);
    choices().conditionSelection.driveWeather = weather;
  }
  CloseConditionSelector();
}

void DriveTripController::SetTimeValue(int time) {
  // Each tap draws anew, even on the card already chosen: a card from 6 to 10 may give 7.5 and
  // then 9.2.
  plan().timer = rng().real(timeVariant[time]->rangeMin, timeVariant[time]->rangeMax);
  showTime(time);
}

// Shows the plan's hour without drawing, so that a return to the page can keep it.
void DriveTripController::showTime(int card) {
  showCondition(timeVariant, card, *Time);
  Time->value->text = TimeData::clockText(plan().timer);
  CloseConditionSelector();
}

void DriveTripController::showCondition(const List<Ref<DriveWeatherCard>>& cards, int chosen,
                                        EditableButton& summary) const {
  for (int i = 0; i < cards.count(); ++i) cards[i]->title->color = i == chosen ? select : white;
  summary.buttonText->text = cards[chosen]->title->text;
  summary.icon->texture = cards[chosen]->icon->texture;
  summary.icon->color = cards[chosen]->icon->color;
}

int DriveTripController::TimerIndex() const {
  // Both ends of a range count and the first match wins: with cards from 6 to 10 and from 10 to
  // 16, the hour 10 belongs to the first.
  for (int i = 0; i < timeVariant.count(); ++i)
    if (timeVariant[i]->rangeMin <= plan().timer && plan().timer <= timeVariant[i]->rangeMax) return i;
  return 0;
}
