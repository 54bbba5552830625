/*
 * Turns the trip's two station indices into references to the stops themselves, looked up anew on
 * each call.
 */
#include "trip/GamePlayTripData.h"

#include "core/start/MainController.h"
#include "trip/GameData.h"

StationListClass& GamePlayTripData::currentStop() const {
  // The index is not checked: with five stops it must lie between 0 and 4, and the list must be
  // loaded.
  return *MainController::_gameData->StationList[currentStationIndex];
}
StationListClass& GamePlayTripData::targetStop() const {
  return *MainController::_gameData->StationList[targetStationIndex];
}
void GamePlayTripData::StartTrip(Shared<GameDataForCareerWeekDays>) {}
void GamePlayTripData::StartTripForCareer(Ref<SeasonChapterLevel>, bool) {}
void GamePlayTripData::FeedPlayingData(Shared<GameDataForCareerWeekDays>) {}
void GamePlayTripData::SkipStationHandle() {}
void GamePlayTripData::ClearFinalData() {}
int GamePlayTripData::ReturnConditionId() {return {};}
float GamePlayTripData::ReturnTimer(int) {return {};}
