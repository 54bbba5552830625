// From a stop to the next leg: the trip's indices move on, the train is turned if need be, and its path is searched.
#include "stations/stops/StationStopController.h"
#include "core/loading/CommonCanvasFunctions.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/RenderCamController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/StationAnnouncement.h"
#include "stations/people/PeopleManager.h"
#include "trains/building/TrainManager.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/RouteChange.h"
#include "trip/cab/DrivingController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/loading/LoadRouteAssets.h"
#include "trip/messages/MessageSystem.h"

using namespace stage;

namespace {

constexpr float settlingTime = 1.5f;  // seconds from the doors' closing until the driver's view is back

SceneObject& buttonToGoOn() { return hub().commonCanvasContoller->continueToNextRoute->object(); }

void offerToGoOn(const CityClass& next) {
  SceneObject& button = buttonToGoOn();
  button.findBelow<Label>(Among::all)->text =
      formatText(LocalizationManager::TextWritten("On to {0}"), {cityName(next)});
  button.setActive(true);
  button.setScale(1);
}

}  // namespace

// Leaving a trip resets its indices while the scene still runs: no leg may be prepared from them.
void StationStopController::ChangingStation() {
  start(ChangeStation());
  StopReloadBasedOnTimer();
}

Sequence StationStopController::ChangeStation() {
  if (tripHasEnded()) co_return;
  MainController::routeInfo->GetNextCity(follower().target_station);
  co_await nextFrame;
  if (tripHasEnded()) co_return;

  coupling().stationIndex = trip().currentStationIndex;
  StationListClass& stop = trip().currentStop();
  if (stop.stopState != StopState::change) {
    if (state != TrainStoppage::LastStation) start(StationRefresh());
    co_return;
  }
  if (stop.trainState == TrainState::deCouple) stop.isEngineOnly = true;
  Game::reLoadScene = true;
  plan().route_id = MainController::routeInfo->routeIdReturn(trip().currentStationIndex);
  co_await nextFrame;
  if (tripHasEnded()) co_return;
  RouteChange::begin();
  start(driver().SceneReload());
}

Sequence StationStopController::SceneReloadBasedOnTimer() {
  Event<>& goOn = hub().commonCanvasContoller->continueToNextRoute->clicked;
  goOn.removeAll();
  goOn.add(this, [] { doors().DoorCloseMovement(true, TrainState::none); });
  // Past the last stop the next leg is under way already.
  int next = trip().targetStationIndex + 1;
  while (next < stops().count() && stops()[next]->stopState == StopState::skip) ++next;
  if (next < stops().count()) offerToGoOn(*stops()[next]->city);
  co_await until([] { return DoorScript::DoorTaskHandled || tripHasEnded(); });
  buttonToGoOn().setActive(false);
  co_await seconds(settlingTime);
  co_await until([] { return !doors().EveryDoorRoutine; });
  ChangingStation();
}

void StationStopController::StopReloadBasedOnTimer() { std::exchange(timerChangingStation, nullptr).stop(); }

Sequence StationStopController::StationRefresh() {
  if (state == TrainStoppage::MidStation) {
    IndicationRemoved();
    levers().FwdRevBtnFunc(true, 0, false);
    network().unsubscribeAll(follower());
    co_await nextFrame;
    if (trip().currentStop().stopState != StopState::change) co_await leavePlatform();
    levers().container->setActive(false);
    levers().object().setScale(1);
  }

  CameraController& cameras = *hub().cameraController;
  if (state != TrainStoppage::FirstStation && DoorScript::DoorTaskHandled)
    cameras.CategoryRefresh(cameras.currentAngle, CameraCategory::None, true, 0, true, true);
  else if (state != TrainStoppage::FirstStation && coupling().isCouple_DeCouple)
    cameras.CouplingAngleBasedOnDirction();
  pauseMenu().pause_btn->interactable = true;
  co_await seconds(0.5);
  if (!tripHasEnded()) PathFinding();
}

// Loads the next leg's scenery and points the train at its next stop, turning it round if that lies behind it.
Sequence StationStopController::leavePlatform() {
  Ref<LoadRouteAssets> loader = scenery();
  loader->loadRouteAssets = start(loader->InstantiateObject(false));
  co_await nextFrame;

  Ref<PlatformController> here = destination()->object().find<PlatformController>();
  int nextStation = trip().targetStop().city->stationid;
  while (!tempstation) {
    tempstation = network().getStation(here->station_id, nextStation, here->platform_id);
    co_await nextFrame;
  }
  follower().target_station = nextStation;
  bool facesAway = follower().direction != tempstation->object().find<PlatformController>()->direction;
  if (facesAway && !follower().isReverse && trip().currentStop().trainState != TrainState::couple) {
    Game::trainManager->SwappingTrainOnepoint(object().find<TrackItem>(), tempstation);
    crowds().followTrain();
    hub().stationAnnouncement->followTrain();
    cameras().followTrain();
  }
  doors().PrepareToOpenDoor();  // a train that has turned round has the platform on its other side
}

void StationStopController::PathFinding() {
  Shared<GameDataForCareerWeekDays> level = day();
  bool missionSearches = level && inSeason() && level->_pathFindingType == PathFindingType::Manual;
  if (!missionSearches) FindPathMechanism();
}

void StationStopController::FindPathMechanism() {
  Ref<TrainPathFinder> finder = follower().pathFinder;
  finder->refreshState = RefreshState::needs_refresh;
  Shared<GameDataForCareerWeekDays> level = day();
  if (level && level->toPlatFormId > 0)
    finder->startPathFinding(trip().targetStop().station_id, ShortListEnum::shortest, level->toPlatFormId);
  else
    finder->startPathFinding(-1, ShortListEnum::shortest, -1);  // the train's own target, any platform
  network().refreshAllTrains(nullptr);
  hub().renderController->RenderCamNoPathFunc(finder);
}

void StationStopController::SceneReloadDetails() {
  if (follower().pathFinder->completion_state == PathCompletionState::no_path && !inSeason() && !tripHasEnded())
    messages().container->setEnabled(true);
}
