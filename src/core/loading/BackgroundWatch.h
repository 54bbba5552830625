// Remembers across scene changes that the game is in the background, so that a trip which loads meanwhile opens paused.
#pragma once

#include "platform/platform.h"

class BackgroundWatch : public Component {
 public:
  static inline bool isAway = false;

  DESCRIBED(BackgroundWatch)

 protected:
  void onCreated() override { isAway = false; }
  void onBackground(bool away) override { isAway = away; }
};
