// The load on a crane's hook. The crane swings by itself; the load shows from where it is picked up to where it is set
// down.
#pragma once

#include "platform/platform.h"

class CraneAnimation : public Component {
 public:
  Ref<SceneObject> pullItems;       // the load, which the crane moves
  Ref<SceneObject> point1, point2;  // where it is picked up and set down
  bool isUp = true;                 // waits for the next load
  int index = 0;                    // loads set down so far

  DESCRIBED(CraneAnimation)

 protected:
  void onStart() override;

 private:
  Sequence CheckState();
};
