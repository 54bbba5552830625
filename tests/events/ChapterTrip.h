// A trip of a career chapter, without the career's screens.
#pragma once

#include "career/CareerGenerationData.h"
#include "career/GameDataForCareerWeekDays.h"
#include "core/records/PlayerData.h"
#include "events/EventSystemManager.h"
#include "events/conversations/WalkiTalkieMessenger.h"
#include "trip/RunningTrip.h"

// RunningTrip::open() starts it.
inline bool prepareChapter(RunningTrip& trip, CareerGenerationType chapter, const TripPlan& plan = {}) {
  if (!trip.prepare(plan)) return false;
  auto& week = MainController::careerGenerationData->weekDaysLevelDatasGeneration;
  week.clear();
  for (int weekday = 0; weekday < 7; ++weekday) {
    week.add(Shared<GameDataForCareerWeekDays>::make());
    week.back()->days = weekday;
    week.back()->levelType = LevelType::HaltDay;
  }
  Shared<GameDataForCareerWeekDays> day = week[static_cast<int>(MainController::playerdata->playerCurrentDays)];
  day->levelType = LevelType::NormalDay;
  day->_chapterName = chapter;
  day->aiCount = 0;
  day->stationList = MainController::_gameData->StationList;
  if (chapter == CareerGenerationType::Brake_Competitive || chapter == CareerGenerationType::NewTopSpeed_Competitive)
    day->loadingScreen = LoadingScreen::Manual;
  trip.record()._gameDataForCareerWeekDays = day;
  Game::gamemode = GameMode::career_mode;
  return true;
}

inline bool startChapter(RunningTrip& trip, CareerGenerationType chapter, const TripPlan& plan = {}) {
  return prepareChapter(trip, chapter, plan) && trip.open();
}

// Null unless the director has placed one of that class.
template <class Mission>
Ref<Mission> currentMission() {
  Ref<EventBaseClass> event = MainController::_eventSystemManager->_currentEvent;
  return event ? event->object().find<Mission>() : nullptr;
}

inline CommunicationManager& conversations() { return *RunningTrip::hub().communicationManager; }
inline WalkiTalkieMessenger& radio() { return *conversations().communicationUIManager->_WalkiTalkieMessenger; }
