#include "missions/cement/CraneAnimation.h"

DESCRIPTION(CraneAnimation, Component, pullItems, point1, point2)

void CraneAnimation::onStart() {
  pullItems->setActive(false);
  start(CheckState());
}

Sequence CraneAnimation::CheckState() {
  constexpr float near = 2;  // metres
  for (;; co_await nextFrame) {
    const Vector3 hook = pullItems->position();
    if (distance(hook, (isUp ? point1 : point2)->position()) >= near) continue;
    if (!isUp) ++index;
    pullItems->setActive(isUp);
    isUp = !isUp;
  }
}
