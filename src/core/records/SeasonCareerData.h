// The player's season progress: each chapter's level states in catalogue order, and the current selection. Story levels
// are looked up by event and map levels by content id, in the selected chapter; the first match wins.
#pragma once

#include "content/TradeItem.h"
#include "core/saves/SavedRecord.h"
#include "platform/services/Calendar.h"
#include "stage/EventEnum.h"

class SeasonChapterLevel;
enum class TypeOfLevel : int;

ENUM(State_Chapter_Level, locked, playable, finished)

struct CareerSeasonLevel {
  int assetId = 0;
  EventEnum eventEnum = EventEnum::none;
  bool isClaimed = false, isClicked = false;
  int chapterLevelIndex = 0;  // the part reached in a multi-part level
  State_Chapter_Level state_Chapter_Level = State_Chapter_Level::locked;
  List<TradeItem> tradeItemDelivery;
  DESCRIBED_RECORD
};

struct CareerSeasonChapter {
  State_Chapter_Level state_Chapter_Level = State_Chapter_Level::locked;
  List<Shared<CareerSeasonLevel>> seasonLevel;
  DESCRIBED_RECORD
};

class SeasonCareerData : public SerializationKestrova {
 public:
  int rewardValue = 0;
  DateTime chestBoxTimer;
  List<CareerSeasonChapter> careerSeasonChapters;
  int chapterSelection = 0;
  int dummychapterSelection = 0, tempchapterSelection = 0;  // for the season lobby
  int levelSelection = 0;
  bool isAuto = false, inGameAdsShowed = false, isGameSucess = false;

  void SerializedSeasonCareerData();
  void DeSerializedSeasonCareerData();
  bool isIntact() const;  // no level is null
  // Adds the chapters and levels that the catalogue has and the record doesn't, and saves.
  void Init();
  void followCatalogue();  // puts chapters and levels into the catalogue's order

  // Queries
  int GetCareerIndex(EventEnum eventEnum) const;  // -1: none
  State_Chapter_Level GetChapterStateLevel(EventEnum eventEnum) const;
  int GetPlayableIndex() const;      // the level to preselect
  bool UnlockedLevelStatus() const;  // every story level is done
  int ReturnChapterHideLevelIndex(EventEnum eventEnum) const;
  int GetLevelIndexSeasonLevel(int levelId) const;  // in the catalogue; 0: none
  State_Chapter_Level GetLevelStatus(int chapterIndex, int assetId) const;
  Shared<CareerSeasonLevel> GetSelectedSavedData(int levelId) const;
  bool GetClaimedStatusLevelIndex(int assetId) const;
  bool IstradeItemAvailable(const CareerSeasonLevel& level, TradeItem tradeItem) const;
  int NextLevelIndex(int chapterIndex) const;  // the first level that is offered and not finished, or -1
  int UnlockIndex() const;                     // the chapter that the main menu shows
  bool ChapterIsLocked(int index) const;
  bool CheckPreviousIsLocked(int index) const;                             // the chapter is ready to be unlocked
  int ClaimedLevelIndex(int chapterIndex, TypeOfLevel typeOfLevel) const;  // a level with an unclaimed reward, or -1
  int GetLevelClaimId(int chapterIndex) const;
  int ReturnCurrentLevelIndex() const;

  // Changes
  void selectChapter(int index);                  // with its first level, if another one was selected
  void UnlockChapter(int index);                  // opens its first level, and the first available one
  void ChangeFinishedState(EventEnum eventEnum);  // also unlocks the next available level; saves
  void ChangeFinishedState(Ref<SeasonChapterLevel> seasonChapterLevel);
  void ChangeLevelStatus(int chapterIndex, int assetId, State_Chapter_Level state);
  void ChangeLevelStatus();                             // unlocks levels that depend on claimed ones; saves
  void ClaimedStatusChanged(int assetId);               // saves
  void FeedChapterHideLevelIndex(EventEnum eventEnum);  // advances to the next part, wrapping round; saves
  void ResetChapterLevel(EventEnum eventEnum);          // saves
  void ResetChapterSubLevel();                          // saves

  // The game does not use these.
  int GetLastUnlockedIndex() const;
  int GetLevelIndexSavedData(int levelId) const;  // -1: none
  bool IsCompletedAllLevels() const;
  Ref<SeasonChapterLevel> GetCurrentChapeterLevel(int season) const;
  void ClaimedObjectiveStatus(int assetId, bool isClaimed);  // saves
  void ChangeIsClickedState(int levelId);
  void AddMileStoneTradeItem(int chapterIndex, int assetId, TradeItem tradeItem);

  DESCRIBED_RECORD

 private:
  const List<Shared<CareerSeasonLevel>>& levels(int chapterIndex) const;  // empty where there is no such chapter
  const List<Shared<CareerSeasonLevel>>& selectedLevels() const { return levels(chapterSelection); }
  Shared<CareerSeasonLevel> levelOf(EventEnum eventEnum) const;
  Shared<CareerSeasonLevel> levelOf(int chapterIndex, int assetId) const;
  void rebuildOldChapters();
  bool isOfToday(int chapterIndex) const;  // has the same levels as the catalogue
};
