/*
 * Moves the marker of the timer bar by comparing the hours left in the timetable with the hours
 * that the remaining distance needs. The countdown measures both, lets the marker jump to its
 * first place and then, every two seconds, starts a new slow movement to a fresh target. Each
 * placement goes through ColorUpdate, which also picks the colour by band. Disabling the component
 * stops the countdown, enabling it resumes one that had begun, and showArrival ends it with a
 * fixed judgement.
 */
#include "trip/hud/TimeMarker.h"

#include "core/start/MainController.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/TimeData.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(TimeMarker, Component, canvasGroup, marker, markerMovement, markerPointer, _colorIndication,
            _headerTextIndication)

namespace {

constexpr float hoursPerTick = 0.016f;
constexpr float approach = 200;                          // metres before the stop that are run slowly
constexpr float approachTicks = 6, runningTicks = 2.3f;  // of the clock, for 100 m
constexpr float fullScale = 30;                          // percent of the time left, at the bar's end
constexpr float onTimeFrom = -58, onTimeTo = 62;         // marker positions
constexpr float markerSpeed = 6;                         // canvas units a second
// Used as an index into _colorIndication and _headerTextIndication, so both lists have to keep
// this order.
enum Band { late, onTime, early };

}  // namespace

float TimeMarker::GetTimerCalculation(float distance) {
  if (distance <= approach) return hoursPerTick * (distance / 100 * approachTicks);
  return hoursPerTick * ((distance - 100) / 100 * runningTicks + approachTicks);
}

int TimeMarker::ReturnColor(float x) {
  // Both edges count as on time. The zone is not quite symmetrical: 60 is on time, but -60 is
  // late.
  if (x >= onTimeFrom && x <= onTimeTo) return onTime;
  return x > onTimeTo && x <= barEnd ? early : late;
}

float TimeMarker::TargetModification() const { return IsActurateValue(target) ? 0 : std::copysign(barEnd, target); }

void TimeMarker::measure() {
  const GamePlayTripData& trip = *MainController::_gamePlayTripData;
  // Each count of wholeTimer adds 24 hours, so the difference holds across midnight: a timer of 1
  // with a count of 1 is hour 25, and an arrival at 25.5 leaves half an hour.
  actual_timeLeft = trip.targetStop().arrivalTimer - (plan().timer + 24 * trip.wholeTimer);
  estimated_timeLeft = GetTimerCalculation(pathFinder().getDistanceToStation());
}

Sequence TimeMarker::TimerCalculationForEvery() {
  isTimerEnabled = true;
  measure();
  distanceTimerLeft = std::abs(actual_timeLeft);
  InitializedMarker(true);
  while (gameClock().isArrival) {
    measure();
    // An unfinished movement still heads for the old target and would pull against the new one.
    markerCalculation.stop();
    if (object().isActive()) markerCalculation = start(Marker());
    co_await seconds(2);
  }
}

void TimeMarker::InitializedMarker(bool isInitialized) {
  marker->setAnchoredX(markerMovement->anchoredPosition().x);
  // Once the arrival time has passed, the last target stays; this also keeps the division away
  // from 0. With 0.5 hours left and 0.4 needed, 20 percent is spare, which puts the target at
  // about 120, in the early band.
  if (actual_timeLeft > 0) {
    float spare = (actual_timeLeft - estimated_timeLeft) / actual_timeLeft * 100;
    target = remap(spare, -fullScale, fullScale, -barEnd, barEnd);
  }
  target = std::clamp(target, -barEnd, barEnd);
  if (isInitialized) ColorUpdate(target);
}

Sequence TimeMarker::Marker() {
  InitializedMarker(false);
  auto position = [this] { return markerMovement->anchoredPosition().x; };
  // The direction is fixed at the start, so the loop ends as soon as the target is reached or
  // passed, at most one frame's step beyond it. At 6 units a second the marker covers about 12
  // units before the next target.
  const float way = position() < target ? 1 : -1;
  for (; (target - position()) * way > 0; co_await nextFrame) {
    movement = position() + way * markerSpeed * frameTime();
    if (IsActurateValue(movement)) ColorUpdate(movement);
  }
}

void TimeMarker::ColorUpdate(float x) {
  marker->setAnchoredX(x);
  // Marker and InitializedMarker read the current position back from markerMovement, so it has to
  // move along with the drawn marker.
  markerMovement->setAnchoredX(x);
  ColorChange();
}

void TimeMarker::ColorChange() {
  const int band = ReturnColor(marker->anchoredPosition().x);
  markerPointer->color = _colorIndication[band];
  for (int i = 0; i < _headerTextIndication.count(); ++i)
    _headerTextIndication[i]->color = i == band ? _colorIndication[band] : Color{1, 1, 1, 1};
}

void TimeMarker::showArrival(int judgement) {
  isTimerEnabled = false;  // the next departure starts the countdown, and not the end of a pause
  timerCalculation.stop();
  markerCalculation.stop();
  // Comes after both sequences have stopped, as they would move the marker on. A judgement of 0
  // puts it in the middle, which is on time, and -1 at the late end.
  ColorUpdate(static_cast<float>(judgement) * barEnd);
}

void TimeMarker::onEnabled() {
  if (isTimerEnabled && !timerCalculation) timerCalculation = start(TimerCalculationForEvery());
}

void TimeMarker::onDisabled() {
  timerCalculation.stop();
  // onEnabled starts a countdown only when this handle is empty, so stopping alone would not be
  // enough.
  timerCalculation = nullptr;
}
