// The permits' saved states. The permit registry owns this record and saves it through SaveTextFileOld.
#pragma once

#include "content/RewardVocabulary.h"
#include "core/saves/SavedRecord.h"

class Permit;

struct PermitSaveData {
  int permit_id = 0;
  PermitState state = PermitState::dependent;
  int novelty = 0;

  PermitSaveData() = default;
  // Copies the "new" flag from the registry's permit.
  PermitSaveData(int permitId, PermitState state);
  DESCRIBED_RECORD
};

class StoredPermitData : public SerializationKestrovaOld {
 public:
  List<PermitSaveData> allPermitState;

  // Adds the registry's permits that the save lacks. Free ones count as purchased.
  void GetPermitState();
  void SetAllPermitStateFromSaveData();
  void ChangeState(int permitId, PermitState state);
  void UpdateNovelty(Ref<Permit> permit);  // the game does not use it

  DESCRIBED_RECORD
};
