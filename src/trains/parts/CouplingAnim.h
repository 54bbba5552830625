// The couplers of a unit, and how they close and open under a close-up.
#pragma once

#include "platform/platform.h"

namespace platform {
class ClipPlayer;
}

class CouplingAnim : public Component {
 public:
  Ref<ClipPlayer> anima;  // its clip "Take 001" closes the coupler in 0.367 s

  // With isAwake the coupler of a new train just closes: the camera and a coupling under way are left alone.
  Sequence ModelCoupling(bool isAwake);
  Sequence ModeDeCoupling();

  DESCRIBED(CouplingAnim)

 protected:
  void onStart() override { start(closeAtFirst()); }

 private:
  Sequence closeAtFirst();
  Sequence play(float from, float speed);
  Sequence playInCloseUp(float from, float speed);
};

class CouplingData : public Component {
 public:
  List<Ref<CouplingAnim>> CoupAnim;  // front, rear

  DESCRIBED(CouplingData)
};
