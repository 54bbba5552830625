/*
 * Builds a trip stop by stop. The add-stop card opens a window of cities that can follow the last
 * stop; a tap there adds a whole way on a multi-city trip, or offers the station options for one
 * city on a custom trip. Both paths append to the shared list of stops and redraw it through
 * showNewStops, until multiFinishFunc closes the trip. Candidates are passed around as indices
 * into routes().toRoutes, so the buttons are only valid for the list they were made from.
 */
#include "freedrive/setup/DriveLocoController.h"

#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "freedrive/setup/DriveRouteController.h"
#include "freedrive/setup/DriveScreenController.h"
#include "freedrive/setup/Roster.h"
#include "network/cities/Routeinfo.h"
#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

using stage::plan;
using stage::stops;

using namespace driveMenu;
using namespace screens;

namespace {

// Needs at least one stop, since the search for candidates starts from the last one.
int lastStopAsOrigin() { return routes().FromRouteIndex(stops().back()->city); }
void showStartButton(bool shown) { show(overlay().nextB->canvasGroup, shown); }

// Whether going on to that city makes the train turn round or change route at its last stop.
bool turnsOrChangesFor(const Ref<CityClass>& city) {
  // Tried out on the real list: with the city added, the last stop becomes a stop on the way and
  // StopStateChanged can work out its state. The trial stop is removed again before returning.
  Shared<StationListClass> last = stops().back();
  stopPlan::addStop(stops(), city);
  MainController::routeInfo->StopStateChanged();
  stops().pop_back();
  // The state came from the trial, so the stop is set back to none while the answer is read.
  return std::exchange(last->stopState, StopState::none) != StopState::none;
}

// A hidden card leaves no gap in the row of stops.
void showCard(const Ref<HeadingSampleCard>& card, bool shown) {
  card->object().setActive(shown);
  show(card->_canvasGroup, shown);
}

}  // namespace

void DriveLocoController::MultiCity_Custom() {
  const bool builds = !stopPlan::hasDestination(plan()._tripType);
  const bool isMultiCity = plan()._tripType == TripType::MultiCity;
  // While saved data is loading, a trip of this kind is finished at once with the stops it has,
  // and not opened for building.
  if (builds && DriveScreenController::instance->saveDataLoading) return multiFinishFunc();
  showCard(AddStop, builds);
  showCard(multiFinish, isMultiCity);
  showTripOptions(!builds);
  show(customEditBG, false);
  show(customEditParent, builds);
  showStartButton(!builds);
  onTap(AddStop->button, this, [this, isMultiCity] { isMultiCity ? StopSelection() : StopSelectionCustom(); });
  multiFinish->button->interactable = stops().count() > 1;
  // This method can run again on the same card. Without the removal, one tap would finish the trip
  // several times.
  multiFinish->button->clicked.removeAll();
  multiFinish->button->clicked.add(this, [this] {
    multiFinishFunc();
    playSound(soundType::buildComplete);
  });
}

void DriveLocoController::multiFinishFunc() {
  // One stop is not a trip, so nothing changes and building goes on.
  if (stops().count() < 2) return;
  stopPlan::endAtLastStop(stops());
  routes().IsSelect();
  OneWayTrip(false);
  // EnableCoupling and RoundTripMechanism ignore their toggles while this is set. Hiding the
  // add-stop card below lifts the other condition in isAddingStops.
  citySelection = false;
  for (const Ref<CanvasGroup>& panel : {customEditBG, customEditParent, stationSelectionWindow}) show(panel, false);
  showCard(multiFinish, false);
  showCard(AddStop, false);
  // Has to come before showNewStops, because StationCard takes from the round-trip card whether
  // the options are shown.
  showTripOptions(true);
  showStartButton(true);
  showNewStops();
}

void DriveLocoController::showNewStops() {
  StationCard();
  multiFinish->button->interactable = stops().count() > 1;
  // The row needs its new width before it can be scrolled to its far end, where the latest stop
  // stands.
  layOutNow();
  Ref<ScrollView> row = CouplingContainer->findAbove<ScrollView>();
  row->stop();
  row->setHorizontalPosition(1);
}

// The candidates ------------------------------------------------------------------------------------------------------

void DriveLocoController::StopSelection() {
  routes().RouteSelection(lastStopAsOrigin(), 1, 0);
  StopButton();
}

void DriveLocoController::StopSelectionCustom() {
  routes().RouteSelectionRoundingParticularStation(lastStopAsOrigin(), stops().back()->trainState);
  // Waiting coaches are coupled to the engine's front, so the train can't go straight on with them.
  if (stops().back()->trainState == TrainState::couple)
    std::erase_if(routes().toRoutes, std::not_fn(turnsOrChangesFor));
  StopButton();
}

void DriveLocoController::StopButton() {
  // Hides the round trip and locks the coupling toggle while cities are being chosen.
  OneWayTrip(true);
  citySelection = true;
  show(stationSelectionWindow, true);
  show(editAction, false);
  show(customEditBG, true);
  show(customEditParent, false);
  DestroySelection();
  const bool isMultiCity = plan()._tripType == TripType::MultiCity;
  for (int k = 0; k < routes().toRoutes.count(); ++k) {
    const CityClass& city = *routes().toRoutes[k];
    // Cities without a button still count in k, so the handlers carry the index in toRoutes and
    // not the number of the button.
    if (city._availableState != AvailableState::available) continue;
    Ref<EditableButton> button = stopCard->object().copy(stationSelectionContent)->find<EditableButton>();
    button->buttonText->text = translated(city.object().name());
    showPicture(button->icon, MainController::routeInfo->GetThumbnail(city.stationid, 1));
    onTap(button->mainButton, this,
          [this, k, isMultiCity] { isMultiCity ? SelectRoute(k) : SelectToStationFinally(k); });
    headingSampleCard.add(button);
  }
  // The list may still be gliding from an earlier choice, so it is stopped before it is put back
  // to the top.
  stationSelectionContent->findAbove<ScrollView>()->stop();
  stationSelectionContent->find<Rectangle>()->setAnchoredY(0);
}

void DriveLocoController::DestroySelection() {
  for (const Ref<EditableButton>& button : headingSampleCard) {
    button->object().setActive(false);
    button->object().destroy();
  }
  headingSampleCard.clear();
}

// A custom trip that has had its last station is finished again; any other goes on with the add-stop card.
void DriveLocoController::CloseCandidates() {
  show(stationSelectionWindow, false);
  DestroySelection();
  if (!isShown(AddStop->_canvasGroup)) multiFinishFunc();
}

// Multi-city ----------------------------------------------------------------------------------------------------------

void DriveLocoController::SelectRoute(int k) {
  CloseCandidates();
  routes().RouteSelection(k, 0, 0);
  const List<Ref<CityClass>> way = MainController::routeInfo->GetCitiesList().cities;
  // Starts at 1 because the way begins at the stop that is already last in the plan. A way of A, B
  // and C adds B and C.
  for (int i = 1; i < way.count(); ++i) stopPlan::addStop(stops(), way[i]);
  showNewStops();
}

// Custom --------------------------------------------------------------------------------------------------------------

void DriveLocoController::SelectToStationFinally(int k) {
  ButtonSelection(k);
  show(editAction, true);
  for (int i = 0; i < _editAction.count(); ++i) {
    // The handlers of the city tapped before go first; otherwise one option would add both cities.
    _editAction[i]->optionButton->clicked.removeAll();
    _editAction[i]->optionButton->clicked.add(this, [this, i, k] { StationOptions(i, k); });
    OptionAvailability(i, k);
  }
}

// Has to skip the same cities as StopButton, or the colours land on the wrong buttons. If the
// second of three cities is not available, k = 2 colours button 1.
void DriveLocoController::ButtonSelection(int k) {
  int button = 0;  // cities that are not available have none
  for (int i = 0; i < routes().toRoutes.count(); ++i)
    if (routes().toRoutes[i]->_availableState == AvailableState::available)
      headingSampleCard[button++]->btnIcon->color = i == k ? menu().sel : menu().unSel;
}

void DriveLocoController::OptionAvailability(int cardIndex, int routeIndex) {
  const Routeinfo& network = *MainController::routeInfo;
  const Ref<CityClass>& next = routes().toRoutes[routeIndex];
  const StationListClass& last = *stops().back();
  // Compares the side on which the train leaves the last stop with the side on which it reaches
  // the next city. stopPlan::allows uses the result to judge the option.
  const bool directionsMatch = network.MapDirectionData(last.city, nullptr).leave_Direction ==
                               network.MapDirectionData(next, nullptr).reach_Direction;
  const OptionAvailable option = _editAction[cardIndex]->optionAvailable;
  const bool isShunting = option == OptionAvailable::couple || option == OptionAvailable::decouple;
  const bool canShunt = plan().is_CouplingEngine && !IsEngleOnly();
  // Coupling and decoupling also need coupling to be switched on and a train that is not of the
  // IsEngleOnly kind. The other options depend on the plan alone.
  _editAction[cardIndex]->optionButton->interactable =
      stopPlan::allows(option, last, *next, directionsMatch) && (canShunt || !isShunting);
}

void DriveLocoController::StationOptions(int count, int cityCount) {
  const OptionAvailable option = _editAction[count]->optionAvailable;
  // The city becomes a stop first, and the option then marks it by its index: with three stops
  // already planned, the new one is 3.
  stopPlan::addStop(stops(), routes().toRoutes[cityCount]);
  const int added = stops().count() - 1;
  if (option == OptionAvailable::skip) stops()[added]->stopState = StopState::skip;
  if (option == OptionAvailable::couple)
    stopPlan::setCoachWork(stops(), added, TrainState::couple, Roster::coachToCouple());
  if (option == OptionAvailable::decouple) stops()[added]->trainState = TrainState::deCouple;
  // This hides the add-stop card, by which CloseCandidates later knows that the trip has to be
  // finished again.
  if (option == OptionAvailable::lastStation) multiFinishFunc();
  playSound(option == OptionAvailable::lastStation ? soundType::buildComplete : soundType::click);
  showNewStops();
  // The window opens again from the new stop, even after a last station, so the trip can still be
  // extended.
  StopSelectionCustom();
}
