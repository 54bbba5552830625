// The railway of a route: its tracks, its platforms and the trains that run on them. All else reaches it through
// TrackChangeTechController::trackManager.
//
// A track (TrackType) is a spline below the object "main Splines". What lies on it (TrackItem: signals, boards, places
// to stop, ends of switches, trains) rides a follower and stands in the track's list, in order. A switch
// (ConnectingTrack) is a short spline of its own between two tracks. tools/make-route lays all of that from a short
// description.
//
// The source is in three files: TrackManager.cpp for tracks and their items, StationQueries.cpp for platforms, and
// NetworkTrains.cpp for trains.
#pragma once

#include "network/track/PlatformController.h"
#include "network/track/TrackType.h"

class TrainData;
class TrainParentData;

// How many platforms a station has, and how many of them no train stands at or heads for.
struct StationStatusData {
  int total_platforms = 0, available_platforms = 0;
  void half() { total_platforms /= 2; }  // every platform has two places to stop, one for each direction
  std::string text() const;
};

class TrackManager : public Component {
 public:
  List<Ref<TrackType>> tracks;
  List<Ref<TrainController>> train_list;  // in order of arrival
  List<Ref<TrainParentData>> train_trainData;
  List<Ref<PlatformController>> platforms;
  SequenceHandle refresh;  // of all trains
  bool isRefreshing = false;

  // Tracks and their items -----------------------------------------------------------------------------------------
  Ref<TrackType> trackOf(const Ref<Spline>& spline) const;  // none: not a main track
  void AddTrackItem(Ref<TrackItem> item);
  // Complains only when it is told what the removed one had just passed.
  void removeTrackItem(Ref<TrackItem> t, Ref<TrackItem> item_crossed);
  // The nearest one beyond a position; trains and coaches don't count.
  Ref<TrackItem> getNextItem(Ref<Spline> track, float position, Direction direction) const;
  // Names every item after its track and its place there: the same in every run, if no train is on the tracks yet.
  void AssignTrackItemId();
  Ref<TrackItem> getItemFromID(const std::string& id) const;

  // Platforms ------------------------------------------------------------------------------------------------------
  bool checkIfAllPlatformsInitialized() const;
  void calculateTargetsForAllPlatforms();
  List<int> getPlatformIDs(int stationID) const;  // each one twice
  List<Ref<PlatformController>> getPlatformControllers(int stationID) const;
  List<int> getAllPossibleTargets(int _station, int _platform) const;  // the stations that can be reached from there
  int GetNumberOfStationItems(int _station_id) const;                  // that no train stands at
  StationStatusData getStationData(int station_id) const;
  bool ReturnFreeStation() const;  // is there room for more trains?
  // Where a train may start that goes to `destination`: a free platform if there is one. `not_platform`: -1 for any.
  Ref<TrackItem> getStation(int station_id, int destination, PlatformType platform_type, int not_platform,
                            bool isAiTrain) const;
  Ref<TrackItem> getStation(int station_id, int destination, int platform_id) const;
  // Those from which `nextStationId` comes first, once for every way there.
  List<Ref<TrackItem>> GetListTrackItemIndex(List<Ref<TrackItem>> possibleTrackItemItem, int nextStationId) const;
  Ref<TrackItem> GetReRouteStation(int station_id, int destination, int platform_id) const;
  Ref<PlatformController> GetPlayerPlatform(int stationId) const;
  List<Ref<TrainController>> getAllTrainsInStation(int _target_station_id, bool _islog) const;  // or on their way there
  // May the train go there? Not if all would then wait for one another.
  bool checkDeadLock(Ref<TrainController> _train, int _target_station) const;

  // Trains ---------------------------------------------------------------------------------------------------------
  void AddTrain(Ref<TrainController> train);
  // Looks again at every train's route and signals, and searches for those without one. Dropped while one runs.
  void refreshAllTrains(Ref<TrackItem> except);
  void unsubscribeAll(Ref<TrainController> train);         // what it reserved, and its route
  void unsubscribeAllButLast(Ref<TrainController> train);  // the route stays
  void RemoveAllSubscribtion(Ref<TrainController> trainController, Ref<TrainData> _trainData);  // ends the train
  // Puts a train that stands in the way at the end of its route.
  void SkipTrackItemForSingleTrain(Ref<TrainController> tc);
  void SetCompartmentPosition(Ref<CompartmentController> cc, float position, Ref<Spline> track, Direction _dir);
  void FindPathForTrains();
  void checkProximityImmediate();  // far trains are silent

  DESCRIBED(TrackManager)

 protected:
  void onStart() override;

 private:
  Sequence refreshTrains(Ref<TrackItem> except);
  void searchAgain(TrainController& train);
  void release(const Ref<TrackItem>& train);
  Sequence skipToEnd(Ref<TrainController> train);
  Sequence checkProximity();
};
