// Moves the elements of a screen in and out.
#pragma once

#include "ui/UIElement.h"

// stand-in: the screens' transitions
class TweenBase : public Component {
 public:
  void groupTransition(const List<Ref<UIElement>>& /*elements*/, transitionType /*transition*/) {}
  DESCRIBED(TweenBase)
};
