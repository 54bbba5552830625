// The mixers of a trip. Ducks all trip sound while a conversation or a mission needs the player's attention.
#pragma once

#include "platform/platform.h"

class InGameAudioController : public Component {
 public:
  Ref<Mixer> _audioMixer, _audioTrackMixer, _audioHornMixer, _audioTrainMixer, _audioStationMixer;
  Ref<MixerGroup> _audioMixerGroup, _audioTrackMixerGroup, _audioHornMixerGroup, _audioTrainMixerGroup,
      _audioStationMixerGroup;
  Asset<SoundClip> stationAudioClip;  // the noise under an announcement
  float totalTimer = 0.01f;           // length of a ramp; the timer advances by 0.003 per second
  float suppressedVolume = -20;       // the ducked level, in dB

  float originalVolume = 0;  // the present level, in dB
  bool isInitCalled = false;

  // Routes the sources of the trains, the route and the announcements to the general mix. Only season trips call it;
  // until then a ramp does not advance.
  void Initialized();

  // Each replaces the running ramp and starts from the present level.
  void ReducedSound();
  void IncreaseSound();
  void StopInBetweenAudio();  // holds the present level

  DESCRIBED(InGameAudioController)

 private:
  void route(const Ref<SceneObject>& root) const;
  void rampTo(float level);
  Sequence Ramp(float from, float to);
  void setLevel(float level);

  SequenceHandle audioCalled;
};
