// The catalogue of goals and their rules: lifetime achievements, each a ladder of steps, and the pool from which the
// day's tasks are drawn. AchievemetScreenController and DailyRewardScreenController show them.
#pragma once

#include "platform/drawing/Texture.h"
#include "store/goals/Achievement_reward_data.h"

ENUM(priority, Normal, Special, RewardSpecial, Important)

// One step of a goal.
struct Achievement_Reward_Data {
  float referenceId = -1;  // under which its claim is saved; unique within the goal
  float targetValue = 0;
  float gems = 0;
  float id = -1;  // the subject of the counter, such as an engine; -1 for the counters that have none
  std::string title;
  DESCRIBED_RECORD
};

// One goal.
class AchievementData : public Component {
 public:
  Asset<Texture> icon;
  std::string title;
  std::string suffix;     // the target with its unit: a key of texts/amounts
  bool isUnique = false;  // counts distinct subjects
  ::achievementType achievementType = ::achievementType::stationStopped;
  ::priority priority = ::priority::Normal;
  int mintargetValue = 0, maxtargetValue = 0;
  List<Achievement_Reward_Data> achievement_rewardDataValue;

  int progress(int step, bool isDaily) const;  // the counter that the step's target is compared with
  std::string shownTitle() const;              // in the player's language

  // How many steps of a lifetime achievement are shown: those reached, and the next.
  static int currentAchievementReward(int index);
  // Whether that step of that goal has been claimed. `isreward`: the index is one of the daily pool.
  static bool IsAchievementCliam(int index, int childIndex, bool isreward);

  DESCRIBED(AchievementData)

 private:
  friend class Achievements;
  std::string subject;  // the name of the engine or coach that today's task asks for
};

class Achievements : public Component {
 public:
  List<Ref<AchievementData>> achievementData;  // the lifetime achievements
  List<Ref<AchievementData>> dailyRewardData;  // the daily pool; no two of one achievementType
  int totalDailyReward = 6;                    // tasks a day
  int allTasksGems = 0;                        // for claiming all of them
  int claimCount = 0;                          // the result of the last count below

  // The day -----------------------------------------------------------------------------------------------------------
  // Where the daily tasks change: begins a new day if one is due, and sees that it has its tasks.
  void prepareDay();
  void TodayRewardSelection();  // draws the tasks that are missing: four Normal, a Special, an Important
  void SetDailyReward();        // points tasks at their engine or coach, and saves
  // An engine or coach for a task of such a type, preferably one without a permit; -1 for other types.
  static int DailyRewardRunTimeDataTargetValue(achievementType type);
  int CurrentRewardIndex(achievementType type) const;  // in the pool, or -1
  static bool IsDilayRewardCheck(int index);           // that task of the pool is one of today's
  achievementType SpecialCaseWatchAds() const;         // of any Special task if one asks for advertisements; not used

  // Claims. Each saves the claim together with its gems, and does nothing the second time.
  void claimStep(int index, int childIndex, bool isDaily);
  void claimAllTasks();

  // What can be claimed now -------------------------------------------------------------------------------------------
  int GetDailyNotificationDot();  // 0 without a network
  int GetNotificationAchievementDot();
  void NotificationCount();  // draws missing tasks, then both counts
  int tasksLeft() const;     // today's tasks that have not been claimed

  DESCRIBED(Achievements)

 private:
  List<Ref<AchievementData>> tasksOf(priority wanted) const;
  bool drawTask();  // returns false if the pool has none left for the next slot
};

namespace goals {

Achievement_reward_data& record();  // the player's claims, and today's tasks

}  // namespace goals
