#include "trip/ending/EndController.h"

#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "events/EventSystemManager.h"
#include "events/conversations/CommunicationManager.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "services/ServiceComponents.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/ExitMenuController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/ending/ScoreController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "trip/messages/MessageSystem.h"

using namespace stage;

DESCRIPTION(EndController, Component)

namespace {

void applyEmergencyBrake() { levers().EmergencyBrakeBtnFunc(false, false); }
void showFailureReport() { hub().smileyMenuController->reportMenu->ShowMenu(false); }

void failOpenObjectives() {
  Ref<EventSystemManager> director = MainController::_eventSystemManager;
  if (!director || !director->_currentEvent) return;
  for (const Shared<ObjectiveData>& objective : director->_currentEvent->_objectiveData)
    if (objective->objectiveStatus != ObjectiveStatusEnum::Completed)
      objective->objectiveStatus = ObjectiveStatusEnum::Failed;
}

void endSeasonMission() {
  Ref<EventSystemManager> director = MainController::_eventSystemManager;
  if (!director || !inSeason()) return;
  if (hub().communicationManager) radio().breakOff();  // its lines go with the mission
  if (director->_listOfEventItem && director->_currentEvent && MainController::endResult != TripResult::left)
    director->_currentEvent->EndEvent();
  director->DestoryEvent();
}

}  // namespace

void EndController::onStart() { hub().endController = this; }

void EndController::onQuit() { hub().SerializedData(); }

// A phone ends games in the background without telling them.
void EndController::onBackground(bool away) {
  if (away) hub().SerializedData();
}

void EndController::Initialize() {
  EndGameState = EndGameState::Running;
  MainController::endResult = TripResult::none;
}

bool EndController::isCinematic() {
  if (!inSeason()) return false;
  int chapter = MainController::seasonCareerData->chapterSelection;
  return MainController::seasonInfo->seasonChapters[chapter]->seasonDetails._seasontype == Seasontype::CinematicSeason;
}

void EndController::recordArrival() { hub().smileyMenuController->reportMenu->recordResult(true); }

void EndController::GameEndStatus(int index) {
  if (!hasEnded()) endGame = start(EndGameRoutine(index));
}

void EndController::crash(TripResult::FailureCause cause) {
  if (hasEnded()) return;
  failureCause = cause;
  GameEndStatus(TripResult::crashed);
}

Sequence EndController::EndGameRoutine(int type) {
  if (hasEnded()) co_return;
  result = MainController::endResult = type;
  const Ref<ObjectivesCanvasController> tasks = hub().objectivesCanvasController;
  if (tasks && !TripResult::isSuccess(type) && type != TripResult::left) tasks->ObjectiveFailed();  // its card leaves
  // A pause that began in this frame would lie under the report.
  if (pauseMenu().is_pause && type != TripResult::left) pauseMenu().PauseBtn(false);
  if (isCinematic())
    endCinematicTrip(type);
  else
    co_await endOrdinaryTrip(type);
  endGame = nullptr;
}

Sequence EndController::endOrdinaryTrip(int code) {
  EndGameState = EndGameState::Stopping;
  Game::engineState = EngineState::Off;
  if (code == TripResult::left) co_return SceneChanged();

  GameEnding(TripResult::isSuccess(code));
  if (code != TripResult::completed) applyEmergencyBrake();
  messages().CountQueuedPoints();
  climaxEvent.raise(true);
  messages().container->setEnabled(false);

  GameState& state = driver().gameState;
  bool wasPlaying = state == GameState::playing;
  if (wasPlaying || code == TripResult::derailed) state = GameState::gameover;
  if (wasPlaying && code != TripResult::derailed) co_await nextFrame;
  hub().scoreController->ScoreDisplayEveryStation();
}

void EndController::endCinematicTrip(int code) {
  if (code == TripResult::left) return;  // the pause menu leaves the scene itself
  applyEmergencyBrake();                 // no train runs on behind its report
  pauseMenu().ClimaxEventFired(true);
  GameEnding(TripResult::isSuccess(code));
  if (!TripResult::isSuccess(code)) failOpenObjectives();

  // The report takes only its first request, so a success that the mission has shown stays.
  const SeasonCareerData& progress = *MainController::seasonCareerData;
  if (progress.chapterSelection == 0 && progress.levelSelection == 0) {
    day()->isDorrAvailability = true;
    showFailureReport();
    failOpenObjectives();
  } else if (!TripResult::isSuccess(code)) {
    if (hub().communicationManager) radio().closeWalkieTalkie();
    showFailureReport();
  }
}

void EndController::GameEnding(bool isSucess) {
  if (!gameEndEvent.hasHandlers()) return;
  applyEmergencyBrake();
  gameEndEvent.raise(isSucess);
}

void EndController::GoOn() {
  result.reset();
  failureCause = TripResult::FailureCause::none;
  endGame = nullptr;
  MainController::endResult = TripResult::none;
  pauseMenu().ClimaxEventFired(false);
}

void EndController::SceneChanged() {
  if (leaving) return;
  leaving = true;
  endSeasonMission();
  hub().SerializedData();
  trip().ClearFinalData();
  MainController::platformServicesManager->SaveGame(false);
  pauseMenu().ExitObj->object().setActive(true);
}
