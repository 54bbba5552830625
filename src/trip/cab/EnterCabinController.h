// The button with which a tutorial has the player climb into the cab before starting the engine.
#pragma once

#include "platform/platform.h"

class TweenScale;

class EnterCabinController : public Component {
 public:
  Ref<Button> engineCabButton;
  Ref<TweenScale> _anim;
  bool isDriverCabin = false;  // the player has entered

  Sequence Initialize();
  void EngineCabButton();

  DESCRIBED(EnterCabinController)

 protected:
  void onStart() override;
};
