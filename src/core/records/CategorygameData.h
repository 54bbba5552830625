// What the player has done, by category: for achievements over a lifetime, and for the tasks of the day.
#pragma once

#include "core/saves/SavedRecord.h"

ENUM(achievementType, stationStopped, trainBuilder, driveMode, chapters, accurateStops, signalFollowed, perfectTiming,
     tripCompleted, engineUnique, coachunique, payloadUnique, city, smiley, store, weather, triptype, distance,
     watchRewards, coupling, deCoupling, distanceDriven, tripDuration, lifetimeTripScore)

struct CategorygameDataValue {
  int id = 0;  // what it is about, such as an engine; 0 when the category has no such thing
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
  void EveryTimeSave();  // the engine, weather, trip type and coach of the trip
  // The value of an entry; with isUnique how many different things the category knows.
  int ReturnValue(achievementType _achievementType, float id, bool isDailyReward, bool isUnique) const;

  // Places in the lists, -1 when there is none.
  int IsCategoryAvailable(achievementType category, int id) const;
  int IsDailyCategoryAvailable(achievementType category, int id) const;
  bool CategoryAvailable(achievementType category, int id) const { return IsCategoryAvailable(category, id) >= 0; }

  DESCRIBED_RECORD
};
