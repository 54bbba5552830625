// A developer's tool, run by hand: shapes a spline so that it runs beside another one, and climbs.
#pragma once

#include "platform/motion/Follower.h"

class SplineItemPlacement : public Component {
 public:
  Ref<Spline> sourceSpline, resultSpline;  // with the same number of control points
  Ref<Follower> temp;                      // any follower on the source
  float ofset = 5;                         // to the right
  float minHeight = 0, maxHeight = 0;
  int startPoint = 0, endPoint = 0;  // where the climb begins and ends, by control point

  void setObjects() { start(placeBeside()); }
  void setHeight() { start(climb()); }

  DESCRIBED(SplineItemPlacement)

 private:
  Sequence placeBeside();
  Sequence climb();
};
