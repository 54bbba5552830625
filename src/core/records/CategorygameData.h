// The player's statistics by category: lifetime totals for achievements, and daily ones for tasks.
#pragma once

#include "core/saves/SavedRecord.h"

ENUM(achievementType, stationStopped, trainBuilder, driveMode, chapters, accurateStops, signalFollowed, perfectTiming,
     tripCompleted, engineUnique, coachunique, payloadUnique, city, smiley, store, weather, triptype, distance,
     watchRewards, coupling, deCoupling, distanceDriven, tripDuration, lifetimeTripScore)

struct CategorygameDataValue {
  int id = 0;  // the subject, such as an engine's id; 0 if the category has none
  float value = 0;
  achievementType _categoryReward = achievementType::stationStopped;
  DESCRIBED_RECORD
};

class CategorygameData : public SerializationKestrova {
 public:
  List<CategorygameDataValue> _categorygameDataValues, _dailyCategorygameDataValues;

  void SerializedCategoryRewardData();
  void DeSerializedCategoryRewardData();

  // Adds to the value, or sets it, in both lists. Saved with the record's next save.
  void CategoryRewardValueFeed(achievementType _categoryReward, int id, float totalValue, bool isCountinue);
  // An entry's value, or with isUnique the number of distinct ids in the category.
  int ReturnValue(achievementType _achievementType, float id, bool isDailyReward, bool isUnique) const;

  // Indices into the lists, or -1.
  int IsCategoryAvailable(achievementType category, int id) const;

  // The game does not use these.
  void EveryTimeSave();  // counts the trip's engine, weather, trip type and coach
  int IsDailyCategoryAvailable(achievementType category, int id) const;
  bool CategoryAvailable(achievementType category, int id) const { return IsCategoryAvailable(category, id) >= 0; }

  DESCRIBED_RECORD
};
