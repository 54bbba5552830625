#include "trip/hud/SpeedDialScale.h"

#include "core/utilities/CommonFunctions.h"

DESCRIPTION(SpeedDialScale, Component, tick, numeral, numeralRadius)

namespace {

int numeralStep(float fullScale) {
  for (int step : {20, 40, 50})
    if (fullScale / static_cast<float>(step) < 7) return step;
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
    Vector3 at = mark->localRotation() * Vector3{0, numeralRadius, 0};
    figure->find<Rectangle>()->setAnchoredPosition({at.x, at.y});
  }
}
