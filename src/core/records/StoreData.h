// The store's products and whether the player has them. The store's catalogue fills the record.
#pragma once

#include "core/saves/SavedRecord.h"

ENUM(completionType, NotCompleted, completed)

struct InappData {
  int id = 0;
  completionType _completionType = completionType::NotCompleted;
  DESCRIBED_RECORD
};

class StoreData : public SerializationKestrova {
 public:
  List<InappData> inappdata;

  void StoreSeriallized();
  void StoreDeSerialized();

  DESCRIBED_RECORD
};
