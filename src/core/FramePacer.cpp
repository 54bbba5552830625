#include "core/FramePacer.h"

#include <algorithm>

namespace {

constexpr std::chrono::microseconds period{16667};
constexpr std::chrono::microseconds displayTolerance{250};  // "60 Hz" displays run at up to 60.9 Hz

}  // namespace

FramePacer::Clock::time_point FramePacer::nextStart(Clock::time_point started, Clock::time_point ended) {
  // A fixed schedule, so that late wake-ups don't add up. After a hitch it catches up by one frame at most.
  due_ = std::max(due_ + period, ended - period);
  const bool pacedByDisplay = ended - started >= period - displayTolerance;
  if (pacedByDisplay) due_ = std::min(due_, ended);
  return due_;
}
