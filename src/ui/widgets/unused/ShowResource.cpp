/*
 * Writes a falling number into a label, one step a frame.
 */
#include "ui/widgets/unused/ShowResource.h"

DESCRIPTION(ShowResource, Component, resouceText)
DESCRIPTION(Priority, Component)

Sequence ShowResource::DigitLerp(int from, float to) {
  constexpr int steps = 20;
  // A `to` of zero or less leaves the label untouched.
  for (int n = 1; n <= steps && to > 0; ++n) {
    resouceText->text = text(static_cast<int>(from - static_cast<double>(to) * n / steps));
    co_await nextFrame;
  }
}
