// Finds a train's path to its platform, reserves it, and sets the signals along it.
//
// The search follows every usable switch, a little per frame while the train keeps running. It ends at the target, or
// at a platform of an intermediate station (a half path, extended by a later search). Of the paths found, the one with
// the fewest other trains is chosen.
//
// The whole path and its platform are reserved at once. The signals then clear it section by section, shortly before
// the train arrives; trains that reserved a section earlier go first if they can use it now. The player comes
// first: no train overtakes the player's reservations, or takes the last platform at a station on the player's way.
//
// TrainPathFinder.cpp implements the search, .Reservation.cpp reservations and signals, .LookAhead.cpp the queries.
#pragma once

#include "network/followers/TrainController.h"
#include "network/routing/PathType.h"
#include "network/signals/SignalController.h"

ENUM(PathFinderStatus, idle, ready, started, possibilities_found, selected_path)
ENUM(PathCompletionState, no_path, half_path, full_path)
ENUM(RefreshState, needs_refresh, recently_refreshed, not_refreshed)
ENUM(TrainPathStatus, no_path, running, subscription_stop, train_stop, track_change_stop)
ENUM(ShortListEnum, shortest, longest)

struct PathFinderTarget {
  int station_id = -1;   // -1: the train's own target_station
  int platform_id = -1;  // -1: any
  ShortListEnum shortListType = ShortListEnum::shortest;
};

class TrainPathFinder : public Component {
 public:
  Ref<TrainController> trainController;
  PathFinderTarget target;
  PathFinderStatus status = PathFinderStatus::idle;
  PathCompletionState completion_state = PathCompletionState::no_path;
  RefreshState refreshState = RefreshState::recently_refreshed;
  TrainPathStatus train_state = TrainPathStatus::no_path;

  std::optional<PathType> selected_path;  // the reserved path; passed items are removed
  List<PathType> paths;                   // the candidates of the last search
  Ref<TrainController> dependantTrain;    // the train that this one waits for
  Ref<TrainController> blockingTrain;     // holds a platform that this train could have used
  std::string reason;                     // the name of the last train found right ahead
  List<Ref<SignalController>> signals;    // the signals up to the first obstruction
  bool hasClearLine = false;              // no signal ahead is Yellow or Red but before another train
  List<std::string> crossed_string;       // names of the items passed, recorded while the train's isLog is set

  using FindPathDelegate = Event<>;
  using TrackItemCrossed = Event<Ref<TrackItem>>;
  FindPathDelegate pathFoundEvent;
  // An item has been passed. The train's points report it (see below), and these tell the listeners:
  TrackItemCrossed trackItemCrossed;        // by the engine
  TrackItemCrossed trackItemCrossedInPath;  // the same, for items of the selected path only

  // The search -----------------------------------------------------------------------------------------------------
  // -1: the train's own target, any platform. False while another request is under way.
  bool startPathFinding(int _station, ShortListEnum shortlistType, int _platform);
  bool needsNextPart() const;  // it has a half path that is due for extension
  void findAllPaths();         // starts the requested search, unless one is running
  void forgetPath();           // also cancels any search
  // Adds to `paths` every way to a platform of that station, item by item, also past blocks. The game does not use it:
  // it needs a frame for each item, and knows no half paths.
  Sequence FindPath(int dest, PathType path, Ref<TrackItem> current_node, Direction direction);
  bool finderLock() const { return pathFinderCoroutine.running(); }  // whether a search is running

  // Reservations and signals -----------------------------------------------------------------------------------------
  void getPermissionForPath(const PathType& current_path);
  void refreshPath();       // checks how far the path is free, and sets its signals
  void refreshPathOrLog();  // the same, but logs errors instead of throwing
  static bool checkIfSubscribedBefore(Ref<TrackItem> train1, Ref<TrackItem> train2, Ref<TrackItem> item);
  void setNextSignalToRed(bool isSelected);
  void PathRefresh();  // restarts the periodic refresh
  void Stoprefresh();
  // What the train's points report. The first frees the item for others: the engine has passed it, or of a switch the
  // last coach. Until then the engine reports a switch by the other two: one marks it on the path, one tells the
  // listeners.
  void track_item_crossed(Ref<TrackItem> item, Ref<TrackItem> _train, bool isCompartemnt);
  void itemCrossed(Ref<TrackItem> _item);
  void ItemCrossedEvent(Ref<TrackItem> _item);
  void skipPathCalled();  // drops all of the path but its end

  // What lies ahead on the selected path; none or 0 when there is no such thing ------------------------------------
  bool checkIfinPath(Ref<TrackItem> _item) const;
  bool checkForTrackChangeItem(Ref<TrackItem> _trackItem) const;
  Ref<TrackItem> getNextItem(Ref<TrackItem> from) const;
  Ref<TrackItem> getFirstSubscribedItem() const;
  Ref<TrackItem> getNextSignalItem() const;
  Ref<TrackItem> getNextSpeedLimitItem() const;
  Ref<TrackItem> getNextStationItem() const;  // the platform where the path ends
  Ref<TrackItem> getStarterItem() const;      // the signal beyond that platform
  int getTargetPlatform() const;
  Ref<TrackItem> getNextTrackChangeItem() const;  // the next switch where the path changes track
  bool checkIfForward(Ref<TrackItem> _item) const;
  // Distances along the path, from the engine.
  float getDistanceToStation() const;
  float getDistanceToSignal() const;
  float getDistanceToSpeedLimitItem() const;  // the game does not use it
  float getDistanceToTrackChangeItem() const;
  float getDistanceToTrackChangeItem(Ref<TrackItem> _item) const;

  DESCRIBED(TrainPathFinder)

 protected:
  void onCreated() override;

 private:
  // One branch of a search. It pauses at every end of a switch.
  struct Walk {
    PathType path;
    TrackItem* at;
    Direction direction;
    bool ended = false;
  };
  Sequence search();
  Sequence findPossibilities();
  void startWalk();
  void FindPathInLoop(Walk& walk, List<Walk>& forks);
  void handleTrackChangeItem(const Walk& walk, List<Walk>& forks) const;
  bool endsAtStation(Walk& walk);
  bool checkStationConditions(const PlatformController& platform) const;
  bool checkNextStationConditions(const PlatformController& platform) const;
  void letOthersChooseFirst();
  bool choosePath();
  Sequence announcePath();
  void shortListPaths();
  void assess(int candidate);
  bool isPlatformTaken(const TrackItem& stop, int candidate);
  void setPathState(PathSelectState state, int i);  // never improves the state
  PathType* selectPath();
  void install(PathType chosen);

  Sequence refreshTimer();
  void lookAfterPath();
  void waitFor(const Ref<TrainController>& train);
  void waitForPlatform();
  bool isWaitingFor(const Ref<TrainController>& train) const;
  int endOfSection(int from) const;
  bool isSectionFree(int from, int to);
  bool clearSection(int from, int to);
  bool letOthersFirst(int from, int to);
  bool yieldsToPlayer(int from, int to);
  bool conflictsWith(const TrainPathFinder& other, int from, int to) const;
  bool hasPriority() const;
  bool waitsToEnter(const Ref<TrackItem>& item) const;
  bool isClearedThrough(const TrackItem& item) const;
  bool meetsTrainAfter(int i);
  bool mustWaitAt(const Ref<TrackItem>& item);
  void logOwn(const std::string& line) const;
  float distanceTo(int last) const;

  List<Walk> walks_;
  SequenceHandle pathFinderCoroutine, refreshTimerRoutine;
  double askedAt_ = 0, clearedAt_ = 0;
  static inline bool isAsking_ = false;  // true while letOthersFirst refreshes other trains
  bool cutShort_ = false;                // the search was cancelled because the train moved on
  int next_station = -1;                 // the player's next stop
};
