/*
 * Keeps the list that permits join by themselves, answers lookups by scanning it, and records free
 * permits as purchased in the saved data.
 */
#include "store/PermitController.h"

DESCRIPTION(PermitController, Component)

void PermitController::onCreated() {
  // A later controller neither replaces the first nor outlives its scene.
  if (instance) return;
  instance = this;
  object().surviveSceneChanges();
}

Ref<Permit> PermitController::GetPermit(int permitId) const {
  // With duplicate ids, the permit that started first wins.
  for (const Ref<Permit>& permit : permits)
    if (permit->permitId == permitId) return permit;
  return nullptr;
}

List<Ref<Permit>> PermitController::getPermitsByCategory(PermitCategory category) const {
  List<Ref<Permit>> found;
  for (const Ref<Permit>& permit : permits)
    if (permit->permitCategory == category) found.add(permit);
  return found;
}

void PermitController::PermitCheckStatus() {
  for (const Ref<Permit>& permit : permits) {
    // Permits already purchased are skipped, so nothing is written when no permit qualifies.
    if (permit->_permitStatus != PermitTag::Free || permit->state == PermitState::purchased) continue;
    storedPermitData->ChangeState(permit, PermitState::purchased);
    PermitSerialize();
  }
}

void PermitController::PermitSerialize() { saveRecord(storedPermitData, SaveGameEnum::PermitDataTVQ_New); }
void PermitController::PermitDeserialize() { loadRecord(storedPermitData, SaveGameEnum::PermitDataTVQ_New); }
