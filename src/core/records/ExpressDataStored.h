// Choices among express services, kept for a run only.
#pragma once

#include "core/saves/SavedRecord.h"

ENUM(expressLevelState, none, available, sucess)

struct ExpressEngineSelection {
  int expressEngineId = 0;
};

struct ExpressSubSelection {
  bool isrewardAds = false, isSwap = false;
  expressLevelState isavailable = expressLevelState::none;
};

struct ExpressSelection {
  int expressCurrentSubSelection = 0;
  List<ExpressSubSelection> _expressSubSelection;
};

// Unlike the saved records, this has no field description and no methods to save or load, so its
// fields start from the defaults below in a new run.
class ExpressDataStored : public SerializationKestrova {
 public:
  int expressCurrentSelection = 0;
  ExpressEngineSelection engineSelection;
  List<ExpressSelection> expressSelection;
};
