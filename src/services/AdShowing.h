// The transition scene between a trip and the menu.
#pragma once

#include "platform/platform.h"

// stand-in: the way to the map and to the shunting yard will branch off here
class AdShowing : public Component {
 public:
  DESCRIBED(AdShowing)

 protected:
  void onStart() override { start(returnToMenu()); }

 private:
  Sequence returnToMenu();
};
