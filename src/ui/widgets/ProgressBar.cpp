/*
 * Moves the fill of an image towards a target over several frames. The public sequences turn their
 * arguments into a fraction from 0 to 1, and riseTo or the decrement loop does the stepping. The
 * two that take a total end in finishRatio, which writes the numbers and clears playingAnim.
 */
#include "ui/widgets/ProgressBar.h"

DESCRIPTION(widgets::ProgressBar, Component, fillImage, progNumner)

namespace {

constexpr float fastFill = 3, slowFill = 0.15f, stepFill = 1.5f;  // bars a second

// 3 of 10 gives 0.3 and 12 of 10 gives 1; a total of 0 or less gives 0 without dividing.
float ratio(float current, float total) { return total > 0 ? clamp01(current / total) : 0; }

}  // namespace

Sequence widgets::ProgressBar::ProgressBarFilling(float currentValue, float totalValue) {
  fillImage->fill = 0;
  // Lets the emptied bar be seen for a frame before it rises; an empty target has nothing to wait
  // for.
  if (ratio(currentValue, totalValue) > 0) co_await nextFrame;
  co_await riseTo(ratio(currentValue, totalValue), fastFill);
  finishRatio(currentValue, totalValue);
}

Sequence widgets::ProgressBar::ProgressBarFillingAmount(float currentValue, float totalValue) {
  co_await riseTo(ratio(currentValue, totalValue), slowFill);
  finishRatio(currentValue, totalValue);
}

Sequence widgets::ProgressBar::ProgressBarFillingIncrement(float currentValue) {
  if (fillImage->fill >= clamp01(currentValue)) {
    // The falling sequence runs on the bar itself and takes over playingAnim, so this one must
    // return without clearing the handle.
    playingAnim = start(ProgressBarFillingDecrement(currentValue));
    co_return;
  }
  co_await riseTo(clamp01(currentValue), stepFill);
  playingAnim = nullptr;
}

Sequence widgets::ProgressBar::ProgressBarFillingDecrement(float currentValue) {
  const float target = clamp01(currentValue);
  while (fillImage->fill > target) {
    // The limit stops a long frame from passing the target: from 0.5 towards 0.4, a frame of 0.1 s
    // would give 0.35, but 0.4 is set.
    fillImage->fill = std::max(fillImage->fill - stepFill * frameTime(), target);
    co_await nextFrame;
  }
  fillImage->fill = target;
  playingAnim = nullptr;
}

// Only rises in steps. A fill already above the target skips the loop and drops to it at once.
Sequence widgets::ProgressBar::riseTo(float target, float perSecond) {
  while (fillImage->fill < target) {
    fillImage->fill = std::min(fillImage->fill + perSecond * frameTime(), target);
    co_await nextFrame;
  }
  fillImage->fill = target;
}

// Writes the values as given, so 12 of 10 reads as 12 over 10 beside a full bar.
void widgets::ProgressBar::finishRatio(float currentValue, float totalValue) {
  if (progNumner) progNumner->text = text(currentValue) + "/" + text(totalValue);
  playingAnim = nullptr;
}
