// TrainPathFinder's reservations, and the signal aspects along its path.
#include "network/routing/TrainPathFinder.h"
#include "network/routing/StrandedTrain.h"
#include "network/track/ConnectingTrack.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"

using namespace stage;

namespace {

// This many signals ahead of a train never return to Red.
constexpr int signalsCleared = 2;
constexpr int signalsBeforeExtending = 4;

// Sets the aspect, unless another train is first in the signal's queue.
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
// A path is cleared in sections, each up to the next signal: all or nothing, and only shortly before the train arrives.
// Until then, trains that reserved it later may go first. So no train waits in the middle of a junction, or for a train
// that is still miles away.

void TrainPathFinder::refreshPath() {
  waitFor(nullptr);
  signals.clear();
  if (trainController->isLog) logNote("Refresh Called");
  setNextSignalToRed(selected_path.has_value());
  if (!selected_path) return waitForPlatform();
  bool isFree = true;
  for (int from = 0, to; isFree && from < selected_path->path.count(); from = to) {
    to = endOfSection(from);
    isFree = signals.count() <= signalsCleared ? clearSection(from, to) : isSectionFree(from, to);
    const TrackItem& last = *selected_path->path[to - 1];
    if (isFree && last.isSignalFor(selected_path->directions[to - 1].direction)) signals.add(last._signalController);
  }
  if (isFree) logOwn("- Refresh: Full Free/all green");
  // The train must stop at the last signal before an obstruction, or at the platform if the path is free. AI trains
  // also stop at the platform where a half path ends; the player has no stop there, and so gets a Red signal before it.
  bool endsShort = trainController->isPlayer && completion_state == PathCompletionState::half_path;
  if (isFree && endsShort) waitForPlatform();
  int stop = isFree && !endsShort ? signals.count() : signals.count() - 1;
  if (isFree && hasClearLine) {
    if (const Ref<TrackItem> starter = getStarterItem()) signals.add(starter->_signalController);
    stop = signals.count() + 1;
  }
  for (int i = 0; i < signals.count(); ++i) {
    SignalState state = i == stop ? SignalState::Red : i == stop - 1 ? SignalState::Yellow : SignalState::Green;
    std::string name = isFree || state == SignalState::Green ? object().name() : "";
    show(state, *signals[i]->track_item, trainController->marker(),
         isFree ? name + ":" + signals[i]->object().name() : name);
  }
}

void TrainPathFinder::refreshPathOrLog() {
  try {
    refreshPath();
  } catch (const std::exception& error) {
    logError(object().path() + ": " + error.what());
  }
}

// Index one past the next signal facing this train, or the path's length if there is none.
int TrainPathFinder::endOfSection(int from) const {
  int i = from;
  while (i < selected_path->path.count() &&
         !selected_path->path[i]->isSignalFor(selected_path->directions[i].direction))
    ++i;
  return std::min(i + 1, selected_path->path.count());
}

bool TrainPathFinder::isSectionFree(int from, int to) {
  for (int i = from; i < to; ++i)
    if (meetsTrainAfter(i) || (!selected_path->directions[i].isCleared && mustWaitAt(selected_path->path[i])))
      return false;
  return true;
}

bool TrainPathFinder::clearSection(int from, int to) {
  if (selected_path->directions[to - 1].isCleared) return isSectionFree(from, to);
  if (!letOthersFirst(from, to) || !isSectionFree(from, to)) return false;
  for (int i = from; i < to; ++i) {
    if (selected_path->directions[i].isCleared) continue;
    selected_path->directions[i].isCleared = true;
    selected_path->path[i]->putFirst(trainController->marker());
  }
  clearedAt_ = gameTime();
  return true;
}

// Yields the section to trains that reserved it earlier and can enter now. Returns false if this train must wait.
bool TrainPathFinder::letOthersFirst(int from, int to) {
  if (trainController->isPlayer) return true;
  if (yieldsToPlayer(from, to)) return false;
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
  if (!isAsking_) {  // prevents recursion
    isAsking_ = true;
    for (const Ref<TrainController>& train : earlier) train->pathFinder->refreshPathOrLog();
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

// No train enters the player's path, whoever reserved first. One that is in the player's way already goes on, to clear
// it.
bool TrainPathFinder::yieldsToPlayer(int from, int to) {
  const List<Ref<TrainController>>& trains = network().train_list;
  auto player =
      std::ranges::find_if(trains, [](const Ref<TrainController>& train) { return train && train->isPlayer; });
  if (player == trains.end()) return false;
  const TrainPathFinder& its = *(*player)->pathFinder;
  if (!conflictsWith(its, from, to) || conflictsWith(its, 0, from) || its.isWaitingFor(trainController)) return false;
  waitFor(*player);
  return true;
}

// Whether the path items from `from` to before `to` share track with the other train's path. Two trains may pass a
// crossover side by side.
bool TrainPathFinder::conflictsWith(const TrainPathFinder& other, int from, int to) const {
  for (int i = from; i < to; ++i) {
    const Ref<TrackItem>& item = selected_path->path[i];
    if (other.checkIfinPath(item)) return true;
    if (item->_connectingTrack && item->_connectingTrack->getSwitchState(other.trainController->marker())) return true;
  }
  return false;
}

// Whether this train waits for that one, directly or through others.
bool TrainPathFinder::isWaitingFor(const Ref<TrainController>& train) const {
  Ref<TrainController> awaited = dependantTrain;
  for (int left = network().train_list.count(); awaited && left > 0; --left) {
    if (awaited == train) return true;
    awaited = awaited->pathFinder->dependantTrain;
  }
  return false;
}

// After 180 s of waiting a train has priority for 240 s, then lets others try.
bool TrainPathFinder::hasPriority() const {
  constexpr double patience = 180, priority = 240;
  return dependantTrain && !dependantTrain->isPlayer &&
         std::fmod(gameTime() - clearedAt_, patience + priority) > patience;
}

bool TrainPathFinder::waitsToEnter(const Ref<TrackItem>& item) const {
  int next = 0;
  while (selected_path && next < selected_path->path.count() && selected_path->directions[next].isCleared) ++next;
  for (int i = next, end = selected_path ? endOfSection(next) : 0; i < end; ++i)
    if (selected_path->path[i] == item) return true;
  return false;
}

// Whether another train is between path items i and i + 1.
bool TrainPathFinder::meetsTrainAfter(int i) {
  const List<Ref<TrackItem>>& path = selected_path->path;
  // Where the path turns off, a train on the straight track is no obstacle.
  if (i + 1 < path.count() && path[i]->isOtherEndOf(*path[i + 1])) return false;
  Direction direction = selected_path->directions[i].direction;
  Ref<TrainController> train2 = path[i]->trainBeside(direction, trainController);
  if (!train2) return false;
  const Ref<StrandedTrain> stranded = train2->object().find<StrandedTrain>();
  if (stranded && stranded->rescuer == trainController) return false;
  reason = train2->object().name();
  if (trainController->isLog && train2->direction == direction && train2->pathFinder) {
    const TrainPathFinder& ahead = *train2->pathFinder;
    if (!ahead.selected_path)
      logOwn("-Refresh : tried to clear path while running");
    else if (checkIfSubscribedBefore(trainController->marker(), train2->marker(), ahead.getFirstSubscribedItem()))
      logOwn("- Refresh : tried to clear path while running");
  }
  if (signals.count() <= 2) train_state = TrainPathStatus::train_stop;
  waitFor(train2);
  return true;
}

// Whether a train ahead of this one in the item's queue has been cleared through it.
bool TrainPathFinder::mustWaitAt(const Ref<TrackItem>& item) {
  bool isSwitch = item->trackItemType == TrackItemType::trackchange;
  if (isSwitch && !item->_connectingTrack->compareWithFirstElement(trainController->marker(), item)) return false;
  for (int n = 0; n < item->getSubscribedNumber(); ++n) {
    Ref<TrackItem> other = item->getSubscribedItem(n);
    Ref<TrainController> train = other ? other->getTrainController() : nullptr;
    if (train == trainController) break;
    if (!train || !train->pathFinder->isClearedThrough(*item)) continue;
    logOwn(isSwitch ? "- Refresh: Track Changer Wait" + item->_connectingTrack->object().name()
                    : "- Refresh: Signal/Station Wait" + item->object().name());
    waitFor(train);
    return true;
  }
  return false;
}

// A train that crosses a switch holds both ends until it has left.
bool TrainPathFinder::isClearedThrough(const TrackItem& item) const {
  bool runsOver = item._connectingTrack && item._connectingTrack->getSwitchState(trainController->marker());
  for (int i = 0; selected_path && i < selected_path->path.count() && selected_path->directions[i].isCleared; ++i)
    if (selected_path->path[i].get() == &item || (runsOver && item.isOtherEndOf(*selected_path->path[i]))) return true;
  return false;
}

bool TrainPathFinder::checkIfSubscribedBefore(Ref<TrackItem> train1, Ref<TrackItem> train2, Ref<TrackItem> item) {
  for (int n = 0; item && n < item->getSubscribedNumber(); ++n)
    if (Ref<TrackItem> train = item->getSubscribedItem(n); train == train1 || train == train2) return train == train1;
  return false;
}

// A player without a platform to go to waits for a train that holds one, which hurries it and shows it on the card.
void TrainPathFinder::waitForPlatform() {
  if (trainController->isPlayer && status == PathFinderStatus::possibilities_found) waitFor(blockingTrain);
}

// Also clears isDependentTrain on the train that it waited for before.
void TrainPathFinder::waitFor(const Ref<TrainController>& train) {
  if (dependantTrain && !dependantTrain->isPlayer) dependantTrain->isDependentTrain = false;
  dependantTrain = train;
  if (train) train->isDependentTrain = true;
}

void TrainPathFinder::logOwn(const std::string& line) const {
  if (trainController->isLog) logNote(object().name() + line);
}

void TrainPathFinder::setNextSignalToRed(bool isSelected) {
  if (isSelected != selected_path.has_value()) return;
  Ref<TrackItem> next =
      isSelected ? getNextSignalItem() : trainController->track_item[static_cast<std::size_t>(TrackItemType::Signal)];
  if (next) show(SignalState::Red, *next, trainController->marker(), trainController->object().name());
}

// Every few seconds --------------------------------------------------------------------------------------------------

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
    if (!trainController->isPlayer) co_await seconds(rng().real(1, 3));
    try {
      if (refreshState != RefreshState::recently_refreshed) lookAfterPath();
    } catch (const std::exception& error) {  // the next look may succeed
      logError(object().path() + ": its path could not be looked after: " + error.what());
    }
    refreshState = RefreshState::recently_refreshed;
    co_await seconds(4);
    if (refreshState == RefreshState::recently_refreshed) refreshState = RefreshState::not_refreshed;
    co_await seconds(rng().real(1.1f, 2.2f));
    co_await until([this] { return !finderLock(); });
    co_await seconds(2);
  }
}

// The fastest trains reserve the rest of their path early; the others when they near the end of the half path.
bool TrainPathFinder::needsNextPart() const {
  if (completion_state != PathCompletionState::half_path) return false;
  if (trainController->trainType == TrainType::superfast || selected_path->path.count() <= 6) return true;
  // The player's path is extended before the Red signal at its end turns the one before it Yellow.
  int signalsLeft = 0;
  for (int i = 0; i < selected_path->path.count(); ++i)
    signalsLeft += selected_path->path[i]->isSignalFor(selected_path->directions[i].direction);
  return trainController->isPlayer && signalsLeft <= signalsBeforeExtending;
}

void TrainPathFinder::lookAfterPath() {
  if (selected_path) refreshPath();
  if (needsNextPart()) {
    // Keep the requested platform, unless the target station has changed.
    bool sameTarget = target.station_id == trainController->target_station;
    startPathFinding(-1, ShortListEnum::shortest, sameTarget ? target.platform_id : -1);
    findAllPaths();
  } else if (completion_state == PathCompletionState::no_path) {
    if (cutShort_ && status == PathFinderStatus::idle) status = PathFinderStatus::ready;
    findAllPaths();
  }
}

// Passing items ------------------------------------------------------------------------------------------------------

void TrainPathFinder::track_item_crossed(Ref<TrackItem> item, Ref<TrackItem> _train, bool isCompartemnt) {
  // A search in progress started from a position that the train has now left, so cancel it unless it has already chosen
  // a path.
  if (status != PathFinderStatus::idle && status != PathFinderStatus::selected_path) {
    pathFinderCoroutine.stop();
    cutShort_ = true;
    status = PathFinderStatus::idle;
  }
  bool hasWay = selected_path && !selected_path->path.empty();
  if (hasWay && trainController->isLog) {
    logNote("TRAIN:" + object().name() + "  item crossed:" + item->object().name() +
            "   isCompartment:" + (isCompartemnt ? "True" : "False"));
    logNote("next in path:" + item->object().name());
  }
  if (trainController->isLog) crossed_string.add(item->object().name());
  // Signals facing the other way are not reported to the driver.
  bool facesAway = item->trackItemType == TrackItemType::Signal && !item->isSignalFor(trainController->direction);
  Ref<TrackItem> next;
  if (checkIfinPath(item)) {
    if (!facesAway) trackItemCrossedInPath.raise(item);
    if (item->trackItemType == TrackItemType::trackchange) {
      next = getNextItem(item);
    } else if (Ref<TrackItem> first = item->getSubscribedItem(0); first && first != _train) {
      logError("train" + _train->object().name() +
               "not the first to subscribe, yet crossed first  item_name:" + item->object().name());
      if (Ref<AITrainManager> driver = trainController->object().find<AITrainManager>()) {
        network().RemoveAllSubscribtion(trainController, driver->_trainData);
        return;
      }
    }
  } else if (hasWay && !trainController->isReverse) {
    // A train that has set back passes items a second time, while its path still begins ahead on the same track.
    const Ref<TrackItem>& first = selected_path->path[0];
    if (first->connected_track != item->connected_track || !checkIfForward(first))
      logError("Item Not  In Path :" + item->object().path() + "   Train Name  :" + _train->object().name());
  }
  item->removeSubscription(_train, next);
  // Keep it Red until the path has been refreshed, so that no train follows.
  if (item->isSignalFor(trainController->direction)) item->_signalController->changeSignalState(SignalState::Red, "");
  if (selected_path) selected_path->RemovePathItem(item);
  network().refreshAllTrains(trainController->marker());
  if (!isCompartemnt && !facesAway) trackItemCrossed.raise(item);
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
