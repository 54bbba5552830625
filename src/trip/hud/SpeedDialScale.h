// The scale of the HUD's speed dial: 210 degrees from rest to a full scale that depends on the engine.
#pragma once

#include "platform/platform.h"

class SpeedDialScale : public Component {
 public:
  static constexpr float restAngle = 105, sweep = 210;  // degrees; the needle turns clockwise

  Ref<SceneObject> tick;     // template: a pivot in the dial's centre with its mark above it
  Ref<SceneObject> numeral;  // template: a label
  float numeralRadius = 100;

  // Replaces the ticks and numerals. Larger scales get coarser steps, so that there are never more than 7 numerals.
  void Draw(float fullScale);
  // The angles of a pivot that points at a fraction of the full scale.
  static Vector3 AnglesAt(float fraction) { return {0, 0, restAngle - fraction * sweep}; }

  DESCRIBED(SpeedDialScale)
};
