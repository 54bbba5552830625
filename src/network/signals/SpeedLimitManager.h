// The speed limits on a leg from one station to the next: slow when leaving, fast along the line, slow on approach.
// Shares its object with the TrainController.
#pragma once

#include "platform/platform.h"

class AITrainManager;
class TrainController;
class TrainDriver;

// A zone with one limit.
struct SpeedLimitData {
  bool crossed = false;  // the train has left it behind
  float currentSpeedLimit = 0, nextSpeedLimit = 0;
  float distance = 0;  // of the zone's end, from where the path was found
  std::string id;      // identifies it to the display
};

class SpeedLimitManager : public Component {
 public:
  int totalSpeedLimitCount = 3;
  int miniumSpeedLimit = 50, maxSpeedLimit = 140;
  int distanceOffset = 200;                          // length of the slow zones
  int couplingSpeedLimit = 20, couplingOffset = 60;  // before coaches that wait to be coupled
  List<SpeedLimitData> speedLimitData;
  Ref<TrainController> trainController;
  Ref<AITrainManager> aITrainManager;  // null on the player's train
  float distanceToStation = 0;         // at the time the path was found
  float speedLimitFactor = 1;          // scales all limits; 0 or less lifts them

  Event<> limitChanged;    // of the current zone, or the zones themselves
  Event<> limitRefreshed;  // the same and once a second

  // Call before each departure; the zones are set up once a path is found.
  void Initailzed();
  void SpeedLimitManagerEvent();
  void AssignSpeedLimit(float distance);
  // Ends this leg at coaches that wait so many metres before the station's stop point.
  void SlowDownForCoaches(float beforeStation);

  // The current zone, or null after the last.
  const SpeedLimitData* GetSpeedLimit();
  int NextSpeedLimitDistance();  // to the end of the current zone
  int ReturnId(const SpeedLimitData& zone) const;

  void SetSpeedLimitFactor(float limitFactor);
  // The game does not use it.
  void ResetSpeedLimit(int limitFactor) { SetSpeedLimitFactor(static_cast<float>(limitFactor)); }
  // Passes the limits to the driver.
  void ChangeSpeedLimit();
  void FactorCorrection();
  void SpeedLimitCorrection();  // the same, only if the zone has changed

  DESCRIBED(SpeedLimitManager)

 protected:
  void onStart() override;

 private:
  Sequence refresh();
  float covered() const;  // distance travelled on the path

  Ref<TrainDriver> driver_;
  float coachesBeforeStation_ = 0;
  SequenceHandle speedLimitCoreRoutine;
};
