// An AI train's journey from station to station, and its sound.
#include "trains/ai/AITrainManager.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "platform/drawing/Camera.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/CompartmentSoundManager.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainAssistant.h"
#include "trains/building/TrainManager.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/SoundData.h"
#include "trip/Game.h"
#include "trip/InputController.h"

using namespace stage;

namespace {

constexpr float hornRange = 20;  // metres from the camera

// The upper bound of integer is exclusive, hence the one added: wholeSeconds(1, 3) waits 1, 2 or 3
// seconds.
auto wholeSeconds(int least, int most) { return seconds(rng().integer(least, most + 1)); }

// Includes the check for a main camera because soundHornCoroutine dereferences it right after this
// returns true.
bool isTripCameraOn() {
  Ref<CameraController> cameras = inTrip() ? hub().cameraController : nullptr;
  return cameras && cameras->mainCamera && cameras->mainCamera->active() && Camera::main();
}

}  // namespace

Sequence AITrainManager::Init() {
  soundActive = true;
  // The lines below take the first engine model by index, so they must not run before the models
  // are there.
  co_await until([this] { return !_trainData->engine->trainModel.empty(); });
  soundManager = _trainData->engine->trainModel[0]->object().find<SoundData>()->trainSound;
  if (soundManager) {
    soundManager->start(soundManager->Init());
    for (const Ref<CompartmentData>& coach : _trainData->currentCoach->trainModel)
      if (Ref<CompartmentSoundManager> sound = coach->object().find<SoundData>()->CompartmentSound) sound->Init();
  }
  trainController = object().find<TrainController>();
  trainController->trainType = TrainType::superfast;
  RetakingAITrainPosition(object().find<TrackItem>());
  // The first path request hangs on the player's progress in the trip; outside a trip this
  // subscription is not made.
  if (inTrip()) hub().pathFoundEvent.add(this, &AITrainManager::onPlayerPath);
  pathFinder().pathFoundEvent.add(this, &AITrainManager::onPathFound);
}

// Stages before the one set for this train are ignored. The first that reaches it removes the
// subscription, so the train makes its opening request once.
void AITrainManager::onPlayerPath(PlayerTrainStatus stage, int) {
  if (stage < trainController->playerTrainStatus) return;
  hub().pathFoundEvent.remove(this, &AITrainManager::onPlayerPath);
  start(StartPathFinidng());
}

Sequence AITrainManager::StartPathFinidng() {
  // The random pause spreads out the requests of trains that react to the same stage. A path may
  // turn up meanwhile, hence the check after it.
  co_await wholeSeconds(1, 3);
  if (pathFinder().completion_state != PathCompletionState::no_path) co_return;
  pathFinder().PathRefresh();
  requestPath();
  _waitingCoroutine = start(WaitingTime(patienceOnTheWay));
}

void AITrainManager::requestPath() {
  pathFinder().refreshState = RefreshState::needs_refresh;
  pathFinder().startPathFinding(-1, ShortListEnum::shortest, -1);
}

// Runs for each path that the train's own finder reports. Stopping the timer here is what keeps a
// train with a path from being withdrawn.
void AITrainManager::onPathFound() {
  forgetItemsAhead();  // an extended path ends at another platform
  StopWaitingTimer();
  soundHorn();
}

// Called by the assistant's departure gate. The guard keeps a late or repeated call from putting a
// running train back to ready_to_depart.
void AITrainManager::ReadyToDepart() {
  if (runningState != AIRunningState::Stop) return;
  state = AIState::ready_to_depart;
  runningState = AIRunningState::Run;
}

// After a stop --------------------------------------------------------------------------------------------------------

int AITrainManager::DestinationStationId(int stationId) const {
  // With stations 4, 7 and 9, a train at 7 gets 4 or 9. If 7 is the only one, the result is -1,
  // which ReRouteNew takes as having nowhere to go.
  List<int> others;
  for (const Ref<CityClass>& city : Game::AI_Stations)
    if (city->stationid != stationId) others.add(city->stationid);
  return others.empty() ? -1 : rng().pick(others);
}

// Turns a stop into a new journey: it closes the departure gate, makes the reached target the
// current station, draws another, waits for a platform there and asks for a path. The gate,
// running beside it, follows along through stationState.
Sequence AITrainManager::ReRouteNew() {
  co_await wholeSeconds(1, 4);
  Ref<AITrainAssistant> planner = aiTrainAssistant;
  Ref<TrainController> train = trainController;
  train->isReached = true;
  // The platform and its id are read while the old path still stands; turnTo and the flush below
  // give it up.
  planner->lastTrackItem = pathFinder().getNextStationItem();
  const int platformId = pathFinder().getTargetPlatform();
  planner->ReachedStation();
  planner->currentStation = train->current_Station = train->target_station;
  train->target_station = DestinationStationId(train->current_Station);
  co_await nextFrame;

  // Holds the gate shut during the search for a platform, which has no time limit and tries again
  // each second.
  planner->stationState = StationState::deadlock;
  if (train->target_station == -1) {  // nowhere to go: it gives up its platform
    _waitingCoroutine = start(WaitingTime(patienceAfterStop));
    co_return;
  }
  Ref<TrackItem> platform;
  while (!(platform = network().GetReRouteStation(train->current_Station, train->target_station, platformId)))
    co_await seconds(1);
  turnTo(platform);
  co_await nextFrame;

  train->FlushNextTrackItems();
  co_await nextFrame;
  co_await wholeSeconds(1, 3);
  requestPath();
  StopWaitingTimer();
  // The request may have brought a path at once. A timer started regardless could withdraw a train
  // that is able to leave.
  if (pathFinder().completion_state == PathCompletionState::no_path)
    _waitingCoroutine = start(WaitingTime(patienceAfterStop));
}

// Faces the train towards its new target, and releases what is left of its old path.
void AITrainManager::turnTo(const Ref<TrackItem>& platform) {
  TrainController& train = *trainController;
  // Lets the gate go on from waiting for a target to waiting for a path.
  aiTrainAssistant->stationState = StationState::target_assigned;
  aiTrainAssistant->comingFromId = train.target_station;
  if (train.direction != platform->object().find<PlatformController>()->direction && !train.isReverse)
    Game::trainManager->SwappingTrainOnepoint(train.marker(), platform);
  // Needs current_Station and target_station as ReRouteNew has just set them, so turnTo can't be
  // called before that.
  train.mapDirection = MainController::routeInfo->getMapDirection(train.current_Station, train.target_station);
  ++aiTrainAssistant->stopsStopped;

  _trainData->engine->GivenIds(platform);
  _trainData->currentCoach->GivenIds(platform);
  forgetItemsAhead();
  // Set after forgetItemsAhead, so that the new platform is not among the things forgotten.
  currentStationItem = platform;
  network().unsubscribeAll(trainController);
}

// Withdraws the train unless a path is found in time, but never before the player's eyes.
Sequence AITrainManager::WaitingTime(int patience) {
  // Patience is a minimum. With a patience of 60, a train that stays audible before a camera until
  // second 75 is withdrawn at about 75, and one that is silent by then at 60. Without a main
  // camera, being audible doesn't hold it.
  for (int waited = 0; waited < patience || (soundActive && Camera::main()); ++waited) co_await seconds(1);
  network().RemoveAllSubscribtion(trainController, _trainData);
}

// The member is emptied before the old routine is stopped, so it never keeps a handle to a stopped
// timer.
void AITrainManager::StopWaitingTimer() { std::exchange(_waitingCoroutine, nullptr).stop(); }

// Sound ---------------------------------------------------------------------------------------------------------------

void AITrainManager::soundActiveFunc(bool active) {
  // The controller is still null until Init has got that far, hence the test before isPlayer.
  if (active == soundActive || (trainController && trainController->isPlayer)) return;
  // Recorded even for a train without a sound manager, because WaitingTime reads it to decide
  // whether the train may vanish.
  soundActive = active;
  if (!soundManager) return;
  soundManager->setAudible(active);
  // Stopped in both cases: silence cancels a pending greeting, and a train that becomes audible
  // again starts with a single one.
  hornRoutine_.stop();
  if (active) hornRoutine_ = start(soundHornCoroutine());
}

void AITrainManager::soundHorn() {
  if (soundActive && soundManager) soundManager->AIsoundHorn();
}

// Greets the camera in passing.
Sequence AITrainManager::soundHornCoroutine() {
  if (!isTripCameraOn()) co_return;
  // The camera can go away during the wait. Testing that first ends the wait and keeps the
  // distance from being taken to a null camera.
  co_await until([this] {
    return !isTripCameraOn() || distance(object().position(), Camera::main()->object().position()) <= hornRange;
  });
  soundHorn();
}
