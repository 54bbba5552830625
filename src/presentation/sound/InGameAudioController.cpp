/*
 * Sends a trip's sound sources to one mixer group and slides the master volume of five mixers
 * between a ducked level and 0 dB. Both ramp requests go through rampTo, which ends the running
 * Ramp and starts another that writes a level each frame through setLevel. That stores the level
 * in originalVolume, where the next ramp begins, so turning back halfway makes no jump.
 */
#include "presentation/sound/InGameAudioController.h"

#include "network/followers/TrainController.h"
#include "network/track/TrackChangeTechController.h"
#include "stage/Stage.h"
#include "stations/StationAnnouncement.h"
#include "trip/InputController.h"
#include "trip/loading/LoadRouteAssets.h"

using namespace stage;

DESCRIPTION(InGameAudioController, Component, _audioMixer, _audioMixerGroup, _audioTrackMixer, _audioTrackMixerGroup,
            _audioHornMixer, _audioHornMixerGroup, _audioTrainMixer, _audioTrainMixerGroup, _audioStationMixer,
            _audioStationMixerGroup, stationAudioClip, totalTimer, suppressedVolume, ReducedSound, IncreaseSound,
            StopInBetweenAudio)

void InGameAudioController::Initialized() {
  // A train's controller sits on its head point, beside the models.
  for (const Ref<TrainController>& train : network().train_list)
    if (train) route(train->object().parent() ? train->object().parent() : Ref(train->object()));
  route(scenery()->essentials);
  route(hub().stationAnnouncement->object());
  isInitCalled = true;
}

void InGameAudioController::route(const Ref<SceneObject>& root) const {
  for (const Ref<SoundSource>& source : root->findAllBelow<SoundSource>(Among::all)) source->group = _audioMixerGroup;
}

void InGameAudioController::ReducedSound() { rampTo(suppressedVolume); }
void InGameAudioController::IncreaseSound() { rampTo(0); }
void InGameAudioController::StopInBetweenAudio() { std::exchange(audioCalled, nullptr).stop(); }

void InGameAudioController::rampTo(float level) {
  StopInBetweenAudio();
  audioCalled = start(Ramp(originalVolume, level));
}

// With the default totalTimer a ramp lasts 0.01 / 0.003, about 3.3 seconds. Until isInitCalled is
// set it waits frame by frame, and then runs in full.
Sequence InGameAudioController::Ramp(float from, float to) {
  constexpr float timerPerSecond = 0.003f;
  for (float timer = 0; timer < totalTimer;) {
    if (isInitCalled) {
      timer += frameTime() * timerPerSecond;
      setLevel(blend(from, to, timer / totalTimer));
    }
    co_await nextFrame;
  }
}

void InGameAudioController::setLevel(float level) {
  originalVolume = level;
  // All five get the same level, which keeps their balance.
  for (const Ref<Mixer>& mixer : {_audioMixer, _audioTrackMixer, _audioStationMixer, _audioHornMixer, _audioTrainMixer})
    mixer->MasterVolume = level;
}
