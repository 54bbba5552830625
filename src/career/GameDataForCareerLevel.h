// A candidate trip, from which a generator fills a weekday. Never saved. The fields mean the same as their namesakes in
// GameDataForCareerWeekDays.
#pragma once

#include "career/GameDataForCareerWeekDays.h"

struct GameDataForCareerLevel {
  int expressID = 0, expressIndex = 0;
  std::string expressNumber;
  TripType _tripType = TripType::OneWay;
  CareerGenerationType _chapterType = CareerGenerationType::none;
  std::string levelExpressName;
  bool isSucess = false, doubleEngine = false;
  float time = 0;
  int weather = 0, no_of_Coaches = 0;
  int fromPlatFormId = -1, toPlatFormId = -1, aiCount = -1;
  bool isNewLever = false;
  int platFormId = -1;
  TrainCoach coachId = TrainCoach::None;
  DaysEnum days = DaysEnum::Sunday;
  ExpressTypeEnum expressTypeEnum = ExpressTypeEnum::None;
  bool isDorrAvailability = true;
  LoadingScreen loadingScreen = LoadingScreen::Auto;
  List<TimerData> timerData;
  List<TrainEngine> engineId;  // the engines that may haul it
  List<Shared<StationListClass>> stationList;
};
