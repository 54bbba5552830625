/*
 * Checks that a keyed curve meets its keys, stays between neighbouring ones and answers inputs
 * outside its range.
 */
#include "platform/motion/KeyedCurve.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(KeyedCurve, PassesSmoothlyThroughItsKeysWithoutOvershooting) {
  const KeyedCurve curve{{{0, 0.2f}, {0.1f, 1}, {0.8f, 1}, {0.9f, 0.3f}, {2, 0}}};
  for (int i = 0; i + 1 < curve.keys.count(); ++i) {
    Vector2 from = curve.keys[i], to = curve.keys[i + 1];
    EXPECT_FLOAT_EQ(curve.evaluate(from.x), from.y);
    for (float t = 0; t < 1; t += 0.05f) {
      float value = curve.evaluate(blend(from.x, to.x, t));
      EXPECT_GE(value, std::min(from.y, to.y) - 1e-6f) << "after key " << i;
      EXPECT_LE(value, std::max(from.y, to.y) + 1e-6f) << "after key " << i;
    }
  }
  // The slope just before this key must match the slope just after it, so both differences span
  // 0.001.
  EXPECT_NEAR(curve.evaluate(0.9f) - curve.evaluate(0.899f), curve.evaluate(0.901f) - curve.evaluate(0.9f), 3e-4f);
  EXPECT_EQ(curve.evaluate(-1), 0.2f);
  EXPECT_EQ(curve.evaluate(INFINITY), 0);
  // Not a number is answered like a time before the first key.
  EXPECT_EQ(curve.evaluate(NAN), 0.2f);
  EXPECT_EQ(KeyedCurve{}.evaluate(1), 0);
}
