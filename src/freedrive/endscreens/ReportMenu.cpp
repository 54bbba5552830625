/*
 * Takes a trip from its end to its report and on to the next try or the menu. ShowMenu lets the
 * first call through, records the result and starts a sequence that waits, ends the trip, logs a
 * success and has the end screen of the game mode shown. The flags showReportMenu and isRecorded
 * keep opening and recording apart, because the result may be recorded well before the report
 * opens. Replays branch by game mode, while leaving goes through the ending.
 */
#include "freedrive/endscreens/ReportMenu.h"

#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "events/EventSystemManager.h"
#include "events/Staging.h"
#include "freedrive/endscreens/EndScreenController.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "network/cities/Routeinfo.h"
#include "platform/interface/Input.h"
#include "platform/services/Preferences.h"
#include "services/ServiceComponents.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/TripTimingData.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/messages/MessageSystem.h"

using namespace stage;

DESCRIPTION(ReportMenu, Component, green, orange, yellow, red, ResetGamePlay, ContinueNextMenuOption)

namespace {

constexpr float distanceStep = 50;  // the trip's distance grows by this many metres at a time

SmileyMenuController& report() { return *hub().smileyMenuController; }

// Seasons are asked first and have one fixed screen. A career day names its own, and any other
// trip gets the common one.
TypeOfEndScreen endScreenType() {
  if (inSeason()) return TypeOfEndScreen::StoryMode;
  return inCareer() ? day()->_typeOfEndScreen : TypeOfEndScreen::commonEndScreen;
}

void reportProgress(const std::string& event) {
  // The first two services may not exist, in which case they are skipped. The third is called
  // statically and needs no instance.
  if (EventAnalyticsService::instance) EventAnalyticsService::instance->LogEvent(event);
  if (MarketingAnalyticsService::instance) MarketingAnalyticsService::instance->HandleCustomEvent(event);
  GameplayAnalyticsService::LogEvents(event);
}

void replayFreeDrive() {
  plan().timer = trip().sampleTimer;
  MainController::_tripTimingData->TraverseTimeTravelCity(plan().timer);  // the first try may have left late
  trip().ClearFinalData();
  // Arrival times and accuracies live in the stops, not in the trip's final data, so they need
  // clearing too. Otherwise the new try would start with the old figures.
  for (const Shared<StationListClass>& stop : stops()) stop->reachedTimer = stop->accuracy = 0;
  // The train is taken from the first stop, so the list must not be empty here.
  const StationListClass& first = *stops()[0];
  plan().engine_id = first.engineId;
  plan().coach_id = first.coachId;
  plan().is_OnlyEngine = first.isEngineOnly;
  plan().route_id = MainController::routeInfo->routeIdReturn(0);
  // Comes last, because the game scene is opened for the plan set up above.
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

void ReportMenu::recordResult(bool isSuccess) {
  if (inSeason() || isRecorded) return;  // the seasons' end screens record their levels
  // Points still in the queue are counted before the screen records the result. The flag then
  // turns later calls away, even if no screen of this type is found.
  messages().CountQueuedPoints();
  isRecorded = true;
  if (const Ref<EndScreenController> screen = report().endScreenUiItem->screenOfType(endScreenType()))
    screen->recordResult(isSuccess);
}

void ReportMenu::ShowMenu(bool isSuccess) {
  if (showReportMenu) return;
  // Set before the sequence starts, so a second call during its wait cannot open another report.
  showReportMenu = true;
  // Does nothing if the last stop has already recorded the trip.
  recordResult(isSuccess);
  start(ShowMenuReportMenu(isSuccess));
}

Sequence ReportMenu::ShowMenuReportMenu(bool isSuccess) {
  if (inSeason())
    co_await endStory(isSuccess);
  else
    co_await seconds(2);
  Init(isSuccess);
  if (isSuccess) LogProgressEvents();
  CommonEndScreen(isSuccess);
}

// The result stands before the last words are heard: nothing that happens meanwhile can change it.
Sequence ReportMenu::endStory(bool isSuccess) {
  ending().GameEndStatus(isSuccess ? TripResult::completed : TripResult::missionFailed);
  showHud(false);
  if (isSuccess) {
    // A success waits for the speech and then for the card to go. A failure skips both and clears
    // the screen at once.
    co_await untilHeard();
    co_await until(isCardGone);
  }
  MainController::_eventSystemManager->clearScreen();
}

void ReportMenu::Init(bool isSuccess) {
  object().setActive(true);
  report().smileyCanvas->setEnabled(true);
  // A mission reports before the trip has a result, and perhaps before the engine runs.
  if (inSeason())
    ending().GameEndStatus(isSuccess ? TripResult::completed : TripResult::missionFailed);
  else if (engineRuns())
    ending().GameEndStatus(MainController::endResult);
}

void ReportMenu::CommonEndScreen(bool isSucess) {
  // Penalties may have pushed the score below zero; a score of -30 is shown as 0.
  trip().CurrentScoreValue = std::max(trip().CurrentScoreValue, 0.0f);
  // Adds the metres since the last full step: with 30 uncounted, the distance grows by 30. Each
  // call adds them again, so this should run once per trip.
  float uncounted = driver().skillKiloMeterDistance;
  if (uncounted < distanceStep) trip().distanceDriven += uncounted;

  // Seasons have a retry button on their own end screen, so this one stays hidden there even after
  // a failure.
  report().tryAgain->object().setActive(!isSucess && !inSeason());
  report().endScreenUiItem->ShowEndScreen(endScreenType(), isSucess);
}

// Leaving -------------------------------------------------------------------------------------------------------------

void ReportMenu::ResetGamePlay() {
  // Counted up before the mode is looked at. A free drive rebuilds its plan and reloads the scene,
  // while the other two modes start their current day or level afresh.
  ++MainController::session;
  if (inFreeDrive())
    replayFreeDrive();
  else if (inCareer())
    trip().StartTrip(day());
  else if (inSeason())
    trip().StartTripForCareer(trip().seasonChapterLevel, true);
}

void ReportMenu::ContinueNextMenuOption(bool isSkipAds) {
  if (isSkipAds) MainController::playerDetails->payGems(1);
  ending().SceneChanged();
}

// Progress events -----------------------------------------------------------------------------------------------------

void ReportMenu::LogProgressEvents() {
  if (inFreeDrive())
    HandleProgressMode("CustomLevel", "CustomLevel_", MaxCustomOrChallengeLevel);
  else if (inCareer())
    HandleProgressMode("ChallengeLevel", "ChallengeLevel_", MaxCustomOrChallengeLevel);
  else if (inSeason())
    LogSeasonChapterEvent();
}

void ReportMenu::HandleProgressMode(const std::string& prefsKey, const std::string& eventPrefix, int maxLevel) {
  // The stored number counts the successes reported so far. With 3 stored, this sends number 4 and
  // stores 4; with 10 stored, level is 11 and nothing more is sent.
  int level = preferences::getInt(prefsKey) + 1;
  if (level > maxLevel) return;
  reportProgress(eventPrefix + text(level));
  preferences::set(prefsKey, level);
}

// Each level once per install. The chapter with index 4 is reported as season 3.
void ReportMenu::LogSeasonChapterEvent() {
  const SeasonCareerData& seasons = *MainController::seasonCareerData;
  int season = seasons.chapterSelection == 4 ? 3 : seasons.chapterSelection + 1;
  // Chapter index 1 and level index 2 give Season_2_Level_3. The same text serves as the
  // preference key that marks the event as sent.
  std::string event = formatText("Season_{0}_Level_{1}", {text(season), text(seasons.levelSelection + 1)});
  if (preferences::getInt(event) != 0) return;
  reportProgress(event);
  preferences::set(event, 1);
}
