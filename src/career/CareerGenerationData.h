// The career week: seven days, made when a chapter starts. It lasts for one run of the game.
#pragma once

#include "career/GameDataForCareerWeekDays.h"
#include "core/saves/SavedRecord.h"

class CareerGenerationData : public SerializationKestrova {
 public:
  List<Shared<GameDataForCareerWeekDays>> weekDaysLevelDatasGeneration;  // by DaysEnum; a removed day is none
  CareerGenerationType careerGenerationType = CareerGenerationType::none;

  void SerializedCareerGenerationData();
  void DeSerializedCareerGenerationData();

  DESCRIBED_RECORD
};
