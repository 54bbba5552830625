// TrackManager's operations on trains.
#include "network/track/TrackManager.h"
#include "network/followers/CompartmentController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/basics/Raised.h"
#include "platform/drawing/Camera.h"
#include "trains/ai/AITrainAssistant.h"
#include "trains/ai/AITrainManager.h"

namespace {
// In the units of distance(), measured from the main camera to the train.
constexpr float heardFrom = 350;
constexpr float skippedGap = 5;  // between units, until their driver spaces them correctly
}  // namespace

void TrackManager::onStart() { start(checkProximity()); }

void TrackManager::AddTrain(Ref<TrainController> train) { train_list.add(train); }

// Looking again ------------------------------------------------------------------------------------------------------

void TrackManager::refreshAllTrains(Ref<TrackItem> except) {
  // The first caller's `except` applies to the whole run; calls made during it are dropped, not
  // queued.
  if (!isRefreshing) refresh = start(refreshTrains(except));
}

// Refreshes one train per frame, and starts at most one new search every 0.3 s.
Sequence TrackManager::refreshTrains(Ref<TrackItem> except) {
  // Keeps isRefreshing set across the waits below, until the sequence ends.
  const Raised refreshing(isRefreshing);
  co_await nextFrame;
  co_await nextFrame;
  // Uses an index and reads the count anew each time, because trains may be added or removed
  // during the waits, which iterators might not survive.
  for (int i = 0; i < train_list.count(); ++i) {
    if (train_list[i] && train_list[i]->pathFinder) train_list[i]->pathFinder->refreshPathOrLog();
    co_await nextFrame;
  }
  co_await nextFrame;
  // Searches have a pass of their own, so that they begin after the paths and signals have been
  // refreshed.
  for (int i = 0; i < train_list.count(); ++i) {
    if (!train_list[i] || !train_list[i]->pathFinder) continue;
    // The excepted train is the one that has just given up its path in unsubscribeAll; it should
    // not search again at once.
    if (train_list[i]->marker() != except) searchAgain(*train_list[i]);
    co_await seconds(0.3);
  }
  refresh = nullptr;
}

void TrackManager::searchAgain(TrainController& train) {
  TrainPathFinder& finder = *train.pathFinder;
  // A train with a path searches only for its next part. Without one, the first refresh searches
  // and sets recently_refreshed; if the state is still that at the next refresh, the train is only
  // marked needs_refresh, which saves a search.
  if (finder.selected_path) {
    if (finder.needsNextPart()) finder.findAllPaths();
  } else if (finder.refreshState == RefreshState::not_refreshed) {
    finder.findAllPaths();
    finder.refreshState = RefreshState::recently_refreshed;
  } else {
    finder.refreshState = RefreshState::needs_refresh;
  }
}

void TrackManager::FindPathForTrains() {
  for (const Ref<TrainController>& train : train_list)
    if (train && train->pathFinder && !train->pathFinder->selected_path) train->pathFinder->findAllPaths();
}

// Letting go ---------------------------------------------------------------------------------------------------------

void TrackManager::unsubscribeAll(Ref<TrainController> train) {
  // Releases first, so that the refresh at the end lets other trains find the items free.
  release(train->marker());
  train->pathFinder->forgetPath();
  refreshAllTrains(train->marker());
}

void TrackManager::unsubscribeAllButLast(Ref<TrainController> train) {
  release(train->marker());
  train->pathFinder->setNextSignalToRed(false);
}

void TrackManager::release(const Ref<TrackItem>& train) {
  // Goes through the items of all tracks, not just the train's path. cancelSubscription is used
  // because the train may be anywhere in a queue, and that is no error here.
  for (const Ref<TrackType>& track : tracks)
    for (const Ref<TrackItem>& item : track->track_items)
      if (!item->isTrainOrCoach()) item->cancelSubscription(train);
}

void TrackManager::RemoveAllSubscribtion(Ref<TrainController> trainController, Ref<TrainData> _trainData) {
  // Must come before the objects are destroyed, since it uses the train's marker and path finder.
  unsubscribeAll(trainController);
  train_list.remove(trainController);
  for (const Ref<TrainParentData>& half : {_trainData->engine, _trainData->currentCoach}) {
    if (!half) continue;
    // Takes the markers off their tracks at once. When they are destroyed, onDestroyed finds
    // nothing left to remove and logs nothing.
    for (const Ref<SceneObject>& point : half->train_points)
      if (Ref<TrackItem> marker = point ? point->find<TrackItem>() : nullptr) removeTrackItem(marker, nullptr);
    train_trainData.remove(half);
    half->object().destroy();
  }
}

// Past what blocks it ------------------------------------------------------------------------------------------------

void TrackManager::SkipTrackItemForSingleTrain(Ref<TrainController> tc) { start(skipToEnd(tc)); }

Sequence TrackManager::skipToEnd(Ref<TrainController> train) {
  TrainPathFinder& finder = *train->pathFinder;
  if (train->checkIfConnectingSpline() || !finder.selected_path) co_return;
  const List<Ref<TrackItem>>& path = finder.selected_path->path;
  if (path.count() <= 5) {
    if (train->isLog) logNote("too near to skip");
    co_return;
  }
  // Item and direction are read before skipPathCalled, and the path is not used after it. The last
  // item must have a PlatformController, which gives the direction.
  Ref<TrackItem> item = path[path.count() - 2];
  Direction direction = path.back()->object().find<PlatformController>()->direction;
  finder.skipPathCalled();
  unsubscribeAllButLast(train);
  // Places the train 2 past the last item but one, in its direction: an item at 100 gives 102
  // forward and 98 backward.
  train->reseat(item->connected_track, item->track_position + (direction == Direction::forward ? 2.0f : -2.0f),
                direction);
  // Needs the train's new position, so it must follow the reseat.
  if (Ref<CompartmentController> first = train->behind())
    SetCompartmentPosition(first, train->current_position, train->current_track, direction);
  if (Ref<AITrainManager> driver = train->object().find<AITrainManager>()) {
    driver->state = AIState::approachingStation;
    driver->target_speed = static_cast<int>(train->current_speed);
    driver->runningState = AIRunningState::Run;
  }
  if (Ref<AITrainAssistant> planner = train->object().find<AITrainAssistant>())
    planner->stationState = StationState::cruising;
  train->FlushNextTrackItems();
  train->MyUpdate();
  co_await nextFrame;
}

void TrackManager::SetCompartmentPosition(Ref<CompartmentController> cc, float position, Ref<Spline> track,
                                          Direction _dir) {
  for (; cc; cc = cc->behind()) {
    // Each coach goes behind the unit before it: a train at 102 running forward gets coaches at
    // 97, 92 and so on.
    position += _dir == Direction::forward ? -skippedGap : skippedGap;
    cc->reseat(track, position, _dir);
  }
}

// Sounds -------------------------------------------------------------------------------------------------------------

Sequence TrackManager::checkProximity() {
  for (;;) {
    co_await seconds(2);
    checkProximityImmediate();
  }
}

void TrackManager::checkProximityImmediate() {
  Ref<Camera> camera = Camera::main();
  if (!camera) return;
  for (const Ref<TrainController>& train : train_list) {
    Ref<AITrainManager> driver = train && !train->isPlayer ? train->object().find<AITrainManager>() : nullptr;
    if (!driver) continue;
    float away = distance(train->object().position(), camera->object().position());
    // Calls the driver only on a change: at 349 a silent train is switched on, at 351 an audible
    // one is switched off. At exactly 350 the sound stays as it is.
    if (away != heardFrom && driver->soundActive != (away < heardFrom)) driver->soundActiveFunc(away < heardFrom);
  }
}
