// How often the player comes back to an engine, a coach or a city: from 0 to 10, rising with use, falling without.
#pragma once

#include "core/saves/SavedRecord.h"

struct StationListClass;

struct TrainLoyaltyData {
  int id = 0, lovaltyValue = 0;
  DESCRIBED_RECORD
};

class TrainAllLoyaltyData : public SerializationKestrova {
 public:
  List<TrainLoyaltyData> trainEngineLoyaltyDatas, trainCoachLoyaltyDatas, citiesLoyaltyDatas;
  bool isInitCalled = false;

  void SerializedTrainData();
  void DeSerializedTrainData();
  // Adds what the catalogues have and the record doesn't.
  void Initialize();

  bool IsEngineAvailable(int engineId) const;
  bool IsCoachAvailable(int coachId) const;
  bool IsCityAvailable(int cityId) const;
  void TrainLoyaltyUpdate(int id, bool isEngine);
  // The trip's first stop gains, all other cities lose.
  void CityLoyaltyData(const List<Shared<StationListClass>>& stationListClasses);

  DESCRIBED_RECORD
};
