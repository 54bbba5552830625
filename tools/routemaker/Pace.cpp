/*
 * Finds the longest wait between new sights on a leg, for trains both ways. Places along the line
 * become distances covered since the stop; these are sorted, and the gaps between neighbours are
 * compared in seconds instead of metres, as trains are slow near both ends of a run.
 */
#include "Pace.h"

#include "network/signals/SpeedLimitManager.h"

namespace {

// Seconds from the start of a run of `length` to `covered`, both in true metres.
float secondsTo(float covered, float length) {
  const SpeedLimitManager limits;
  const auto seconds = [](float metres, int kmh) { return metres * unitsPerTrueMetre / (float(kmh) / 3.6f); };
  const float slowStretch = float(limits.distanceOffset) / unitsPerTrueMetre;
  // The fast part is what was covered without the slow stretches at both ends, so a run must be at
  // least two of these long. With stretches of 500 on a run of 5000, 2000 covered are 500 slow and
  // 1500 fast.
  const float fast = std::clamp(covered, slowStretch, length - slowStretch) - slowStretch;
  return seconds(covered - fast, limits.miniumSpeedLimit) + seconds(fast, limits.maxSpeedLimit);
}

Lull longestLullOnRun(float fromStation, float toStation, const List<float>& sights) {
  const float way = toStation > fromStation ? 1 : -1, halfPlatform = TrackDescription().length / 2;
  const float start = fromStation + way * (halfPlatform - PlannedPlatform::stopInset);
  // Trains stop equally far beyond the middle of either station, so from stop to stop it is as far
  // as from middle to middle.
  const float length = std::abs(toStation - fromStation), arrival = way * (toStation - start) - halfPlatform;
  List<float> met{0, arrival};
  for (const float place : sights)
    if (const float covered = way * (place - start); covered > 0 && covered < arrival) met.add(covered);
  std::ranges::sort(met);

  Lull longest;
  for (int i = 1; i < met.count(); ++i)
    if (const float seconds = secondsTo(met[i], length) - secondsTo(met[i - 1], length); seconds > longest.seconds)
      longest = {seconds, start + way * met[i - 1], start + way * met[i]};
  return longest;
}

}  // namespace

Lull longestLull(const Plan& plan, int leg, const List<float>& sights) {
  const float first = plan.stations[leg], second = plan.stations[leg + 1];
  // The result refers to one of two temporaries, and is copied on return before they are gone.
  return std::ranges::max(longestLullOnRun(first, second, sights), longestLullOnRun(second, first, sights), {},
                          &Lull::seconds);
}
