// A bar that fills while its button is held and drains when it is let go; the template is "help/hold-bar".
#pragma once

#include "missions/elephants/AnimalCrossingEventState.h"

class BarFillSystem : public Component {
 public:
  Ref<Image> fillImage;
  Ref<Button> barPressBtn;
  Ref<Label> currentProgressText;
  Color hornBar, flameBar, bombBar;
  Asset<Texture> hornBtn, flameBtn, bombBtn;
  float increaseAmtRatio = 0.2f, redueceAmtRatio = 0.2f;  // percentage points, 60 times a second
  float maxPercentage = 100;

  float currentPercentage = 0;
  bool IsAnimationPlay = false;  // the button is held

  void Reset();  // empties the bar; a running fill goes on
  void ChangeBarColor(AnimalCrossingEventState eventState);
  void FillImage();
  void OnClickBarFillButton();  // fills, unless it does already
  void StopAllBarFunction();    // drains

  DESCRIBED(BarFillSystem)

 private:
  Sequence fill();
  Sequence drain();
  void show(float percentage);

  SequenceHandle fillImageRoutine, fillSystem;  // the fill, the drain
};

// On the bar's button.
class CallingBarFillFunction : public Component {
 public:
  Ref<::BarFillSystem> BarFillSystem;

  DESCRIBED(CallingBarFillFunction)

 protected:
  void onCreated() override;
};
