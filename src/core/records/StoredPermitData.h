// The states of the permits. The permit registry owns the record and saves it, in the older place.
#pragma once

#include "core/saves/SavedRecord.h"
#include "store/RewardVocabulary.h"

class Permit;

struct PermitSaveData {
  int permit_id = 0;
  PermitState state = PermitState::dependent;
  int novelty = 0;

  PermitSaveData() = default;
  // Takes the novelty from the registry's permit.
  PermitSaveData(int permitId, PermitState state);
  DESCRIBED_RECORD
};

class StoredPermitData : public SerializationKestrovaOld {
 public:
  List<PermitSaveData> allPermitState;

  // Adds the registry's permits that no save has told about. Free ones are purchased.
  void GetPermitState();
  void SetAllPermitStateFromSaveData();
  void ChangeState(Ref<Permit> permit, PermitState state);
  void UpdateNovelty(Ref<Permit> permit);

  DESCRIBED_RECORD
};
