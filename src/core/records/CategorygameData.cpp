/*
 * Keeps one number per category and subject id in two lists, for lifetime and daily totals.
 * CategoryRewardValueFeed applies the same change to both lists through feed, which creates a
 * missing entry. ReturnValue, saving and loading work on the record that MainController holds,
 * whichever object they are called on.
 */
#include "core/records/CategorygameData.h"

#include "core/start/MainController.h"
#include "platform/services/Device.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using stage::plan;

RECORD_DESCRIPTION(CategorygameDataValue, id, value, _categoryReward)
RECORD_DESCRIPTION(CategorygameData, _categorygameDataValues, _dailyCategorygameDataValues)

namespace {

using Values = List<CategorygameDataValue>;

int find(const Values& values, achievementType category, int id) {
  for (int i = 0; i < values.count(); ++i)
    if (values[i]._categoryReward == category && values[i].id == id) return i;
  return -1;
}

// Category and id together are the key, so an entry is added only where find returns -1. A new
// entry starts at 0, so adding and setting give it the same value. On an entry of 3, an amount of
// 2 gives 5 with adds and 2 without.
void feed(Values& values, achievementType category, int id, float amount, bool adds) {
  int i = find(values, category, id);
  if (i < 0) {
    i = values.count();
    values.add({id, 0, category});
  }
  values[i].value = adds ? values[i].value + amount : amount;
}

}  // namespace

void CategorygameData::SerializedCategoryRewardData() {
  saveRecord(MainController::categorygameData, SaveGameEnum::CategoryRewardDataTVQ_New_2023);
}
void CategorygameData::DeSerializedCategoryRewardData() {
  loadRecord(MainController::categorygameData, SaveGameEnum::CategoryRewardDataTVQ_New_2023);
}

void CategorygameData::CategoryRewardValueFeed(achievementType category, int id, float totalValue, bool isCountinue) {
  feed(_categorygameDataValues, category, id, totalValue, isCountinue);
  feed(_dailyCategorygameDataValues, category, id, totalValue, isCountinue);
}

void CategorygameData::EveryTimeSave() {
  CategoryRewardValueFeed(achievementType::engineUnique, plan().engine_id, 1, true);
  CategoryRewardValueFeed(achievementType::weather, plan().weather, 1, true);
  CategoryRewardValueFeed(achievementType::triptype, static_cast<int>(plan()._tripType), 1, true);
  if (plan().coach_id > 0) CategoryRewardValueFeed(achievementType::coachunique, plan().coach_id, 1, true);
}

int CategorygameData::ReturnValue(achievementType category, float id, bool isDailyReward, bool isUnique) const {
  const CategorygameData& saved = *MainController::categorygameData;
  // Offline, a daily question gets 0 before any list is read, with isUnique as well.
  if (isDailyReward && !device::online()) return 0;
  const Values& values = isDailyReward ? saved._dailyCategorygameDataValues : saved._categorygameDataValues;
  // feed keeps a single entry per id in a category, so counting the category's entries counts its
  // distinct ids. The id argument plays no part here.
  if (isUnique) return static_cast<int>(std::ranges::count(values, category, &CategorygameDataValue::_categoryReward));
  for (const CategorygameDataValue& value : values)
    if (value._categoryReward == category && static_cast<float>(value.id) == id) return truncated(value.value);
  return 0;
}

int CategorygameData::IsCategoryAvailable(achievementType category, int id) const {
  return find(_categorygameDataValues, category, id);
}
int CategorygameData::IsDailyCategoryAvailable(achievementType category, int id) const {
  return find(_dailyCategorygameDataValues, category, id);
}
