/*
 * Runs the warnings that share one special card, taking their texts from the message table by
 * messageIndex. A watching warning starts its watch() sequence when it opens; the sequence puts
 * the entry on the card, follows the situation and in most cases ends by calling
 * SpecialMessageClose(). needsCard() stays true while that sequence runs, even before the entry is
 * shown. Closing compares the card's index with the warning's own, so that a warning which has
 * lost the card does not close its successor. LeaveStationSpecialMessage works without watch(): it
 * closes on a timer and keeps a flag until the train moves.
 */
#include "trip/messages/SpecialMessageClass.h"

#include "career/GameDataForCareerWeekDays.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "core/texts/LocalizationManager.h"
#include "events/help/HelpController.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "presentation/cameras/RenderCamController.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

using namespace stage;

DESCRIPTION(SpecialMessageClass, Component, messageIndex, messagePriorityIndex, _specialMessageType)
DESCRIPTION(WatchingSpecialMessage, SpecialMessageClass)
DESCRIPTION(SpeedLimitSpecialMessage, WatchingSpecialMessage)
DESCRIPTION(StationStopRangeSpecialMessage, WatchingSpecialMessage)
DESCRIPTION(ReadyToDepartSpecialMessage, WatchingSpecialMessage)
DESCRIPTION(OpenDoorsSpecialMessage, WatchingSpecialMessage)
DESCRIPTION(RenderCamSpecialMessage, WatchingSpecialMessage)
DESCRIPTION(ChainPullEventSpecialMessage, WatchingSpecialMessage)
DESCRIPTION(LeaveStationSpecialMessage, SpecialMessageClass)

namespace {

MessageCard& card() { return *messages().specialActiveCard; }

// Missions lift the limits by changing their factor.
bool limitsHold() { return limits().speedLimitFactor == 1; }
// The driver's test counts only while the factor is 1, so a running countdown also ends when the
// factor changes.
bool isOverLimit() { return limitsHold() && driver().isOverLimit(); }

}  // namespace

void SpecialMessageClass::SpecialMessageOpen() {
  card().InitiateMessage(*messages().message[messageIndex], messageIndex);
}

void SpecialMessageClass::SpecialMessageClose(bool /*isSuddenlyClosed*/) {
  // An empty card may be closed by whichever warning asks; a filled one only by the warning whose
  // index it carries.
  if (!card().currentSpecialMessage || card().messageIndex == messageIndex)
    card().specialMessage_CloseFunction(messageIndex, false);
}

bool SpecialMessageClass::needsCard() const { return card().messageIndex == messageIndex; }

void WatchingSpecialMessage::SpecialMessageOpen() {
  // Opening again while the sequence runs changes nothing, so a repeated request cannot restart a
  // countdown.
  if (!messageCalledCoreRoutine.running()) messageCalledCoreRoutine = start(watch());
}

void WatchingSpecialMessage::SpecialMessageClose(bool isSuddenlyClosed) {
  // The sequence is stopped before the card closes, and the cleared handle lets needsCard() fall
  // back to the card's index and the next opening start afresh.
  messageCalledCoreRoutine.stop();
  messageCalledCoreRoutine = nullptr;
  SpecialMessageClass::SpecialMessageClose(isSuddenlyClosed);
}

bool WatchingSpecialMessage::needsCard() const {
  // The sequence counts as well as the card, because ReadyToDepartSpecialMessage waits for its
  // path before it shows anything.
  return messageCalledCoreRoutine.running() || SpecialMessageClass::needsCard();
}

// Over the limit ------------------------------------------------------------------------------------------------------

void SpeedLimitSpecialMessage::SpecialMessageOpen() {
  if (limitsHold()) WatchingSpecialMessage::SpecialMessageOpen();
}

// With a timer of 5 the card runs through 4, 3, 2, 1 and 0, one step a second, and closes early at
// the first check that finds the train within the limit.
Sequence SpeedLimitSpecialMessage::watch() {
  showEntry();
  // A check from an earlier opening may still be counting, since closing the card does not stop
  // it. It has to go first, or two checks could each bring a penalty.
  StopCoureRoutine();
  continouslyCoreRoutine = start(checkPenalty());
  driver().currentOccupiedDistance = 0;
  for (float left = messages().ReturnSpecialMessageTimer(messageIndex); left > 0 && isOverLimit();) {
    co_await seconds(1);
    card().MessageToastUpdateRunTime(amounts::seconds(static_cast<int>(--left)), messageIndex);
  }
  SpecialMessageClose(false);
}

// Counts the same time as watch() but in a sequence of its own, so losing the card to another
// warning does not call the penalty off.
Sequence SpeedLimitSpecialMessage::checkPenalty() {
  float left = messages().ReturnSpecialMessageTimer(messageIndex);
  for (; left > 0 && isOverLimit(); --left) co_await seconds(1);
  continouslyCoreRoutine = nullptr;
  // Time is left only if the loop ended because the train was no longer over the limit, and then
  // there is no penalty.
  if (left > 0) co_return;
  OverSpeedingGameStopped();
  messages().messageQueue(MessageId::limitExceeded);
}

void SpeedLimitSpecialMessage::StopCoureRoutine() {
  continouslyCoreRoutine.stop();
  continouslyCoreRoutine = nullptr;
}

void SpeedLimitSpecialMessage::OverSpeedingGameStopped() {
  const auto& level = day();
  // Without a career day there is no chapter to judge by; the caller still queues its message.
  if (inFreeDrive() || !level) return;
  if (level->_chapterName == CareerGenerationType::TopSpeed_Competitive ||
      level->_chapterEventType == EventEnum::speedLimitTest)
    ending().crash(TripResult::FailureCause::speeding);
}

// At a platform -------------------------------------------------------------------------------------------------------

namespace {

// Whether somebody who has never stopped at a station lets the train run on.
bool needsBrakingHint() {
  if (MainController::playerdata->stationStopped > 0 || !isMoving() || tripHasEnded()) return false;
  const DrivingController& panel = levers();
  // A panel scaled to zero width counts as hidden, even if its object is active.
  const bool isShown = panel.container->isActiveInScene() && panel.container->scale().x > 0;
  const bool isTouched = panel.inputFlag || panel.binputFlag;
  // With accelsimple at 1 a throttle of 0 counts as braking; otherwise the brake lever itself must
  // be above 0.
  const bool brakes = PlayerTrainManager::accelsimple == 1 ? panel.accCounter == 0 : panel.brakeCounter > 0;
  return isShown && !isTouched && !brakes;
}

}  // namespace

void StationStopRangeSpecialMessage::pointToBrake(bool isDue) {
  // Called every frame, so it acts only on a change: exchange() stores the new state and returns
  // the old one. Without this the animation would be started again each frame.
  if (isDue == std::exchange(isPointing_, isDue)) return;
  HelpController& hints = *hub().helpController;
  if (!isDue)
    hints.StopLeverAnimation();
  else if (PlayerTrainManager::accelsimple == 1)
    hints.LeverAnimationDown(true, 1, false);
  else
    hints.LeverAnimationStart(false, 1, false);
}

void StationStopRangeSpecialMessage::SpecialMessageClose(bool isSuddenlyClosed) {
  // Also resets isPointing_, so that the next opening can start the hint again.
  pointToBrake(false);
  WatchingSpecialMessage::SpecialMessageClose(isSuddenlyClosed);
}

Sequence StationStopRangeSpecialMessage::watch() {
  constexpr float overshoot = 25;  // m past the marker
  showEntry();
  // Once the train has stopped, or has left the range, whoever noticed it closes the card.
  for (; driver().tStatus == PlayerTrainManager::TrainStoppingStatus::withinRange; co_await nextFrame) {
    pointToBrake(needsBrakingHint());
    const float toMarker = driver().toStopPoint();
    // Tested before the standstill below, so a train that stands too far on is caught as well: at
    // -25 m the card stays, at -26 m the message is queued.
    if (toMarker < -overshoot) co_return messages().messageQueue(MessageId::overshot);
    // A standing train keeps the last figure. The loop still waits a frame here, because continue
    // runs the step in its head.
    if (PlayerTrainManager::speed == 0) continue;
    const int distance = rounded(std::max(toMarker, 0.0f));  // past the marker there is nothing left to run
    // Rolling backwards ends the warning, and so does being too far away: with a stopping range of
    // 300, 299 m keeps the card and 300 m closes it.
    if (PlayerTrainManager::speed < 0 || driver().StoppingRange() <= distance) co_return SpecialMessageClose(false);
    card().MessageToastUpdateRunTime(amounts::metres(distance), MessageId::stoppingRange);
  }
}

Sequence OpenDoorsSpecialMessage::watch() {
  constexpr int openedLate = 2;  // of the door rule
  showEntry();
  // An opened door, a door task already handled or a moving train each end the wait.
  const auto passengersWait = [] {
    return DoorScript::MainDoorState == DoorState::close && !DoorScript::DoorTaskHandled && !isMoving();
  };
  float left = messages().ReturnSpecialMessageTimer(messageIndex);
  for (; left > 0 && passengersWait(); --left) {
    card().MessageToastUpdateRunTime(amounts::seconds(static_cast<int>(left)), messageIndex);
    co_await seconds(1);
  }
  // Asked again because the loop has two ways out; passengers who still wait mean that the time
  // ran out. A trip that has ended is not charged.
  if (passengersWait() && !tripHasEnded()) rules().DoorMessage(openedLate);
  SpecialMessageClose(false);
}

Sequence ReadyToDepartSpecialMessage::watch() {
  constexpr float wantedThrottle = 10;  // percent
  co_await until([] { return driver().playerPathStatus == PlayerPathStatus::in_path; });
  showEntry();
  const auto throttle = [] { return levers().accCounter; };
  // The figure is cut to whole percent, so 9.9 shows as 9% and keeps the card, while 10 ends the
  // loop.
  while (throttle() < wantedThrottle) {
    co_await nextFrame;
    card().MessageToastUpdateRunTime(text(static_cast<int>(throttle())) + "%", messageIndex);
  }
  SpecialMessageClose(false);
}

void LeaveStationSpecialMessage::SpecialMessageOpen() {
  // The flag stays set from the opening until the train moves, so further requests during the same
  // standstill are dropped.
  if (isreadytoDepart) return;
  SpecialMessageClass::SpecialMessageOpen();
  isreadytoDepart = true;
  start(closeAndRearm());
}

Sequence LeaveStationSpecialMessage::closeAndRearm() {
  co_await seconds(2);
  // Within the two seconds another warning may have taken the card, which must then stay open.
  if (needsCard()) SpecialMessageClose(false);
  co_await until([] { return PlayerTrainManager::speed != 0; });
  isreadytoDepart = false;
}

// Held up on the line -------------------------------------------------------------------------------------------------

Sequence RenderCamSpecialMessage::watch() {
  showEntry();
  while (true) {
    co_await seconds(0.2);
    // Fetched anew after each wait, so no reference into the list is held while other code may
    // change it.
    const auto& blockers = hub().renderController->dependantTrainsList;
    if (blockers.empty()) co_return SpecialMessageClose(false);
    Ref<TrainController> awaited = pathFinder().dependantTrain;
    // While the player still rolls, or no train is awaited, the card keeps its text and the list
    // is looked at again 0.2 s later.
    if (!awaited || PlayerTrainManager::speed != 0) continue;
    for (const Ref<AITrainManager>& other : blockers) {
      if (!other || other->object().find<TrainController>()->trainId != awaited->trainId) continue;
      card().header->text =
          formatText(LocalizationManager::TextWritten("Waiting For <b>{0}</b>"), {other->trainNameDetails});
      // The fraction is dropped, not rounded: 153.8 shows as 153.
      card().scoreText->text = amounts::metres(std::trunc(other->dist_to_trackitem[2]));
      break;
    }
  }
}

Sequence ChainPullEventSpecialMessage::watch() {
  showEntry();
  for (float left = messages().ReturnSpecialMessageTimer(messageIndex); left > 0; --left) {
    co_await seconds(1);
    // Looked at once a second, so the card can stay up to a second after the train starts
    // forwards; the remaining time is not shown.
    if (PlayerTrainManager::speed > 0) break;
  }
  SpecialMessageClose(false);
}
