/*
 * Saves and loads the one record that MainController holds, so the object on which either method
 * is called plays no part.
 */
#include "store/Achievement_reward_data.h"

#include "core/start/MainController.h"

RECORD_DESCRIPTION(Achievement_reward_data)

void Achievement_reward_data::SerializedAchievementData() {
  saveRecord(MainController::achievement_reward_data, SaveGameEnum::AchievementTVQ_New);
}
void Achievement_reward_data::DeSerializedAchievementData() {
  loadRecord(MainController::achievement_reward_data, SaveGameEnum::AchievementTVQ_New);
}
