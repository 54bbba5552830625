#include "stage/Stage.h"

#include "career/GameDataForCareerWeekDays.h"
#include "core/start/MainController.h"
#include "events/conversations/CommunicationManager.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "network/track/TrackChangeTechController.h"
#include "network/track/TrackManager.h"
#include "presentation/cameras/CameraController.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stations/people/PeopleManager.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/TimeData.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

namespace stage {

GameData& plan() { return *MainController::_gameData; }
List<Shared<StationListClass>>& stops() { return plan().StationList; }
GamePlayTripData& trip() { return *MainController::_gamePlayTripData; }
Shared<GameDataForCareerWeekDays> day() { return trip()._gameDataForCareerWeekDays; }

bool inSeason() { return Game::gamemode == GameMode::seasonChapter; }
bool inCareer() { return Game::gamemode == GameMode::career_mode; }
bool inFreeDrive() { return Game::gamemode == GameMode::custom_mode; }
bool tripHasEnded() { return ending().hasEnded(); }

// Controllers -----------------------------------------------------------------------------------------------------

bool inTrip() { return static_cast<bool>(Game::inputController); }
InputController& hub() { return *Game::inputController; }
CabController& cab() { return *hub().cabController; }
DrivingController& levers() { return *hub().drivingControls; }
TextController& hud() { return *hub().textController; }
MessageSystem& messages() { return *hub().messageSystem; }
MessageSystemFunctions& rules() { return *messages().MessageSystemFunctions; }
CameraController& cameras() { return *hub().cameraController; }
DoorScript& doors() { return *hub().doorScript; }
CoupleDeCoupleController& coupling() { return *hub().coupleDeCoupleController; }
StationStopController& stationStop() { return *driver().stationStopController; }
PeopleManager& crowds() { return *hub().peopleManager; }
CommunicationManager& radio() { return *hub().communicationManager; }
PauseMenuManager& pauseMenu() { return *hub().pauseMenuManager; }
EndController& ending() { return *hub().endController; }
TimeData& gameClock() { return *Game::gameTimeData; }
TrackManager& network() { return *TrackChangeTechController::trackManager; }

Ref<LoadRouteAssets> scenery() { return Game::loadRouteAsstes; }
Ref<SceneObject> tripRoot() { return Game::GameScene; }
List<Ref<AITrainManager>>& otherTrains() { return Game::AITrains; }

// The player's train ----------------------------------------------------------------------------------------------

bool hasTrain() { return static_cast<bool>(Game::playerTrainManager); }
Ref<SceneObject> engine() { return Game::player; }
PlayerTrainManager& driver() { return *Game::playerTrainManager; }
TrainData& train() { return *engine()->find<TrainData>(); }
TrainController& follower() { return *driver().trainController; }
TrainPathFinder& pathFinder() { return *follower().pathFinder; }
Ref<TrackItem> platform() {
  const StationStopController& stop = stationStop();
  if (stop.tempstation) return stop.tempstation;
  // A change of route has no next leg from here, and `currentStation` may still be where the trip began.
  return stop.state == TrainStoppage::MidStation ? Game::target_station : Game::currentStation;
}
Ref<TrackItem> destination() { return Game::target_station; }
SpeedLimitManager& limits() { return *follower().speedLimitManager; }

bool engineRuns() { return Game::engineState == EngineState::On; }
bool hasCoaches() { return train().currentCoach && !train().currentCoach->trainModel.empty(); }
bool hasPath() { return hasTrain() && driver().playerPathStatus != PlayerPathStatus::no_path; }
bool isMoving() { return speed() > 0; }
float speed() { return PlayerTrainManager::speed; }
float toStation() { return driver().GetNextStationDistance(); }
int toStopPoint() { return truncated(std::abs(driver().toStopPoint())); }

}  // namespace stage
