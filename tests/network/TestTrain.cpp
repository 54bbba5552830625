#include "TestTrain.h"

DESCRIPTION(SteadyDriver, Component, speed)
DESCRIPTION(RouteDriver, Component, stations)

namespace {
constexpr float topSpeed = 14, braking = 0.8f, acceleration = 0.4f;  // metres and seconds
constexpr float toSignal = 15, toStop = 5;                           // where it stands before them
}  // namespace

void RouteDriver::onStart() {
  train_ = object().find<TrainController>();
  standsSince = gameTime();
  train_->trainSignalCrossed.add(this, &RouteDriver::signalCrossed);
  start(travel());
}

void RouteDriver::signalCrossed(Ref<TrackItem> signal) {
  if (signal->_signalController->actualState == SignalState::Red) passedAtRed = signal->object().path();
}

Sequence RouteDriver::travel() {
  TrainController& train = *train_;
  co_await until([&] { return static_cast<bool>(train.pathFinder); });
  TrackManager& manager = *TrackChangeTechController::trackManager;
  while (!callsItADay) {
    List<int> others;
    for (int station : stations)
      if (station != train.current_Station) others.add(station);
    train.target_station = rng().pick(others);
    doing = "looks for a way to " + text(train.target_station);
    // Does the way lead on, or back?
    int platform = 0;
    for (const Ref<PlatformController>& stop : manager.getPlatformControllers(train.current_Station))
      for (const Ref<TrackItem>& neighbour : stop->item()->adjacent_track_items)
        if (neighbour && neighbour->getTrainController() == train_) platform = stop->platform_id;
    Ref<TrackItem> from = manager.GetReRouteStation(train.current_Station, train.target_station, platform);
    if (!from) throw Error(object().name() + " stands at no platform of station " + text(train.current_Station));
    if (from->object().find<PlatformController>()->direction != train.direction) co_await pingPong();
    manager.unsubscribeAll(train_);
    train.pathFinder->refreshState = RefreshState::needs_refresh;
    train.pathFinder->startPathFinding(-1, ShortListEnum::shortest, -1);
    double asked = gameTime();
    co_await until([&] { return train.pathFinder->selected_path || gameTime() > asked + 600; });
    if (!train.pathFinder->selected_path) continue;  // full there: somewhere else, then
    doing = "drives to " + text(train.target_station);
    drives_ = true;
    co_await until([this] { return hasArrived(); });
    drives_ = false;
    speed = 0;
    ++arrivals;
    train.current_Station = train.target_station;
    doing = "stops at " + text(train.current_Station);
    co_await seconds(rng().real(30, 120));
  }
  manager.unsubscribeAll(train_);
  doing = "";
}

// The engine runs round its train, and every coach is the other way about.
Sequence RouteDriver::pingPong() {
  List<Ref<TrainUnit>> units{train_};
  for (Ref<CompartmentController> coach = train_->behind(); coach; coach = coach->behind()) units.add(coach);
  List<float> places;
  for (const Ref<TrainUnit>& unit : units) places.add(unit->mysplinewalkerdistance->position);
  for (int i = 0; i < units.count(); ++i)
    units[i]->reseat(train_->current_track, places[units.count() - 1 - i], opposite(units[i]->direction));
  train_->FlushNextTrackItems();
  co_await nextFrame;
}

float RouteDriver::mayRun() const {
  const TrainPathFinder& finder = *train_->pathFinder;
  Ref<TrackItem> signal = finder.getNextSignalItem();
  if (signal && signal->_signalController->actualState == SignalState::Red)
    return finder.getDistanceToSignal() - toSignal;
  return finder.getDistanceToStation() - toStop;
}

bool RouteDriver::hasArrived() const {
  const TrainPathFinder& finder = *train_->pathFinder;
  return speed == 0 && finder.completion_state == PathCompletionState::full_path &&
         finder.getDistanceToStation() < toStop + 3;
}

void RouteDriver::onFrame() {
  if (!train_ || !train_->pathFinder) return;
  float way = drives_ ? mayRun() : 0;
  float allowed = way > 0.5f ? std::min(topSpeed, std::sqrt(2 * braking * way)) : 0;
  // A signal that falls to Red right before the train is passed.
  speed = std::clamp(allowed, speed - 2 * braking * frameTime(), speed + acceleration * frameTime());
  if (speed > 0) standsSince = gameTime();
  train_->current_speed = speed;
  train_->MyUpdate();
}
