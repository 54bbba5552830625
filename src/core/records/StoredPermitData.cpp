/*
 * Matches saved permit states to the registry's permits by id. GetPermitState() adds what the save
 * lacks, SetAllPermitStateFromSaveData() passes saved states on to the permits, and ChangeState()
 * edits the save before passing it on. None of them writes the save.
 */
#include "core/records/StoredPermitData.h"

#include "core/start/MainController.h"
#include "store/permits/PermitController.h"

RECORD_DESCRIPTION(PermitSaveData, permit_id, state, novelty)
RECORD_DESCRIPTION(StoredPermitData, allPermitState)

PermitSaveData::PermitSaveData(int permitId, PermitState state) : permit_id(permitId), state(state) {
  // Without a registry or a matching permit, novelty stays 0.
  if (!MainController::permitController) return;
  if (Ref<Permit> permit = MainController::permitController->GetPermit(permitId)) novelty = permit->novelty;
}

// Permits register later than the record is read, so saved entries without a permit are kept.
void StoredPermitData::GetPermitState() {
  auto holds = [this](int id) { return std::ranges::count(allPermitState, id, &PermitSaveData::permit_id) > 0; };
  for (const Ref<Permit>& permit : MainController::permitController->permits) {
    // Skips permits already restored or listed, so there is no second entry and a saved state is
    // not replaced by the permit's current one.
    if (permit->IsSerialized || holds(permit->permitId)) continue;
    if (permit->_permitStatus == PermitTag::Free) permit->state = PermitState::purchased;
    allPermitState.add({permit->permitId, permit->state});
  }
}

void StoredPermitData::SetAllPermitStateFromSaveData() {
  for (const PermitSaveData& saved : allPermitState)
    for (const Ref<Permit>& permit : MainController::permitController->permits) {
      if (permit->permitId != saved.permit_id) continue;
      // Makes GetPermitState() skip this permit from now on.
      permit->IsSerialized = true;
      permit->setState(saved);
    }
}

void StoredPermitData::ChangeState(int permitId, PermitState state) {
  for (PermitSaveData& saved : allPermitState)
    if (saved.permit_id == permitId) saved.state = state;
  SetAllPermitStateFromSaveData();
}

void StoredPermitData::UpdateNovelty(Ref<Permit> permit) {
  for (PermitSaveData& saved : allPermitState)
    if (saved.permit_id == permit->permitId) saved.novelty = permit->novelty;
}
