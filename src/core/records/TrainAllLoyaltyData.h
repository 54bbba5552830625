// The player's loyalty to each engine, coach and city, from 0 to 10. It rises with use and decays without.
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
  // Adds the catalogues' entries that the record lacks.
  void Initialize();

  bool IsCityAvailable(int cityId) const;

  // The game does not use these.
  bool IsEngineAvailable(int engineId) const;
  bool IsCoachAvailable(int coachId) const;
  void TrainLoyaltyUpdate(int id, bool isEngine);
  // Raises the loyalty of the trip's first stop, and lowers that of all other cities.
  void CityLoyaltyData(const List<Shared<StationListClass>>& stationListClasses);

  DESCRIBED_RECORD
};
