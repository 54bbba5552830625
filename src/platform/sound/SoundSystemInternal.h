// Advances the clocks of all playing sources, and hands the audible ones to the voices.
#pragma once

#include "platform/sound/SoundSource.h"
#include "platform/sound/VoicesInternal.h"

namespace platform {

class SoundSystem {
 public:
  // Once a frame.
  static void update();
  // Registers a source that has started playing.
  static void include(SoundSource& source);
  // For tests, which mix into memory. Null returns to the device.
  static void useVoices(std::unique_ptr<Voices> voices);
  static void listen(std::span<float> samples);

 private:
  static double elapsed();
  static HeardSound heard(SoundSource& source, const Matrix& head, const SoundSource::Motion& listenerMotion);
};

}  // namespace platform
