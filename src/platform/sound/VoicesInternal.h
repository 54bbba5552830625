// The voices of the sound card: a few dozen, for the sounds that are heard best just now.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "platform/basics/Maths.h"
#include "platform/sound/SoundClip.h"

namespace platform {

// One sound as it arrives at the listener in this frame.
struct HeardSound {
  long long start = 0;  // tells one playing from the next
  Asset<SoundClip> clip;
  double position = 0;  // in seconds
  bool loop = false;
  float volume = 1, pitch = 1;
  int priority = 128;
  float spatialBlend = 0;
  Vector3 direction;  // of length 1, as the listener sees it
};

class Voices {
 public:
  // None when this device has no sound.
  static std::unique_ptr<Voices> ofDevice();
  // Plays into memory, so that a test can listen.
  static std::unique_ptr<Voices> inMemory(int rate);
  virtual ~Voices() = default;

  // What is not among them any more ends.
  virtual void play(std::vector<HeardSound> sounds) = 0;
  // The next samples, left and right in turn; only in memory.
  virtual void listen(std::span<float> samples) = 0;
};

}  // namespace platform
