// The saved state of achievements and daily tasks: what has been claimed, and today's tasks. Progress is counted in
// CategorygameData.
#pragma once

#include "core/records/CategorygameData.h"
#include "platform/services/Calendar.h"

ENUM(CurrentState, none, completed, rewarded)

// The claim of one step of a goal.
struct Achievement_rewardSaveData {
  CurrentState currentState = CurrentState::none;
  ::achievementType achievementType = ::achievementType::stationStopped;
  float referenceId = -1;
  DESCRIBED_RECORD
};

// One of today's tasks.
struct Achievement_rewardDailySaveData {
  int todayRewardSelection = 0;            // index into the daily pool
  int todayRewardSelectionForOption = -1;  // the engine or coach that it asks for, if any
  int todaySelectionIndex = -1;            // index of the chosen step
  float targetValue = 0;
  DESCRIBED_RECORD
};

class Achievement_reward_data : public SerializationKestrova {
 public:
  List<Achievement_rewardSaveData> achievement_Savedata;  // lifetime claims
  List<Achievement_rewardSaveData> reward_Savedata;       // today's claims
  List<Achievement_rewardDailySaveData> rewardDailySaveData;
  bool isRewardDaily = false;  // today's reward for all tasks has been claimed
  DateTime rewardTimer;        // when the next day begins, in local time
  TimeSpan checkTimer;         // the time left until then at the last RewardedTimer; not saved

  // Begins a new day of 24 hours if the last one is over. Returns true if it did.
  bool RewardedTimer();
  void ResetRewardData();  // clears today's counters and claims, draws new tasks, and saves

  void SerializedAchievementData();
  void DeSerializedAchievementData();

  DESCRIBED_RECORD
};
