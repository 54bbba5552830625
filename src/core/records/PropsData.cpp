/*
 * Saves and loads the list of props, and extends it from the catalogue after each load. Init gives
 * a new entry the catalogue's isBought as its first state, and saves only if it added something.
 */
#include "core/records/PropsData.h"

#include "core/start/MainController.h"

RECORD_DESCRIPTION(PropsDetails, propsItems, isClaimed)
RECORD_DESCRIPTION(PropsData, _propsDetails)

void PropsData::SerializedPropsData() { saveRecord(MainController::propsData, SaveGameEnum::PropsDataTvq_New); }

void PropsData::DeSerializedPropsData() {
  // Keeps this object alive until the method ends, in case loading replaces the shared record.
  Shared<PropsData> before = MainController::propsData;
  if (loadRecord(MainController::propsData, SaveGameEnum::PropsDataTvq_New) == Found::nothing) SerializedPropsData();
  MainController::propsData->Init();
}

void PropsData::Init() {
  if (!MainController::propsInfo) return;
  const List<Ref<PropsClass>>& props = MainController::propsInfo->propsClass;
  bool grown = false;
  // The start index is the count before any are added. With 5 stored and 7 in the catalogue, only
  // entries 5 and 6 are examined, so a prop inserted further up would be missed.
  for (int i = _propsDetails.count(); i < props.count(); ++i) {
    if (IsAvailableData(props[i]->propsItems)) continue;
    _propsDetails.add({props[i]->propsItems, props[i]->isBought});
    grown = true;
  }
  if (grown) SerializedPropsData();
}

bool PropsData::IsAvailableData(PropsItems propsItems) const {
  return std::ranges::any_of(_propsDetails, [&](const PropsDetails& prop) { return prop.propsItems == propsItems; });
}

void PropsData::AssignBoughtPropsData(PropsItems propsItems) {
  for (PropsDetails& prop : _propsDetails) {
    if (prop.propsItems != propsItems || prop.isClaimed) continue;
    prop.isClaimed = true;
    return SerializedPropsData();
  }
}
