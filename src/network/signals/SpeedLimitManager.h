// The speed limits on the player's way from one station to the next: slowly out, fast along the line, slowly in.
// Stands beside the train's controller.
#pragma once

#include "platform/platform.h"

class AITrainManager;
class TrainController;

// A part of the way with one limit.
struct SpeedLimitData {
  bool crossed = false;  // the train has left it behind
  float currentSpeedLimit = 0, nextSpeedLimit = 0;
  float distance = 0;  // of its end, from where the way was found
  std::string id;      // by which the display knows it
};

class SpeedLimitManager : public Component {
 public:
  int totalSpeedLimitCount = 3;
  int miniumSpeedLimit = 50, maxSpeedLimit = 140;
  int distanceOffset = 200;  // the slow parts' length
  List<SpeedLimitData> speedLimitData;
  Ref<TrainController> trainController;
  Ref<AITrainManager> aITrainManager;  // none on the player's train
  float distanceToStation = 0;         // when the way was found
  float speedLimitFactor = 1;          // on all limits; 0 or less lifts them

  // Before each departure: the limits follow once a way is found.
  void Initailzed();
  void SpeedLimitManagerEvent();
  void AssignSpeedLimit(float distance);

  // The part that the train is in; none when it has passed them all.
  const SpeedLimitData* GetSpeedLimit();
  int NextSpeedLimitDistance();  // to the end of that part
  int ReturnId(const SpeedLimitData& zone) const;

  void SetSpeedLimitFactor(float limitFactor);
  void ResetSpeedLimit(int limitFactor) { SetSpeedLimitFactor(static_cast<float>(limitFactor)); }
  // Tells the train its limits, and the display too.
  void ChangeSpeedLimit();
  void FactorCorrection();
  void SpeedLimitCorrection();  // only if the train has come to another part

  DESCRIBED(SpeedLimitManager)

 protected:
  void onStart() override;

 private:
  Sequence refresh();
  float covered() const;  // of the way

  SequenceHandle speedLimitCoreRoutine;
};
