/*
 * Plays the yard's sounds. Init and Stop govern the running engine and ambience, onFrame bends the
 * engine's sound towards the throttle, and the remaining methods play single clips. Sounds that
 * share a source set its clip and volume anew each time.
 */
#include "minigames/shunting/surroundings/AudioManager.h"

#include "presentation/sound/TripVolumes.h"

namespace shunting {

DESCRIPTION(AudioManager, Component, _mixer, _engineAudioSource, _minVolume, _volumeFactor, _minPitch, _pitchFactor,
            _ambienceAudioSources, _couplingAudioSource, _couplingAudioClip, _decouplingAudioClip, _coupleSoundVolume,
            _decoupleSoundVolume, _trackChangeAudioSource, _correctClickAudioClip, _wrongClickAudioClip,
            _correctClickAudioClipVolume, _wrongClickAudioClipVolume, _buttonClickAudioSource)

namespace {

void play(SoundSource& source, const Asset<SoundClip>& clip, float volume) {
  source.clip = clip;
  source.volume = volume;
  source.play();
}

float decibels(float gain) {
  // A gain of 1 gives 0 dB and 0.5 about -6 dB. The floor is needed because the logarithm of 0 is
  // minus infinity.
  constexpr float silent = 0.0001f;  // -80 dB
  return 20 * std::log10(std::max(gain, silent));
}

}  // namespace

void AudioManager::Init() {
  // The sliders exist once the menu has been shown.
  if (!MainController::optionData->audioData.empty()) _mixer->MasterVolume = decibels(effectsSlider());
  _engineAudioSource->play();
  for (const Ref<SoundSource>& source : _ambienceAudioSources) source->play();
}

void AudioManager::Stop() {
  _engineAudioSource->stop();
  for (const Ref<SoundSource>& source : _ambienceAudioSources) source->stop();
}

void AudioManager::onFrame() {
  constexpr float perSecond = 1.5f;
  // The effort follows the throttle by at most 1.5 a second at any frame rate, so going from 0 to
  // 3 takes two seconds. At 3, the volume has gained the whole _volumeFactor and the pitch 0.15 of
  // _pitchFactor.
  effort_ = moveTowards(effort_, throttle_, perSecond * frameTime());
  _engineAudioSource->volume = _minVolume + _volumeFactor * effort_ / 3;
  _engineAudioSource->pitch = _minPitch + _pitchFactor * effort_ * 0.05f;
}

void AudioManager::PlayCouplingSound() { play(*_couplingAudioSource, _couplingAudioClip, _coupleSoundVolume); }

void AudioManager::PlayDecouplingSound() { play(*_couplingAudioSource, _decouplingAudioClip, _decoupleSoundVolume); }

void AudioManager::PlayCorrectClickOnTrackChangeSound() {
  play(*_trackChangeAudioSource, _correctClickAudioClip, _correctClickAudioClipVolume);
}

void AudioManager::PlayWrongClickOnTrackChangeSound() {
  play(*_trackChangeAudioSource, _wrongClickAudioClip, _wrongClickAudioClipVolume);
}

}  // namespace shunting
