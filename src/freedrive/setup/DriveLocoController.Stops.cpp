/*
 * Shows the planned stops as a row of cards and applies the player's changes to them. The shared
 * list of stops is the only source: a handler changes the plan and then calls StationCard, which
 * works out states and times again and redraws the row. Toggles are set silently during a redraw,
 * so that drawing does not count as a change. The round trip and coupling options work on the same
 * list and are locked while cities are being added.
 */
#include "freedrive/setup/DriveLocoController.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/utilities/CommonFunctions.h"
#include "freedrive/setup/CoupleCard.h"
#include "freedrive/setup/DriveRouteController.h"
#include "freedrive/setup/DriveScreenController.h"
#include "freedrive/setup/Roster.h"
#include "freedrive/setup/StopPlan.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "platform/text/Unicode.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/TimeData.h"
#include "trip/TripTimingData.h"
#include "ui/ScreenTools.h"

using stage::plan;
using stage::stops;

using namespace screens;
using stopPlan::noCoach;

namespace {

constexpr Color leftBehind{0.25f, 0.25f, 0.25f, 1};

}  // namespace

// Showing the stops ---------------------------------------------------------------------------------------------------

void DriveLocoController::StationCard() {
  // States and times are worked out first, because the cards below only display them.
  MainController::routeInfo->StopStateChanged();
  MainController::_tripTimingData->TraverseTimeTravelCity(plan().timer);
  // Cards are reused, and only the difference is removed or copied. Five cards for three stops
  // lose the last two.
  while (stationButtonList.count() > stops().count()) {
    // Destroyed at once, so that the child count used below no longer includes the card.
    stationButtonList.back()->object().destroyNow();
    stationButtonList.pop_back();
  }
  while (stationButtonList.count() < stops().count())
    stationButtonList.add(sample->object().copy(CouplingContainer)->find<CoupleCard>());
  for (int i = 0; i < stops().count(); ++i) {
    // With coupling off, no stop may keep work from an earlier choice.
    if (!plan().is_CouplingEngine) stops()[i]->trainState = TrainState::none;
    showStop(i);
  }
  // Keeps the options shown or hidden as they were, but checks the alarm chain again, since the
  // coach may have changed.
  showTripOptions(roundTrip->object().isActive());
  // New cards are added at the end of the row, so these three are moved behind them again, in this
  // order.
  for (const Ref<HeadingSampleCard>& card : {AddStop, roundTrip, alarmChain})
    card->object().setSiblingIndex(CouplingContainer->childCount());
  // Needs a card for each stop, so it runs after the row has been brought to the right length.
  Arraival_Depature_Time();
}

void DriveLocoController::DestoryStationButton() {
  for (const Ref<CoupleCard>& card : stationButtonList) card->object().destroyNow();
  stationButtonList.clear();
  CouplingContainer->find<Rectangle>()->setAnchoredX(0);  // the next cards begin in view
}

void DriveLocoController::showStop(int buttonIndex) {
  CoupleCard& card = *stationButtonList[buttonIndex];
  const StationListClass& planned = *stops()[buttonIndex];
  ArrowCanvasUpdate(buttonIndex);
  card.stationNumber->text = text(buttonIndex + 1);
  card.station->text = upperCase(cityName(*planned.city));
  showKind(buttonIndex);
  showPicture(card.engineIcon, MainController::engineInfo->GetThumbnail(planned.engineId));
  CoachOptionEnableStatus(buttonIndex);
  bool turnsRound = planned.stopState == StopState::rotate;
  // A stop where the train turns round offers coupling; the others offer decoupling.
  DeCouple_Couple_Other_Ui_Status(buttonIndex, turnsRound ? TrainState::couple : TrainState::deCouple);
  SkipOptionStatus(buttonIndex);
  show(card._canvasGroup, true);
}

void DriveLocoController::ArrowCanvasUpdate(int buttonIndex) {
  show(stationButtonList[buttonIndex]->arrowCanvasGroup, buttonIndex > 0);
}

void DriveLocoController::showKind(int buttonIndex) {
  auto label = [&](const char* kind, Color color) {
    stationButtonList[buttonIndex]->stationType->text = translated(kind);
    stationButtonList[buttonIndex]->stationType->color = color;
  };
  // The place in the row goes before the state, so the ends are never labelled as a skip or a
  // junction. A single stop is the origin.
  if (buttonIndex == 0) return label("ORIGIN", ends);
  if (buttonIndex == stops().count() - 1) return label("DESTINATION", ends);
  switch (stops()[buttonIndex]->stopState) {
    case StopState::rotate:
      return label("ROTATE", rotate);
    case StopState::skip:
      return label("SKIP", via);
    case StopState::change:
      return label("JUNCTION", junction);
    case StopState::none:
      return label("STOP", stop);
  }
}

void DriveLocoController::CoachOptionEnableStatus(int buttonIndex) {
  CoupleCard& card = *stationButtonList[buttonIndex];
  const StationListClass& planned = *stops()[buttonIndex];
  bool hasCoach = planned.coachId != noCoach;
  show(card.coachCanvasGroup, hasCoach);
  show(card.linkCanvasGroup, hasCoach);
  // The coach can be chosen only where one is taken on; elsewhere the card just shows what the
  // train carries.
  show(card.addCoachCanvasGroup, hasCoach && planned.trainState == TrainState::couple);
  if (hasCoach) showPicture(card.coachIcon, MainController::coachInfo->GetThumbnail(planned.coachId));
  onTap(card.addCoach, this, [this, buttonIndex] { DrawButtonCompartment(buttonIndex); });
}

// `trainState` is the work that this stop offers: coaches are taken on only where the train turns round.
void DriveLocoController::DeCouple_Couple_Other_Ui_Status(int buttonIndex, TrainState trainState) {
  CoupleCard& card = *stationButtonList[buttonIndex];
  TrainState planned = stops()[buttonIndex]->trainState;
  bool couples = trainState == TrainState::couple;
  // The button offers work if none is planned, or if the stop is at Assign and can couple.
  // Otherwise it reads CANCEL, as on a stop that is already set to decouple.
  bool isOffer = planned == TrainState::none || (planned == TrainState::Assign && couples);
  card.link->texture = planned == TrainState::deCouple ? unlink : link;
  card.coachIcon->color = planned == TrainState::deCouple ? leftBehind : Color{1, 1, 1, 1};
  card.actionStatus->text = translated(!isOffer ? "CANCEL" : couples ? "COUPLE" : "DECOUPLE");
  card.actionImage->color = !isOffer ? none : couples ? couple : deCouple;
  // The ends have no such work: with four stops, only cards 1 and 2 get the button.
  bool shown = plan().is_CouplingEngine && buttonIndex > 0 && buttonIndex < stops().count() - 1;
  show(card.actionCanvasGroup, shown);
  // An offer can always be taken up, but planned work can be cancelled only while the plan allows
  // the change.
  card.actionCanvasGroup->interactable = shown && (isOffer || ActionButtonStatus(buttonIndex));
  onTap(card.action, this, [this, buttonIndex, couples] {
    if (couples)
      CoupleOption(buttonIndex);
    else
      DecoupleOption(buttonIndex, noCoach);
  });
}

bool DriveLocoController::ActionButtonStatus(int buttonIndex) {
  return plan().is_CouplingEngine && stopPlan::canChangeCoachWork(stops(), buttonIndex);
}

void DriveLocoController::SkipOptionStatus(int buttonIndex) {
  CoupleCard& card = *stationButtonList[buttonIndex];
  show(card.checkCanvasGroup, stopPlan::canSkip(stops(), buttonIndex));
  // Set silently, because SkipStation redraws the row and would lead straight back here.
  card.check->setOnSilently(stops()[buttonIndex]->stopState != StopState::skip);
  onChange(card.check, this, [this, buttonIndex] { SkipStation(buttonIndex); });
}

void DriveLocoController::Arraival_Depature_Time() {
  for (int i = 0; i < stops().count(); ++i) {
    const StationListClass& planned = *stops()[i];
    // A skipped stop shows dashes for both times. The origin has no arrival and the destination no
    // departure; a single stop counts as the origin and keeps its departure.
    bool calls = planned.stopState != StopState::skip;
    bool isDestination = i > 0 && i == stops().count() - 1;
    stationButtonList[i]->arrival->text = calls && i > 0 ? TimeData::clockText(planned.arrivalTimer) : "--";
    stationButtonList[i]->departure->text = calls && !isDestination ? TimeData::clockText(planned.depatureTimer) : "--";
  }
  const float hours = stops().empty() ? 0 : stops().back()->arrivalTimer - stops().front()->arrivalTimer;
  // The span of the timetable is turned into playing time first. A result of 4500 seconds is 75
  // minutes, passed on as 1 and 15. Below half a minute the text stays empty.
  const int minutes = rounded(TimeData::secondsToPlay(hours) / 60);
  playingTime->text =
      minutes > 0 ? formatText(translated("About {0} to drive"), {amounts::duration(minutes / 60, minutes % 60)}) : "";
}

// Changing the stops --------------------------------------------------------------------------------------------------

void DriveLocoController::GamePlayData() {
  // The stops carry their own copy of this choice, so it is written to them before the train is
  // set.
  for (const Shared<StationListClass>& planned : stops()) planned->isEngineOnly = plan().is_OnlyEngine;
  stopPlan::setTrain(stops(), plan().engine_id, plan().is_OnlyEngine ? noCoach : plan().coach_id);
  StationCard();
}

void DriveLocoController::SkipStation(int buttonIndex) {
  // A stop that is ticked again starts from none; the redraw then works out whether the train
  // turns or changes route there.
  stops()[buttonIndex]->stopState = stationButtonList[buttonIndex]->check->isOn() ? StopState::none : StopState::skip;
  StationCard();
}

void DriveLocoController::DecoupleOption(int buttonIndex, int coachId) {
  // The same button plans and cancels: a stop that already decouples goes back to none.
  bool cancels = stops()[buttonIndex]->trainState == TrainState::deCouple;
  CoachUpdate(buttonIndex, cancels ? TrainState::none : TrainState::deCouple, coachId);
}

void DriveLocoController::CoupleOption(int buttonIndex) {
  const StationListClass& planned = *stops()[buttonIndex];
  // Cancels planned coupling, and also drops it where the train does not turn round. The stop then
  // takes the coach of the one before it, so the index must be at least 1.
  if (planned.trainState == TrainState::couple || planned.stopState != StopState::rotate)
    CoachUpdate(buttonIndex, TrainState::none, stops()[buttonIndex - 1]->coachId);
  else
    CoachUpdate(buttonIndex, TrainState::couple, Roster::coachToCouple());
}

void DriveLocoController::CoachUpdate(int buttonIndex, TrainState trainState, int coachId) {
  stopPlan::setCoachWork(stops(), buttonIndex, trainState, coachId);
  // The train can't run through a stop at which it is shunted.
  StopState& state = stops()[buttonIndex]->stopState;
  if (trainState != TrainState::none && state == StopState::skip) state = StopState::none;
  StationCard();
}

void DriveLocoController::EnableCoupling() {
  // The list is still growing while cities are chosen, so the toggle has no effect then.
  if (citySelection) return;
  plan().is_CouplingEngine = Coupling->toggle->isOn();
  // Switching off sets the work anew from the first stop, with the coach it already has.
  // StationCard then clears the work at the stops.
  if (!plan().is_CouplingEngine) stopPlan::setCoachWork(stops(), 0, TrainState::none, stops()[0]->coachId);
  StationCard();
}

// The way back --------------------------------------------------------------------------------------------------------

void DriveLocoController::OneWayTrip(bool isCitySelecrion) {
  Coupling->toggle->interactable = !isCitySelecrion;
  if (isCitySelecrion) return CommonFunctions::CanVasUpdate(roundTrip->_canvasGroup, false);
  // The toggle is matched to the trip type before the handlers are attached.
  RoundTripStatus();
  show(roundTrip->_canvasGroup, true);
  // While saved data is loading, the toggles get no handlers here, so the loaded stops are not
  // changed through them.
  if (DriveScreenController::instance->saveDataLoading) return;
  onChange(roundTrip->toggle, this, [this] { RoundTripMechanism(); });
  onChange(Coupling->toggle, this, [this] { EnableCoupling(); });
}

void DriveLocoController::showTripOptions(bool shown) {
  const CoachInfo& coaches = *MainController::coachInfo;
  const CoachClass& coach = *coaches.coachClass[coaches.GetCoachClassIndex(plan().coach_id)];
  // Trains of the IsEngleOnly kind count as carrying passengers without a coach. Otherwise it
  // takes a coach that is not for goods, and an engine alone has none.
  const bool hasPassengers = IsEngleOnly() || (!plan().is_OnlyEngine && coach.coachType != CoachType::Goods);
  roundTrip->object().setActive(shown);
  alarmChain->object().setActive(shown && hasPassengers);
}

void DriveLocoController::RoundTripStatus() {
  plan().is_RoundTrip = plan()._tripType == TripType::RoundTrip;
  roundTrip->toggle->setOnSilently(plan().is_RoundTrip);
}

void DriveLocoController::RoundTripMechanism() {
  // The way back is made from the finished list, so the toggle waits until no more stops are being
  // added.
  if (isAddingStops()) return;
  plan().is_RoundTrip = roundTrip->toggle->isOn();
  if (plan().is_RoundTrip)
    stopPlan::addWayBack(stops());
  else
    stopPlan::removeWayBack(stops());
  // The route is selected again for the changed list before the cards are redrawn.
  DriveScreenController::instance->_driveRouteController->IsSelect();
  StationCard();
}

// Two conditions, because the add-stop card can be showing while the city window is not yet open.
bool DriveLocoController::isAddingStops() const { return citySelection || isShown(AddStop->_canvasGroup); }
