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
#include "trains/coupling/CoupleDeCoupleController.h"
#include "trains/doors/DoorScript.h"
#include "trains/driver/PlayerTrainManager.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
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
bool inFreeDrive() { return Game::gamemode == GameMode::custom_mode; }
bool tripHasEnded() { return ending().hasEnded(); }

// Controllers -----------------------------------------------------------------------------------------------------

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
TrackManager& network() { return *TrackChangeTechController::trackManager; }

// The player's train ----------------------------------------------------------------------------------------------

PlayerTrainManager& driver() { return *Game::playerTrainManager; }
TrainData& train() { return *Game::player->find<TrainData>(); }
TrainController& follower() { return *driver().trainController; }
TrainPathFinder& pathFinder() { return *follower().pathFinder; }
Ref<TrackItem> platform() { return stationStop().tempstation ? stationStop().tempstation : Game::currentStation; }
SpeedLimitManager& limits() { return *follower().speedLimitManager; }

bool engineRuns() { return Game::engineState == EngineState::On; }
bool hasCoaches() { return train().currentCoach && !train().currentCoach->trainModel.empty(); }
bool hasPath() { return Game::playerTrainManager && driver().playerPathStatus != PlayerPathStatus::no_path; }
bool isMoving() { return speed() > 0; }
float speed() { return PlayerTrainManager::speed; }
float toStation() { return driver().GetNextStationDistance(); }
int toStopPoint() { return truncated(std::abs(toStation() - driver().dist_to_compart)); }

}  // namespace stage
