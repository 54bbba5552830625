// How a record from the cloud is merged into the local one.
//
// What can only be gained (blueprints, parts, skins, horns, stations, announcements, levels) is merged at every pass,
// and the higher value wins. What play also lowers (balances, servicing condition, kilometres since the last service)
// is taken only at a device's first restore; afterwards the snapshot would bring back what was spent or worn.
#pragma once

#include "core/saves/SavedRecord.h"

namespace cloud {

bool isMirrored(SaveGameEnum kind);
std::string snapshotName(SaveGameEnum kind);

// Merges a snapshot's text into the local record, saves that, and updates the catalogues. An empty or damaged text
// counts as no record; a damaged one is kept on this device, and the player is told.
void LoadSaveData(SaveGameEnum kind, const std::string& snapshotText);

// The mark is a field of the record that it guards, so that both are saved in one step. Only the wallet and the garage
// have one. Setting it saves the record.
bool isFirstRestoreOver(SaveGameEnum kind);
void setFirstRestoreOver(SaveGameEnum kind, bool isOver);

}  // namespace cloud
