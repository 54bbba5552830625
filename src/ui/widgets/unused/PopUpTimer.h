// A bubble that counts down to the driver's next energy. The game does not use it.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

class PopUpTimer : public Component {
 public:
  Ref<Label> timer;
  float factor = 0;  // the bubble's scale
  Ref<Image> progressBar;
  Ref<SceneObject> obj;  // the bubble
  SequenceHandle timercoroutine, popUpCoroutine;
  Ref<Image> energyIndicator;
  List<Asset<Texture>> energyIndicatingSprite;  // without energy, with energy
  List<Ref<SceneObject>> energyIndicatingText;  // the same
  Ref<Button> adBtn, useGemBtn;

  Sequence PopUp();  // shows the bubble for 5 s
  Sequence TimerDisplay();
  void Stoproutine() { timercoroutine.stop(); }
  void StopAllTimer();
  void PopUpTimerDisplay(bool /*isEnergyCareer*/) {}

  DESCRIBED(PopUpTimer)

 protected:
  void onStart() override;

 private:
  void showEnergy();
  Sequence scaleUntil(float target);
};
