/*
 * Only the slow start of each curve is written out; eased() mirrors it for a slow end and joins
 * two halves for inOut.
 */
#include "platform/motion/Ease.h"

#include <cmath>

namespace platform {

namespace {

// The order has to follow Ease, since eased() computes these values from it.
enum class Curve { quad, cubic, quart, quint, expo, circ, back };
enum class End { in, out, inOut };

float slowStart(Curve curve, float t) {
  switch (curve) {
    case Curve::quad:
      return t * t;
    case Curve::cubic:
      return t * t * t;
    case Curve::quart:
      return t * t * t * t;
    case Curve::quint:
      return t * t * t * t * t;
    case Curve::expo:
      return std::exp2(10 * (t - 1)) - (1 - t) / 1024;  // the last term lets it begin at 0
    case Curve::circ:
      return 1 - std::sqrt(1 - t * t);
    case Curve::back:
      return t * t * (2.70158f * t - 1.70158f);  // overshoots by 10%
  }
  return t;
}

}  // namespace

float eased(Ease ease, float t) {
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  if (ease == Ease::linear) return t;
  // outCubic is 5, so the number is 4: curve 1, cubic, and end 1, out.
  int number = static_cast<int>(ease) - 1;  // the enumerators come in threes: in, out, inOut
  Curve curve = static_cast<Curve>(number / 3);
  switch (static_cast<End>(number % 3)) {
    case End::in:
      return slowStart(curve, t);
    case End::out:
      return 1 - slowStart(curve, 1 - t);
    default:
      // inOutQuad maps 0.25 to 0.125 and 0.75 to 0.875.
      return t < 0.5f ? slowStart(curve, 2 * t) / 2 : 1 - slowStart(curve, 2 - 2 * t) / 2;
  }
}

}  // namespace platform
