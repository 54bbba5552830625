// The stop itself, and the departure. The way to the next leg is in StationStopController.NextLeg.cpp.
#include "stations/stops/StationStopController.h"

#include "content/AllAssetManager.h"
#include "content/CareerInfo.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/SeasonInfo.h"
#include "core/records/CategorygameData.h"
#include "core/records/RouteNetworkData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "events/EventSystemManager.h"
#include "network/followers/TrainController.h"
#include "network/routing/TrainPathFinder.h"
#include "network/signals/SpeedLimitManager.h"
#include "platform/motion/Follower.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/RenderCamController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/people/PeopleManager.h"
#include "stations/stops/Indication.h"
#include "trains/building/TrainData.h"
#include "trains/faults/TrainFaultsInfo.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PantoAnim.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/cab/DoorControl.h"
#include "trip/cab/DrivingController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/ScoreController.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"
#include "ui/widgets/TweenScale.h"

using namespace stage;

DESCRIPTION(StationStopController, Component)

namespace {

constexpr float movingSpeed = 0.1f;  // km/h

PlatformController& targetPlatform() { return *destination()->object().find<PlatformController>(); }

bool isCoachOfType(int packageId, CoachType type) {
  Ref<CoachClass> coach = MainController::allAssetManager->entryOf<CoachClass>(packageId);
  return coach && coach->coachType == type;
}

void countAchievement(achievementType category, float amount) {
  MainController::categorygameData->CategoryRewardValueFeed(category, -1, amount, true);
}

void signalStationMaster(bool raiseFlag) {
  PeopleManager& people = *hub().peopleManager;
  people.StaionMasterAction(people.GetPlatform(people.current_station_id, people.current_platform_id), raiseFlag,
                            "green");
}

void stepPantographs(const Ref<TrainParentData>& set) {
  if (!set) return;
  for (const Ref<CompartmentData>& unit : set->trainModel)
    if (Ref<PantographData> pantographs = unit->object().findBelow<PantographData>(Among::all))
      for (const Ref<PantoAnim>& pantograph : pantographs->panto) pantograph->PantoMovement();
}

// A trainset carries its pantographs on cars in the middle.
void raisePantographs(const EngineClass& engine) {
  if (!engine.pantoAvailable) return;
  stepPantographs(train().engine);
  if (engine.combineType == Combine::Combined) stepPantographs(train().currentCoach);
}

void hideLevers(float panelScale) {
  levers().container->setActive(false);
  levers().object().setScale(panelScale);
}

}  // namespace

void StationStopController::onStart() {
  gameEndStatus = GameEndStatus::Immediate;
  pathFinder().pathFoundEvent.add(this, &StationStopController::PathFoundEvent);
}

void StationStopController::onFrame() {
  playerSpeedDelegate.raise();
  if (PlayerTrainManager::speed > movingSpeed) playerStartDelegate.raise();
}

// The stop ------------------------------------------------------------------------------------------------------------

Sequence StationStopController::StationChangeActivities(bool StartingStation) {
  playerStartDelegate.add(this, &StationStopController::TrainMoved);
  driver().distance = 0;
  messages().isLeverStart = false;
  bool isLast = trip().targetStationIndex >= stops().count() - 1;
  state = StartingStation ? TrainStoppage::FirstStation
          : isLast        ? TrainStoppage::LastStation
                          : TrainStoppage::MidStation;
  if (!StartingStation && !EndController::isCinematic())
    MainController::playerDetails->DistanceCovered(trip().everyStationDistance);
  if (state != TrainStoppage::LastStation) rules().ResetMessageEveryStation();
  driver().withinrange = false;
  if (StartingStation)
    Game::cityId = trip().currentStop().station_id;
  else
    registerArrival();

  TrainFaultsInfo& faults = *MainController::trainFaultsInfo;
  if (_currentCityStops != StopState::change && !faults.trainFaultRoutine.running() && !inSeason())
    faults.trainFaultRoutine = start(faults.TrainFaultFetching());
  limits().Initailzed();
  driver().playerPathStatus = PlayerPathStatus::no_path;
  driver().StationChangeActivitiesCheck = false;
  tempstation = nullptr;
  StationStopEvent.raise(true);
  // Coaches left at the last stop are out of sight now; merely hidden, they would still block their platform.
  coupling()._decoubleCoach.clear();
  RemovedUnwantedCoach();

  if (state == TrainStoppage::LastStation) co_return lastStop();
  if (state == TrainStoppage::FirstStation)
    co_await firstStop();
  else
    co_await middleStop();

  if (_currentCityStops == StopState::change) co_return;
  SceneReloadDetails();
  co_await until([] { return driver().playerPathStatus != PlayerPathStatus::no_path; });
}

void StationStopController::registerArrival() {
  ++stationStoppedCount;
  DoorScript::DoorTaskHandled = false;
  levers().ResetAllDataAfterStopped();
  hub().TimerUpdateAfterReachedStation();
  messages().SpecialMessageStopCalling(SpecialMessageType::StationStopSpecialMessage);
  countAchievement(achievementType::stationStopped, 1);
  rules().StoppingScoring();

  int stationId = trip().targetStop().station_id;
  Game::cityId = targetPlatform().station_id;
  trip().platformId = targetPlatform().platform_id;
  trip().stationId = stationId;
  MainController::careerInfo->CurrentDaysUpdate(stationId);
  coupling().stationIndex = trip().targetStationIndex;
  if (inCareer()) {
    RouteNetworkData& network = *MainController::routeNetworkData;
    network.SetBuilderData(network.GetRailNetworkData(stationId), true);
  }
}

Sequence StationStopController::firstStop() {
  const bool hasChangedRoute = _currentCityStops == StopState::change;
  _currentCityStops = StopState::none;
  if (hasChangedRoute) {
    hub().pantographStarting = false;
    co_await until([] { return InputController::everythingInitialised; });
  } else {
    cameras().StationCamera(stage::platform(), true);
    co_await nextFrame;
    stationStoppedCount = 0;
    currentTime = plan().timer;
    co_await seconds(1);
    raisePantographs(*MainController::allAssetManager->entryOf<EngineClass>(plan().engine_id));
    co_await nextFrame;
  }

  cameras().CategoryBtnFunc(false);
  co_await until([] { return engineRuns() && InputController::everythingInitialised; });
  co_await seconds(1);
  start(StationRefresh());
}

Sequence StationStopController::middleStop() {
  hideLevers(0);
  // Held, since the list of stops may be replaced while this waits.
  const Shared<StationListClass> stop = stops()[trip().targetStationIndex];
  _currentCityStops = stop->stopState;
  MainController::playerHistory->StationStopped();
  Game::platform_id = targetPlatform().platform_id;
  start(StationReachedMessages(trip().targetStationIndex));
  DoorController();
  if (isCoachOfType(trip().currentStop().coachId, CoachType::Goods)) DoorScript::DoorTaskHandled = true;
  start(CoupleDecouple());
  co_await nextFrame;

  if (stop->trainState == TrainState::couple || stop->trainState == TrainState::deCouple) {
    levers().object().setScale(0);
    co_await until([] { return !coupling().isCouple_DeCouple; });
    co_await nextFrame;  // CoupleDecouple marks the door task as done, and must not have the last word
    DoorController();
  }
  if (stop->stopState == StopState::change && !DoorScript::DoorTaskHandled) {
    StopReloadBasedOnTimer();
    timerChangingStation = start(SceneReloadBasedOnTimer());
    co_return;
  }
  if (DoorScript::DoorTaskHandled) co_await seconds(0.5);
  ChangingStation();
}

void StationStopController::lastStop() {
  DoorController();
  IndicationRemoved();
  hideLevers(1);
  MainController::playerHistory->StationStopped();
  cameras().StationCamera(destination(), true);
  Game::platform_id = targetPlatform().platform_id;
  start(StationReachedMessages(trip().targetStationIndex));
}

void StationStopController::DoorController() {
  if (trip().targetStop().trainState != TrainState::couple) {
    DoorScript::DoorTaskHandled = !hasCoaches() || inSeason();
    return;
  }
  bool levelHasNoDoors = inSeason() && !day()->isDorrAvailability;
  if (levelHasNoDoors || !isCoachOfType(plan().coach_id, CoachType::Passenger)) {
    DoorScript::DoorTaskHandled = true;
    return;
  }
  // A coupling stop: the doors count once the waiting coaches are on the train.
  DoorScript& doors = *hub().doorScript;
  if (hasCoaches()) {
    doors.Initialize(false);
    doors.StationStopEventFired(true);
  } else {
    DoorScript::DoorTaskHandled = true;
  }
  if (!doors.doorControl) return;
  doors.doorControl->container->setActive(hasCoaches());
  if (hasCoaches()) scaleTo(doors.doorControl->anim->object(), 1, 0.2f);
}

Sequence StationStopController::StationReachedMessages(int) {
  if (EndController::isCinematic()) co_return;
  signalStationMaster(false);
  levers().EmergencyBrakeBtnFunc(false, false);
  co_await nextFrame;

  float& driven = MainController::playerDetails->stationDistance;
  const float whole = std::trunc(driven);
  countAchievement(achievementType::distance, whole);
  driven -= whole;  // the rest counts at the next stop
  if (state == TrainStoppage::LastStation && isCalledEndScreen()) start(GameEnd());
}

bool StationStopController::isCalledEndScreen() const {
  Ref<SeasonChapterLevel> level = trip().seasonChapterLevel;
  return !(inSeason() && level && level->playingData.endScreenCloseType == EndScreenCloseType::Manual);
}

Sequence StationStopController::GameEnd() {
  co_await until([this] { return gameEndStatus != GameEndStatus::Wait; });
  Ref<EndController> end = hub().endController;
  if (end->hasEnded()) co_return;
  MainController::endResult = TripResult::completed;  // the score board reads it before the trip ends
  countAchievement(achievementType::tripCompleted, 1);
  end->recordArrival();

  if (!doors().IsDoorAvailibility()) {
    co_await seconds(1);
    if (end->hasEnded()) co_return;  // the player has left meanwhile
    hub().scoreController->ScoreDisplayEveryStation();
    DoorScript::DoorTaskHandled = true;
  } else if (!DoorScript::DoorTaskHandled) {
    co_await seconds(1.5);
    doors().doorControl->container->setActive(false);
    co_await seconds(0.5);
  }
  end->GameEndStatus(TripResult::completed);
}

// Departure -----------------------------------------------------------------------------------------------------------

void StationStopController::PathFoundEvent() {
  Ref<TrainPathFinder> finder = follower().pathFinder;
  hub().renderController->RenderCamNoPathFunc(finder);
  if (finder->completion_state != PathCompletionState::full_path) return IndicationRemoved();
  signalStationMaster(true);
  start(MarkerPlacement());
}

Sequence StationStopController::MarkerPlacement() {
  co_await seconds(1);
  if (train().connectedCoach) co_return;  // its markers come with the waiting coaches
  Ref<SceneObject> platform = destination()->object();
  start(hub().indication->IndicationPlacement(platform->find<Follower>()));
  hub().indication->IndicationPlacement(platform);
}

void StationStopController::IndicationRemoved() {
  hub().indication->Destory();
  hub().indication->IndicationHidePlacement(nullptr);
}

void StationStopController::TrainMoved() {
  playerStartDelegate.remove(this, &StationStopController::TrainMoved);
  MainController::_eventSystemManager->Initialized();
  hub().PathFoundEventCalled(PlayerTrainStatus::TrainStart, follower().current_Station);
}
