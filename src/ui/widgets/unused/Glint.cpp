/*
 * Moves its object along local x from startingpos to endingpos, then pauses and repeats until
 * stopped. StartGlint first stops the running loop, so enabling and OnAwake together leave one
 * sweep going.
 */
#include "ui/widgets/unused/Glint.h"

DESCRIPTION(Glint, Component, startingpos, endingpos, isMinus, doubleGlint, speed, StartGlint, StopGlint, OnAwake)

void Glint::StartGlint() {
  StopGlint();
  glintRoutine = start(repeat());
}

Sequence Glint::repeat() {
  for (;;) {
    co_await sweep();
    if (doubleGlint) co_await sweep();
    co_await seconds(doubleGlint ? 3 : 1);
  }
}

Sequence Glint::sweep() {
  float direction = isMinus && startingpos > endingpos ? -1 : 1;
  float x = startingpos;
  object().setLocalPosition({x, 0, 0});
  while ((endingpos - x) * direction > 0) {
    // A speed of 15 makes 450 units a second; the last step may pass endingpos slightly.
    x += direction * speed * frameTime() * 30;
    object().setLocalPosition({x, 0, 0});
    co_await nextFrame;
  }
}
