// The transition scene after a trip: frees the trip's memory, starts a cloud backup, and opens the menu or the season
// map. Despite its name it shows no advertisement.
#pragma once

#include "platform/platform.h"

class AdShowing : public Component {
 public:
  void SceneChanging();
  // The menu's or the map's scene index. Clears isGameSucess, and leaves season mode if the map is still closed.
  static int takeNextScene();

  DESCRIBED(AdShowing)

 protected:
  void onStart() override { start(takeBreak()); }

 private:
  Sequence takeBreak();
};
