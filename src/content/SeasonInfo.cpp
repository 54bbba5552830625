/*
 * Answers which chapters and levels are locked, finished or next by pairing the catalogue with the
 * saved progress. The level counts and next-level queries first build the list of offered levels,
 * then count or search it; the lock queries ask the save by chapter index, and the event queries
 * search the catalogue alone. Progress is read through MainController::seasonCareerData, which
 * must be set before such a query. AfterFinished is the one that writes, to the builder and route
 * data.
 */
#include "content/SeasonInfo.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/AllAssetManager.h"
#include "core/records/BuilderData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "events/ListOfEventItem.h"
#include "garage/network/RailNetworkData.h"
#include "network/cities/Routeinfo.h"

RECORD_DESCRIPTION(SeasonDetails, gameValue, seasonName, titleCard, seasonCard, heroPose, _seasontype, isAvailable,
                   seasonNumber)
RECORD_DESCRIPTION(SeasonRewardDetails, applicableCoach, applicableEngine, applicableStationListList, payloadItems,
                   routeId)
RECORD_DESCRIPTION(DependencyDetailsData, dependencyChapterLevel)
RECORD_DESCRIPTION(LevelDetailsData, assetId, icon, title, isVisible, levelBasedType, typeOfLevel, eventUsingPlace,
                   levelPlayableReward, levelPlayableType, beforeEventEnum, afterEventEnum, listOfEventItem,
                   isSpecialLevel, isScoreMechanismReward, description, sucessMessage, leverType, dependency,
                   isHelpNeeded, dependencyDetailsData)
RECORD_DESCRIPTION(StationPositionDetails, splineName, forwardPosition, backwardPosition)
RECORD_DESCRIPTION(StationStationDetails, stationName, stationPositionDetails)
RECORD_DESCRIPTION(PlayingData, ticketNeeded, endScreenCloseType, _gameDataForCareerWeekDays, stationDataDetails)
RECORD_DESCRIPTION(InGameSpecialCase, isAutoStopEnable)
DESCRIPTION(SeasonChapterLevel, Component, levelDetails, levelDetailsData, playing, playingData, levelstatus,
            availableState, specialCaseInGame, _inGameSpecialCase)
DESCRIPTION(SeasonChapter, Component, seasonChapterLevels, seasonDetails, seasonRewardDetails)
DESCRIPTION(SeasonInfo, Component, seasonChapterLevel, _tradeChapterPlayable, _mainVariableMapTrade, seasonChapters)

namespace {

const SeasonCareerData& progress() { return *MainController::seasonCareerData; }

// The levels that catalogue and save both have, as far as they are offered.
struct Offered {
  // The position in the chapter's full level list, not among the offered ones: if level 1 is
  // unavailable, levels 0 and 2 keep the indices 0 and 2.
  int index;
  Ref<SeasonChapterLevel> level;
  Shared<CareerSeasonLevel> saved;
};

List<Offered> offered(const List<Ref<SeasonChapter>>& chapters, int chapter) {
  List<Offered> found;
  // A chapter that either side lacks gives an empty list, so TotalLevels is 0 and
  // IsLastLevelLocked is true for it.
  if (chapter < 0 || chapter >= progress().careerSeasonChapters.count() || chapter >= chapters.count()) return found;
  const auto& saved = progress().careerSeasonChapters[chapter].seasonLevel;
  const auto& levels = chapters[chapter]->seasonChapterLevels;
  // The shorter list sets the limit: with 5 saved levels and 7 in the catalogue, only 0 to 4 are
  // considered.
  for (int i = 0; i < std::min(saved.count(), levels.count()); ++i)
    if (levels[i]->availableState == AvailableState::available) found.add({i, levels[i], saved[i]});
  return found;
}

bool isFinished(const Offered& level) { return level.saved->state_Chapter_Level == State_Chapter_Level::finished; }

// Gives the catalogue index of the first level still to finish, or -1 when none is left or the
// list is empty.
int firstUnfinished(const List<Offered>& levels) {
  for (const Offered& level : levels)
    if (!isFinished(level)) return level.index;
  return -1;
}

}  // namespace

void SeasonChapterLevel::onCreated() {
  // Takes the id from the package on the same object, which is what GetSeasonChapterLevel
  // compares. A level without a package keeps the id it had.
  if (Ref<AssetBundleClass> package = object().find<AssetBundleClass>()) levelDetailsData.assetId = package->id;
}

Ref<SeasonChapterLevel> SeasonChapter::GetSeasonChapterLevel(int levelId) const {
  for (const Ref<SeasonChapterLevel>& level : seasonChapterLevels)
    if (level->levelDetailsData.assetId == levelId) return level;
  return nullptr;
}

void SeasonChapter::AfterFinished() {
  // One available level that is not finished ends the call before anything is given. Unavailable
  // levels do not hold the rewards back. The state is looked up by the level's story event here,
  // not by its index.
  for (const Ref<SeasonChapterLevel>& level : seasonChapterLevels)
    if (level->availableState == AvailableState::available &&
        progress().GetChapterStateLevel(level->playingData._gameDataForCareerWeekDays->_chapterEventType) !=
            State_Chapter_Level::finished)
      return;

  auto giveVehicle = [](const Ref<AssetBundleClass>& package) {
    Ref<TrainBuilderRequirements> vehicle = package->object().find<TrainBuilderRequirements>();
    // The whole part of the total is passed for both numbers, so a total of 12.5 would give 12 and
    // 12.
    int all = truncated(vehicle->totalBlueprint);
    MainController::builderData->SetBluePrintValueManual(vehicle->id, all, all);
    MainController::builderData->BuilderDataFeedSepartelyRequirement(vehicle->id);
  };
  // Engines, coaches and stations are granted inside one saveTogether call; a new kind of reward
  // belongs in it too.
  saveTogether([&] {
    for (TrainEngine engine : seasonRewardDetails.applicableEngine)
      giveVehicle(MainController::allAssetManager->GetEngineClassFromCareer(engine));
    for (TrainCoach coach : seasonRewardDetails.applicableCoach)
      giveVehicle(MainController::allAssetManager->GetCoachClassFromCareer(coach));
    for (StationName station : seasonRewardDetails.applicableStationListList)
      MainController::routeNetworkData->SetBuilderData(
          MainController::routeInfo->GetCityClassFromStationName(station)->_railNetworkData, true);
  });
}

Ref<AssetBundleClass> SeasonInfo::GetAssetBundleClass(EventEnum id) const {
  for (const Ref<SeasonChapter>& chapter : seasonChapters)
    for (const Ref<SeasonChapterLevel>& level : chapter->seasonChapterLevels) {
      // Not every level need have day data, hence the test before the read. Only the event that
      // the level itself plays is matched here; the events before and after it are matched by
      // GetAssetBundleClassForMenu.
      const Shared<GameDataForCareerWeekDays>& day = level->playingData._gameDataForCareerWeekDays;
      if (day && day->_chapterEventType == id) return level->object().find<AssetBundleClass>();
    }
  return nullptr;
}

Ref<AssetBundleClass> SeasonInfo::GetAssetBundleClassForMenu(EventEnum id) const {
  for (const Ref<SeasonChapter>& chapter : seasonChapters)
    for (const Ref<SeasonChapterLevel>& level : chapter->seasonChapterLevels)
      if (level->levelDetailsData.beforeEventEnum == id || level->levelDetailsData.afterEventEnum == id)
        return level->object().find<AssetBundleClass>();
  return nullptr;
}

bool SeasonInfo::IsLockedAnyChapter() const {
  for (int i = 0; i < seasonChapters.count(); ++i)
    if (progress().ChapterIsLocked(i)) return true;
  return false;
}

int SeasonInfo::LockedChapterValue() const {
  for (int i = 0; i < seasonChapters.count(); ++i)
    if (progress().ChapterIsLocked(i)) return seasonChapters[i]->seasonDetails.gameValue;
  // 0 means that no chapter is locked, but a locked chapter with a gameValue of 0 gives the same.
  return 0;
}

int SeasonInfo::GetLockedChapterIndex() const {
  // Unavailable chapters are passed over, which LockedChapterValue does not do. If chapter 1 is
  // locked but unavailable and chapter 2 is locked and available, this gives 2 while
  // LockedChapterValue gives the price of chapter 1.
  for (int i = 0; i < seasonChapters.count(); ++i)
    if (seasonChapters[i]->seasonDetails.isAvailable && progress().ChapterIsLocked(i)) return i;
  return 0;
}

float SeasonInfo::RemainingLevels(int index) const {
  // Counts the levels already done, each once even when both finished and claimed: of 5 offered
  // levels with 2 finished and 1 other claimed, the result is 3.
  return static_cast<float>(std::ranges::count_if(offered(seasonChapters, index), [](const Offered& level) {
    return level.saved->isClaimed || isFinished(level);
  }));
}

float SeasonInfo::TotalLevels(int index) const { return static_cast<float>(offered(seasonChapters, index).count()); }

bool SeasonInfo::IsLastLevelLocked(int index) const { return firstUnfinished(offered(seasonChapters, index)) < 0; }

int SeasonInfo::PlayableIndex() const {
  // The -1 for a chapter with nothing left becomes 0, its first level.
  return std::max(firstUnfinished(offered(seasonChapters, progress().chapterSelection)), 0);
}

int SeasonInfo::LockedIndex() const {
  // Chapters with nothing offered count as done and are skipped, so the result is the first
  // chapter with an offered level to finish. Failing that, the current selection stands.
  for (int i = 0; i < seasonChapters.count(); ++i)
    if (!IsLastLevelLocked(i)) return i;
  return progress().chapterSelection;
}
