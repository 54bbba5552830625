/*
 * Drives one train, a frame at a time. Distances to the items ahead are measured first, then the
 * checks for switch, signal and station turn them into a state and a choice between running and
 * stopping. From these follow a target speed and a braking rate, which move the actual speed; the
 * signed result goes to the train controller before its own update. The order counts, since later
 * steps read what earlier ones wrote, and the station check may overrule the signal check.
 */
#include "trains/ai/AITrainManager.h"

#include "network/followers/CompartmentController.h"
#include "network/routing/TrainPathFinder.h"
#include "presentation/sound/TrainSoundManager.h"

DESCRIPTION(AITrainManager, TrainDriver)

namespace {

constexpr int lineSpeed = 100, speedNearCamera = 95, creepingSpeed = 10;   // km/h
constexpr float acceleration = 3, gentleBraking = 2;                       // km/h per second
constexpr float signalRange = 250, stationRange = 150, switchRange = 100;  // metres at which it reacts

// The rate, in km/h per second, that stops the train some way before `offset` metres short of an item.
float brakingRate(float speed, float distance, float offset) {
  // At 100 km/h and 70.6 m from an item, an offset of 10 gives 1200 / 60 = 20 km/h per second.
  // Inside the offset the divisor would fall to zero or below, so it is held at 2 or more.
  return speed * 12 / std::max(std::trunc(distance) - offset, 2.0f);
}

}  // namespace

void AITrainManager::onFrame() {
  if (!trainController || !trainController->pathFinder) return;
  trainController->marker()->track_position = trainController->current_position;
  if (frameCount() % 3 == 0) realignUnits();
  if (pathFinder().selected_path) {
    getDistanceToItems();
    checkTrackChanger();
    checkSignal();
    checkStation();
  }
  if (_ai_type != AIType::multi) {
    chooseTargetSpeed();
    adjustSpeed();
  }
  trainController->MyUpdate();
  if (soundActive && soundManager) soundManager->speed = speed;
}

// What lies ahead -----------------------------------------------------------------------------------------------------

// These states are for information only: no speed depends on them.
void AITrainManager::checkTrackChanger() {
  // The other two checks test for signalStop and approachingStation in later frames, so replacing
  // either here would lose a stop in progress.
  if (runningState != AIRunningState::Run || state == AIState::signalStop || state == AIState::approachingStation)
    return;
  const TrainController& train = *trainController;
  const Ref<TrackItem>& points = train.track_item[static_cast<std::size_t>(TrackItemType::trackchange)];
  if (state == AIState::approchingTrackchanger)
    state = train.checkIfConnectingSpline() ? AIState::inTrackchanger : AIState::signalClear;
  else if (!points)
    state = AIState::signalClear;
  else if (points->_connectingTrack && points->_connectingTrack->switchTracks &&
           std::abs(points->track_position - train.current_position) < switchRange)
    state = AIState::approchingTrackchanger;
}

bool AITrainManager::isSignalRed() const {
  const Ref<TrackItem>& signal = stored_track_item[signalSlot];
  return signal && signal->_signalController->actualState == SignalState::Red;
}

void AITrainManager::stopAs(AIState reason) {
  state = reason;
  runningState = AIRunningState::Stop;
}

void AITrainManager::checkSignal() {
  // During a station stop or a re-route the signal no longer changes the state; a Red one still
  // limits the speed through highestSafeSpeed.
  if (state == AIState::approachingStation || state == AIState::Station_Reached || state == AIState::ReRoute) return;
  if (!stored_track_item[signalSlot]) return;
  if (isSignalRed()) {
    if (dist_to_trackitem[signalSlot] < signalRange) stopAs(AIState::signalStop);
  } else if (state == AIState::signalStop && runningState == AIRunningState::Stop) {
    // A wait at a platform for a longer path uses the same state, so this releases it too.
    // checkStation runs next in the same frame and stops the train again as long as the path is
    // still half_path.
    state = AIState::signalClear;
    runningState = AIRunningState::Run;
  }
}

void AITrainManager::checkStation() {
  if (state == AIState::ReRoute) return;
  if (state == AIState::Station_Reached) {
    if (speed > 0) return;
    // The state changes before the sequence starts, so the next frame returns at the top instead
    // of starting ReRouteNew again.
    state = AIState::ReRoute;
    start(ReRouteNew());
    return;
  }
  const float distance = dist_to_trackitem[stationSlot];
  if (distance >= stationRange || isSignalRed()) return;
  if (pathFinder().completion_state == PathCompletionState::half_path) {
    // Nothing is reserved beyond this platform: wait here, as at a Red signal, until the path is extended.
    stopAs(AIState::signalStop);
    if (speed == 0 && !_waitingCoroutine.running()) _waitingCoroutine = start(WaitingTime(patienceOnTheWay));
  } else if (state != AIState::approachingStation) {
    if (runningState == AIRunningState::Run) state = AIState::approachingStation;
  } else if (distance < std::max(speed - 30, 10.0f)) {  // at 100 km/h it brakes 70 m before the stop
    stopAs(AIState::Station_Reached);
  }
}

// Speed ---------------------------------------------------------------------------------------------------------------

void AITrainManager::chooseTargetSpeed() {
  const int hurry = trainController->isDependentTrain ? 2 : 1;
  const float toSignal = dist_to_trackitem[signalSlot];
  braking_factor = gentleBraking;
  if (runningState == AIRunningState::Run) {
    target_speed = hurry * (soundActive ? speedNearCamera : lineSpeed);
  } else if (state != AIState::signalStop || !stored_track_item[signalSlot]) {
    target_speed = 0;
    braking_factor = brakingRate(speed, dist_to_trackitem[stationSlot], 10);
  } else if (toSignal > signalRange) {
    // The signal can be this far off when the stop is for an unfinished path. The train then
    // creeps on until highestSafeSpeed brings it to rest at the platform.
    target_speed = hurry * creepingSpeed;
    braking_factor = brakingRate(speed, toSignal, 100);
  } else if (!trainController->checkIfConnectingSpline()) {  // it does not stop on a switch if it can clear it
    // On a connecting track no target is set, so that of the frame before stays in force.
    target_speed = 0;
    braking_factor = brakingRate(speed, toSignal, 15);
  }
}

void AITrainManager::adjustSpeed() {
  const float step = frameTime() * (trainController->isDependentTrain ? 2.0f : 1.0f);
  const auto target = static_cast<float>(target_speed);
  const bool brakes = speed > target;
  speed = brakes ? std::max(speed - step * braking_factor, target) : std::min(speed + step * acceleration, target);
  speed = std::min(speed, highestSafeSpeed());
  // brakingRate shrinks with the speed, which would thus approach zero without quite reaching it.
  // checkStation waits for exactly 0 before it re-routes, so the last bit is cut off.
  if (brakes && runningState == AIRunningState::Stop && speed < 1) speed = 0;
  if (soundManager) soundManager->braking = brakes ? 0.2f : 0;
  const float sign = trainController->direction == Direction::forward ? 1 : -1;
  trainController->current_speed = sign * speed * unitsPerKmh;
}

// Train protection: whatever the driving rules ask for, the train passes neither a Red signal nor its path's end.
float AITrainManager::highestSafeSpeed() const {
  constexpr float clearance = 4, kmhPerMetre = 5;
  // At 24 m the limit is 20 * 5 = 100 km/h, at 6 m it is 10, and from 5 m inwards it is 0.
  const float room = dist_to_trackitem[isSignalRed() ? signalSlot : stationSlot] - clearance;
  return room > 1 ? room * kmhPerMetre : 0;
}

void AITrainManager::setBraking(float distance, float target) {
  braking_factor = target != -1 ? 4 : speed * 12 / (distance < 3 ? 2 : distance);
}

// Spacing -------------------------------------------------------------------------------------------------------------

Ref<TrackItem> AITrainManager::RetakingAITrainPosition(Ref<TrackItem> item) {
  Ref<TrainUnit> unit = item->object().find<TrainUnit>();
  for (; unit->behind(); unit = unit->behind())
    Realignning_pos.add(
        std::abs(unit->mysplinewalkerdistance->position - unit->behind()->mysplinewalkerdistance->position));
  return unit->object().find<TrackItem>();
}

// Every switch shifts the points against each other by up to a frame's travel.
void AITrainManager::realignUnits() {
  if (speed == 0 || trainController->checkIfConnectingSpline()) return;
  const float sign = trainController->direction == Direction::forward ? 1 : -1;
  float position = trainController->mysplinewalkerdistance->position;
  Ref<CompartmentController> unit = trainController->behind();
  for (int i = 0; unit && i < Realignning_pos.count(); ++i, unit = unit->behind()) {
    // Positions on different tracks cannot be compared, so the first unit on another track ends
    // the pass for those behind it as well.
    if (unit->current_track != trainController->current_track) return;
    // A forward head at 500 with gaps of 20 and 25 puts its followers at 480 and 455.
    position -= sign * Realignning_pos[i];
    unit->current_position = unit->mysplinewalkerdistance->position = position;
  }
}
