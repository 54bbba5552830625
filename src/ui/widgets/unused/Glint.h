// A highlight that sweeps across its parent again and again while it is enabled. The game does not use it.
#pragma once

#include "platform/platform.h"

class Glint : public Component {
 public:
  float startingpos = 0, endingpos = 0;  // local x
  bool isMinus = false;                  // sweeps towards smaller x
  bool doubleGlint = false;              // two sweeps and a pause of 3 s, instead of one and 1 s
  float speed = 15;                      // units in 1/30 s
  SequenceHandle glintRoutine;

  void StartGlint();
  void StopGlint() { glintRoutine.stop(); }
  void OnAwake() { StartGlint(); }

  DESCRIBED(Glint)

 protected:
  void onEnabled() override { StartGlint(); }
  void onDisabled() override { StopGlint(); }

 private:
  Sequence repeat();
  Sequence sweep();
};
