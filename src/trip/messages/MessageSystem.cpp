/*
 * Sends raised messages to two cards and keeps the hour to which the HUD's clock counts down. A
 * score message goes by its id into the queue of its card, and a busy flag per card lets out one
 * at a time. Warnings do not queue: a call either takes the special card or is dropped, and the
 * winner opens after a short wait that a stop call can cancel. The clock part switches between
 * departure and arrival. Initialize has to run first, since it fills the id slots and finds the
 * canvas.
 */
#include "trip/messages/MessageSystem.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/SeasonInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "network/cities/CityClass.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/motion/Tween.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/RouteChange.h"
#include "trip/TimeData.h"
#include "trip/TripTimingData.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/ending/ScoreController.h"
#include "trip/hud/TextController.h"
#include "trip/hud/TimeMarker.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystemFunctions.h"
#include "trip/messages/SpecialMessageClass.h"

using namespace stage;

RECORD_DESCRIPTION(MessageColorData, _colorValue, _colorType)
DESCRIPTION(MessageTable, Component, entries)
DESCRIPTION(MessageSystem, Component, table, MessageSystemFunctions, activeCard, specialActiveCard, _messageColor,
            _specialMessageList, scoreTimer)

namespace {

constexpr int tableSlots = 60;
constexpr int countsToDeparture = 1, countsToArrival = 2;

// The first two seasons tell their stories without any messages.
bool isEarlySeason() { return inSeason() && MainController::seasonCareerData->chapterSelection < 2; }

// A level of a later season that is special, or has no speed limits.
bool isUnscoredLevel() {
  // Early seasons answer false here although they are silent too: for them PauseEventFired only
  // switches the canvas off, while hideAll would also take the score card away.
  if (!inSeason() || isEarlySeason()) return false;
  const GamePlayTripData& trip = *MainController::_gamePlayTripData;
  if (!trip.seasonChapterLevel) return false;
  return trip.seasonChapterLevel->levelDetailsData.isSpecialLevel ||
         (trip._gameDataForCareerWeekDays && !trip._gameDataForCareerWeekDays->isSpeedLimitAvailable);
}

bool isSilent() { return isEarlySeason() || isUnscoredLevel(); }

TextData& clockSlot() { return hud().slot(TextTypes::time); }

// Index of the first stop from `from` on at this station; `from` when there is none.
int stopAt(int stationId, int from) {
  // Starting at `from` matters when a trip calls at a station twice: with stations 4, 7, 4 and
  // `from` 1, a search for 4 gives 2 and not the earlier stop at 0.
  for (int i = from; i < stops().count(); ++i)
    if (stops()[i]->city->stationid == stationId) return i;
  return from;
}

// Hours, counted on past midnight as in the timetable.
float now() { return plan().timer + trip().wholeTimer * 24; }

}  // namespace

void MessageSystem::onStart() { hub().messageSystem = this; }

void MessageSystem::Initialize() {
  activeCard->object().setActive(false);
  specialActiveCard->specialMessage_CloseFunction(-1, false);
  container = object().find<Canvas>();
  DynamicLoad::instance->sceneReload.add(this, &MessageSystem::SceneReLoad);
  pauseMenu().pauseEvent.add(this, &MessageSystem::PauseEventFired);
  stationStop().StationStopEvent.add(this, &MessageSystem::StationStopEventFired);
  pathFinder().pathFoundEvent.add(this, &MessageSystem::PathFoundEvent);
  queue.clear();
  splQueue.clear();
  message.assign(tableSlots, nullptr);
  // Entry 0 lands in slot 1, so that an id is its own index. Slot 0 stays null, which leaves room
  // for at most 59 entries.
  for (int i = 0; i < table->entries.count(); ++i) message[i + 1] = Shared<Message>::make(table->entries[i]);
  SeasonStatus();
}

void MessageSystem::SceneReLoad() {
  DynamicLoad::instance->sceneReload.removeAll(this);
  pauseMenu().pauseEvent.removeAll(this);
  stationStop().StationStopEvent.removeAll(this);
  pathFinder().pathFoundEvent.removeAll(this);
}

// Score messages ------------------------------------------------------------------------------------------------------

void MessageSystem::messageQueue(int q) {
  if (isSilent()) return;
  if (q < 0 || q >= message.count() || !message[q]) return logError("there is no message " + text(q));
  Message& entry = *message[q];
  // A `single` message counts as called when it is queued, not when it shows, so a second call is
  // dropped even while the first still waits.
  if (entry.flashType == flashType::single && entry.isCalled) return;
  entry.isCalled = true;
  if (entry.messageType == MessageCardType::NormalMessage) {
    queue.add(q);
    LookForIncomingMessages();
  } else {
    splQueue.add(q);
    LookForSpecialIncomingMessages();
  }
}

void MessageSystem::LookForIncomingMessages() {
  // While the card is busy the id stays in the queue. After isActiveMessage is cleared this has to
  // be called again, or the waiting ids sit there until the next normal message is raised.
  if (isActiveMessage || queue.empty()) return;
  // The id leaves the queue as its card opens, so CountQueuedPoints cannot count points that
  // InitiateMessage has already handed over.
  showMessage(queue.takeFirst());
  isActiveMessage = true;
}

void MessageSystem::LookForSpecialIncomingMessages() {
  if (isActiveSpecialMessage || splQueue.empty()) return;
  showMessage(splQueue.takeFirst());
  isActiveSpecialMessage = true;
}

void MessageSystem::showMessage(int index) {
  const Message& entry = *message[index];
  (entry.messageType == MessageCardType::SpecialMessage ? specialActiveCard : activeCard)
      ->InitiateMessage(entry, index);
}

void MessageSystem::CountQueuedPoints() {
  // The queue is emptied before the loop, so a second call counts nothing twice. Entries with a
  // score below 1 are dropped uncounted.
  for (int id : std::exchange(queue, {}))
    if (message[id]->score >= 1) ScoreController::countPoints(*message[id]);
}

void MessageSystem::ResetAllMessage() {
  for (const Shared<Message>& entry : message)
    if (entry) entry->isCalled = false;
}

// Warnings ------------------------------------------------------------------------------------------------------------

void MessageSystem::SpecialMessageCalling(SpecialMessageType type) {
  Ref<SpecialMessageClass> wanted = GetSpecialMessage(type);
  if (isSilent() || !wanted) return;
  // An owner that is only closing holds nobody off: most warnings are called just once.
  Ref<SpecialMessageClass> owner = specialActiveCard->currentSpecialMessage;
  // The owner defends the card while it waits to open or still needs it. An equal priority loses,
  // so repeating a call changes nothing: 3 against an owner with 3 returns, 4 closes the owner
  // first.
  if (owner && (opening_.running() || owner->needsCard())) {
    if (owner->messagePriorityIndex >= wanted->messagePriorityIndex) return;
    owner->SpecialMessageClose(true);
  }
  // Ownership changes before the wait starts, so that calls during that half second are measured
  // against the new warning.
  specialActiveCard->currentSpecialMessage = wanted;
  opening_.stop();
  opening_ = start(SpecialMessageOpen(_specialMessageList.indexOf(wanted)));
}

Sequence MessageSystem::SpecialMessageOpen(int index) {
  Ref<SpecialMessageClass> warning = _specialMessageList[index];
  // The former owner's closing frees the card when it ends, which may be during this wait.
  for (const double due = gameTime() + 0.5; gameTime() < due - 1e-6;) {
    co_await nextFrame;
    specialActiveCard->currentSpecialMessage = warning;
  }
  warning->SpecialMessageOpen();
  // One that had nothing to say must not keep the others off the card.
  if (!warning->needsCard()) specialActiveCard->currentSpecialMessage = nullptr;
}

void MessageSystem::SpecialMessageStopCalling(SpecialMessageType type) {
  Ref<SpecialMessageClass> owner = specialActiveCard->currentSpecialMessage;
  if (!owner || owner->_specialMessageType != type) return;
  if (opening_.running()) {
    // Its cause is over before it has opened, and nobody would close it later.
    opening_.stop();
    // Freed by hand, because the stopped routine no longer reaches its own check that would
    // release the card.
    specialActiveCard->currentSpecialMessage = nullptr;
  } else if (specialActiveCard->messageIndex != -1) {
    owner->SpecialMessageClose(false);
  }
}

Ref<SpecialMessageClass> MessageSystem::GetSpecialMessage(SpecialMessageType type) const {
  for (const Ref<SpecialMessageClass>& warning : _specialMessageList)
    if (warning->_specialMessageType == type) return warning;
  return nullptr;
}

float MessageSystem::ReturnSpecialMessageTimer(int index) const { return static_cast<float>(message[index]->score); }

// The HUD's clock -----------------------------------------------------------------------------------------------------

void MessageSystem::AgendaTaskController(bool isActive) {
  // Can be called again and again, as `count` remembers the running countdown. Standing with count
  // 0 gives 1, further calls do nothing, and once isLeverStart is set the next call gives 2.
  if (!isActive && PlayerTrainManager::speed <= 0 && count != countsToDeparture && !isLeverStart)
    countDownToDeparture();
  else if (count != countsToArrival && isLeverStart)
    countDownToArrival(isActive);
}

void MessageSystem::countDownToDeparture() {
  gameClock().isArrival = false;
  count = countsToDeparture;
  StopTimerMeter();
  const int current = trip().currentStationIndex;
  const bool isFirst = stationStop().state == TrainStoppage::FirstStation;
  departsFrom_ = isFirst ? current : stopAt(Game::cityId, current);
  // Later stops keep their planned length: with arrival at 8.0, departure at 8.05 and the clock at
  // 8.2, the train leaves at 8.25.
  const StationListClass& stop = *stops()[departsFrom_];
  // Each leg is judged by itself: an early train need not wait, and a late one is not late for ever.
  departAt(isFirst ? stop.depatureTimer : now() + stop.depatureTimer - stop.arrivalTimer);
  // The passengers boarded before the change of route, which took as long as they needed.
  if (RouteChange::continuesTrip()) postponeDeparture();
  // Comes last, as the text is worked out from the timeData just set and may postpone the
  // departure once more.
  clockSlot().unit->text = MessageSystemFunctions->StationTimerMessage(false);
}

void MessageSystem::postponeDeparture() {
  constexpr float threeMinutes = 3 / 60.0f;  // 12 s for the player: time to read what to do next
  // Moves the departure later but never earlier, so repeated calls do no harm. With the clock at
  // 8.0 an hour of 7.9 or 8.01 becomes 8.05, while 8.1 stays.
  if (timeData < now() + threeMinutes) departAt(now() + threeMinutes);
}

void MessageSystem::departAt(float hour) {
  // The clock and the timetable must get the same hour. departsFrom_ has to be set before the
  // call.
  timeData = hour;
  TripTimingData::DepartAt(departsFrom_, hour);
}

void MessageSystem::countDownToArrival(bool isArrival) {
  const GamePlayTripData& trip = *MainController::_gamePlayTripData;
  gameClock().isArrival = isArrival;
  count = countsToArrival;
  timeData = trip.targetStop().arrivalTimer;
  clockSlot().unit->text = MessageSystemFunctions->StationTimerMessage(isArrival);
  trip.currentStop().tripStartTimer = plan().timer;
  StopTimerMeter();
  Ref<TimeMarker> marker = hud().timeMarker;
  marker->timerCalculation = start(marker->TimerCalculationForEvery());
}

void MessageSystem::StopTimerMeter() {
  Ref<TimeMarker> marker = hud().timeMarker;
  for (SequenceHandle* routine : {&marker->timerCalculation, &marker->markerCalculation}) {
    routine->stop();
    *routine = nullptr;
  }
}

std::string MessageSystem::GetCurrentTime() { return "<b>" + TimeData::clockText(plan().timer) + "</b>"; }

// When the cards show -------------------------------------------------------------------------------------------------

void MessageSystem::SeasonStatus() { PauseEventFired(pauseMenu().is_pause); }

void MessageSystem::PauseEventFired(bool isPause) {
  if (isUnscoredLevel()) return hideAll();
  // Only the canvas is switched, so the cards keep their own active state over a pause.
  container->setEnabled(!isEarlySeason() && !isPause && hub().isCanvasOn);
}

void MessageSystem::StationStopEventFired(bool /*isStopped*/) {
  if (isUnscoredLevel()) hideAll();
}

void MessageSystem::PathFoundEvent() {
  if (isUnscoredLevel()) return hideAll();
  scaleTo(clockSlot().container, 0, 0.2f);
}

void MessageSystem::hideAll() {
  container->setEnabled(false);
  activeCard->object().setActive(false);
  specialActiveCard->object().setActive(false);
  hub().scoreController->scoreCard->setActive(false);
}
