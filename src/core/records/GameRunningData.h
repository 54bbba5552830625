// The trip that is being played, for the career.
#pragma once

#include "career/CareerVocabulary.h"
#include "core/saves/SavedRecord.h"

struct GameStationDetails {
  int StartingStationIndex = 0;
  CareerGenerationType careerType = CareerGenerationType::none;
  DESCRIBED_RECORD
};

class GameRunningData : public SerializationKestrova {
 public:
  GameStationDetails gameStationDetails;

  void SerializedGameRunningDataData();
  void DeSerializedGameRunningDataData();

  DESCRIBED_RECORD
};
