// How TrainPathFinder holds a train's way, and what the signals along it show.
#include "network/ConnectingTrack.h"
#include "network/TrackChangeTechController.h"
#include "network/TrainPathFinder.h"
#include "trains/AITrainManager.h"

namespace {

// So many signals ahead a train may find Green or Yellow.
constexpr int signalsCleared = 2;
// A train that far behind a signal is out of the way of one that stops there.
constexpr float clearOfSignal = 40;

// A signal shows what holds for the train that comes to it first.
void show(SignalState state, const TrackItem& signal, const Ref<TrackItem>& train, const std::string& name) {
  Ref<TrackItem> first = signal.getSubscribedItem(0);
  if (!first || first == train) signal._signalController->changeSignalState(state, name);
}

}  // namespace

void TrainPathFinder::getPermissionForPath(const PathType& current_path) {
  const Ref<TrackItem>& train = trainController->marker();
  for (int i = 0; i < current_path.path.count(); ++i) {
    TrackItem& item = *current_path.path[i];
    if (item.trackItemType == TrackItemType::speedlimit) continue;
    item.subscribe(train, i + 1 < current_path.path.count() ? current_path.path[i + 1] : nullptr);
  }
}

// Signals ------------------------------------------------------------------------------------------------------------
//
// A way is cleared in sections, each from one place where the train can wait to the next: a signal, or its stop at a
// platform. A section is cleared as a whole or not at all, and only shortly before the train comes. So nobody waits in
// the middle of a junction, and nobody waits there for a train that is still miles away.

void TrainPathFinder::refreshPath() {
  if (dependantTrain && !dependantTrain->isPlayer) dependantTrain->isDependentTrain = false;
  dependantTrain = nullptr;
  if (!selected_path) return setNextSignalToRed(false);
  List<Ref<TrackItem>> signals;  // those that the train may come to
  int passable = 0;              // that many of them may be passed
  for (int from = 0, to; from < selected_path->path.count() && passable < signalsCleared; from = to) {
    to = endOfSection(from);
    if (!clearSection(from, to)) break;
    passable = signals.count();
    if (selected_path->path[to - 1]->isSignalFor(selected_path->directions[to - 1].direction))
      signals.add(selected_path->path[to - 1]);
  }
  if (signals.empty()) return setNextSignalToRed(true);
  const std::string& name = trainController->object().name();
  for (int i = 0; i < signals.count(); ++i) {
    SignalState state = i >= passable ? SignalState::Red : i == passable - 1 ? SignalState::Yellow : SignalState::Green;
    show(state, *signals[i], trainController->marker(), name + ":" + signals[i]->object().name());
  }
}

// Behind the next place where the train can wait.
int TrainPathFinder::endOfSection(int from) const {
  for (int i = from; i < selected_path->path.count(); ++i) {
    const TrackItem& item = *selected_path->path[i];
    Direction direction = selected_path->directions[i].direction;
    if (item.isSignalFor(direction)) return i + 1;
    if (item.trackItemType != TrackItemType::station) continue;
    Ref<PlatformController> platform = item.object().find<PlatformController>();
    if (platform && platform->direction == direction) return i + 1;
  }
  return selected_path->path.count();
}

bool TrainPathFinder::clearSection(int from, int to) {
  List<PathInfo>& infos = selected_path->directions;
  if (infos[to - 1].isCleared) return true;
  const TrackItem& before = from > 0 ? *selected_path->path[from - 1] : *trainController->marker();
  Direction direction = from > 0 ? infos[from - 1].direction : trainController->direction;
  if (Ref<TrainController> train = trainBehind(before, direction, INFINITY)) {
    waitFor(train);
    return false;
  }
  if (!letOthersFirst(from, to)) return false;
  for (int i = from; i < to; ++i)
    if (!infos[i].isCleared && !isFree(i)) return false;
  for (int i = from; i < to; ++i) {
    if (infos[i].isCleared) continue;
    infos[i].isCleared = true;
    selected_path->path[i]->putFirst(trainController->marker());
  }
  clearedAt_ = gameTime();
  return true;
}

// Who reserved the section earlier may go first, if it is near and its signal can be cleared now. False: one of them
// has waited so long that the section is kept free for it.
bool TrainPathFinder::letOthersFirst(int from, int to) {
  List<Ref<TrainController>> earlier;
  for (int i = from; i < to; ++i) {
    const TrackItem& item = *selected_path->path[i];
    for (int n = 0; n < item.getSubscribedNumber(); ++n) {
      Ref<TrackItem> other = item.getSubscribedItem(n);
      Ref<TrainController> train = other ? other->getTrainController() : nullptr;
      if (train == trainController) break;
      if (train && !earlier.contains(train)) earlier.add(train);
    }
  }
  if (!isAsking_) {  // otherwise this train is being asked itself
    isAsking_ = true;
    for (const Ref<TrainController>& train : earlier) train->pathFinder->refreshPath();
    isAsking_ = false;
  }
  for (const Ref<TrainController>& train : earlier) {
    const TrainPathFinder& finder = *train->pathFinder;
    if (!finder.hasPriority() || finder.dependantTrain == trainController) continue;
    for (int i = from; i < to; ++i)
      if (finder.waitsToEnter(selected_path->path[i])) {
        waitFor(train);
        return false;
      }
  }
  return true;
}

// For some minutes only, and then again: should the train not get on all the same, the others still do.
bool TrainPathFinder::hasPriority() const {
  constexpr double patience = 180, priority = 240;
  return std::fmod(gameTime() - clearedAt_, patience + priority) > patience;
}

bool TrainPathFinder::waitsToEnter(const Ref<TrackItem>& item) const {
  int next = 0;
  while (selected_path && next < selected_path->path.count() && selected_path->directions[next].isCleared) ++next;
  for (int i = next, end = selected_path ? endOfSection(next) : 0; i < end; ++i)
    if (selected_path->path[i] == item) return true;
  return false;
}

// Can the train go on past that item of its way? If not, it waits for the one in front.
bool TrainPathFinder::isFree(int i) {
  const Ref<TrackItem>& item = selected_path->path[i];
  Direction direction = selected_path->directions[i].direction;
  // Where the way turns off, nobody matters who stands straight ahead.
  bool turnsOff = i + 1 < selected_path->path.count() && item->isOtherEndOf(*selected_path->path[i + 1]);
  float room = item->isSignalFor(direction) ? clearOfSignal : INFINITY;
  if (Ref<TrainController> train = turnsOff ? nullptr : trainBehind(*item, direction, room)) {
    reason = train->object().name();
    waitFor(train);
    return false;
  }
  if (item->trackItemType == TrackItemType::speedlimit) return true;
  for (int n = 0; n < item->getSubscribedNumber(); ++n) {
    Ref<TrackItem> other = item->getSubscribedItem(n);
    Ref<TrainController> train = other ? other->getTrainController() : nullptr;
    if (!train || train == trainController || !train->pathFinder->isClearedThrough(item)) continue;
    waitFor(train);
    return false;
  }
  return true;
}

// Another train between that item and the next one, with a unit nearer than that.
Ref<TrainController> TrainPathFinder::trainBehind(const TrackItem& item, Direction direction, float within) const {
  auto ahead = static_cast<std::size_t>(direction);
  for (Ref<TrackItem> next = item.adjacent_track_items[ahead]; next && next->isTrainOrCoach();
       next = next->adjacent_track_items[ahead]) {
    Ref<TrainController> train = next->getTrainController();
    float away = std::abs(next->object().find<TrainUnit>()->current_position - item.track_position);
    if (train && train != trainController && away < within) return train;
  }
  return nullptr;
}

bool TrainPathFinder::isClearedThrough(const Ref<TrackItem>& item) const {
  int i = selected_path ? selected_path->path.indexOf(item) : -1;
  return i >= 0 && selected_path->directions[i].isCleared;
}

void TrainPathFinder::waitFor(const Ref<TrainController>& train) {
  dependantTrain = train;
  if (train) train->isDependentTrain = true;
}

void TrainPathFinder::setNextSignalToRed(bool isSelected) {
  if (isSelected != selected_path.has_value()) return;
  Ref<TrackItem> next =
      isSelected ? getNextSignalItem() : trainController->track_item[static_cast<std::size_t>(TrackItemType::Signal)];
  if (next) show(SignalState::Red, *next, trainController->marker(), trainController->object().name());
}

// Every few seconds
// ----------------------------------------------------------------------------------------------------

void TrainPathFinder::PathRefresh() {
  Stoprefresh();
  refreshTimerRoutine = start(refreshTimer());
}

void TrainPathFinder::Stoprefresh() {
  refreshTimerRoutine.stop();
  refreshTimerRoutine = nullptr;
}

Sequence TrainPathFinder::refreshTimer() {
  for (;;) {
    if (!trainController->isPlayer) co_await seconds(chance().real(1, 3));
    if (refreshState != RefreshState::recently_refreshed) lookAfterPath();
    refreshState = RefreshState::recently_refreshed;
    co_await seconds(4);
    if (refreshState == RefreshState::recently_refreshed) refreshState = RefreshState::not_refreshed;
    co_await seconds(chance().real(1.1f, 2.2f));
    co_await until([this] { return !search_.running(); });
    co_await seconds(2);
  }
}

// Not earlier: whoever holds platforms far ahead keeps all others out of them.
bool TrainPathFinder::needsNextPart() const {
  return completion_state == PathCompletionState::half_path && selected_path->path.count() <= 6;
}

void TrainPathFinder::lookAfterPath() {
  if (selected_path) refreshPath();
  if (needsNextPart()) {
    // The platform that was asked for still counts, unless the train has got another target meanwhile.
    bool sameTarget = target.station_id == trainController->target_station;
    startPathFinding(-1, ShortListEnum::shortest, sameTarget ? target.platform_id : -1);
    findAllPaths();
  } else if (completion_state == PathCompletionState::no_path) {
    if (cutShort_ && status == PathFinderStatus::idle) status = PathFinderStatus::ready;
    findAllPaths();
  }
}

// Passing items
// --------------------------------------------------------------------------------------------------------

void TrainPathFinder::track_item_crossed(Ref<TrackItem> item, Ref<TrackItem> _train, bool isCompartemnt) {
  // What a search has found so far begins where the train no longer is. One that has chosen comes to its end.
  if (status != PathFinderStatus::idle && status != PathFinderStatus::selected_path) {
    search_.stop();
    cutShort_ = true;
    status = PathFinderStatus::idle;
  }
  Ref<TrackItem> next;
  if (checkIfinPath(item)) {
    trackItemCrossedInPath.raise(item);
    if (item->trackItemType == TrackItemType::trackchange) {
      next = getNextItem(item);
    } else if (Ref<TrackItem> first = item->getSubscribedItem(0); first && first != _train) {
      logError("train" + _train->object().name() +
               "not the first to subscribe, yet crossed first  item_name:" + item->object().name());
      if (Ref<AITrainManager> driver = trainController->object().find<AITrainManager>()) {
        TrackChangeTechController::trackManager->RemoveAllSubscribtion(trainController, driver->trainData);
        return;
      }
    }
  } else if (selected_path && !selected_path->path.empty()) {
    logError("Item Not  In Path :" + item->object().path() + "   Train Name  :" + _train->object().name());
  }
  item->removeSubscription(_train, next);
  // Nobody follows before the way was looked at again.
  if (item->isSignalFor(trainController->direction)) item->_signalController->changeSignalState(SignalState::Red, "");
  if (selected_path) selected_path->RemovePathItem(item);
  TrackChangeTechController::trackManager->refreshAllTrains(trainController->marker());
  if (!isCompartemnt) trackItemCrossed.raise(item);
}

void TrainPathFinder::itemCrossed(Ref<TrackItem> _item) {
  if (!selected_path) return;
  for (int i = 0; i < selected_path->path.count(); ++i)
    if (selected_path->path[i] == _item) selected_path->directions[i].isCrossed = true;
}

void TrainPathFinder::ItemCrossedEvent(Ref<TrackItem> _item) { trackItemCrossed.raise(_item); }

void TrainPathFinder::skipPathCalled() {
  if (!selected_path || selected_path->path.count() < 3) return;
  selected_path->path.erase(selected_path->path.begin(), selected_path->path.end() - 1);
  selected_path->directions.erase(selected_path->directions.begin(), selected_path->directions.end() - 1);
}
