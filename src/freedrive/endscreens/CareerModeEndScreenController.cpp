#include "freedrive/endscreens/CareerModeEndScreenController.h"

#include "career/seasons/Seasons.h"
#include "core/texts/FeatureManager.h"
#include "core/utilities/Panels.h"
#include "events/EventSystemManager.h"
#include "events/Staging.h"
#include "events/conversations/CommunicationManager.h"
#include "freedrive/endscreens/MapViewEndScreenMapViewController.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "freedrive/endscreens/TripRating.h"
#include "platform/interface/Input.h"
#include "services/AppStore.h"
#include "services/LocalNotification.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GamePlayTripData.h"
#include "trip/InputController.h"
#include "trip/ending/EndController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "ui/ScreenTools.h"

using namespace stage;
using screens::translated;
using seasons::progress;

DESCRIPTION(StoryEndScreenDisplay, Component, canvasGroup, level, outcome, reason, continueButn, _tempObjectiveDisplay,
            contentParent)
DESCRIPTION(CareerModeEndScreenController, EndScreenController, sucessEndScreen, neturalEndScreen,
            mapViewEndScreenMapViewController, cinematicCanvasGroup, mapViewEndScreenCanvasGroup)

namespace {

constexpr int firstSeason = 0, lastWithOwnEnds = 1;  // later seasons show a success whatever the mission says
constexpr int levelThatAsksForReview = 1;

EventSystemManager& director() { return *MainController::_eventSystemManager; }
const List<Ref<SeasonChapterLevel>>& levels() {
  return MainController::seasonInfo->seasonChapters[progress().chapterSelection]->seasonChapterLevels;
}
bool isOffered(const Ref<SeasonChapterLevel>& level) { return level->availableState == AvailableState::available; }
EventEnum eventOf(const Ref<SeasonChapterLevel>& level) {
  return level->playingData._gameDataForCareerWeekDays->_chapterEventType;
}

bool isSeasonDone() { return MainController::seasonInfo->IsLastLevelLocked(progress().chapterSelection); }

// Only the first season tells its levels in several parts.
bool hasNextPart() {
  if (progress().chapterSelection > firstSeason || !director()._listOfEventItem) return false;
  return progress().ReturnChapterHideLevelIndex(day()->_chapterEventType) <
         director()._listOfEventItem->sub_list_of_Event.count();
}

// Whether a part that can be lost is still to come. Parts without tasks are talks.
bool hasTasksAhead() {
  if (!hasNextPart()) return false;
  const List<Ref<EventBaseClass>>& parts = director()._listOfEventItem->sub_list_of_Event;
  const int next = progress().ReturnChapterHideLevelIndex(day()->_chapterEventType);
  return std::any_of(parts.begin() + next, parts.end(), [](const auto& part) { return !part->_objectiveData.empty(); });
}

// So that no report in the middle of a day looks like its end.
std::string whatComesNext() {
  const int next = progress().ReturnChapterHideLevelIndex(day()->_chapterEventType);
  const bool hasTasks = !director()._listOfEventItem->sub_list_of_Event[next]->_objectiveData.empty();
  return hasTasks ? "Now it's your turn" : "The day goes on";
}

void selectNextLevel() {
  for (int next = progress().levelSelection + 1; next < levels().count(); ++next) {
    if (!isOffered(levels()[next])) continue;
    progress().levelSelection = next;
    break;
  }
  progress().SerializedSeasonCareerData();
}

void openIfLocked(State_Chapter_Level& state) {
  if (state == State_Chapter_Level::locked) state = State_Chapter_Level::playable;
}

}  // namespace

// One look ------------------------------------------------------------------------------------------------------------

void StoryEndScreenDisplay::Init() {
  RemovedObjective();
  panels::show(canvasGroup, false, 0.1f);
}

void StoryEndScreenDisplay::onFrame() {
  if (canvasGroup->interactable && takeBackPress()) continueButn->click();
}

void StoryEndScreenDisplay::RemovedObjective() {
  for (const Ref<ObjectiveDisplay>& row : std::exchange(_objectiveDisplayData, {})) row->object().destroy();
  contentParent->setActive(false);
}

void StoryEndScreenDisplay::ShowScreen(bool isSucess) {
  ObjectiveDataFeeding();
  showHud(false);
  SeasonChapter(isSucess);
  describeOutcome(isSucess);
  panels::show(canvasGroup, true);
  offerToContinue(isSucess);
  hub().smileyMenuController->offerToShare();
  if (isSucess && progress().levelSelection == levelThatAsksForReview && !hasNextPart())
    MainController::_inGameReviewManager->RequestReviewCalling();
}

void StoryEndScreenDisplay::offerToContinue(bool isSucess) {
  continueButn->object().setActive(true);
  screens::onTap(continueButn, this, [this, isSucess] { ContinueStory(isSucess); });
}

void StoryEndScreenDisplay::ObjectiveDataFeeding() {
  RemovedObjective();
  if (!director()._currentEvent) return;
  for (const Shared<ObjectiveData>& objective : director()._currentEvent->_objectiveData) {
    Ref<ObjectiveDisplay> row = _tempObjectiveDisplay->object().copy(contentParent)->find<ObjectiveDisplay>();
    row->FeedObjectiveDisplay(objective);
    _objectiveDisplayData.add(row);
  }
  contentParent->setActive(!_objectiveDisplayData.empty());
}

void StoryEndScreenDisplay::describeOutcome(bool isSucess) {
  const Ref<SeasonChapterLevel> played = trip().seasonChapterLevel;
  level->text = played ? translated(played->levelDetailsData.title) : "";
  outcome->text = translated(!isSucess ? "Not this time" : hasNextPart() ? whatComesNext() : "Level complete");
  reason->text = isSucess ? "" : tripRating::failureReason();
}

void StoryEndScreenDisplay::SeasonChapter(bool isSucess) {
  if (!inSeason() || !isSucess || hasTasksAhead()) return;
  trip().isLevelWon = true;
  saveTogether([this] {
    const bool wasDone = isSeasonDone();
    progress().ChangeFinishedState(day()->_chapterEventType);
    UnlockNextChapterFirstCard();
    if (wasDone || !isSeasonDone()) return;
    progress().tempchapterSelection = progress().UnlockIndex();  // the lobby offers the next season
    progress().SerializedSeasonCareerData();
  });
}

void StoryEndScreenDisplay::UnlockNextChapterFirstCard() {
  if (progress().chapterSelection != firstSeason) return;
  EventEnum last = EventEnum::none;
  for (const Ref<SeasonChapterLevel>& level : levels())
    if (isOffered(level)) last = eventOf(level);
  if (day()->_chapterEventType != last) return;

  for (const Ref<SeasonChapterLevel>& level : levels())
    if (isOffered(level)) progress().ChangeFinishedState(eventOf(level));
  if (progress().careerSeasonChapters.count() <= firstSeason + 1) return;
  CareerSeasonChapter& next = progress().careerSeasonChapters[firstSeason + 1];
  openIfLocked(next.state_Chapter_Level);
  if (!next.seasonLevel.empty()) openIfLocked(next.seasonLevel[0]->state_Chapter_Level);
  progress().SerializedSeasonCareerData();
}

void StoryEndScreenDisplay::ContinueStory(bool isSucess) {
  continueButn->clicked.removeAll();  // a second tap would begin the level again on its way out
  try {
    MainController::seasonInfo->seasonChapterLevel = nullptr;
    radio().communicationUIManager->Initialize();
    if (isSucess && hasNextPart()) {
      ending().GoOn();
      radio().communicationUIManager->Stop_Phrase_Bg_Sound();
      hub().smileyMenuController->reportMenu->showReportMenu = false;
      hub().smileyMenuController->Initialize();
      return director().CallNextEvent(day()->_chapterEventType);
    }
    if (isSucess) {
      selectNextLevel();
      MainController::_localNotification->NotificationCalled();
    }
    progress().ResetChapterLevel(day()->_chapterEventType);
    ending().SceneChanged();
  } catch (const std::exception& error) {
    offerToContinue(isSucess);
    FeatureManager::SendEmail(error.what());
  }
}

// The screen ----------------------------------------------------------------------------------------------------------

void CareerModeEndScreenController::Init() {
  for (const Ref<StoryEndScreenDisplay>& display : {sucessEndScreen, neturalEndScreen}) display->Init();
  mapViewEndScreenMapViewController->Init();
  for (const Ref<CanvasGroup>& group : {_canvasGroup, cinematicCanvasGroup, mapViewEndScreenCanvasGroup})
    panels::show(group, false);
}

void CareerModeEndScreenController::onOpen(bool isSucess) {
  if (isSucess) radio().communicationUIManager->bgAmbient->play();  // the place where people talked does not fall silent
  const bool isCinematic = EndController::isCinematic();
  for (const Ref<CanvasGroup>& group : {_canvasGroup, isCinematic ? cinematicCanvasGroup : mapViewEndScreenCanvasGroup})
    panels::show(group, true);
  if (!isCinematic) return mapViewEndScreenMapViewController->ShowScreen(isSucess);
  if (director()._currentEvent && progress().chapterSelection > lastWithOwnEnds)
    director()._currentEvent->endScreenType = EndScreenType::Epic;
  ShowEndScreen(isSucess);
}

void CareerModeEndScreenController::ShowEndScreen(bool isSucess) {
  GameplayAnalyticsService::SeasonLogEvent(isSucess ? AnalyticsProgressionStatus::Complete
                                                    : AnalyticsProgressionStatus::Fail);
  if (isSucess) director().EventFinished();
  const bool isPlain =
      !isSucess || !director()._currentEvent || director()._currentEvent->endScreenType == EndScreenType::Neutral;
  storyEndScreenDisplay = isPlain ? neturalEndScreen : sucessEndScreen;
  storyEndScreenDisplay->ShowScreen(isSucess);
}
