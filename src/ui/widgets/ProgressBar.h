// A bar that fills towards its value.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"

// The namespace tells it from the engine's ProgressBar, which jumps to its value.
namespace widgets {

// The caller starts a fill on its own component and keeps the handle here; the fill clears it when it ends.
//   bar->playingAnim = start(bar->ProgressBarFilling(3, 10));
// Targets are limited to 0 to 1; a total of 0 gives an empty bar.
class ProgressBar : public Component {
 public:
  Ref<Image> fillImage;
  Ref<Label> progNumner;  // optional; the first two fills end by writing "3/10" here
  SequenceHandle playingAnim;

  // The game does not use the first two.
  Sequence ProgressBarFilling(float currentValue, float totalValue);        // from empty, 3 bars a second
  Sequence ProgressBarFillingAmount(float currentValue, float totalValue);  // from the present fill, 0.15 a second
  Sequence ProgressBarFillingIncrement(float currentValue);                 // to a fraction, up or down, 1.5 a second
  Sequence ProgressBarFillingDecrement(float currentValue);

  DESCRIBED(ProgressBar)

 private:
  Sequence riseTo(float target, float perSecond);
  void finishRatio(float currentValue, float totalValue);
};

}  // namespace widgets
