// One weekday of a career week, or the trip of a season level: the record that a trip runs on. Whoever holds it shares
// it, so the calendar sees what the trip changes.
#pragma once

#include "career/CareerVocabulary.h"
#include "content/ExpressInfos.h"
#include "content/TradeItem.h"
#include "content/Vocabulary.h"
#include "stage/EventEnum.h"
#include "stage/GameMode.h"
#include "stage/TripType.h"

struct StationListClass;

ENUM(PathFindingType, Auto, Manual)
ENUM(LoadingScreen, Auto, Manual)

struct TimerData {
  float timerData = 0, WaitingTime = 0, arrivalData = 0, depatureData = 0, id = 0;
};

struct GameDataForCareerWeekDays {
  // Only for the run that made the week: never saved.
  int expressID = 0, expressIndex = 0;
  std::string expressNumber, levelExpressName;
  CareerGenerationType _chapterName = CareerGenerationType::none;
  List<TrainEngine> availableEngineId;
  List<TimerData> timerData;
  ExpressTypeEnum expressTypeEnum = ExpressTypeEnum::None;
  bool isAssignDay = false, isAdsAvailable = false, extraStopsAdded = false;
  int inGameMoney = 0, inGameGems = 0;
  bool isSucess = false, isPlayedAlready = false, isCompletionUiAlready = false;

  PathFindingType _pathFindingType = PathFindingType::Auto;
  TypeOfEndScreen _typeOfEndScreen = TypeOfEndScreen::commonEndScreen;
  StationName eventStationIndex = StationName::None;
  EventEnum _chapterEventType = EventEnum::none;
  int days = 0;
  int weather = 0;
  float time = 0;  // the start hour
  int no_of_Coaches = 0, stopsCount = 0;
  int fromPlatFormId = -1, toPlatFormId = -1, aiCount = -1;  // -1: the trip chooses
  Payload payloadId = Payload::None;
  TrainCoach coachId = TrainCoach::None;
  TripType _tripType = TripType::OneWay;
  TradeItem tradeItem = TradeItem::None;
  TrainEngine engineId = TrainEngine::None;
  List<int> spawnCity;
  List<Shared<StationListClass>> stationList;
  LoadingScreen loadingScreen = LoadingScreen::Auto;
  LevelType levelType = LevelType::NormalDay;
  bool isAutoBreak = false, isDorrAvailability = false, isStartMaincameraSound = true, doubleEngine = false;
  bool snowCoverEnable = false, isSpeedLimitAvailable = true, isPlatformPeopleAvailable = true;
  EngineState engineStatus = EngineState::Off;
  bool isNewLever = false;

  DESCRIBED_RECORD
};
