/*
 * Rolls the daily tasks over once their 24 hours have passed, and stores the record held by
 * MainController.
 */
#include "store/goals/Achievement_reward_data.h"

#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "store/goals/Achievements.h"

RECORD_DESCRIPTION(Achievement_rewardSaveData, currentState, achievementType, referenceId)
RECORD_DESCRIPTION(Achievement_rewardDailySaveData, todayRewardSelection, todayRewardSelectionForOption,
                   todaySelectionIndex, targetValue)
RECORD_DESCRIPTION(Achievement_reward_data, achievement_Savedata, reward_Savedata, rewardDailySaveData, isRewardDaily,
                   rewardTimer)

bool Achievement_reward_data::RewardedTimer() {
  constexpr TimeSpan day = TimeSpan::ofHours(24);
  // rewardTimer is the end of the day, so its start lies 24 hours earlier.
  checkTimer = PlayerDetails::timeLeft(rewardTimer - day, day);
  if (checkTimer >= TimeSpan::ofSeconds(1)) return false;
  checkTimer = day;
  // The new day counts from now, not from the old end: a player who returns five hours late moves
  // the change five hours later.
  rewardTimer = PlayerDetails::GetTime() + day;
  ResetRewardData();
  return true;
}

void Achievement_reward_data::ResetRewardData() {
  saveTogether([&] {
    MainController::categorygameData->_dailyCategorygameDataValues.clear();
    // The slots must be empty before TodayRewardSelection, which only fills up missing ones and
    // then saves this record.
    rewardDailySaveData.clear();
    reward_Savedata.clear();
    isRewardDaily = false;
    MainController::achievements->TodayRewardSelection();
    MainController::categorygameData->SerializedCategoryRewardData();
  });
}

void Achievement_reward_data::SerializedAchievementData() {
  saveRecord(MainController::achievement_reward_data, SaveGameEnum::AchievementTVQ_New);
}
void Achievement_reward_data::DeSerializedAchievementData() {
  loadRecord(MainController::achievement_reward_data, SaveGameEnum::AchievementTVQ_New);
}
