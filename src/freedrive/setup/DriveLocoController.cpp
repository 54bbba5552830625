#include "freedrive/setup/DriveLocoController.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/records/DriverData.h"
#include "core/start/MainController.h"
#include "freedrive/setup/CoupleCard.h"
#include "freedrive/setup/DriveCommonController.h"
#include "freedrive/setup/DriveScreenController.h"
#include "freedrive/setup/Roster.h"
#include "freedrive/setup/StopPlan.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/SaveGameLayout.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/CommonPop.h"

using stage::plan;
using stage::trip;

using namespace driveMenu;
using namespace screens;

DESCRIPTION(CounterOption, Component, counterCanvasGroup, positive, negative, value)
DESCRIPTION(EditAction, Component, optionAvailable, optionButton, messageCard)
DESCRIPTION(DriveLocoController, ScreenType, engine, compartment, coachCount, options, engineOnly, DoubleHeading,
            HoodSide, roundTrip, Coupling, alarmChain, select, unselect, CouplingContainer, sample, link, unlink,
            couple, deCouple, none, stop, via, junction, rotate, ends, AddStop, multiFinish, customEditBG,
            customEditParent, stationSelectionWindow, stationSelectionContent, stopCard, editAction, _editAction,
            playingTime, CloseCandidates)

namespace {

constexpr int fewestCoaches = 6;
constexpr int engines = 0, coaches = 1;                   // values of selectType
constexpr float besideCoach = -519, withoutCoach = -260;  // the engine card's x

int& enginePosition() { return MainController::driverData->engineSelection.driveEngineId; }
int& coachPosition() { return MainController::driverData->coachSelection.driveCoachId; }

void showVehicle(EditableButton& card, const RosterEntry& vehicle) {
  card.buttonText->text = vehicle.name;
  card.label->text = vehicle.caption;
  showPicture(card.icon, vehicle.picture);
}

}  // namespace

// Opening and leaving -------------------------------------------------------------------------------------------------

void DriveLocoController::onOpen() {
  ClearDatas();
  DriverDataFeed();
  selectType = engines;
  SelectableObject(Roster::engines().ownedOrStandard(enginePosition()), ownCard);
  if (!IsEngleOnly()) {
    selectType = coaches;
    SelectableObject(Roster::coaches().ownedOrStandard(coachPosition()), ownCard);
  }
  No_Of_CoachesData(0);
  CardAnim(1);
  CompartmentStatus();
  FunctionAdding();
}

void DriveLocoController::ClearDatas() {
  maximumCoachBasedOnSettings = DriveCommonController::MaximumCoachCount();
  trip().ClearFinalData();
  DestoryStationButton();
  selectionPage().CanvasUpdate(0);
  citySelection = false;
  show(editAction, false);
  show(stationSelectionWindow, false);
  TripPlayStatus();
  plan().number_of_cars = std::max(plan().number_of_cars, fewestCoaches);
  if (plan()._tripType == TripType::Custom) plan().is_CouplingEngine = true;
  engineOnly->toggle->setOnSilently(plan().is_OnlyEngine);
  DoubleHeading->toggle->setOnSilently(plan().is_DoubleEngine);
  HoodSide->toggle->setOnSilently(plan().direction == SideDetection::Back);
  Coupling->toggle->setOnSilently(plan().is_CouplingEngine);
}

void DriveLocoController::DriverDataFeed() {
  enginePosition() = MainController::engineInfo->GetEngineClassIndex(plan().engine_id);
  coachPosition() = MainController::coachInfo->GetCoachClassIndex(plan().coach_id);
  MainController::driverData->coachSelection.drivePayloadId = 0;
}

void DriveLocoController::FunctionAdding() {
  OneWayTrip(false);
  MultiCity_Custom();
  if (host().saveDataLoading) return;
  onChange(engineOnly->toggle, this, [this] { EngineOnly(); });
  onChange(DoubleHeading->toggle, this, [this] { DoubleEngine(); });
  onChange(HoodSide->toggle, this, [this] { ChangeHoodSide(); });
  onTap(engine->mainButton, this, [this] { DrawButtonEngine(); });
  onTap(compartment->mainButton, this, [this] { DrawButtonCompartment(ownCard); });
  // The counter plays its own sounds: a click after a refusal would cut that off.
  for (auto [button, step] : {std::pair{coachCount->positive, 1}, {coachCount->negative, -1}}) {
    button->clicked.removeAll();
    button->clicked.add(this, [this, step] { No_Of_CoachesData(step); });
  }
}

void DriveLocoController::onBackButtonPressed() {
  if (Ref<SaveGameLayout> layout = object().findBelow<SaveGameLayout>(); layout && layout->isOpen())
    return layout->Close();
  if (!host().isBackAvailable()) return CloseSelectorScreen(true);
  if (isShown(stationSelectionWindow)) return CloseCandidates();
  InitButtons();
  host().ShowSubScreen(DriveSubScreenNames::simple);
}

void DriveLocoController::InitButtons() {
  CardAnim(0);
  sample->Initialized();
  show(editAction, false);
  show(stationSelectionWindow, false);
}

void DriveLocoController::CardAnim(int alpha) {
  for (const Ref<CanvasGroup>& card : {engine->canvasGroup, compartment->canvasGroup, coachCount->counterCanvasGroup,
                                       engineOnly->_canvasGroup, DoubleHeading->_canvasGroup, HoodSide->_canvasGroup})
    show(card, alpha != 0);
}

// The pickers ---------------------------------------------------------------------------------------------------------

void DriveLocoController::DrawButtonEngine() {
  OpenSelector(engines);
  drawButtons(Roster::engines(), enginePosition(), ownCard);
}

void DriveLocoController::DrawButtonCompartment(int stationCardIndex) {
  OpenSelector(coaches);
  drawButtons(Roster::coaches(), coachPosition(), stationCardIndex);
}

void DriveLocoController::OpenSelector(int type) {
  selectType = type;
  selectionPage().CanvasUpdate(1);
  selectionPage().HeaderUpdate(translated(type == engines ? "SELECT ENGINE" : "SELECT COACH"));
  show(overlay().nextB->canvasGroup, false);
}

void DriveLocoController::drawButtons(const Roster& roster, int chosenPosition, int stationCardIndex) {
  DriveCommonController& page = selectionPage();
  for (const RosterEntry& vehicle : roster.entries) {
    Ref<EditableButton> button =
        page.addButton(page.engineSampleSample, vehicle.name, vehicle.caption, vehicle.picture);
    onTap(button->mainButton, this, [this, vehicle, stationCardIndex] { SelectableObject(vehicle, stationCardIndex); });
    UnSelectionCards(page.tempStations.count() - 1);
  }
  for (int i = 0; i < roster.entries.count(); ++i)
    if (roster.entries[i].position == chosenPosition) SelectionCards(i);
}

void DriveLocoController::SelectionCards(int buttonIndex) {
  Ref<EditableButton> button = selectionPage().tempStations[buttonIndex];
  button->mainButton->colors.normal = select;
  selectionPage().scrollTo(button);
}

void DriveLocoController::UnSelectionCards(int buttonIndex) {
  selectionPage().tempStations[buttonIndex]->mainButton->colors.normal = unselect;
}

void DriveLocoController::SelectableObject(const RosterEntry& vehicle, int stationCardIndex) {
  if (stationCardIndex != ownCard) {
    CoachUpdate(stationCardIndex, plan().StationList[stationCardIndex]->trainState, vehicle.id);
  } else {
    if (selectType == engines)
      chooseEngine(vehicle);
    else
      chooseCoach(vehicle);
    GamePlayData();
  }
  CloseSelectorScreen(true);
  MainController::driverData->SerializedDriverData();
}

void DriveLocoController::chooseEngine(const RosterEntry& vehicle) {
  plan().engine_id = vehicle.id;
  enginePosition() = vehicle.position;
  showVehicle(*engine, vehicle);
  CoachSelectionAuto();
  CompartmentStatus();
}

void DriveLocoController::chooseCoach(const RosterEntry& vehicle) {
  plan().coach_id = vehicle.id;
  coachPosition() = vehicle.position;
  showVehicle(*compartment, vehicle);
}

// A train set takes no coach; the next ordinary engine gets the remembered one back.
void DriveLocoController::CoachSelectionAuto() {
  if (IsEngleOnly()) {
    plan().coach_id = stopPlan::noCoach;
  } else if (plan().coach_id == stopPlan::noCoach) {
    Roster roster = Roster::coaches();
    chooseCoach(coachPosition() > 0 ? roster.ownedOrStandard(coachPosition()) : roster.standard());
  }
}

void DriveLocoController::CloseSelectorScreen(bool isNextBtn) {
  show(overlay().nextB->canvasGroup, isNextBtn && !isAddingStops());
  selectionPage().CanvasUpdate(0);
}

// The options ---------------------------------------------------------------------------------------------------------

void DriveLocoController::No_Of_CoachesData(int count) {
  int& cars = plan().number_of_cars;
  const auto isAtLimit = [&](int step) {
    return step > 0 ? cars >= maximumCoachBasedOnSettings : step < 0 && cars <= fewestCoaches;
  };
  const bool refused = isAtLimit(count);
  if (!refused) cars += count;
  if (count != 0) playSound(refused ? soundType::deny : soundType::click);
  coachCount->value->text = text(cars);
  // A faded button still answers a tap, with the deny sound.
  for (auto [button, step] : {std::pair{coachCount->positive, 1}, {coachCount->negative, -1}})
    button->object().find<CanvasGroup>()->alpha = isAtLimit(step) ? 0.4f : 1;
}

void DriveLocoController::EngineOnly() {
  plan().is_OnlyEngine = engineOnly->toggle->isOn();
  CompartmentStatus();
  for (const Shared<StationListClass>& planned : plan().StationList) planned->isEngineOnly = plan().is_OnlyEngine;
  CoachUpdate(0, TrainState::none, plan().is_OnlyEngine ? stopPlan::noCoach : plan().coach_id);
}

void DriveLocoController::CompartmentStatus() {
  bool hasCoaches = !plan().is_OnlyEngine && !IsEngleOnly();
  compartment->object().setActive(hasCoaches);
  coachCount->object().setActive(hasCoaches);
  show(compartment->canvasGroup, hasCoaches);
  show(coachCount->counterCanvasGroup, hasCoaches);
  float x = hasCoaches ? besideCoach : withoutCoach;
  engine->anchorPos->setAnchoredX(x);
  options->setAnchoredX(-x);
}

bool DriveLocoController::IsEngleOnly() {
  Ref<EngineClass> chosen = MainController::engineInfo->GetEngineClass(plan().engine_id);
  return chosen && chosen->combineType == Combine::Combined;
}

void DriveLocoController::DoubleEngine() { plan().is_DoubleEngine = DoubleHeading->toggle->isOn(); }

void DriveLocoController::ChangeHoodSide() {
  plan().direction = HoodSide->toggle->isOn() ? SideDetection::Back : SideDetection::Front;
}
