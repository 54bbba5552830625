/*
 * Carries season-pass progress between the saved record and the pass catalogue, matching levels
 * and rewards by position. Loading replaces the record and Init() copies it to the catalogue;
 * SetPassesData() copies the other way, and both save. The record's lists only grow, so entries
 * beyond the catalogue's are kept.
 */
#include "core/records/SeasonData.h"

#include "core/start/MainController.h"
#include "store/pass/SeasonPassData.h"

RECORD_DESCRIPTION(PassesData, isClaimed)
RECORD_DESCRIPTION(SeasonLevelData, isLevelReached, freePassesDatas, premimumPassesDatas)
RECORD_DESCRIPTION(SeasonData, seasonLevelDatas)

namespace {

// Stops at the shorter list: with 2 stored entries and 3 rewards, the third reward keeps its own
// flag.
void show(const List<PassesData>& stored, List<RewardData>& rewards) {
  for (int i = 0; i < std::min(stored.count(), rewards.count()); ++i) rewards[i].claimed = stored[i].isClaimed;
}

void keep(const List<RewardData>& rewards, List<PassesData>& stored) {
  stored.resize(std::max(stored.size(), rewards.size()));
  for (int i = 0; i < rewards.count(); ++i) stored[i].isClaimed = rewards[i].claimed;
}

}  // namespace

void SeasonData::SeasonPassSeriallized() { saveRecord(MainController::PassData, SaveGameEnum::SeasonDataTVQ_New); }

void SeasonData::SeasonPassDeSerialized() {
  // Keeps the old record alive while the load may replace the pointer to it.
  Shared<SeasonData> before = MainController::PassData;
  loadRecord(MainController::PassData, SaveGameEnum::SeasonDataTVQ_New);
  MainController::PassData->Init();
}

void SeasonData::Init() {
  if (!MainController::seasonPassData) return;
  List<SeasonLevel>& levels = MainController::seasonPassData->seasonLevels;
  seasonLevelDatas.resize(std::max(seasonLevelDatas.size(), levels.size()));
  for (int i = 0; i < levels.count(); ++i) {
    SeasonLevelData& stored = seasonLevelDatas[i];
    levels[i].levelReached = stored.isLevelReached;
    show(stored.freePassesDatas, levels[i].freePass);
    show(stored.premimumPassesDatas, levels[i].premiumPass);
    // Grown only after show() has run, so that a reward new to the record is not overwritten with
    // a default false.
    stored.freePassesDatas.resize(std::max(stored.freePassesDatas.size(), levels[i].freePass.size()));
    stored.premimumPassesDatas.resize(std::max(stored.premimumPassesDatas.size(), levels[i].premiumPass.size()));
  }
  SeasonPassSeriallized();
}

void SeasonData::SetPassesData() {
  const List<SeasonLevel>& levels = MainController::seasonPassData->seasonLevels;
  seasonLevelDatas.resize(std::max(seasonLevelDatas.size(), levels.size()));
  for (int i = 0; i < levels.count(); ++i) {
    seasonLevelDatas[i].isLevelReached = levels[i].levelReached;
    keep(levels[i].freePass, seasonLevelDatas[i].freePassesDatas);
    keep(levels[i].premiumPass, seasonLevelDatas[i].premimumPassesDatas);
  }
  SeasonPassSeriallized();
}
