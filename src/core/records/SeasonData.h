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
  // Shows the record in the season-pass catalogue, and adds what the catalogue has new.
  void Init();
  // The other way: from the catalogue into the record.
  void SetPassesData();

  DESCRIBED_RECORD
};
