#include "freedrive/endscreens/ReportMenu.h"

#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "freedrive/endscreens/EndScreenController.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "network/cities/Routeinfo.h"
#include "platform/interface/Input.h"
#include "platform/services/Preferences.h"
#include "services/ServiceComponents.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "trains/driver/PlayerTrainManager.h"
#include "trip/Game.h"
#include "trip/GameData.h"
#include "trip/InputController.h"
#include "trip/ending/EndController.h"

DESCRIPTION(ReportMenu, Component, green, orange, yellow, red, ResetGamePlay, ContinueNextMenuOption)

namespace {

constexpr float distanceStep = 50;  // the trip's distance grows by this many metres at a time

SmileyMenuController& report() { return *Game::inputController->smileyMenuController; }
GamePlayTripData& running() { return *MainController::_gamePlayTripData; }

void reportProgress(const std::string& event) {
  if (EventAnalyticsService::instance) EventAnalyticsService::instance->LogEvent(event);
  if (MarketingAnalyticsService::instance) MarketingAnalyticsService::instance->HandleCustomEvent(event);
  GameplayAnalyticsService::LogEvents(event);
}

void replayFreeDrive() {
  GameData& trip = *MainController::_gameData;
  trip.timer = running().sampleTimer;
  running().ClearFinalData();
  for (const Shared<StationListClass>& stop : trip.StationList) stop->reachedTimer = stop->accuracy = 0;
  const StationListClass& first = *trip.StationList[0];
  trip.engine_id = first.engineId;
  trip.coach_id = first.coachId;
  trip.is_OnlyEngine = first.isEngineOnly;
  trip.route_id = MainController::routeInfo->routeIdReturn(0);
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::GAME, false);
}

}  // namespace

// Keys only count in developer mode.
void ReportMenu::onFrame() {
  if (!keyWentDown(Key('v'))) return;
  ShowMenu(true);
  setTimeScale(1);
}

// Opening -------------------------------------------------------------------------------------------------------------

void ReportMenu::ShowMenu(bool isSuccess) {
  if (showReportMenu) return;
  showReportMenu = true;
  start(ShowMenuReportMenu(isSuccess));
}

Sequence ReportMenu::ShowMenuReportMenu(bool isSuccess) {
  if (Game::gamemode != GameMode::seasonChapter) co_await seconds(2);
  Init();
  if (isSuccess) LogProgressEvents();
  CommonEndScreen(isSuccess);
}

void ReportMenu::Init() {
  object().setActive(true);
  report().smileyCanvas->setEnabled(true);
  if (Game::engineState == EngineState::On)
    Game::inputController->endController->GameEndStatus(MainController::endResult);
}

void ReportMenu::CommonEndScreen(bool isSucess) {
  GamePlayTripData& trip = running();
  trip.CurrentScoreValue = std::max(trip.CurrentScoreValue, 0.0f);
  float uncounted = Game::playerTrainManager->skillKiloMeterDistance;
  if (uncounted < distanceStep) trip.distanceDriven += uncounted;

  EndScreenUiItem& screens = *report().endScreenUiItem;
  if (Game::gamemode == GameMode::custom_mode)
    screens.ShowEndScreen(TypeOfEndScreen::commonEndScreen, isSucess);
  else if (Game::gamemode == GameMode::career_mode)
    screens.ShowEndScreen(trip._gameDataForCareerWeekDays->_typeOfEndScreen, isSucess);
  else if (Game::gamemode == GameMode::seasonChapter)
    screens.ShowEndScreen(TypeOfEndScreen::StoryMode, isSucess);
}

// Leaving -------------------------------------------------------------------------------------------------------------

void ReportMenu::ResetGamePlay() {
  ++MainController::session;
  if (Game::gamemode == GameMode::custom_mode)
    replayFreeDrive();
  else if (Game::gamemode == GameMode::career_mode)
    running().StartTrip(running()._gameDataForCareerWeekDays);
  else if (Game::gamemode == GameMode::seasonChapter)
    running().StartTripForCareer(running().seasonChapterLevel, true);
}

void ReportMenu::ContinueNextMenuOption(bool isSkipAds) {
  if (isSkipAds) MainController::playerDetails->CreditGemsSystem(-1, true, false, true);
  Game::inputController->endController->SceneChanged();
}

// Progress events -----------------------------------------------------------------------------------------------------

void ReportMenu::LogProgressEvents() {
  if (Game::gamemode == GameMode::custom_mode)
    HandleProgressMode("CustomLevel", "CustomLevel_", MaxCustomOrChallengeLevel);
  else if (Game::gamemode == GameMode::career_mode)
    HandleProgressMode("ChallengeLevel", "ChallengeLevel_", MaxCustomOrChallengeLevel);
  else if (Game::gamemode == GameMode::seasonChapter)
    LogSeasonChapterEvent();
}

void ReportMenu::HandleProgressMode(const std::string& prefsKey, const std::string& eventPrefix, int maxLevel) {
  int level = preferences::getInt(prefsKey) + 1;
  if (level > maxLevel) return;
  reportProgress(eventPrefix + text(level));
  preferences::set(prefsKey, level);
}

// Each level once per install. The chapter with index 4 is reported as season 3.
void ReportMenu::LogSeasonChapterEvent() {
  const SeasonCareerData& seasons = *MainController::seasonCareerData;
  int season = seasons.chapterSelection == 4 ? 3 : seasons.chapterSelection + 1;
  std::string event = formatText("Season_{0}_Level_{1}", {text(season), text(seasons.levelSelection + 1)});
  if (preferences::getInt(event) != 0) return;
  reportProgress(event);
  preferences::set(event, 1);
}
