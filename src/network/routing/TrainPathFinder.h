// Finds a train's way to its platform, reserves it, and sets the signals along it for the train.
//
// A search walks ahead over the network, into every switch that can be taken, a little in each frame while the train
// drives on. It ends at the target, or at a platform of a station before it (half a way, which a later search
// continues). Of the ways found, the one with the fewest other trains is chosen.
//
// The whole way is reserved at once, and its platform belongs to the train from then on. The signals clear it section
// by section, shortly before the train comes: first to those that reserved it earlier, if they can use it now.
//
// The source is in three files: TrainPathFinder.cpp for the search, Reservation.cpp for reservations and signals, and
// LookAhead.cpp for what comes next.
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

  std::optional<PathType> selected_path;  // from the train to where it may go; shrinks as the train runs
  List<PathType> paths;                   // the candidates of the last search
  Ref<TrainController> dependantTrain;    // the one that it waits for
  Ref<TrainController> blockingTrain;     // has a platform that it could have gone to
  std::string reason;                     // the name of the last train found right ahead
  List<Ref<SignalController>> signals;    // up to where the way was last found blocked
  List<std::string> crossed_string;       // names of the items passed, while the train's isLog is set

  using FindPathDelegate = Event<>;
  using TrackItemCrossed = Event<Ref<TrackItem>>;
  FindPathDelegate pathFoundEvent;
  TrackItemCrossed trackItemCrossed;        // by the engine
  TrackItemCrossed trackItemCrossedInPath;  // the same, for items of the selected path

  // The search -----------------------------------------------------------------------------------------------------
  // -1: the train's own target, any platform. False while another request is under way.
  bool startPathFinding(int _station, ShortListEnum shortlistType, int _platform);
  bool needsNextPart() const;  // it has half a way, and it is time for more
  void findAllPaths();         // does what was asked for; nothing while it runs already
  void forgetPath();           // and any search
  bool finderLock() const { return pathFinderCoroutine.running(); }  // a search runs

  // Reservations and signals -----------------------------------------------------------------------------------------
  void getPermissionForPath(const PathType& current_path);
  void refreshPath();       // how far is the way free? Sets the signals on it
  void refreshPathOrLog();  // for those who must go on, whatever is wrong with this train's way
  static bool checkIfSubscribedBefore(Ref<TrackItem> train1, Ref<TrackItem> train2, Ref<TrackItem> item);
  void setNextSignalToRed(bool isSelected);
  void PathRefresh();  // starts anew what looks after the way every few seconds
  void Stoprefresh();
  // The engine, or for a switch the last coach, has passed an item.
  void track_item_crossed(Ref<TrackItem> item, Ref<TrackItem> _train, bool isCompartemnt);
  void itemCrossed(Ref<TrackItem> _item);  // by the engine, while coaches are still on it
  void ItemCrossedEvent(Ref<TrackItem> _item);
  void skipPathCalled();  // only the end of the way stays

  // What lies ahead on the selected path; none or 0 when there is no such thing ------------------------------------
  bool checkIfinPath(Ref<TrackItem> _item) const;
  bool checkForTrackChangeItem(Ref<TrackItem> _trackItem) const;
  Ref<TrackItem> getNextItem(Ref<TrackItem> from) const;
  Ref<TrackItem> getFirstSubscribedItem() const;
  Ref<TrackItem> getNextSignalItem() const;
  Ref<TrackItem> getNextSpeedLimitItem() const;
  Ref<TrackItem> getNextStationItem() const;  // where the way ends
  int getTargetPlatform() const;
  Ref<TrackItem> getNextTrackChangeItem() const;  // that is set to lead the train off its track
  bool checkIfForward(Ref<TrackItem> _item) const;
  // Along the way, from the engine.
  float getDistanceToStation() const;
  float getDistanceToSignal() const;
  float getDistanceToSpeedLimitItem() const;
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
  void setPathState(PathSelectState state, int i);  // never to a better one
  PathType* selectPath();
  void install(PathType chosen);

  Sequence refreshTimer();
  void lookAfterPath();
  void waitFor(const Ref<TrainController>& train);
  int endOfSection(int from) const;
  bool isSectionFree(int from, int to);
  bool clearSection(int from, int to);
  bool letOthersFirst(int from, int to);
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
  static inline bool isAsking_ = false;  // one train asks the others whether they can go first
  bool cutShort_ = false;                // a search, by the train's moving on
  int next_station = -1;                 // the player's next stop
};
