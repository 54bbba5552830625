/*
 * Keeps the player's saved levels in step with the season catalogue and answers which are locked,
 * playable, finished or claimed. Loading replaces the shared record, then Init() puts its levels
 * into catalogue order, repairs their states and saves. Much of the later code relies on that
 * order, because it uses one index for both the saved and the catalogue list. Levels are shared
 * objects, so a change to a looked-up level is a change to the record, but it is stored only when
 * SerializedSeasonCareerData() runs.
 */
#include "core/records/SeasonCareerData.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/SeasonInfo.h"
#include "core/start/MainController.h"
#include "events/EventSystemManager.h"
#include "platform/services/Preferences.h"
#include "stage/Stage.h"

using stage::inSeason;

RECORD_DESCRIPTION(CareerSeasonLevel, assetId, eventEnum, isClaimed, isClicked, chapterLevelIndex, state_Chapter_Level,
                   tradeItemDelivery)
RECORD_DESCRIPTION(CareerSeasonChapter, state_Chapter_Level, seasonLevel)
RECORD_DESCRIPTION(SeasonCareerData, rewardValue, chestBoxTimer, careerSeasonChapters, chapterSelection,
                   dummychapterSelection, tempchapterSelection, levelSelection, isAuto, inGameAdsShowed, isGameSucess)

namespace {

using SavedLevel = Shared<CareerSeasonLevel>;
using SavedLevels = List<SavedLevel>;
using CatalogueLevels = List<Ref<SeasonChapterLevel>>;
constexpr State_Chapter_Level locked = State_Chapter_Level::locked, playable = State_Chapter_Level::playable,
                              finished = State_Chapter_Level::finished;

// Needs seasonInfo to be set. Init() returns early without it; the other callers expect it to
// exist already.
const List<Ref<SeasonChapter>>& catalogue() { return MainController::seasonInfo->seasonChapters; }

// A level without week-day data gets EventEnum::none, which is also the default in a saved level,
// so isSame() tells such levels apart by content id alone.
EventEnum eventOf(const Ref<SeasonChapterLevel>& level) {
  const Shared<GameDataForCareerWeekDays>& day = level->playingData._gameDataForCareerWeekDays;
  return day ? day->_chapterEventType : EventEnum::none;
}

int contentOf(const Ref<SeasonChapterLevel>& level) { return level->levelDetailsData.assetId; }
bool isAvailable(const Ref<SeasonChapterLevel>& level) { return level->availableState == AvailableState::available; }

// How many parts a story event has.
int partsOf(EventEnum event) {
  // A missing manager or entry gives 0 parts, which makes FeedChapterHideLevelIndex() stay at part
  // 0 and GetPlayableIndex() return 0.
  if (!MainController::_eventSystemManager) return 0;
  const List_Of_Event* entry = MainController::_eventSystemManager->GetListEventBaseClass(event);
  return entry ? entry->subLevelCount : 0;
}

// Both ids must match. If an update changes either one, the catalogue's level counts as new and
// starts without the old progress.
bool isSame(const SavedLevel& saved, const Ref<SeasonChapterLevel>& level) {
  return saved->assetId == contentOf(level) && saved->eventEnum == eventOf(level);
}

// Searches every chapter, so a level that has moved to another season is still found, and
// followCatalogue() does not leave a second entry in its old chapter.
bool isInCatalogue(const SavedLevel& saved) {
  return std::ranges::any_of(catalogue(), [&](const Ref<SeasonChapter>& chapter) {
    return std::ranges::any_of(chapter->seasonChapterLevels, [&](const auto& level) { return isSame(saved, level); });
  });
}

// State and claim flags keep their defaults, so the level starts locked and unclaimed until
// UnlockChapter() or a dependency opens it.
SavedLevel newLevel(const Ref<SeasonChapterLevel>& level) {
  auto added = SavedLevel::make();
  added->assetId = contentOf(level);
  added->eventEnum = eventOf(level);
  return added;
}

bool waitsForReward(const SavedLevel& level) { return level->state_Chapter_Level == finished && !level->isClaimed; }

}  // namespace

// Saving and loading --------------------------------------------------------------------------------------------------

void SeasonCareerData::SerializedSeasonCareerData() {
  saveRecord(MainController::seasonCareerData, SaveGameEnum::SeasonCareerTVQ_New);
}

// Loads before the catalogue is compared, so that a fresh record never overwrites a save.
void SeasonCareerData::DeSerializedSeasonCareerData() {
  // Holds on to the current record, so that replacing the shared pointer during the load can't
  // destroy the object this method may be running on.
  Shared<SeasonCareerData> before = MainController::seasonCareerData;
  // This save matters when there is no catalogue yet, because Init() then returns before its own
  // save.
  if (loadRecord(MainController::seasonCareerData, SaveGameEnum::SeasonCareerTVQ_New) == Found::nothing)
    SerializedSeasonCareerData();
  // Goes through the shared pointer and not through this object, since the load may have put
  // another record there.
  MainController::seasonCareerData->Init();
}

// The lookups below dereference levels without a null check, so they depend on this holding.
bool SeasonCareerData::isIntact() const {
  return std::ranges::none_of(careerSeasonChapters,
                              [](const CareerSeasonChapter& chapter) { return chapter.seasonLevel.contains(nullptr); });
}

void SeasonCareerData::Init() {
  if (!MainController::seasonInfo) return;
  // Has to come before followCatalogue(), which refills the chapters emptied here. In the opposite
  // order they would be left without levels.
  rebuildOldChapters();
  followCatalogue();
  for (int* season : {&chapterSelection, &dummychapterSelection, &tempchapterSelection})
    if (*season < 0 || *season >= catalogue().count()) *season = 0;  // a newer version of the game may have more

  // A finished level implies that the open levels before it are finished; the first keeps its own state. Those that an
  // update has added are offered next, and stay to be played.
  for (int chapter = 0; chapter < careerSeasonChapters.count(); ++chapter) {
    // Walks backwards so that a finished level affects those before it. With all levels available,
    // finished, playable, playable, finished, playable becomes finished, playable, finished,
    // finished, playable: index 1 is the next level and stays open, index 2 is closed, and index 4
    // lies after the last finished one.
    bool reached = false;
    for (int i = levels(chapter).count() - 1; i > 0; --i) {
      State_Chapter_Level& state = levels(chapter)[i]->state_Chapter_Level;
      reached |= state == finished;
      if (reached && state == playable && i != NextLevelIndex(chapter)) state = finished;
    }
  }
  // Opens the next level in chapters that were already open. A chapter without levels also counts
  // as not locked, but UnlockChapter() ignores it.
  for (int chapter = 0; chapter < catalogue().count(); ++chapter)
    if (!ChapterIsLocked(chapter)) UnlockChapter(chapter);
  SerializedSeasonCareerData();
}

// Two chapters have changed since their first release; older progress in them can't be carried over.
void SeasonCareerData::rebuildOldChapters() {
  constexpr int levelsOfFirstRelease = 11;
  if (careerSeasonChapters.count() > 1 && catalogue().count() > 1) {
    // Clears the second chapter only if it holds more than 11 levels and more than the catalogue
    // has. With 12 in the catalogue, 15 saved levels are dropped, while 12 or fewer are kept.
    SavedLevels& levels = careerSeasonChapters[1].seasonLevel;
    int now = catalogue()[1]->seasonChapterLevels.count();
    if (levels.count() > levelsOfFirstRelease && levels.count() > now) levels.clear();
  }
  constexpr const char* key = "season3quellin";
  // Makes the step below run once. The preference is set even if nothing was cleared, so later
  // differences in the last chapter are merged by followCatalogue() and keep their progress.
  if (preferences::getInt(key) != 0) return;
  // A save that already has the current levels (only the preferences were lost) is kept.
  int last = catalogue().count() - 1;
  // The upper bound skips a record that lacks this chapter, such as a fresh one, as there is
  // nothing to clear.
  if (last >= 0 && last < careerSeasonChapters.count() && !isOfToday(last))
    careerSeasonChapters[last].seasonLevel.clear();
  preferences::set(key, 1);
}

// Length and order count too, so a moved level is enough to make it false. A chapter missing from
// the record compares as an empty list.
bool SeasonCareerData::isOfToday(int chapterIndex) const {
  return std::ranges::equal(levels(chapterIndex), catalogue()[chapterIndex]->seasonChapterLevels, isSame);
}

// Levels keep their progress wherever an update has moved them, also to another season.
void SeasonCareerData::followCatalogue() {
  // Gathered from all chapters before any is rewritten, so a level that moves from chapter 2 to
  // chapter 0 is still found. The list shares the level objects, and their progress moves with
  // them.
  SavedLevels known;
  for (const CareerSeasonChapter& chapter : careerSeasonChapters) known.addAll(chapter.seasonLevel);
  while (careerSeasonChapters.count() < catalogue().count()) careerSeasonChapters.add({playable, {}});

  for (int chapter = 0; chapter < catalogue().count(); ++chapter) {
    if (isOfToday(chapter)) continue;
    const bool isMap = catalogue()[chapter]->seasonDetails._seasontype == Seasontype::MapView;
    // Read before the list is replaced, because the new first level may be a fresh, locked one. A
    // chapter without saved levels starts open only if it is a map or the first chapter.
    const bool isOpen = levels(chapter).empty() ? isMap || chapter == 0 : !ChapterIsLocked(chapter);
    SavedLevels ordered;
    for (const Ref<SeasonChapterLevel>& level : catalogue()[chapter]->seasonChapterLevels) {
      // Reuses the saved level where there is one. With A and B saved and A, X, B in the
      // catalogue, the result is A, X, B, with X new and locked.
      const auto found = std::ranges::find_if(known, [&](const SavedLevel& saved) { return isSame(saved, level); });
      ordered.add(found == known.end() ? newLevel(level) : *found);
      // Which story level comes next follows from the finished ones.
      if (!isMap && ordered.back()->state_Chapter_Level == playable) ordered.back()->state_Chapter_Level = locked;
    }
    // A newer version of the game may have more levels.
    for (const SavedLevel& saved : levels(chapter))
      if (!isInCatalogue(saved)) ordered.add(saved);
    // Catalogue levels fill the front and unknown ones follow, so an index below the catalogue's
    // count means the same level in both lists.
    careerSeasonChapters[chapter].seasonLevel = ordered;
    // The loop above locked the playable story levels again, so an open chapter needs its next
    // level reopened here.
    if (isOpen) UnlockChapter(chapter);
  }
}

// Looking up ----------------------------------------------------------------------------------------------------------

const SavedLevels& SeasonCareerData::levels(int chapterIndex) const {
  // Static, so the returned reference stays valid, and callers can loop over a chapter that does
  // not exist without checking first.
  static const SavedLevels none;
  bool exists = chapterIndex >= 0 && chapterIndex < careerSeasonChapters.count();
  return exists ? careerSeasonChapters[chapterIndex].seasonLevel : none;
}

SavedLevel SeasonCareerData::levelOf(EventEnum eventEnum) const {
  int i = GetCareerIndex(eventEnum);
  return i < 0 ? nullptr : selectedLevels()[i];
}

SavedLevel SeasonCareerData::levelOf(int chapterIndex, int assetId) const {
  for (const SavedLevel& level : levels(chapterIndex))
    if (level->assetId == assetId) return level;
  return nullptr;
}

// Levels without an event share EventEnum::none, so asking for that value gives the first of them.
int SeasonCareerData::GetCareerIndex(EventEnum eventEnum) const {
  const SavedLevels& all = selectedLevels();
  for (int i = 0; i < all.count(); ++i)
    if (all[i]->eventEnum == eventEnum) return i;
  return -1;
}

// An event that the selected chapter does not have reads as locked.
State_Chapter_Level SeasonCareerData::GetChapterStateLevel(EventEnum eventEnum) const {
  SavedLevel level = levelOf(eventEnum);
  return level ? level->state_Chapter_Level : locked;
}

int SeasonCareerData::GetPlayableIndex() const {
  const SavedLevels& saved = selectedLevels();
  const CatalogueLevels& offered = catalogue()[chapterSelection]->seasonChapterLevels;
  // The first level that is both playable and available decides. If index 3 is found, the result
  // is 3 when its event has parts and 0 when it has none. The remembered selection is used only
  // when no level qualifies.
  for (int i = 0; i < std::min(saved.count(), offered.count()); ++i) {
    if (saved[i]->state_Chapter_Level == playable && isAvailable(offered[i]))
      return partsOf(saved[i]->eventEnum) > 0 ? i : 0;
  }
  return MainController::seasonCareerData->levelSelection;
}

int SeasonCareerData::GetLastUnlockedIndex() const {
  const SavedLevels& all = selectedLevels();
  // Stops before index 0, which is the answer both for an empty chapter and for one where nothing
  // later is open.
  for (int i = all.count() - 1; i > 0; --i)
    if (all[i]->state_Chapter_Level != locked) return i;
  return 0;
}

// Each chapter is checked against its own levels.
bool SeasonCareerData::UnlockedLevelStatus() const {
  for (int chapter = 0; chapter < catalogue().count(); ++chapter) {
    const CatalogueLevels& offered = catalogue()[chapter]->seasonChapterLevels;
    const SavedLevels& saved = levels(chapter);
    // The saved list may be longer than the catalogue's, so the loop is limited to indexes that
    // both have. Unavailable levels don't count against completion.
    for (int i = 0; i < std::min(saved.count(), offered.count()); ++i)
      if (saved[i]->state_Chapter_Level != finished && isAvailable(offered[i])) return false;
  }
  return true;
}

int SeasonCareerData::ReturnChapterHideLevelIndex(EventEnum eventEnum) const {
  SavedLevel level = levelOf(eventEnum);
  return level ? level->chapterLevelIndex : 0;
}

int SeasonCareerData::GetLevelIndexSavedData(int levelId) const {
  const SavedLevels& all = selectedLevels();
  for (int i = 0; i < all.count(); ++i)
    if (all[i]->assetId == levelId) return i;
  return -1;
}

// No match gives 0, the same as a match at the first level, whereas GetLevelIndexSavedData()
// returns -1.
int SeasonCareerData::GetLevelIndexSeasonLevel(int levelId) const {
  const CatalogueLevels& offered = catalogue()[chapterSelection]->seasonChapterLevels;
  for (int i = 0; i < offered.count(); ++i)
    if (contentOf(offered[i]) == levelId) return i;
  return 0;
}

State_Chapter_Level SeasonCareerData::GetLevelStatus(int chapterIndex, int assetId) const {
  SavedLevel level = levelOf(chapterIndex, assetId);
  return level ? level->state_Chapter_Level : locked;
}

SavedLevel SeasonCareerData::GetSelectedSavedData(int levelId) const { return levelOf(chapterSelection, levelId); }

// A level that the selected chapter lacks counts as unclaimed.
bool SeasonCareerData::GetClaimedStatusLevelIndex(int assetId) const {
  SavedLevel level = GetSelectedSavedData(assetId);
  return level && level->isClaimed;
}

bool SeasonCareerData::IstradeItemAvailable(const CareerSeasonLevel& level, TradeItem tradeItem) const {
  return level.tradeItemDelivery.contains(tradeItem);
}

int SeasonCareerData::NextLevelIndex(int chapterIndex) const {
  const SavedLevels& saved = levels(chapterIndex);
  if (chapterIndex >= catalogue().count()) return -1;
  const CatalogueLevels& offered = catalogue()[chapterIndex]->seasonChapterLevels;
  // Passes over levels that are not offered. If index 0 is finished, index 1 is unavailable and
  // index 2 is locked but available, the result is 2.
  for (int i = 0; i < std::min(saved.count(), offered.count()); ++i)
    if (isAvailable(offered[i]) && saved[i]->state_Chapter_Level != finished) return i;
  return -1;
}

// Remembers the latest available chapter that has levels and stops at the first for which
// IsLastLevelLocked() is false. If none stops the loop, the last remembered one is returned, or 0
// if there was none.
int SeasonCareerData::UnlockIndex() const {
  int last = 0;
  for (int chapter = 0; chapter < catalogue().count(); ++chapter) {
    if (levels(chapter).empty() || !catalogue()[chapter]->seasonDetails.isAvailable) continue;
    last = chapter;
    if (!MainController::seasonInfo->IsLastLevelLocked(chapter)) break;
  }
  return last;
}

// The first level alone decides, not the chapter's own state field. A chapter that is empty or
// missing is not locked.
bool SeasonCareerData::ChapterIsLocked(int index) const {
  return !levels(index).empty() && levels(index)[0]->state_Chapter_Level == locked;
}

// The lock is tested first, so an open, empty or missing chapter returns false before the
// catalogue is indexed.
bool SeasonCareerData::CheckPreviousIsLocked(int index) const {
  return ChapterIsLocked(index) && catalogue()[index]->seasonDetails._seasontype == Seasontype::CinematicSeason &&
         !MainController::seasonInfo->IsLastLevelLocked(index - 1);
}

int SeasonCareerData::ClaimedLevelIndex(int chapterIndex, TypeOfLevel) const {
  int id = GetLevelClaimId(chapterIndex);
  // The negative id must be caught here, since GetLevelIndexSeasonLevel() would turn it into 0, a
  // valid level.
  return id < 0 ? -1 : GetLevelIndexSeasonLevel(id);
}

int SeasonCareerData::GetLevelClaimId(int chapterIndex) const {
  for (const SavedLevel& level : levels(chapterIndex))
    if (waitsForReward(level)) return level->assetId;
  return -1;
}

int SeasonCareerData::ReturnCurrentLevelIndex() const {
  // A finished level whose reward is still waiting comes before any playable one. Only then is the
  // first playable level that is neither grand nor special looked for, with 0 as the fallback.
  int claimed = ClaimedLevelIndex(chapterSelection, TypeOfLevel::AllLevel);
  if (claimed >= 0) return claimed;
  const CatalogueLevels& offered = catalogue()[chapterSelection]->seasonChapterLevels;
  for (int i = 0; i < offered.count(); ++i) {
    const LevelDetailsData& details = offered[i]->levelDetailsData;
    if (details.typeOfLevel != TypeOfLevel::GrandLevel && !details.isSpecialLevel &&
        GetLevelStatus(chapterSelection, details.assetId) == playable)
      return i;
  }
  return 0;
}

bool SeasonCareerData::IsCompletedAllLevels() const {
  return std::ranges::all_of(catalogue()[chapterSelection]->seasonChapterLevels, [&](const auto& level) {
    SavedLevel saved = GetSelectedSavedData(contentOf(level));
    return saved && waitsForReward(saved);
  });
}

Ref<SeasonChapterLevel> SeasonCareerData::GetCurrentChapeterLevel(int season) const {
  const CatalogueLevels& offered = catalogue()[chapterSelection]->seasonChapterLevels;
  int count = std::min(catalogue()[season]->seasonChapterLevels.count(), offered.count());
  for (int i = 0; i < count; ++i)
    if (!GetClaimedStatusLevelIndex(contentOf(offered[i]))) return offered[i];
  return nullptr;
}

// Changing ------------------------------------------------------------------------------------------------------------

void SeasonCareerData::selectChapter(int index) {
  // Compared before the assignment below, so selecting the same chapter again keeps the level
  // selection. Nothing is saved here.
  if (index != chapterSelection) levelSelection = 0;
  chapterSelection = index;
}

void SeasonCareerData::UnlockChapter(int index) {
  const SavedLevels& all = levels(index);
  if (all.empty()) return;
  if (all[0]->state_Chapter_Level == locked) all[0]->state_Chapter_Level = playable;
  const int next = NextLevelIndex(index);
  // In a story chapter with states finished, locked, locked, the second level becomes playable if
  // it is available. In a map chapter only the first level is opened here; the others wait for
  // their dependencies in ChangeLevelStatus().
  if (next >= 0 && catalogue()[index]->seasonDetails._seasontype != Seasontype::MapView)
    all[next]->state_Chapter_Level = playable;
}

void SeasonCareerData::ChangeFinishedState(EventEnum eventEnum) {
  int i = GetCareerIndex(eventEnum);
  if (i < 0) return;
  const SavedLevels& all = selectedLevels();
  const CatalogueLevels& offered = catalogue()[chapterSelection]->seasonChapterLevels;
  all[i]->state_Chapter_Level = finished;
  // Skips levels that are not offered: after finishing index 2 with index 3 unavailable, index 4
  // is opened. A level that is already finished keeps its state.
  int next = i + 1;
  while (next < offered.count() && !isAvailable(offered[next])) ++next;
  if (next < all.count() && all[next]->state_Chapter_Level != finished) all[next]->state_Chapter_Level = playable;
  UnlockChapter(chapterSelection);  // also a level that an update has added further up
  SerializedSeasonCareerData();
}

// Neither saves nor opens another level; an unknown level is ignored.
void SeasonCareerData::ChangeFinishedState(Ref<SeasonChapterLevel> level) {
  if (SavedLevel saved = GetSelectedSavedData(contentOf(level))) saved->state_Chapter_Level = finished;
}

// Sets the state as given, even back to locked, and leaves saving to the caller.
void SeasonCareerData::ChangeLevelStatus(int chapterIndex, int assetId, State_Chapter_Level state) {
  if (SavedLevel level = levelOf(chapterIndex, assetId)) level->state_Chapter_Level = state;
}

void SeasonCareerData::ChangeLevelStatus() {
  for (const Ref<SeasonChapterLevel>& level : catalogue()[chapterSelection]->seasonChapterLevels) {
    // A single claimed level is enough to open the levels in its list, which are looked up in the
    // selected chapter.
    if (!GetClaimedStatusLevelIndex(contentOf(level))) continue;
    for (const Ref<SeasonChapterLevel>& next : level->levelDetailsData.dependencyDetailsData.dependencyChapterLevel) {
      SavedLevel saved = GetSelectedSavedData(contentOf(next));
      // Only locked levels change, so repeated calls never set a finished level back to playable.
      if (saved && saved->state_Chapter_Level == locked) saved->state_Chapter_Level = playable;
    }
  }
  SerializedSeasonCareerData();
}

void SeasonCareerData::ClaimedStatusChanged(int assetId) {
  SavedLevel level = GetSelectedSavedData(assetId);
  if (!level) return;
  // Must be set before the call below, which reads the claim flags to unlock dependent levels and
  // then saves the record.
  level->isClaimed = true;
  ChangeLevelStatus();
}

// Can also withdraw a claim. Unlike ClaimedStatusChanged(), it does not unlock dependent levels.
void SeasonCareerData::ClaimedObjectiveStatus(int assetId, bool isClaimed) {
  SavedLevel level = GetSelectedSavedData(assetId);
  if (!level) return;
  level->isClaimed = isClaimed;
  SerializedSeasonCareerData();
}

void SeasonCareerData::ChangeIsClickedState(int levelId) {
  if (SavedLevel level = GetSelectedSavedData(levelId)) level->isClicked = true;
}

void SeasonCareerData::AddMileStoneTradeItem(int chapterIndex, int assetId, TradeItem tradeItem) {
  for (const SavedLevel& level : levels(chapterIndex)) {
    // A level that already has the item is passed over, so an item is never listed twice for one
    // level.
    if (level->assetId != assetId || IstradeItemAvailable(*level, tradeItem)) continue;
    level->tradeItemDelivery.add(tradeItem);
    return;
  }
}

void SeasonCareerData::FeedChapterHideLevelIndex(EventEnum eventEnum) {
  SavedLevel level = levelOf(eventEnum);
  if (!level) return;
  // The index runs from 0 up to and including the number of parts: with 3 parts it goes 0, 1, 2, 3
  // and back to 0. With no parts it stays 0.
  level->chapterLevelIndex = level->chapterLevelIndex < partsOf(eventEnum) ? level->chapterLevelIndex + 1 : 0;
  SerializedSeasonCareerData();
}

void SeasonCareerData::ResetChapterLevel(EventEnum eventEnum) {
  SavedLevel level = levelOf(eventEnum);
  // Resets only after the last part and during a season: with 3 parts, index 3 returns to 0, while
  // index 2 is kept.
  if (!level || !inSeason() || level->chapterLevelIndex < partsOf(eventEnum)) return;
  level->chapterLevelIndex = 0;
  SerializedSeasonCareerData();
}

void SeasonCareerData::ResetChapterSubLevel() {
  for (const SavedLevel& level : selectedLevels()) level->chapterLevelIndex = 0;
  SerializedSeasonCareerData();
}
