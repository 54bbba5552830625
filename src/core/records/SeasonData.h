// The season pass: which levels the player has reached, and which rewards are taken.
#pragma once

#include "core/saves/SavedRecord.h"

struct PassesData {
  bool isClaimed = false;
  DESCRIBED_RECORD
};

struct SeasonLevelData {
  bool isLevelReached = false;
  List<PassesData> freePassesDatas, premimumPassesDatas;
  DESCRIBED_RECORD
};

class SeasonData : public SerializationKestrova {
 public:
  List<SeasonLevelData> seasonLevelDatas;

  void SeasonPassSeriallized();
  void SeasonPassDeSerialized();
  // Copies the record's state to the season-pass catalogue, and adds the catalogue's new entries.
  void Init();
  // Copies the catalogue's state to the record.
  void SetPassesData();

  DESCRIBED_RECORD
};
