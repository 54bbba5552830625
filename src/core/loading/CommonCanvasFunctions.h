// The canvas between two parts of a trip: a timer, and the buttons to go on and to skip loading.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Label.h"
#include "ui/transitions/TweenBase.h"

class CommonCanvasFunctions : public Component {
 public:
  Ref<Label> timerForContinue;
  Ref<Button> continueToNextRoute, skipLoadingBtn;
  List<Ref<UIElement>> allElements;
  Ref<TweenBase> tweenBase;

  void Initialized();

  DESCRIBED(CommonCanvasFunctions)
};
