// The sounds of the shunting yard.
#pragma once

#include "platform/platform.h"

namespace shunting {

class AudioManager : public Component {
 public:
  Ref<Mixer> _mixer;  // of all the sources: it follows the options' effects slider

  Ref<SoundSource> _engineAudioSource;
  float _minVolume = 0, _volumeFactor = 0, _minPitch = 1, _pitchFactor = 0;  // at idle, and the lever's gains
  List<Ref<SoundSource>> _ambienceAudioSources;

  // Two sounds share each of these sources, so that one cuts the other.
  Ref<SoundSource> _couplingAudioSource;
  Asset<SoundClip> _couplingAudioClip, _decouplingAudioClip;
  float _coupleSoundVolume = 0.4f, _decoupleSoundVolume = 0.2f;
  Ref<SoundSource> _trackChangeAudioSource;
  Asset<SoundClip> _correctClickAudioClip, _wrongClickAudioClip;
  float _correctClickAudioClipVolume = 0.4f, _wrongClickAudioClipVolume = 0.4f;

  Ref<SoundSource> _buttonClickAudioSource;

  void Init();  // starts the engine and the ambience
  void Stop();  // the game does not use it
  // 0 at the neutral lever, 1 at either end. The lever springs back at once; the engine takes a moment to follow.
  void UpdateEngineSound(float throttle) { throttle_ = throttle; }
  void PlayCouplingSound();
  void PlayDecouplingSound();
  void PlayCorrectClickOnTrackChangeSound();
  void PlayWrongClickOnTrackChangeSound();
  void PlayButtonClickSound() { _buttonClickAudioSource->play(); }

  DESCRIBED(AudioManager)

 protected:
  void onFrame() override;

 private:
  float throttle_ = 0, effort_ = 0;  // what the lever asks for, and what the engine gives
};

}  // namespace shunting
