// How one element of a screen comes in and goes out.
#pragma once

#include "platform/platform.h"

ENUM(transitionType, moveIn, moveOut)

// stand-in: the element's own settings come with the screens' transitions
class UIElement : public Component {
 public:
  DESCRIBED(UIElement)
};
