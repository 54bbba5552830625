/*
 * Runs a train's route search as a coroutine spread over frames. A request makes the status ready;
 * the search then walks the track from the train or from the end of its half path, branching at
 * switches, and collects candidate paths in `paths`. These are assessed, sorted and filtered, and
 * the best usable one is reserved and stored or appended to `selected_path`. The status guards
 * each stage: a new request is accepted only when idle, and a failed choice stays at
 * possibilities_found so that a later call can choose again without walking.
 */
#include "network/routing/TrainPathFinder.h"

#include "core/start/MainController.h"
#include "network/cities/CityClass.h"
#include "network/track/ConnectingTrack.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using namespace stage;

DESCRIPTION(TrainPathFinder, Component)

namespace {

// The station of the player's next stop; -1 outside a trip.
int stationOfNextStop() {
  // The -1 also covers a target index outside the station list and a stop without a city, so
  // callers need only one check.
  if (!MainController::_gameData || !MainController::_gamePlayTripData) return -1;
  const auto& stops = plan().StationList;
  int next = trip().targetStationIndex;
  return next >= 0 && next < stops.count() && stops[next]->city ? stops[next]->city->stationid : -1;
}

// Whether the platform is kept for the player, or holds coaches without an engine.
bool isClosedToAi(const TrackItem& stop) {
  const TrackManager& network = *TrackChangeTechController::trackManager;
  const PlatformController& platform = *stop.object().find<PlatformController>();
  // Several controllers can share one station and platform id, so the units beside each of them
  // are examined, not just those beside the given item. The item must carry a PlatformController,
  // since the result of find is dereferenced unchecked.
  for (const Ref<PlatformController>& end : network.platforms) {
    if (end->station_id != platform.station_id || end->platform_id != platform.platform_id) continue;
    for (const Ref<TrackItem>& unit : end->item()->adjacent_track_items)
      if (unit && unit->isTrainOrCoach() && !unit->getTrainController()) return true;
  }
  return network.isKeptForPlayer(platform);
}

}  // namespace

void TrainPathFinder::onCreated() { trainController = object().find<TrainController>(); }

// Asking for a way ----------------------------------------------------------------------------------------------------

bool TrainPathFinder::startPathFinding(int _station, ShortListEnum shortlistType, int _platform) {
  // A request is refused until the previous one has been announced or forgotten, so the target
  // cannot change under a running search or a waiting set of candidates.
  if (status != PathFinderStatus::idle) return false;
  target = {_station, _platform, shortlistType};
  status = PathFinderStatus::ready;
  cutShort_ = false;
  askedAt_ = gameTime();
  PathRefresh();
  return true;
}

void TrainPathFinder::findAllPaths() {
  // The handle also covers announcePath, so calls made between the choice and its announcement
  // start nothing.
  if (!finderLock()) pathFinderCoroutine = start(search());
}

void TrainPathFinder::forgetPath() {
  // The coroutine stops before the state is reset; otherwise a search resumed later could go on
  // from the cleared state. Setting the status to idle also keeps other trains from choosing for
  // this one in letOthersChooseFirst.
  pathFinderCoroutine.stop();
  setNextSignalToRed(false);
  completion_state = PathCompletionState::no_path;
  selected_path.reset();
  status = PathFinderStatus::idle;
  cutShort_ = false;
}

Sequence TrainPathFinder::search() {
  co_await nextFrame;
  // The status is left as it is here, so a request that is ready stays pending and the next
  // findAllPaths takes it up again.
  if (trainController->isReverse || trainController->target_station == -1) co_return;
  if (status == PathFinderStatus::ready && completion_state != PathCompletionState::full_path) {
    status = PathFinderStatus::started;
    co_await nextFrame;
    co_await findPossibilities();
    status = PathFinderStatus::possibilities_found;
    co_await nextFrame;
  }
  // After a failed selection, check the same paths again: other trains may have released them.
  if (status != PathFinderStatus::possibilities_found) co_return;
  letOthersChooseFirst();
  // choosePath has by now put announcePath into pathFinderCoroutine, so this coroutine must end
  // without touching the state further.
  if (choosePath()) co_return;
  if (trainController->isLog) logNote("route not selected");
  setNextSignalToRed(false);
}

// Trains waiting for a free platform get one in the order in which they asked.
void TrainPathFinder::letOthersChooseFirst() {
  List<Ref<TrainPathFinder>> earlier;
  for (const Ref<TrainController>& train : network().train_list) {
    Ref<TrainPathFinder> other = train ? train->pathFinder : nullptr;
    // The strict comparison leaves out this train itself and those that asked at the same moment.
    // Only trains whose walk is finished count, because the others have no complete list of
    // candidates.
    if (other && other->status == PathFinderStatus::possibilities_found && other->askedAt_ < askedAt_)
      earlier.add(other);
  }
  std::sort(earlier.begin(), earlier.end(), [](const auto& a, const auto& b) { return a->askedAt_ < b->askedAt_; });
  // The trains are gathered before any of them chooses, as each choice changes status and
  // reservations. The candidates of this train are assessed afterwards and so take the new
  // reservations into account.
  for (const Ref<TrainPathFinder>& other : earlier) other->choosePath();
}

// Selects and reserves in one step, so that no other train can take the platform in between.
bool TrainPathFinder::choosePath() {
  // Assessing again on each attempt matters because reservations may have changed since the walk.
  // There is no co_await from here to install, which is what keeps the choice and the reservation
  // together.
  shortListPaths();
  PathType* chosen = selectPath();
  if (!chosen) return false;
  install(std::move(*chosen));
  pathFinderCoroutine = start(announcePath());
  return true;
}

Sequence TrainPathFinder::announcePath() {
  // Listeners are told a frame after the reservation, while the status is still selected_path. A
  // startPathFinding called from within the event is therefore refused; it becomes possible once
  // the status is idle.
  co_await nextFrame;
  refreshPathOrLog();
  train_state = TrainPathStatus::running;
  pathFoundEvent.raise();
  status = PathFinderStatus::idle;
}

// Walking over the network -------------------------------------------------------------------------------------------

Sequence TrainPathFinder::findPossibilities() {
  // The resolved station is stored in the target, so the walk and any later choice work with the
  // same one even if the train's own target changes.
  if (target.station_id == -1) target.station_id = trainController->target_station;
  if (trainController->isPlayer) next_station = stationOfNextStop();
  paths.clear();
  startWalk();
  while (!walks_.empty()) {
    List<Walk> forks;
    // Each walk advances to its next switch or its end, once per frame. Forks are collected
    // separately because adding to walks_ inside this loop would disturb the iteration; they take
    // their first step in the next frame.
    for (Walk& walk : walks_) FindPathInLoop(walk, forks);
    std::erase_if(walks_, [](const Walk& walk) { return walk.ended; });
    walks_.addAll(forks);
    co_await nextFrame;
  }
}

void TrainPathFinder::startWalk() {
  walks_.clear();
  const TrainController& train = *trainController;
  if (completion_state == PathCompletionState::half_path && selected_path && !selected_path->path.empty()) {
    // The walk steps on before it records anything, so the last item of the half path is not
    // recorded again and install can append the new part without a duplicate.
    walks_.add({{}, selected_path->path.back().get(), selected_path->directions.back().direction});
  } else if (train.is_connecting_spline) {
    int end = train.connecting_spline_direction == Direction::forward ? 1 : 0;
    Direction direction = opposite(train.connectingTrack->directionCompatible[static_cast<std::size_t>(end)]);
    Walk walk{{}, train.connectingTrack->connectedTrackItems[static_cast<std::size_t>(end)].get(), direction};
    // On a connecting track the walk begins at the end the train is heading for. That item still
    // lies ahead, so it is added by hand; the stepping in FindPathInLoop would leave it out.
    walk.path.Add(walk.at, direction);
    walks_.add(std::move(walk));
  } else {
    walks_.add({{}, train.marker().get(), train.direction});
  }
}

// Extends a walk to the next end of a switch.
void TrainPathFinder::FindPathInLoop(Walk& walk, List<Walk>& forks) {
  // Running out of track or meeting a block ends the walk without a candidate. At a switch the
  // walk returns unended, so it continues straight on in the next frame while its fork takes the
  // other way.
  while ((walk.at = walk.at->next(walk.direction)) && walk.at->trackItemType != TrackItemType::block) {
    walk.path.Add(walk.at, walk.direction);
    if (walk.at->trackItemType == TrackItemType::trackchange) return handleTrackChangeItem(walk, forks);
    if (walk.at->trackItemType == TrackItemType::station && endsAtStation(walk)) break;
  }
  walk.ended = true;
}

void TrainPathFinder::handleTrackChangeItem(const Walk& walk, List<Walk>& forks) const {
  if (!walk.at->_connectingTrack) return;
  auto [farEnd, direction] = walk.at->_connectingTrack->crossFrom(*walk.at, walk.direction);
  if (!farEnd || walk.path.path.contains(farEnd)) return;  // a loop
  // The fork copies the path so far and adds the far end. If the walk holds A and switch S, and S
  // leads to T, the fork holds A, S, T while the walk itself stays at A, S.
  Walk fork{walk.path, farEnd.get(), direction};
  fork.path.Add(farEnd, direction);
  forks.add(std::move(fork));
}

// The path is passed by value, so each branch extends its own copy. The far end of a switch is not
// added here, since the recursive call adds its starting item first.
Sequence TrainPathFinder::FindPath(int dest, PathType path, Ref<TrackItem> current_node, Direction direction) {
  for (; current_node; current_node = current_node->adjacent_track_items[static_cast<std::size_t>(direction)]) {
    co_await nextFrame;
    path.Add(current_node, direction);
    const Ref<PlatformController> platform = current_node->object().find<PlatformController>();
    if (platform && platform->station_id == dest && platform->direction == direction) {
      logOwn("station found in path finding " + current_node->object().name());
      paths.add(path);
      co_return;
    }
    if (!current_node->_connectingTrack) continue;
    const auto [farEnd, onward] = current_node->_connectingTrack->crossFrom(*current_node, direction);
    if (farEnd && !path.path.contains(farEnd)) co_await FindPath(dest, path, farEnd, onward);
  }
}

// Returns whether the walk is over, which does not imply that a candidate was added. Platforms for
// the other direction are simply passed.
bool TrainPathFinder::endsAtStation(Walk& walk) {
  Ref<PlatformController> platform = walk.at->object().find<PlatformController>();
  if (!platform || platform->direction != walk.direction) return false;
  bool arrives = checkStationConditions(*platform);
  // For the player, a platform from which the next stop cannot be reached is no candidate. The
  // walk ends there if it is the target platform and otherwise goes on to look for a better one.
  if (trainController->isPlayer && !checkNextStationConditions(*platform)) return arrives;
  if (!arrives) {
    if (!platform->IsCheckPlatformIdIds(target.station_id)) return true;
    // The count includes the platform itself, so with two items only one lies before it. Accepting
    // such a platform would give a half path that gains nothing.
    if (walk.path.path.count() < 3) return false;  // the train is already there
  }
  walk.path.isFullyFound = arrives;
  walk.path.final_station_id = platform->station_id;
  paths.add(walk.path);
  return true;
}

bool TrainPathFinder::checkStationConditions(const PlatformController& platform) const {
  return platform.station_id == target.station_id &&
         (target.platform_id == -1 || target.platform_id == platform.platform_id);
}

bool TrainPathFinder::checkNextStationConditions(const PlatformController& platform) const {
  return next_station == target.station_id ||
         network().getAllPossibleTargets(platform.station_id, platform.platform_id).contains(next_station);
}

// Choosing -----------------------------------------------------------------------------------------------------------

void TrainPathFinder::shortListPaths() {
  blockingTrain = nullptr;
  for (int i = 0; i < paths.count(); ++i) assess(i);
  // Criteria are compared in order, and a later one matters only on a tie: a reserved path with no
  // signals against it beats a free path with one. False sorts before true, so full paths precede
  // half paths. Equal candidates keep the order in which they were found.
  std::stable_sort(paths.begin(), paths.end(), [](const PathType& a, const PathType& b) {
    // Prefer the line for this direction even if the other is free: wrong-line running can deadlock two trains head on.
    auto rank = [](const PathType& path) {
      const PathDetails& details = path.path_details;
      return std::tuple(details.against_signals, details.path_state, !path.isFullyFound, details.max_subscriptions,
                        details.track_changes, details.total_subscription);
    };
    return rank(a) < rank(b);
  });
}

void TrainPathFinder::assess(int candidate) {
  const PathType& way = paths[candidate];
  // The details start afresh because the same candidates may be assessed several times; otherwise
  // the counts would add up over the attempts.
  PathDetails& details = paths[candidate].path_details = {};
  if (!trainController->isPlayer && isClosedToAi(*way.path.back()))
    return setPathState(PathSelectState::no_way, candidate);
  for (int i = 0; i < way.path.count(); ++i) {
    const TrackItem& item = *way.path[i];
    if (item.trackItemType == TrackItemType::station) {
      // This applies to every station item on the way, not only to the last. A single taken
      // platform rules the path out, and the remaining items need no counting.
      if (isPlatformTaken(item, candidate)) return setPathState(PathSelectState::no_way, candidate);
      continue;
    }
    if (item.trackItemType == TrackItemType::Signal && !item.isSignalFor(way.directions[i].direction))
      ++details.against_signals;
    if (i > 0 && item.isOtherEndOf(*way.path[i - 1])) ++details.track_changes;
    int others = 0;
    for (int n = 0; n < item.getSubscribedNumber(); ++n) {
      Ref<TrackItem> train = item.getSubscribedItem(n);
      // The train's own reservations, for example from an earlier part of its path, must not count
      // against it.
      if (!train || train == trainController->marker()) continue;
      details.AddTrain(train->object().name());
      if (++others == 1) waitFor(train->getTrainController());
    }
    if (others == 0) continue;
    details.setMaxSubs(others);
    // Counts items, not trains: three items reserved by 2, 0 and 1 other trains add 2 here.
    ++details.total_subscription;
    setPathState(PathSelectState::subscription, candidate);
  }
}

// Whether another train stands at the platform or has reserved it.
bool TrainPathFinder::isPlatformTaken(const TrackItem& stop, int candidate) {
  Ref<TrackItem> holder = stop.getSubscribedItem(0);
  // Only the first subscriber is looked at. If that is this train, or there is none, a train
  // standing on either side can still make the platform taken.
  bool isReserved = holder && holder != trainController->marker();
  Ref<TrainController> train = isReserved ? holder->getTrainController() : nullptr;
  for (Direction side : {Direction::backward, Direction::forward})
    if (!train) train = stop.trainBeside(side, trainController);
  if (!train) return false;
  blockingTrain = train;
  if (isReserved ? trainController->isLog : train->isLog)
    logNote(text(candidate) +
            (isReserved ? " not selected, station subscribed by train "
                        : " not selected due to Station with train nearby ") +
            train->object().name() +
            "   platform: " + text(paths[candidate].path.back()->object().find<PlatformController>()->platform_id));
  return true;
}

void TrainPathFinder::setPathState(PathSelectState state, int i) {
  paths[i].path_details.path_state = std::max(paths[i].path_details.path_state, state);
}

PathType* TrainPathFinder::selectPath() {
  // The platform type is checked only where the path reaches the target; a half path may end at a
  // platform of any type.
  std::erase_if(paths, [&](const PathType& path) {
    PlatformType type = path.path.back()->object().find<PlatformController>()->platformType;
    return path.isFullyFound && type != PlatformType::both && type != trainController->platformType;
  });
  for (PathType& path : paths) {
    const PathDetails& details = path.path_details;
    // The sort puts signals before state, so an unusable path can precede a usable one and has to
    // be skipped rather than end the loop.
    if (details.path_state == PathSelectState::no_way || details.trains.count() >= 100) continue;
    // Assessing the candidates may have set a train to wait for, perhaps on a path that was not
    // taken. A free path needs none.
    if (details.path_state == PathSelectState::free) waitFor(nullptr);
    return &path;
  }
  return nullptr;
}

// Takes the path by value, because the chosen element lives in `paths`, which is cleared at the
// end.
void TrainPathFinder::install(PathType chosen) {
  blockingTrain = nullptr;
  if (trainController->isPlayer) waitFor(nullptr);  // or a train met on any candidate would be let go first
  status = PathFinderStatus::selected_path;
  // Reserves only the newly found part, before it is joined to the half path, whose items were
  // reserved when it was installed itself.
  getPermissionForPath(chosen);
  clearedAt_ = gameTime();
  completion_state = chosen.isFullyFound ? PathCompletionState::full_path : PathCompletionState::half_path;
  if (selected_path) {
    selected_path->path.addAll(chosen.path);
    selected_path->directions.addAll(chosen.directions);
    selected_path->isFullyFound = chosen.isFullyFound;
    selected_path->final_station_id = chosen.final_station_id;
  } else {
    selected_path = std::move(chosen);
  }
  paths.clear();
}
