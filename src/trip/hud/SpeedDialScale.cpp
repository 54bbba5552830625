/*
 * Rebuilds the dial from two templates, with a tick at every half step and a numeral at every full
 * one.
 */
#include "trip/hud/SpeedDialScale.h"

#include "core/utilities/CommonFunctions.h"

DESCRIPTION(SpeedDialScale, Component, tick, numeral, numeralRadius)

namespace {

// Most numerals of a fast train's dial have three digits, so that fewer find room.
int numeralStep(float fullScale) {
  // A scale of 120 gets steps of 20 and 7 numerals; 240 gets steps of 50, because 240 / 40 is not
  // below 6.
  const float most = fullScale > 200 ? 6 : 7;
  for (int step : {20, 40, 50})
    if (fullScale / static_cast<float>(step) < most) return step;
  return 100;
}

}  // namespace

void SpeedDialScale::Draw(float fullScale) {
  CommonFunctions::DestroyAllChildImmediate(&object());
  int step = numeralStep(fullScale);
  for (int speed = 0; static_cast<float>(speed) <= fullScale; speed += step / 2) {
    Ref<SceneObject> mark = tick->copy(&object());
    mark->setAngles(AnglesAt(static_cast<float>(speed) / fullScale));
    if (speed % step != 0) continue;
    Ref<SceneObject> figure = numeral->copy(&object());
    figure->find<Label>()->text = text(speed);
    // Only the position is turned with the tick, so the numerals stay upright.
    Vector3 at = mark->localRotation() * Vector3{0, numeralRadius, 0};
    figure->find<Rectangle>()->setAnchoredPosition({at.x, at.y});
  }
}
