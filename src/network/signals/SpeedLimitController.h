// A speed-limit board, or the buffer stop at the end of a track.
#pragma once

#include "network/RailVocabulary.h"

class SpeedLimitController : public Component {
 public:
  static constexpr int bufferStop = -10;

  std::array<int, 2> speedlimit{};  // for trains running forward, and backward

  DESCRIBED(SpeedLimitController)
};
