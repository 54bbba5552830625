#include "trip/cab/EngineStartController.h"

#include "content/AllAssetManager.h"
#include "content/CareerInfo.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/motion/Tween.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/EngineSoundInfo.h"
#include "presentation/sound/TrainSoundManager.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/RouteChange.h"
#include "trip/TimeData.h"
#include "trip/cab/CabController.h"
#include "trip/cab/EnterCabinController.h"
#include "trip/doors/DoorScript.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/messages/MessageSystem.h"
#include "ui/widgets/TweenScale.h"

using namespace stage;

DESCRIPTION(EngineStartController, Component, engineStartButton, _anim, key, lightCover, enginePressureRelease)

namespace {

constexpr Vector3 keyTurned{0, 0, -45};

bool tripRuns() { return ending().EndGameState == EndGameState::Running; }
void showStation() { cameras().CategoryRefresh(0, CameraCategory::Station, true, 0, true, true); }

// The catalogue entry of a package; none for an unknown id.
template <class Entry>
Ref<Entry> catalogued(int id) {
  Ref<AssetBundleClass> package = MainController::allAssetManager->GetAssetFromID(id);
  return package ? package->object().find<Entry>() : nullptr;
}

Ref<SoundSource> makeAirRelease(SceneObject& engine, const Asset<SoundClip>& clip) {
  Ref<SoundSource> source = SceneObject::make("EngineStartAirRelease", &engine)->add<SoundSource>();
  source->clip = clip;
  source->spatialBlend = 1;
  source->minDistance = 5;
  source->maxDistance = 60;
  source->volume = effectsSlider() * 0.8f;
  return source;
}

}  // namespace

// Before the start ----------------------------------------------------------------------------------------------------

void EngineStartController::onStart() {
  hub().engineStartController = this;
  engineStartButton->clicked.removeAll();
  scaleTo(&engineStartButton->object(), 0, 0.2f);
  DynamicLoad::instance->sceneReload.add(this, &EngineStartController::SceneReLoad);
  pauseMenu().pauseEvent.add(this, &EngineStartController::PauseEventFired);
  // A career day counts as played from here on, even if the player leaves.
  if (inCareer()) MainController::careerInfo->LastStaionIndex(false);
}

Sequence EngineStartController::Initialize() {
  isEngineOn = false;
  start(HissingSoundForEngine());
  scaleTo(&engineStartButton->object(), 0, 0.2f);
  co_await seconds(0.5f);
  if (!engineRuns()) {
    if (IsCameraAngle()) showStation();
    showButton(true);
  }
  co_await seconds(0.5f);
  InitializeButton(false, 0);
  scaleTo(&engineStartButton->object(), 1, 0.2f);
  showButton(!engineRuns());
  engineStartButton->clicked.add(this, [this] { start(EngineStartButton()); });
  co_await nextFrame;
  if (!RouteChange::continuesTrip()) {
    cameras().CategoryRefresh(cameras().currentAngle, CameraCategory::None, true, 0, false, true);
    co_await nextFrame;
    cameras().ChangeAngleManualRefresh(CameraPermitType::Orbit);
  }
  start(SpecialCase());
  pathFinder().pathFoundEvent.add(this, &EngineStartController::PathFoundEvent);
}

bool EngineStartController::IsCameraAngle() {
  const CameraController::Angles& angles = cameras().TotalCameraAngle;
  std::optional<int> platformView;
  for (int i = 0; i < angles.count(); ++i) {
    if (angles[i]->angle == CameraPermitType::StationStop) return true;
    if (angles[i]->angle == CameraPermitType::Platform) platformView = i;
  }
  if (platformView) cameras().AngleBtnFunc(*platformView, angles[*platformView]->Angle_id);
  return false;
}

Sequence EngineStartController::SpecialCase() {
  while (!engineRuns()) {
    co_await seconds(8);
    if (!engineRuns()) start(_anim->Wiggle());
  }
}

bool EngineStartController::HissingSoundCondition() const {
  return !inSeason() || MainController::seasonCareerData->chapterSelection > 1;
}

Sequence EngineStartController::HissingSoundForEngine() {
  Ref<TrainSoundManager> sound = driver().soundManager;
  if (!engineRuns() && sound && sound->engineSoundInfo && enginePressureRelease) {
    Ref<SoundSource> air = makeAirRelease(sound->engineSoundInfo->object(), enginePressureRelease);
    for (; !engineRuns() && HissingSoundCondition(); co_await nextFrame) {
      if (air->isPlaying()) continue;
      if (rng().integer(0, 100) < 50) air->play();
      co_await seconds(rng().integer(2, 5));
    }
  }
  if (sound) sound->trainSoundstart = 1;
}

// The start -----------------------------------------------------------------------------------------------------------

void EngineStartController::InitializeButton(bool state, float delay) {
  if (state) {
    turnTo(key, keyTurned, delay, {.then = {this, &EngineStartController::showKeyLight}});
  } else {
    key->setAngles({});
    after(delay, this, [this] { lightCover->setActive(true); });
  }
}

bool EngineStartController::IsJuction() const {
  return inSeason() || trip().currentStop().stopState == StopState::change;
}

// The engine has run all the time.
void EngineStartController::continueOnNewRoute() {
  switchOn();
  doors().StationStopEventFired(true);
  cameras().PathFoundEvent();
  RouteChange::complete();
  engineStart.raise();
}

Sequence EngineStartController::EngineStartButton() {
  if (RouteChange::isUnderway()) co_return continueOnNewRoute();
  if (isEngineOn) co_return;
  isEngineOn = true;
  InitializeButton(true, 1);
  hub().enterCabinController->EngineCabButton();
  co_await seconds(1);
  if (inSeason()) {
    Game::engineState = EngineState::On;
    doors().StationStopEventFired(true);
  }
  if (!engineRuns())
    co_await seconds(0.5f);
  else if (!IsJuction())
    co_await seconds(2);

  switchOn();
  if (!IsJuction()) {
    showStation();
    co_await seconds(0.5f);
  }
  doors().StationStopEventFired(true);
  cameras().PathFoundEvent();
  isEngineOn = false;
  if (!IsJuction()) co_await seconds(2.5f);

  if (DoorScript::DoorTaskHandled) {
    cameras().CategoryRefresh(0, CameraCategory::None, true, 0, false, false);
    cameras().ChangeAngleManualRefresh(CameraPermitType::Orbit);
  } else {
    showStation();
  }
  showButton(false);
  engineStart.raise();
}

void EngineStartController::switchOn() {
  if (Ref<CabObject> markerLamps = hub().FindCabObject(CabItemCategory::instLight))
    cab().ComponentControlAccessPurchased(markerLamps, false, -1);
  Game::engineState = EngineState::On;
  showButton(false);
  if (catalogued<EngineClass>(plan().engine_id)->jobType != JobType::Passenger) hub().pantographStarting = false;
  if (!DoorScript::DoorTaskHandled) DoorStatus();
  gameClock().Init();
}

void EngineStartController::DoorStatus() {
  Ref<TrainParentData> coaches = train().currentCoach;
  const StationListClass& stop = trip().currentStop();
  Ref<EngineClass> engine = catalogued<EngineClass>(stop.engineId);
  Ref<CoachClass> coach = catalogued<CoachClass>(stop.coachId);
  bool trainset = engine && engine->combineType == Combine::Combined;
  bool goodsTrain = !trainset && coach && coach->coachType == CoachType::Goods;
  const bool levelHasNoDoors = inSeason() && !doors().IsDoorAvailibility();
  if (!doors().doorControl || !coaches || coaches->trainModel.empty() || goodsTrain || levelHasNoDoors)
    DoorScript::DoorTaskHandled = true;
}

// The trip's events ---------------------------------------------------------------------------------------------------

void EngineStartController::showButton(bool shown) { engineStartButton->object().setActive(shown); }

void EngineStartController::PathFoundEvent() {
  showButton(false);
  if (stationStop().state == TrainStoppage::FirstStation) messages().AgendaTaskController(false);
}

void EngineStartController::PauseEventFired(bool ispaused) {
  isPreviousStatus |= engineStartButton->object().isActive();  // a photo pauses once more
  // A story that has begun meanwhile turns the key itself.
  const bool isOffered = !inSeason() || (isPreviousStatus && hub().isCanvasOn);
  if (!engineRuns() && tripRuns()) showButton(!ispaused && isOffered);
  if (!ispaused) isPreviousStatus = false;
}

void EngineStartController::RenderCamEventFired(bool renderCam) {
  if (!engineRuns() && tripRuns()) showButton(!renderCam);
}

void EngineStartController::SceneReLoad() {
  DynamicLoad::instance->sceneReload.remove(this, &EngineStartController::SceneReLoad);
  pauseMenu().pauseEvent.remove(this, &EngineStartController::PauseEventFired);
  // A trip may be left before its train stands on the track.
  if (Ref<PlayerTrainManager> train = Game::playerTrainManager; train && train->trainController)
    train->trainController->pathFinder->pathFoundEvent.remove(this, &EngineStartController::PathFoundEvent);
}
