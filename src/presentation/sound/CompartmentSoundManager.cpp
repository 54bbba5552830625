/*
 * Makes a coach sound like the engine that pulls it. Init goes from the coach's model through its
 * first follower to the train and its engine, then copies the engine's track bands into the
 * coach's sound system.
 */
#include "presentation/sound/CompartmentSoundManager.h"

#include "network/followers/CompartmentController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/SoundData.h"

DESCRIPTION(CompartmentSoundManager, Component, _trainTrackSoundSystem, Init)

void CompartmentSoundManager::Init() {
  _physicalPosition = object().parent()->find<PhysicalPosition>();
  _compartmentController = _physicalPosition->reference[0]->find<CompartmentController>();
  const TrainData& train = *_compartmentController->trainController->object().find<TrainData>();
  trainSoundManager = train.engine->trainModel[0]->object().find<SoundData>()->trainSound;
  // Init runs again after a coupling, so followers from the earlier call must not stay in the
  // list.
  _compartmentCountroller.clear();
  for (const Ref<SceneObject>& point : _physicalPosition->reference) {
    if (!point) continue;
    if (auto coach = point->find<CompartmentController>()) _compartmentCountroller.add(coach);
    if (auto engine = point->find<TrainController>()) trainController = engine;
  }
  TrainSpeed = trainSoundManager->speed;

  TrainTrackSoundSystem& coach = *_trainTrackSoundSystem;
  List<TrackAudioData>& engineBands = trainSoundManager->_trainTrackSoundSystem->_trackAudioData;
  // Called before the loop, so that the coach copies the bands as this call leaves them.
  trainSoundManager->_trainTrackSoundSystem->useFastClip();
  coach.isCompartment = true;
  coach.isPlayer = !_physicalPosition->isAI;
  for (int i = 0; i < engineBands.count(); ++i) {
    TrackAudioData& engine = engineBands[i];
    // The assignment below overwrites the whole band, including its source. Without putting the
    // coach's own back, its sound would come from the engine.
    Ref<SoundSource> own = coach._trackAudioData[i].audioClips;
    coach._trackAudioData[i] = engine;
    coach._trackAudioData[i].audioClips = own;
  }
  coach.isIntialize = true;
}
