#include "stage/GamePlayTripData.h"

#include "content/AllAssetManager.h"
#include "content/CareerInfo.h"
#include "content/EngineInfo.h"
#include "content/SeasonInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/GameRunningData.h"
#include "core/start/MainController.h"
#include "events/EventSystemManager.h"
#include "network/cities/Routeinfo.h"
#include "platform/motion/Tween.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/RouteChange.h"
#include "trip/TripTimingData.h"
#include "trip/doors/DoorScript.h"

using namespace stage;

namespace {

using Level = Shared<GameDataForCareerWeekDays>;

Shared<StationListClass> tripStop(const StationListClass& levelStop, const std::string& expressName, int engineId,
                                  int coachId) {
  Shared<StationListClass> stop = Shared<StationListClass>::make();
  stop->expressName = expressName.empty() ? levelStop.expressName : expressName;
  stop->payload = levelStop.payload;
  stop->stopState = levelStop.stopState;
  stop->station_id = levelStop.station_id;
  stop->trainState = levelStop.trainState;
  stop->game_event = levelStop.game_event;
  stop->stationName = levelStop.stationName;
  stop->isEngineOnly = levelStop.isEngineOnly;
  stop->_aiDetails = levelStop._aiDetails;
  stop->city = MainController::routeInfo->GetCityClassFromID(stop->station_id);
  stop->engineId = engineId;
  stop->coachId = coachId;
  return stop;
}

void depart(const Level& level, const Ref<EngineClass>& engine) {
  GamePlayTripData& trip = *MainController::_gamePlayTripData;
  trip.SkipStationHandle();
  MainController::_tripTimingData->TraverseTimeTravelCity(plan().timer);
  plan().route_id = MainController::routeInfo->routeIdReturn(0);
  trip.starting_station = level->stationList.front()->station_id;
  trip.ending_station = level->stationList.back()->station_id;
  trip.engineClass = engine;
  MainController::seasonInfo->seasonChapterLevel = nullptr;
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::GAME, false);
}

}  // namespace

StationListClass& GamePlayTripData::currentStop() const { return *stops()[currentStationIndex]; }
StationListClass& GamePlayTripData::targetStop() const { return *stops()[targetStationIndex]; }

void GamePlayTripData::StartTrip(Level level) {
  Game::gamemode = GameMode::career_mode;
  _gameDataForCareerWeekDays = level;
  MainController::gamePlayScreen = GamePlayScreen::GamePlayScreen;
  if (Ref<CareerWeekClassData> card = MainController::careerInfo->GetCareerWeekClassData(level->_chapterName)) {
    level->_typeOfEndScreen = card->typeOfEndScreen;
    level->inGameGems = static_cast<int>(card->rewardGems);
  }
  FeedPlayingData(level);
}

void GamePlayTripData::StartTripForCareer(Ref<SeasonChapterLevel> seasonCareerLevel, bool) {
  seasonChapterLevel = seasonCareerLevel;
  isLevelWon = false;
  Game::gamemode = GameMode::seasonChapter;
  MainController::gamePlayScreen = GamePlayScreen::GamePlayScreen;
  // A copy: what the trip notes in it must not stay in the catalogue for the next try.
  _gameDataForCareerWeekDays =
      Shared<GameDataForCareerWeekDays>::make(*seasonCareerLevel->playingData._gameDataForCareerWeekDays);
  for (const Shared<StationListClass>& stop : _gameDataForCareerWeekDays->stationList) {
    stop->city = MainController::routeInfo->GetCityClassFromStationName(stop->stationName);
    stop->station_id = stop->city->stationid;
  }
  FeedPlayingData(_gameDataForCareerWeekDays);
}

void GamePlayTripData::FeedPlayingData(Level level) {
  ClearFinalData();
  Ref<AssetBundleClass> enginePackage = MainController::allAssetManager->GetEngineClassFromCareer(level->engineId);
  Ref<AssetBundleClass> coachPackage = MainController::allAssetManager->GetCoachClassFromCareer(level->coachId);
  Ref<EngineClass> engine = enginePackage->object().find<EngineClass>();
  if (engine->alwaysDoubleHeading) level->doubleEngine = true;

  sampleTimer = plan().timer = level->time;
  plan()._tripType = TripType::OneWay;
  plan().direction = SideDetection::Front;
  plan().weather = level->weather;
  plan().number_of_cars = level->no_of_Coaches;
  plan().is_DoubleEngine = level->doubleEngine;
  plan().is_OnlyEngine = level->stationList.front()->isEngineOnly;
  plan().engine_id = enginePackage->id;
  if (coachPackage) plan().coach_id = coachPackage->id;
  MainController::gameRunningData->gameStationDetails.careerType = level->_chapterName;

  stops().clear();
  for (const Shared<StationListClass>& stop : level->stationList)
    stops().add(tripStop(*stop, level->levelExpressName, enginePackage->id, coachPackage ? coachPackage->id : 0));
  MainController::assetInstaller->GetAssetDownloadData();
  if (!inSeason()) MainController::routeInfo->StopStateChanged();

  // Covers the menu at once, where a quick finger could start a second trip.
  DynamicLoad::instance->Initialize(GameConstants::SceneIndex::GAME);
  after(0.1f, MainController::instance.get(), [level, engine] { depart(level, engine); });
}

void GamePlayTripData::SkipStationHandle() {
  const List<Shared<StationListClass>>& stops = plan().StationList;
  for (int i = 1; i + 1 < stops.count(); ++i)
    if (stops[i]->stopState == StopState::skip && stops[i - 1]->station_id == stops[i + 1]->station_id)
      stops[i]->stopState = StopState::none;
}

void GamePlayTripData::ClearFinalData() {
  passengerCount = totalPassengerCount = currentStationIndex = targetStationIndex = totalScoreValue = 0;
  topSpeed = CurrentScoreValue = tripDuration = distanceDriven = wholeTimer = 0;

  StationStopController::stationStoppedCount = 0;
  StationStopController::_currentCityStops = StopState::none;  // a trip may be left at a change of route
  Game::isJuction = Game::isInitialised = Game::reLoadScene = false;
  Game::engineState = EngineState::Off;
  RouteChange::forget();
  DoorScript::DoorTaskHandled = false;
  DoorScript::MainDoorState = DoorState::close;
  InputController::everythingInitialised = false;
  if (MainController::_eventSystemManager) MainController::_eventSystemManager->isSelectedEventStarted = false;
}

int GamePlayTripData::ReturnConditionId() {
  constexpr int clear = 0, cloudy = 1, fog = 5;
  if (rng().integer(0, 100) < 70) return clear;
  return rng().integer(70, 100) <= 84 ? cloudy : fog;
}

float GamePlayTripData::ReturnTimer(int percentage) {
  int hour = rng().integer(0, 100) > percentage ? rng().integer(18, 24) : rng().integer(7, 18);
  return static_cast<float>(hour) + static_cast<float>(rng().integer(0, 60)) / 60;
}
