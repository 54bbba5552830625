/*
 * Pays gems for the steps of two kinds of goals: lifetime achievements, and daily tasks drawn from
 * a pool. Counters come from CategorygameData, claims from the saved record; a step can be claimed
 * when its counter has reached the target and no claim matches it. prepareDay changes the day if
 * due, then NotificationCount fills missing slots before it counts. Slots hold indexes into
 * dailyRewardData, so TodayRewardSelection has to check them before other methods reach the pool
 * through them. Both counts write the shared claimCount.
 */
#include "store/goals/Achievements.h"

#include "content/AllAssetManager.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "garage/TrainBuilderRequirements.h"
#include "platform/services/Device.h"
#include "platform/services/Preferences.h"
#include "store/permits/PermitController.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"

RECORD_DESCRIPTION(Achievement_Reward_Data, referenceId, targetValue, gems, id, title)
DESCRIPTION(AchievementData, Component, icon, title, suffix, isUnique, achievementType, priority, mintargetValue,
            maxtargetValue, achievement_rewardDataValue)
DESCRIPTION(Achievements, Component, achievementData, dailyRewardData, totalDailyReward, allTasksGems)

using goals::record;

namespace {

using Slot = Achievement_rewardDailySaveData;

// The same index means a different goal in each list, so isDaily must match the list it came from.
// The index is not checked.
const AchievementData& goalAt(int index, bool isDaily) {
  const Achievements& catalogue = *MainController::achievements;
  return *(isDaily ? catalogue.dailyRewardData : catalogue.achievementData)[index];
}

// Returns the saved list itself, so that claimStep can add to it.
List<Achievement_rewardSaveData>& claims(bool isDaily) {
  return isDaily ? record().reward_Savedata : record().achievement_Savedata;
}

bool isClaimed(const Slot& slot) {
  return AchievementData::IsAchievementCliam(slot.todayRewardSelection, slot.todaySelectionIndex, true);
}

// Slots count from 0: 0 to 3 are Normal, 4 is Special, 5 is Important. RewardSpecial comes up only
// if totalDailyReward exceeds six.
priority priorityOfSlot(int slot) {
  if (slot < 4) return priority::Normal;
  if (slot == 4) return priority::Special;
  return slot == 5 ? priority::Important : priority::RewardSpecial;
}

// Gives none both for an unknown package and for one whose permit is not registered.
Ref<Permit> permitOf(int packageId) {
  Ref<AssetBundleClass> package = MainController::allAssetManager->GetAssetFromID(packageId);
  return package ? MainController::permitController->GetPermit(package->PermitId) : nullptr;
}

// The counter is animated only where there is a top bar.
void creditAndSave(int gems) {
  // Callers change the record first, so that the claim and its gems are saved together.
  saveTogether([&] {
    MainController::playerDetails->CreditGemsSystem(gems, static_cast<bool>(MenuController::ui_manager), false, true);
    record().SerializedAchievementData();
  });
}

}  // namespace

Achievement_reward_data& goals::record() { return *MainController::achievement_reward_data; }

// One goal ------------------------------------------------------------------------------------------------------------

int AchievementData::progress(int step, bool isDaily) const {
  // The step's id picks the counter, so for an engine or coach task SetDailyReward must have set
  // it.
  return MainController::categorygameData->ReturnValue(achievementType, achievement_rewardDataValue[step].id, isDaily,
                                                       isUnique);
}

std::string AchievementData::shownTitle() const {
  // subject is not saved; SetDailyReward fills it in, and until then the goal's own title is
  // shown.
  return subject.empty() ? screens::translated(title) : formatText(screens::translated("Drive {0}"), {subject});
}

// Counts up to and including the first step not yet reached. With targets 10, 50 and 100 and a
// counter at 50, the first two pass and the third ends the loop, giving 3. If all are reached, the
// result is the number of steps; without steps it is 0.
int AchievementData::currentAchievementReward(int index) {
  const AchievementData& goal = goalAt(index, false);
  int shown = 0;
  for (const Achievement_Reward_Data& step : goal.achievement_rewardDataValue) {
    ++shown;
    const int counter = MainController::categorygameData->ReturnValue(goal.achievementType, step.id, false, false);
    if (step.targetValue > static_cast<float>(counter)) break;
  }
  return shown;
}

// Claims are matched by type and referenceId rather than by index, so saved claims still fit when
// goals or steps are reordered. Changing a referenceId makes a claimed step claimable again.
bool AchievementData::IsAchievementCliam(int index, int childIndex, bool isreward) {
  const AchievementData& goal = goalAt(index, isreward);
  return std::ranges::any_of(claims(isreward), [&](const Achievement_rewardSaveData& claim) {
    return claim.achievementType == goal.achievementType &&
           claim.referenceId == goal.achievement_rewardDataValue[childIndex].referenceId;
  });
}

// The day -------------------------------------------------------------------------------------------------------------

void Achievements::prepareDay() {
  constexpr const char* setUpKey = "rewardTimerRewardData2020";
  saveTogether([&] {
    // Runs once per installation's preferences: the stored slots are dropped, and
    // NotificationCount below draws new ones.
    if (preferences::getInt(setUpKey) == 0) {
      record().rewardDailySaveData.clear();
      preferences::set(setUpKey, 1);
    }
    // The day must change before the count, or the count would cover yesterday's tasks.
    record().RewardedTimer();
    NotificationCount();
  });
}

void Achievements::TodayRewardSelection() {
  List<Slot>& slots = record().rewardDailySaveData;
  // Both indexes come from the saved record and are later used on the pool unchecked, so a slot
  // passes only if its task and its step exist.
  auto isInPool = [this](const Slot& slot) {
    const int task = slot.todayRewardSelection, step = slot.todaySelectionIndex;
    return task >= 0 && task < dailyRewardData.count() && step >= 0 &&
           step < dailyRewardData[task]->achievement_rewardDataValue.count();
  };
  if (!std::ranges::all_of(slots, isInPool)) slots.clear();  // drawn from the pool of another version
  while (slots.count() < totalDailyReward && drawTask()) continue;
  // Needed even when nothing was drawn: the ids and names it sets live in the pool, not in the
  // saved slots, and are missing after a restart.
  SetDailyReward();
}

List<Ref<AchievementData>> Achievements::tasksOf(priority wanted) const {
  // Works on a copy of the list, so erasing leaves the pool whole.
  List<Ref<AchievementData>> tasks = dailyRewardData;
  std::erase_if(tasks, [&](const Ref<AchievementData>& task) { return task->priority != wanted; });
  return tasks;
}

bool Achievements::drawTask() {
  // The number of slots filled so far is the number of the next one, and so decides its kind. With
  // four tasks drawn, the next is slot 4, a Special.
  const priority wanted = priorityOfSlot(record().rewardDailySaveData.count());
  List<int> open;
  for (const Ref<AchievementData>& task : tasksOf(wanted)) {
    // The lookup goes by type and returns the first match, which is why the pool may hold a type
    // only once; a second task of that type could not be drawn.
    const int index = CurrentRewardIndex(task->achievementType);
    if (!IsDilayRewardCheck(index) && !dailyRewardData[index]->achievement_rewardDataValue.empty()) open.add(index);
  }
  if (open.empty()) {
    logError("Tvq_Info/Achievements: dailyRewardData has too few " + nameOf(wanted) + " tasks with steps");
    // Ends the caller's loop, so the day may have fewer tasks than totalDailyReward.
    return false;
  }
  const int index = rng().pick(open);
  const AchievementData& task = *dailyRewardData[index];
  const int option = DailyRewardRunTimeDataTargetValue(task.achievementType);
  const int step = rng().integer(0, task.achievement_rewardDataValue.count());
  // The new slot counts at once, so the next draw moves on to the following kind and cannot pick
  // this task again.
  record().rewardDailySaveData.add({index, option, step, task.achievement_rewardDataValue[step].targetValue});
  return true;
}

int Achievements::DailyRewardRunTimeDataTargetValue(achievementType type) {
  if (type != achievementType::engineUnique && type != achievementType::coachunique) return -1;
  List<int> allassets, notPurchased;
  for (const Ref<TrainBuilderRequirements>& train :
       type == achievementType::engineUnique ? MainController::engineBuilderData : MainController::coachBuilderData) {
    allassets.add(train->id);
    // A train whose permit cannot be found stays out of the preferred list but can still be drawn
    // from the full one.
    if (Ref<Permit> permit = permitOf(train->id); permit && permit->state != PermitState::purchased)
      notPurchased.add(train->id);
  }
  if (allassets.empty()) return -1;
  // If trains 1, 2 and 3 have permits and only 1 is purchased, the pick is between 2 and 3; once
  // all are purchased, it is among all three.
  return rng().pick(notPurchased.empty() ? allassets : notPurchased);
}

void Achievements::SetDailyReward() {
  for (const Slot& slot : record().rewardDailySaveData) {
    // -1 marks a task that asks for no particular engine or coach; its steps keep the values of
    // the catalogue.
    if (slot.todayRewardSelectionForOption == -1) continue;
    AchievementData& task = *dailyRewardData[slot.todayRewardSelection];
    // All steps are changed, so it does not matter which one was drawn. For option 12 each step
    // gets id 12 and target 1.
    for (Achievement_Reward_Data& step : task.achievement_rewardDataValue) {
      step.id = static_cast<float>(slot.todayRewardSelectionForOption);
      step.targetValue = 1;
    }
    if (Ref<Permit> permit = permitOf(slot.todayRewardSelectionForOption)) task.subject = permit->object().name();
  }
  record().SerializedAchievementData();
}

int Achievements::CurrentRewardIndex(achievementType type) const {
  for (int i = 0; i < dailyRewardData.count(); ++i)
    if (dailyRewardData[i]->achievementType == type) return i;
  return -1;
}

// Compares pool indexes, so reordering dailyRewardData changes which tasks the saved slots mean.
bool Achievements::IsDilayRewardCheck(int index) {
  return std::ranges::count(record().rewardDailySaveData, index, &Slot::todayRewardSelection) > 0;
}

achievementType Achievements::SpecialCaseWatchAds() const {
  const List<Ref<AchievementData>> special = tasksOf(priority::Special);
  auto showsAds = [](const Ref<AchievementData>& task) {
    return task->achievementType == achievementType::watchRewards;
  };
  return std::ranges::any_of(special, showsAds) ? rng().pick(special)->achievementType : achievementType::triptype;
}

// Claims --------------------------------------------------------------------------------------------------------------

void Achievements::claimStep(int index, int childIndex, bool isDaily) {
  // Only an earlier claim is tested here, not whether the target has been reached.
  if (AchievementData::IsAchievementCliam(index, childIndex, isDaily)) return;
  const AchievementData& goal = goalAt(index, isDaily);
  const Achievement_Reward_Data& step = goal.achievement_rewardDataValue[childIndex];
  // Added before the credit, since creditAndSave writes the record; a fraction of a gem is cut
  // off.
  claims(isDaily).add({CurrentState::rewarded, goal.achievementType, step.referenceId});
  creditAndSave(truncated(step.gems));
}

void Achievements::claimAllTasks() {
  if (record().isRewardDaily || tasksLeft() > 0) return;
  // Stays set until ResetRewardData clears it for the next day, so the reward is paid once a day.
  record().isRewardDaily = true;
  creditAndSave(allTasksGems);
}

int Achievements::tasksLeft() const {
  return static_cast<int>(std::ranges::count_if(record().rewardDailySaveData, std::not_fn(isClaimed)));
}

int Achievements::GetDailyNotificationDot() {
  claimCount = 0;
  if (!device::online()) return claimCount;
  for (const Slot& slot : record().rewardDailySaveData) {
    // The counter belongs to the chosen step, while the target compared with it is the slot's own
    // saved copy.
    const int counter = dailyRewardData[slot.todayRewardSelection]->progress(slot.todaySelectionIndex, true);
    if (slot.targetValue <= static_cast<float>(counter) && !isClaimed(slot)) ++claimCount;
  }
  return claimCount;
}

int Achievements::GetNotificationAchievementDot() {
  claimCount = 0;
  // The inner loop also covers the next step, not yet reached, so each step's target is tested
  // again below. With targets 10, 50 and 100, a counter at 50 and the first step claimed, the
  // count is 1.
  for (int index = 0; index < achievementData.count(); ++index)
    for (int step = 0; step < AchievementData::currentAchievementReward(index); ++step) {
      const AchievementData& goal = *achievementData[index];
      const bool isReached =
          goal.achievement_rewardDataValue[step].targetValue <= static_cast<float>(goal.progress(step, false));
      if (isReached && !AchievementData::IsAchievementCliam(index, step, false)) ++claimCount;
    }
  return claimCount;
}

// Slots are filled first, because the daily count reads the pool through them. The lifetime count
// runs last, so claimCount ends up holding its result and not the sum.
void Achievements::NotificationCount() {
  TodayRewardSelection();
  GetDailyNotificationDot();
  GetNotificationAchievementDot();
}
