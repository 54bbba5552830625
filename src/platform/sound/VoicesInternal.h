// The audio device's voices: a few dozen, assigned to the most audible sounds.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "platform/basics/Maths.h"
#include "platform/sound/SoundClip.h"

namespace platform {

// One sound at the listener in this frame, after attenuation.
struct HeardSound {
  long long start = 0;  // identifies the playback
  Asset<SoundClip> clip;
  double position = 0;  // in seconds
  bool loop = false;
  float volume = 1, pitch = 1;
  int priority = 128;
  float spatialBlend = 0;
  Vector3 direction;  // unit vector in the listener's space
};

class Voices {
 public:
  // Returns null if the device has no audio.
  static std::unique_ptr<Voices> ofDevice();
  // Plays into memory, so that a test can listen.
  static std::unique_ptr<Voices> inMemory(int rate);
  virtual ~Voices() = default;

  // Sets the sounds that are playing; those no longer listed stop.
  virtual void play(std::vector<HeardSound> sounds) = 0;
  // Renders the next interleaved stereo samples; in-memory voices only.
  virtual void listen(std::span<float> samples) = 0;
};

}  // namespace platform
