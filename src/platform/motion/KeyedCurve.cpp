/*
 * Evaluates a cubic between the two keys around x, from their values and a slope at each that
 * slopeAt() derives from the neighbours.
 */
#include "platform/motion/KeyedCurve.h"

#include "platform/scene/SceneObject.h"

namespace platform {

RECORD_DESCRIPTION(KeyedCurve, keys)

namespace {

float slopeBetween(Vector2 a, Vector2 b) { return b.x > a.x ? (b.y - a.y) / (b.x - a.x) : 0; }

// The harmonic mean of the slopes on both sides, and 0 at a peak, keeps each piece monotone.
float slopeAt(const List<Vector2>& keys, int i) {
  if (i == 0) return slopeBetween(keys[0], keys[1]);
  float before = slopeBetween(keys[i - 1], keys[i]);
  if (i == keys.count() - 1) return before;
  float after = slopeBetween(keys[i], keys[i + 1]);
  // For the keys (0, 1), (0.5, 0.8) and (1, 0), the slopes -0.4 and -1.6 give -0.64 in the middle.
  return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

}  // namespace

float KeyedCurve::evaluate(float x) const {
  if (keys.empty()) return 0;
  // Negated so that NaN ends here too. Past the next line there are at least two keys.
  if (!(x > keys.front().x)) return keys.front().y;
  if (x >= keys.back().x) return keys.back().y;
  // Also steps over keys with equal x, so the width is above 0.
  int i = 0;
  while (x >= keys[i + 1].x) ++i;
  Vector2 from = keys[i], to = keys[i + 1];
  float width = to.x - from.x, t = (x - from.x) / width, rest = 1 - t;
  return from.y + (to.y - from.y) * t * t * (3 - 2 * t) +
         width * t * rest * (rest * slopeAt(keys, i) - t * slopeAt(keys, i + 1));
}

}  // namespace platform
