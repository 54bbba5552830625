#include "services/account/CloudMerge.h"

#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/saves/PlayerNotices.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "network/cities/Routeinfo.h"
#include "platform/services/Checksum.h"
#include "platform/services/Files.h"

namespace {

constexpr SaveGameEnum playerKind = SaveGameEnum::PlayerDataTVQ_New, garageKind = SaveGameEnum::BuilderDataTVQAlpha_New,
                       networkKind = SaveGameEnum::NetworkDataTVQ_New, seasonKind = SaveGameEnum::SeasonCareerTVQ_New;
constexpr int blueprintsForAllParts = 16;

template <class Value>
void raiseTo(Value& local, Value remote) {
  local = std::max(local, remote);
}

// The pass will replace a damaged backup, so a copy stays on this device. If the cloud refuses to be written, every
// later pass finds the same text again.
void keepDamagedBackup(SaveGameEnum kind, const std::string& text) {
  const std::string lastKept = "damagedBackup" + nameOf(kind), checksum = checksumOf(text);
  if (preferences::getText(lastKept) == checksum) return;
  preferences::set(lastKept, checksum);
  keepDamagedCopy(dataFolder() + "/" + cloud::snapshotName(kind) + ".backup", text);
  tellPlayer({"backup_damaged", "backup_damaged_text", {contentOf(kind)}});
}

// Null if the text is empty or damaged.
template <class Record>
Shared<Record> recordIn(SaveGameEnum kind, const std::string& snapshotText) {
  if (snapshotText.empty()) return nullptr;
  try {
    return SerializationKestrova::DeSerialize<Record>(snapshotText);
  } catch (const std::exception& error) {
    logWarning(std::string("a cloud snapshot is damaged and will be replaced: ") + error.what());
    keepDamagedBackup(kind, snapshotText);
    return nullptr;
  }
}

// Wallet --------------------------------------------------------------------------------------------------------------

void mergeWallet(const Shared<PlayerData>& remote) {
  PlayerData& local = *MainController::playerdata;
  if (remote && !local.isPlayerDataSaved) {
    const bdt::bdtCLS& wallet = *MainController::bdt;
    PlayerDetails::setBalances(std::max(wallet.GetCT(), remote->availableCredits),
                               std::max(wallet.GetGt(), remote->availableGems), wallet.GetTt(),
                               std::max(wallet.GetRp(), remote->availableRp));
    preferences::set("PlayerDataSaved", 1);
    local.isPlayerDataSaved = true;
  }
  MainController::playerDetails->Credit_System(0, 0, 0, 0, true);  // refreshes the counters and saves
}

// Garage --------------------------------------------------------------------------------------------------------------

// The requirements of the engine or coach with this id; null if the catalogues don't offer it.
Ref<TrainBuilderRequirements> offeredVehicle(int id) {
  Ref<AssetBundleClass> package = MainController::allAssetManager->GetAssetFromID(id);
  if (!package) return nullptr;
  Ref<EngineClass> engine = package->object().find<EngineClass>();
  Ref<CoachClass> coach = package->object().find<CoachClass>();
  const bool isOffered = (engine && engine->_availableState == AvailableState::available) ||
                         (coach && coach->_availableState == AvailableState::available);
  return isOffered ? package->object().find<TrainBuilderRequirements>() : nullptr;
}

void mergeBuild(BuilderDataValue& local, const BuilderDataValue& remote, float totalBlueprint) {
  raiseTo(local.havingBluePrint, remote.havingBluePrint);
  raiseTo(local.selfBought, remote.selfBought);
  const bool isBuiltThere = remote.isBuild || totalBlueprint <= static_cast<float>(remote.havingBluePrint);
  local.isBuild |= isBuiltThere;
  for (BuilderRequirementData& part : local._builderRequirementData) {
    part.bought |= isBuiltThere || local.havingBluePrint >= blueprintsForAllParts;
    for (const BuilderRequirementData& other : remote._builderRequirementData)
      if (other._type == part._type) part.bought |= other.bought;
  }
}

void mergeHornsAndSkins(BuilderDataValue& local, const BuilderDataValue& remote) {
  for (HornRequirementData& horn : local._hornRequirementData)
    for (const HornRequirementData& other : remote._hornRequirementData)
      if (other._hornId == horn._hornId) horn.isClaimed |= other.isClaimed;
  for (SkinRequirementData& skin : local._skinRequirementData)
    for (const SkinRequirementData& other : remote._skinRequirementData)
      if (other._skinType == skin._skinType) skin.isClaimed |= other.isClaimed;
}

void mergeCondition(BuilderDataValue& local, const BuilderDataValue& remote) {
  raiseTo(local.trainDataDetails.storedKiloMeter, remote.trainDataDetails.storedKiloMeter);
  for (ServicingRequirementData& item : local._servicingRequirementData)
    for (const ServicingRequirementData& other : remote._servicingRequirementData)
      if (other._servicingId == item._servicingId && other.servicingValue > item.servicingValue) item = other;
}

void mergeGarage(const Shared<BuilderData>& remote) {
  BuilderData& local = *MainController::builderData;
  if (!remote) return local.SerializedBuilderData();
  for (const Shared<BuilderDataValue>& vehicle : local._builderDataValue) {
    Ref<TrainBuilderRequirements> requirements = offeredVehicle(vehicle->builderId);
    Shared<BuilderDataValue> other = remote->GetBuilderData(vehicle->builderId);
    if (!requirements || !other) continue;
    mergeBuild(*vehicle, *other, requirements->totalBlueprint);
    mergeHornsAndSkins(*vehicle, *other);
    if (!local.isConditionRestored) mergeCondition(*vehicle, *other);
  }
  local.isConditionRestored = true;
  local.Init();  // saves, and updates the catalogues' blueprint counts, to which the next reward is added
}

// Rail network --------------------------------------------------------------------------------------------------------

void mergeStation(RouteNetworkDataValue& local, const RouteNetworkDataValue& remote) {
  local.isAvailable |= remote.isAvailable;
  for (AnnouncementData& announcement : local.announcementData)
    for (const AnnouncementData& other : remote.announcementData)
      if (other.announcementId == announcement.announcementId)
        announcement.announcementStatus |= other.announcementStatus;
}

void mergeNetwork(const Shared<RouteNetworkData>& remote) {
  RouteNetworkData& local = *MainController::routeNetworkData;
  if (!remote) return local.SerializedrouteNetworkDataData();
  for (const Shared<RouteNetworkDataValue>& station : local.networkDataValue) {
    Ref<CityClass> city = MainController::routeInfo->GetCityClassFromID(station->builderId);
    Shared<RouteNetworkDataValue> other = remote->GetRouteNetworkAvailable(station->builderId);
    if (city && city->_availableState == AvailableState::available && other) mergeStation(*station, *other);
  }
  local.Init();  // saves, and opens the stations in the catalogue
}

// Seasons -------------------------------------------------------------------------------------------------------------

// The same level in this install's record, wherever an update has moved it. Null if there is none.
Shared<CareerSeasonLevel> counterpart(const CareerSeasonLevel& remote) {
  for (const CareerSeasonChapter& chapter : MainController::seasonCareerData->careerSeasonChapters)
    for (const Shared<CareerSeasonLevel>& level : chapter.seasonLevel)
      if (level->assetId == remote.assetId && level->eventEnum == remote.eventEnum) return level;
  return nullptr;
}

void mergeLevel(CareerSeasonLevel& local, const CareerSeasonLevel& remote) {
  raiseTo(local.state_Chapter_Level, remote.state_Chapter_Level);
  local.isClaimed |= remote.isClaimed;  // or a restored level would pay its reward again
  // The levels that delivered these come back as finished and claimed, and won't deliver again.
  for (TradeItem item : remote.tradeItemDelivery)
    if (!local.tradeItemDelivery.contains(item)) local.tradeItemDelivery.add(item);
}

void mergeSeasons(const Shared<SeasonCareerData>& remote) {
  SeasonCareerData& local = *MainController::seasonCareerData;
  if (remote)
    for (const CareerSeasonChapter& chapter : remote->careerSeasonChapters)
      for (const Shared<CareerSeasonLevel>& other : chapter.seasonLevel)
        if (Shared<CareerSeasonLevel> level = other ? counterpart(*other) : nullptr) mergeLevel(*level, *other);
  for (int chapter = 0; chapter < local.careerSeasonChapters.count(); ++chapter)
    if (!local.ChapterIsLocked(chapter)) local.UnlockChapter(chapter);  // with the level after the restored ones
  local.SerializedSeasonCareerData();
}

}  // namespace

namespace cloud {

bool isMirrored(SaveGameEnum kind) {
  return kind == playerKind || kind == garageKind || kind == networkKind || kind == seasonKind;
}

std::string snapshotName(SaveGameEnum kind) { return nameOf(kind) + "2021"; }

void LoadSaveData(SaveGameEnum kind, const std::string& snapshotText) {
  saveTogether([&] {
    if (kind == playerKind) mergeWallet(recordIn<PlayerData>(kind, snapshotText));
    if (kind == garageKind) mergeGarage(recordIn<BuilderData>(kind, snapshotText));
    if (kind == networkKind) mergeNetwork(recordIn<RouteNetworkData>(kind, snapshotText));
    if (kind == seasonKind) mergeSeasons(recordIn<SeasonCareerData>(kind, snapshotText));
  });
}

bool isFirstRestoreOver(SaveGameEnum kind) {
  if (kind == playerKind) return MainController::playerdata->isPlayerDataSaved;
  if (kind == garageKind) return MainController::builderData->isConditionRestored;
  return true;
}

void setFirstRestoreOver(SaveGameEnum kind, bool isOver) {
  if (isFirstRestoreOver(kind) == isOver) return;
  if (kind == playerKind) {
    MainController::playerdata->isPlayerDataSaved = isOver;
    MainController::playerdata->SerializedPlayerData();
  } else if (kind == garageKind) {
    MainController::builderData->isConditionRestored = isOver;
    MainController::builderData->SerializedBuilderData();
  }
}

}  // namespace cloud
