// A train's engine on the network: tracks the items ahead, reports those passed, and moves its coaches. The player's or
// AI driver sets its speed.
#pragma once

#include "network/followers/TrainUnit.h"
#include "network/track/PlatformController.h"

class SpeedLimitManager;
class TrainPathFinder;

ENUM(TrainType, passenger, goods, express, superfast)

class TrainController : public TrainUnit {
 public:
  bool isPlayer = false;
  int trainId = 0;  // the engine's catalogue id
  TrainType trainType = TrainType::passenger;
  PlatformType platformType = PlatformType::passenger;  // the kind of platform it may stop at
  int target_station = -1, current_Station = -1;
  MapDirection mapDirection;
  bool isReverse = false;                                              // it is being driven backwards
  bool isDependentTrain = false;                                       // another train waits for this one
  bool isReached = false;                                              // an AI train has arrived at its target
  PlayerTrainStatus playerTrainStatus = PlayerTrainStatus::PathFound;  // when an AI train may first leave
  bool isLog = false;

  Ref<TrainPathFinder> pathFinder;
  Ref<SpeedLimitManager> speedLimitManager;

  // The next item ahead on this track for each TrackItemType from trackchange to Signal.
  std::array<Ref<TrackItem>, 4> track_item;
  std::array<bool, 4> is_item_exist{};

  using TrainControllerDelegate = Event<Ref<TrackItem>>;
  TrainControllerDelegate trainSignalCrossed;
  Event<> itemAppeared;  // a kind of item that was not ahead on this track is now

  // Call once a frame, after setting current_speed.
  void MyUpdate();
  void reverseTrain();
  void FlushNextTrackItems();
  void initCompartments();  // sets this as the train of all its coaches
  // Passes items as MyUpdate does, but keeps their reservations and tells nobody. The game does not use it.
  void reactToTrackChanger() { reactToTrackItems(false); }

  DESCRIBED(TrainController)

 protected:
  void onStart() override;
  void onPassed(const Ref<TrackItem>& item) override;

 private:
  void detectNextTrackItems();
};
