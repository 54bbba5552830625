// A route's railway: its tracks, platforms and trains. Reached through TrackChangeTechController::trackManager.
//
// A track (TrackType) is a spline below the object "main Splines", with a sorted list of the TrackItems on it: signals,
// boards, stopping points, switch ends and trains. A switch (ConnectingTrack) is a short spline between two tracks.
// tools/make-route generates all of this from a short description.
//
// TrackManager.cpp implements tracks and items, .Stations.cpp platforms, .Trains.cpp trains.
#pragma once

#include "network/track/PlatformController.h"
#include "network/track/TrackType.h"

class TrainData;
class TrainParentData;

// A station's number of platforms, and how many are neither occupied nor reserved.
struct StationStatusData {
  int total_platforms = 0, available_platforms = 0;
  void half() { total_platforms /= 2; }  // each platform has two stopping points
  std::string text() const;
};

class TrackManager : public Component {
 public:
  List<Ref<TrackType>> tracks;
  List<Ref<TrainController>> train_list;  // in order of registration
  List<Ref<TrainParentData>> train_trainData;
  List<Ref<PlatformController>> platforms;
  SequenceHandle refresh;  // the running refreshAllTrains
  bool isRefreshing = false;

  // Tracks and their items -----------------------------------------------------------------------------------------
  Ref<TrackType> trackOf(const Ref<Spline>& spline) const;  // null if it is not a main track
  void AddTrackItem(Ref<TrackItem> item);
  // A failure is logged only if the item just passed is given.
  void removeTrackItem(Ref<TrackItem> t, Ref<TrackItem> item_crossed);
  // The nearest item beyond a position, ignoring trains and coaches.
  Ref<TrackItem> getNextItem(Ref<Spline> track, float position, Direction direction) const;
  // Gives every item an id from its track and its index there. Ids are stable across runs if no train is on the tracks
  // yet.
  void AssignTrackItemId();
  Ref<TrackItem> getItemFromID(const std::string& id) const;

  // Platforms ------------------------------------------------------------------------------------------------------
  bool checkIfAllPlatformsInitialized() const;
  void calculateTargetsForAllPlatforms();
  List<int> getPlatformIDs(int stationID) const;  // each id appears twice; the game does not use it
  List<Ref<PlatformController>> getPlatformControllers(int stationID) const;
  List<int> getAllPossibleTargets(int _station, int _platform) const;  // the stations that can be reached from there
  int GetNumberOfStationItems(int _station_id) const;                  // those without a train
  StationStatusData getStationData(int station_id) const;              // the game does not use it
  bool isVacant(const PlatformController& platform) const;  // nothing stands at it, and no train has reserved it
  // Whether it is the last vacant platform at a station that the player has yet to reach. AI trains leave it alone.
  bool isKeptForPlayer(const PlatformController& platform) const;
  bool ReturnFreeStation() const;  // whether there is room for more trains
  // A starting platform for a train bound for `destination`, free if possible. `not_platform` excludes one; -1 excludes
  // none.
  Ref<TrackItem> getStation(int station_id, int destination, PlatformType platform_type, int not_platform,
                            bool isAiTrain) const;
  Ref<TrackItem> getStation(int station_id, int destination, int platform_id) const;
  // The items whose next station is `nextStationId`, once per path to it.
  List<Ref<TrackItem>> GetListTrackItemIndex(List<Ref<TrackItem>> possibleTrackItemItem, int nextStationId) const;
  Ref<TrackItem> GetReRouteStation(int station_id, int destination, int platform_id) const;
  Ref<PlatformController> GetPlayerPlatform(int stationId) const;
  // Including those bound for it.
  List<Ref<TrainController>> getAllTrainsInStation(int _target_station_id, bool _islog) const;
  // Returns whether the train may go there without causing a deadlock.
  bool checkDeadLock(Ref<TrainController> _train, int _target_station) const;

  // Trains ---------------------------------------------------------------------------------------------------------
  void AddTrain(Ref<TrainController> train);
  // Refreshes every train's path and signals, and starts searches for trains without a path. Ignored while a refresh is
  // running.
  void refreshAllTrains(Ref<TrackItem> except);
  void unsubscribeAll(Ref<TrainController> train);         // releases its reservations and its path
  void unsubscribeAllButLast(Ref<TrainController> train);  // keeps its path
  void RemoveAllSubscribtion(Ref<TrainController> trainController, Ref<TrainData> _trainData);  // removes the train
  // Teleports a blocking train to the end of its path.
  void SkipTrackItemForSingleTrain(Ref<TrainController> tc);
  void SetCompartmentPosition(Ref<CompartmentController> cc, float position, Ref<Spline> track, Direction _dir);
  void FindPathForTrains();        // for all that have none; the game does not use it
  void checkProximityImmediate();  // mutes distant trains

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
