// The season catalogue: the story's chapters with their levels, and what a finished chapter brings. Chapter i and its
// level j are chapter i and level j of the saved progress (SeasonCareerData), which the queries read too.
#pragma once

#include "content/AssetBundleClass.h"
#include "network/RailVocabulary.h"
#include "platform/drawing/Texture.h"
#include "stage/EventEnum.h"
#include "stage/TripType.h"

class ListOfEventItem;
class SeasonChapterLevel;
struct GameDataForCareerWeekDays;

ENUM(Seasontype, CinematicSeason, MapView)
ENUM(TypeOfAds, NoAds, LevelStartAds, BonusAds)
ENUM(SeasonRewardtype, none, Both, gems, cash, ticket, building, bluePrints, rp)
ENUM(LevelBasedType, Playable, Build, RewardOnly)
ENUM(ConversationType, None, Auto, Manual)
ENUM(LevelPlayableReward, Manual, Auto)
ENUM(LevelPlayableType, Manual, Auto)
ENUM(AvailableStatus, NotAvailable, Available)
ENUM(EventUsingPlace, None, MenuSeasonEvent, GamePlayEvent, Both)
ENUM(TypeOfLevel, MainLevel, GrandLevel, TradeLevel, AllLevel)
ENUM(LeverType, Both, Accelerator)

struct SeasonDetails {
  int gameValue = 0;  // the gems that the chapter costs
  std::string seasonName;
  Asset<Texture> titleCard, seasonCard;
  List<Asset<Texture>> heroPose;
  Seasontype _seasontype = Seasontype::CinematicSeason;
  bool isAvailable = true;
  int seasonNumber = 0;
  DESCRIBED_RECORD
};

struct SeasonRewardDetails {
  List<TrainCoach> applicableCoach;
  List<TrainEngine> applicableEngine;
  List<StationName> applicableStationListList;
  List<int> payloadItems, routeId;
  DESCRIBED_RECORD
};

struct DependencyDetailsData {
  List<Ref<SeasonChapterLevel>> dependencyChapterLevel;  // they open when this level's reward is claimed
  DESCRIBED_RECORD
};

struct LevelDetailsData {
  int assetId = 0;
  Asset<Texture> icon;
  std::string title;
  bool isVisible = true;
  LevelBasedType levelBasedType = LevelBasedType::Playable;
  TypeOfLevel typeOfLevel = TypeOfLevel::MainLevel;
  EventUsingPlace eventUsingPlace = EventUsingPlace::None;
  LevelPlayableReward levelPlayableReward = LevelPlayableReward::Manual;
  LevelPlayableType levelPlayableType = LevelPlayableType::Manual;
  EventEnum beforeEventEnum = EventEnum::none, afterEventEnum = EventEnum::none;
  Ref<ListOfEventItem> listOfEventItem;
  bool isSpecialLevel = false, isScoreMechanismReward = true;
  List<std::string> description, sucessMessage;
  LeverType leverType = LeverType::Both;
  bool dependency = false, isHelpNeeded = false;
  DependencyDetailsData dependencyDetailsData;
  DESCRIBED_RECORD
};

// Where on a spline a station lies, for each way of running.
struct StationPositionDetails {
  std::string splineName;
  float forwardPosition = 0, backwardPosition = 0;
  DESCRIBED_RECORD
};

struct StationStationDetails {
  StationName stationName = StationName::None;
  List<StationPositionDetails> stationPositionDetails;
  DESCRIBED_RECORD
};

struct PlayingData {
  int ticketNeeded = 0;
  EndScreenCloseType endScreenCloseType = EndScreenCloseType::Auto;
  Shared<GameDataForCareerWeekDays> _gameDataForCareerWeekDays;  // its story event identifies the level
  List<StationStationDetails> stationDataDetails;
  DESCRIBED_RECORD
};

struct InGameSpecialCase {
  AvailableStatus isAutoStopEnable = AvailableStatus::NotAvailable;
  DESCRIBED_RECORD
};

// The game does not use it.
struct ChestBoxReward {
  int rewardGems = 0;
  std::string beforeRewardMessage, afterRewardMessage;
};

class SeasonChapterLevel : public Component {
 public:
  bool levelDetails = false;
  LevelDetailsData levelDetailsData;
  bool playing = false;
  PlayingData playingData;
  bool levelstatus = false;
  AvailableState availableState = AvailableState::available;
  bool specialCaseInGame = false;
  InGameSpecialCase _inGameSpecialCase;

  DESCRIBED(SeasonChapterLevel)

 protected:
  void onCreated() override;
};

class SeasonChapter : public Component {
 public:
  List<Ref<SeasonChapterLevel>> seasonChapterLevels;
  SeasonDetails seasonDetails;
  SeasonRewardDetails seasonRewardDetails;

  // The game does not use these.
  Ref<SeasonChapterLevel> GetSeasonChapterLevel(int levelId) const;
  void AfterFinished();  // gives the chapter's rewards once all its levels are finished

  DESCRIBED(SeasonChapter)
};

class SeasonInfo : public Component {
 public:
  Ref<SeasonChapterLevel> seasonChapterLevel, _tradeChapterPlayable, _mainVariableMapTrade;
  List<Ref<SeasonChapter>> seasonChapters;

  // The package of the level that plays this event, or has it before or after.
  Ref<AssetBundleClass> GetAssetBundleClass(EventEnum id) const;

  int GetLockedChapterIndex() const;
  float RemainingLevels(int index) const;  // finished or claimed
  float TotalLevels(int index) const;
  bool IsLastLevelLocked(int index) const;  // nothing is left to finish

  // The game does not use these.
  Ref<AssetBundleClass> GetAssetBundleClassForMenu(EventEnum id) const;
  bool IsLockedAnyChapter() const;
  int LockedChapterValue() const;  // the gems that the first locked chapter costs
  int PlayableIndex() const;
  int LockedIndex() const;

  DESCRIBED(SeasonInfo)

 protected:
  void onStart() override { _tradeChapterPlayable = _mainVariableMapTrade; }
};
