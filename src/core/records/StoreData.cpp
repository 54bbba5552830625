/*
 * Saves and loads the shared store record as a whole, with no step that compares it to a
 * catalogue.
 */
#include "core/records/StoreData.h"

#include "core/start/MainController.h"

RECORD_DESCRIPTION(InappData, id, _completionType)
RECORD_DESCRIPTION(StoreData, inappdata)

void StoreData::StoreSeriallized() { saveRecord(MainController::storeData, SaveGameEnum::StoreDataTVQ_New); }
void StoreData::StoreDeSerialized() { loadRecord(MainController::storeData, SaveGameEnum::StoreDataTVQ_New); }
