// A ball that flies as soon as it is shown: from hand to pitch, to the bat, and over the rope.
#pragma once

#include "platform/platform.h"

namespace platform {
class LineRenderer;
}

struct BallArc {
  Vector3 to;
  float seconds = 1;
  float rise = 0;  // of the arc's middle above the straight way
  DESCRIBED_RECORD
};

class BallFlight : public Component {
 public:
  Vector3 from;  // the places are relative to the parent
  List<BallArc> arcs;
  Ref<LineRenderer> trail;  // behind the ball, which is too small to follow

  DESCRIBED(BallFlight)

 protected:
  void onEnabled() override;
  void onFrame() override;

 private:
  Vector3 placeAfter(float seconds) const;
  void fly();

  float time_ = 0;
};
