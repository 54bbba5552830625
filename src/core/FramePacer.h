// Limits the game to 60 frames a second without adding to the display's own wait for the vertical blank.
#pragma once

#include <chrono>

class FramePacer {
 public:
  using Clock = std::chrono::steady_clock;

  // Returns when the next frame may start, given when the last one started and ended (buffer swap included).
  Clock::time_point nextStart(Clock::time_point started, Clock::time_point ended);

 private:
  Clock::time_point due_;
};
