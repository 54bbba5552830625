// How rails and wheels of one unit sound at every speed.
#pragma once

#include "platform/platform.h"

// One band of speeds and its looping sound. The pairs are ranges.
struct TrackAudioData {
  Ref<Speaker> audioClips;
  Vector2 volumeSpeed, pitchSpeed, pitch, volume, fade;
  float currentVolume = 0, currentPitch = 0;
  DESCRIBED_RECORD
};

// stand-in: the player comes with the sounds of trains
class TrainTrackSoundSystem : public Component {
 public:
  List<TrackAudioData> _trackAudioData;
  bool isCompartment = false, isPlayer = false;
  bool isIntialize = false;  // from then on it plays

  DESCRIBED(TrainTrackSoundSystem)
};

// stand-in: the sound centre of a train
class TrainSoundManager : public Component {
 public:
  float speed = 0;
  Ref<TrainTrackSoundSystem> _trainTrackSoundSystem;

  DESCRIBED(TrainSoundManager)
};
