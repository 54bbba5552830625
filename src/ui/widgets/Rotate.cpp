/*
 * Turns the object each frame by speed times the frame's real length: 200 degrees a second over
 * 0.02 s make 4 degrees.
 */
#include "ui/widgets/Rotate.h"

DESCRIPTION(Rotate, Component, rotatingObj, rotateObj, speed)
DESCRIPTION(RotateEngine, Component, speed)

void Rotate::onFrame() {
  if (rotateObj && rotateObj->alpha == 0) return;
  (rotatingObj ? *rotatingObj : object()).turn({0, 0, -1}, speed * realFrameTime());
}
