/*
 * Drives one train's brake squeal and picks the two vehicles nearest to the camera to play their
 * track sound. Init finds the parts of the train, sets up the horns, waits for the coaches and,
 * once the engine runs, has GetAllTrainObject collect the sound points in _trainObject.
 * ChooseNearestPoints then sorts that list again and again and starts or stops the players, while
 * onFrame sets the squeal. The handle refreshSound keeps a single choice loop alive, and
 * setAudible ends it for a train that should be silent.
 */
#include "presentation/sound/TrainSoundManager.h"

#include "network/followers/CompartmentController.h"
#include "network/followers/TrainController.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/sound/CompartmentSoundManager.h"
#include "presentation/sound/TrainTrackSoundSystem.h"
#include "presentation/sound/TripVolumes.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainParentData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/SoundData.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"

using namespace stage;

DESCRIPTION(TrainSoundManager, Component, _trainTrackSoundSystem, brake_sound)

namespace {

constexpr int playingPoints = 2;
// Comes to 41, so a train at 20.5 units per second has a speed of 0.5.
constexpr float fullSquealSpeed = 0.205f * 200;  // track units per second
constexpr float slowestSqueal = 0.01f;           // of that speed
// Lever positions up to this count as released.
constexpr float brakeLeverPlay = 0.05f;

Ref<Camera> tripCamera() {
  const Ref<CameraController> cameras = inTrip() ? hub().cameraController : nullptr;
  return cameras ? cameras->mainCamera : nullptr;
}

// A unit with a CompartmentSound uses that holder; otherwise its trainSound must be set.
TrainModelSoundStatus soundPointOf(const CompartmentData& unit) {
  const SoundData& sound = *unit.object().find<SoundData>();
  if (sound.CompartmentSound) return {sound.CompartmentSound->object(), sound.CompartmentSound->_trainTrackSoundSystem};
  return {sound.trainSound->object(), sound.trainSound->_trainTrackSoundSystem};
}

}  // namespace

Sequence TrainSoundManager::Init() {
  findTrain();
  _trainData = trainController->object().find<TrainData>();
  _trainParentData = _trainData->currentCoach;
  _trainTrackSoundSystem->isCompartment = false;
  if (!trainController->isPlayer) trainSoundstart = 1;
  const auto hasCoaches = [this] { return _trainParentData && !_trainParentData->trainModel.empty(); };
  // Only the player's train may go without coaches. For another train an empty coach set means
  // that it is still being built, so Init waits below.
  isEngineonly = trainController->isPlayer && !hasCoaches();
  setUpHorns();

  if (!isEngineonly) co_await until(hasCoaches);
  RefreshSoundManager();
  isInitialize = true;

  co_await until([] { return engineRuns(); });
  // Releases the engine's SetUp, which waits for this flag, and lets setAudible collect the sound
  // points from now on.
  _trainTrackSoundSystem->isIntialize = true;
  if (isAudible_) GetAllTrainObject();
}

void TrainSoundManager::findTrain() {
  _physicalPosition = object().parent()->find<PhysicalPosition>();
  _compartmentCountroller.clear();
  for (const Ref<SceneObject>& point : _physicalPosition->reference) {
    if (!point) continue;
    if (auto coach = point->find<CompartmentController>()) _compartmentCountroller.add(coach);
    if (auto engine = point->find<TrainController>()) trainController = engine;
    // Keeps the first holder found: setUpHorns has moved it to this object, and a later engine's
    // must not replace it when findTrain runs again.
    if (auto horns = point->child("EnginePower/EngineSoundObject"); horns && !engineSoundInfo)
      engineSoundInfo = horns->find<EngineSoundInfo>();
  }
}

void TrainSoundManager::onEnabled() {
  // Before that, Init starts the choice itself.
  if (isInitialize) RefreshSoundManager();
}

void TrainSoundManager::onFrame() {
  if (trainSoundstart != 1 || !trainController) return;
  speed = std::abs(trainController->current_speed / fullSquealSpeed);
  if (const Ref<DrivingController> levers = hub().drivingControls; levers && trainController->isPlayer)
    braking = levers->brakeCounterTranslation > brakeLeverPlay ? levers->brakeCounterTranslation : 0;

  if (trainController->isPlayer && speed > slowestSqueal) {
    // At a speed of 0.505, with the lever at 0.5 and the slider at 1, the volume is 0.08 * 0.5 =
    // 0.04 and the pitch 0.75.
    brake_sound->volume = Remap(speed, slowestSqueal, 1, 0.01f, 0.15f) * braking * hornSlider();
    brake_sound->pitch = Remap(speed, slowestSqueal, 1, 0.7f, 0.8f);
  } else {
    brake_sound->volume = 0;
  }
}

// Sound points --------------------------------------------------------------------------------------------------------

void TrainSoundManager::GetAllTrainObject() {
  findTrain();
  silencePoints();  // those of vehicles that are left behind, too
  _trainObject.clear();
  for (const Ref<CompartmentData>& unit : _trainData->units()) _trainObject.add(soundPointOf(*unit));
  for (const TrainModelSoundStatus& point : _trainObject)
    point.player->TrackAudioPlay(trainController, _compartmentCountroller);
}

void TrainSoundManager::setAudible(bool audible) {
  isAudible_ = audible;
  if (audible) {
    // Before the engine runs this is left to Init, which checks isAudible_ when it gets there.
    if (_trainTrackSoundSystem->isIntialize) GetAllTrainObject();
    return RefreshSoundManager();
  }
  // The loop goes first, or its next pass could start points again after they were silenced.
  refreshSound.stop();
  silencePoints();
}

void TrainSoundManager::silencePoints() {
  for (const TrainModelSoundStatus& point : _trainObject) {
    if (!point.player) continue;  // its vehicle is gone
    point.player->StopOtherAudio();
    point.player->TrackAudioStop();
    point.player->TrackChangeAudioStop();
    point.player->EngineAudioStop();
  }
}

void TrainSoundManager::RefreshSoundManager() {
  refreshSound.stop();
  refreshSound = start(ChooseNearestPoints());
}

Sequence TrainSoundManager::ChooseNearestPoints() {
  for (;;) {
    if (tripCamera()) findNearbyObject();
    co_await seconds(0.25f);  // a passing express has moved on by 5 units
  }
}

void TrainSoundManager::findNearbyObject() {
  const Vector3 ear = tripCamera()->object().position();
  // Must precede the sort, which reads the position of each point.
  std::erase_if(_trainObject, [](const TrainModelSoundStatus& point) { return !point.trainModelPoint; });
  // Squared distances give the same order without a root. Being stable, the sort does not swap
  // vehicles at equal distance, which would restart their sound.
  std::ranges::stable_sort(_trainObject, {}, [&](const TrainModelSoundStatus& point) {
    return squaredLength(point.trainModelPoint->position() - ear);
  });

  for (int i = 0; i < _trainObject.count(); ++i) {
    TrainTrackSoundSystem& player = *_trainObject[i].player;
    // Stores the new state and yields the old one. A point is started only on entering the first
    // two places, because TrackAudioPlay silences its bands before it begins.
    const bool plays = i < playingPoints, played = std::exchange(_trainObject[i].trainModelPointStatus, plays);
    if (!plays) {
      // Repeated on each pass, which also quiets points that GetAllTrainObject has just started.
      // The engine sound is left running, whatever the distance.
      player.StopOtherAudio();
      player.TrackAudioStop();
      player.TrackChangeAudioStop();
    } else if (!played) {
      player.EnableOtherSound();
      player.TrackAudioPlay();
    }
  }
}
