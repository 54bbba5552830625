// What trains on the network cost.
#include <chrono>

#include "Aims.h"
#include "network/TestTrain.h"
#include "network/track/RouteCheck.h"

namespace {

using Clock = std::chrono::steady_clock;

Ref<TrackManager> openRoute(const std::string& name) {
  rng().seed(1);
  spawn("routes/" + name);
  return openRailway();
}

double timeOfFrame() {
  auto start = Clock::now();
  runFrame();
  return std::chrono::duration<double>(Clock::now() - start).count();
}

// On the largest route, from one of its stations towards New Delhi: the work of all the frames of the search.
// What a frame costs anyway is taken off.
void longestSearch(benchmark::State& state) {
  aimAt(state, 1);
  constexpr int newDelhi = 26;
  Ref<TrackManager> manager = openRoute("Agra-NewDelhi");
  Ref<TrackItem> stop = manager->GetReRouteStation(static_cast<int>(state.range(0)), newDelhi, 1);
  Ref<TrainController> train = layTrain({}, stop->connected_track, stop->track_position - 5);
  train->target_station = newDelhi;
  runSeconds(1);
  double idle = 1;
  for (int i = 0; i < 200; ++i) idle = std::min(idle, timeOfFrame());
  TrainPathFinder& finder = *train->pathFinder;
  for (auto _ : state) {
    finder.startPathFinding(-1, ShortListEnum::shortest, -1);
    finder.findAllPaths();
    double work = 0;
    while (finder.status != PathFinderStatus::idle) work += timeOfFrame() - idle;
    state.SetIterationTime(std::max(work, 0.0));
    manager->unsubscribeAll(train);
    runSeconds(1);
  }
  clearStage();
}
BENCHMARK(longestSearch)->ArgName("from")->Arg(23)->Arg(24)->Arg(25)->UseManualTime();

// Straight on for three kilometres: there are not enough platforms to send so many trains to.
void reserveLine(TrainController& train) {
  Ref<TrainUnit> last = train;
  while (last->behind()) last = last->behind();
  PathType way;
  for (TrackItem* item = last->marker()->next(train.direction); item; item = item->next(train.direction)) {
    if (train.pathFinder->checkIfForward(item) || item->_connectingTrack) way.Add(item, train.direction);
    if (std::abs(item->track_position - train.current_position) > 3200 && item->isSignalFor(train.direction)) break;
  }
  train.pathFinder->getPermissionForPath(way);
  train.pathFinder->selected_path = way;
  train.pathFinder->completion_state = PathCompletionState::full_path;
  train.pathFinder->PathRefresh();
}

// A frame with 20 trains of 24 units on the move, on both lines: followers, passed items and signals.
void runningTrains(benchmark::State& state) {
  aimAt(state, 0.3);
  Ref<TrackManager> manager = openRoute("Chennai-Bengaluru");
  for (int i = 0; i < 20; ++i) {
    bool down = i % 2 == 0;
    Ref<TrackItem> stop = manager->GetReRouteStation(down ? 1 : 5, down ? 5 : 1, down ? 5 : 6);
    float place = 1700 + 1350 * static_cast<float>(down ? 9 - i / 2 : i / 2);  // those in front first
    Direction direction = down ? Direction::forward : Direction::backward;
    Ref<TrainController> train = layTrain({"train " + text(i), 23, 18, direction}, stop->connected_track, place);
    runSeconds(0.1f);
    reserveLine(*train);
    train->object().add<SteadyDriver>()->speed = 14;
  }
  runSeconds(1);
  for (auto _ : state) runFrame();
  clearStage();
}
BENCHMARK(runningTrains)->Iterations(4000);

}  // namespace
