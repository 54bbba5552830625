// The pictures behind the menu screens.
#pragma once

#include "ui/ScreenType.h"

// stand-in: the pictures of each screen
class BackgroundManager : public Component {
 public:
  static inline Ref<BackgroundManager> backgroundManager;
  static void DarkenBackground(ScreenNames /*to*/) {}
  static void TransitionBackground(ScreenNames /*to*/) {}
  DESCRIBED(BackgroundManager)
};
