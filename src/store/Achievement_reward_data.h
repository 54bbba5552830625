// The saved state of achievements and daily tasks.
#pragma once

#include "core/saves/SavedRecord.h"

// stand-in: the achievements will bring what is kept here
class Achievement_reward_data : public SerializationKestrova {
 public:
  void SerializedAchievementData();
  void DeSerializedAchievementData();

  DESCRIBED_RECORD
};
