// The sounds' turn in each frame: every playing speaker's clock goes on, and what is heard goes to the voices.
#pragma once

#include "platform/sound/Speaker.h"
#include "platform/sound/VoicesInternal.h"

namespace platform {

class SoundTurn {
 public:
  // A speaker that has begun to play.
  static void include(Speaker& speaker);
  // Tests listen in memory; none gives the choice back to the game.
  static void useVoices(std::unique_ptr<Voices> voices);
  static void listen(std::span<float> samples);

 private:
  static void take();
  static double elapsed();
  static HeardSound heard(Speaker& speaker, const Matrix& head, const Speaker::Motion& ears);
  static const bool registered_;
};

}  // namespace platform
