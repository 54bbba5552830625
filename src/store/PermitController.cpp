#include "store/PermitController.h"

#include "core/start/MainController.h"

DESCRIPTION(Permit, Component, _permitStatus, name, permitId, state)
DESCRIPTION(PermitController, Component)

// Permits put themselves on the list once the registry is there.
void Permit::onStart() {
  start([this]() -> Sequence {
    co_await nextFrame;
    if (MainController::permitController) MainController::permitController->permits.add(this);
  });
}

void PermitController::onCreated() {
  if (instance) return;
  instance = this;
  object().surviveSceneChanges();
}

Ref<Permit> PermitController::GetPermit(int permitId) const {
  for (const Ref<Permit>& permit : permits)
    if (permit->permitId == permitId) return permit;
  return nullptr;
}

void PermitController::PermitSerialize() { saveRecord(storedPermitData, SaveGameEnum::PermitDataTVQ_New); }
void PermitController::PermitDeserialize() { loadRecord(storedPermitData, SaveGameEnum::PermitDataTVQ_New); }
