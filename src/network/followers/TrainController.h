// The engine of a train on the network: it sees what lies ahead, says what the train has passed, and takes its coaches
// along. Its speed comes from whoever drives it.
#pragma once

#include "network/followers/TrainUnit.h"
#include "network/track/PlatformController.h"

class SpeedLimitManager;
class TrainPathFinder;

ENUM(TrainType, passenger, goods, express, superfast)

class TrainController : public TrainUnit {
 public:
  bool isPlayer = false;
  int trainId = 0;  // the engine's, in the catalogue
  TrainType trainType = TrainType::passenger;
  PlatformType platformType = PlatformType::passenger;  // where it may end
  int target_station = -1, current_Station = -1;
  MapDirection mapDirection;
  bool isReverse = false;                                              // it is driven backwards
  bool isDependentTrain = false;                                       // another train waits for this one
  bool isReached = false;                                              // an AI train has arrived at its target
  PlayerTrainStatus playerTrainStatus = PlayerTrainStatus::PathFound;  // when an AI train may first leave
  bool isLog = false;

  Ref<TrainPathFinder> pathFinder;
  Ref<SpeedLimitManager> speedLimitManager;

  // By kind, from trackchange to Signal: the next one ahead on this track.
  std::array<Ref<TrackItem>, 4> track_item;
  std::array<bool, 4> is_item_exist{};

  using TrainControllerDelegate = Event<Ref<TrackItem>>;
  TrainControllerDelegate trainSignalCrossed;

  // Once a frame, when its driver has set current_speed.
  void MyUpdate();
  void reverseTrain();
  void FlushNextTrackItems();
  void initCompartments();  // its coaches learn whose they are

  DESCRIBED(TrainController)

 protected:
  void onStart() override;
  void onPassed(const Ref<TrackItem>& item) override;

 private:
  void detectNextTrackItems();
};
