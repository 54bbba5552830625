// The second lesson: the speedometer, the limit and the one that comes next, on the way to the next station. Driving
// too fast fails the objective, not the lesson.
#pragma once

#include "events/lessons/GuidedLesson.h"

class SpeedLimitEvent : public GuidedLesson {
 public:
  float preaccelation = 0;  // where the throttle stood, 0 to 1, when the guide asked to slow down
  float totalDistance = 0;  // whole metres to the station when the path was found
  SequenceHandle speedlimitController;

  Sequence StartEvent() override;

  void PathFound();
  void StationReachEvent(bool isClimax);

  DESCRIBED(SpeedLimitEvent)

 private:
  Sequence askForKey();
  Sequence explainLimits();
  Sequence askToSlowDown();
  void showMarker();
  Sequence stopInTime();
  Sequence leadToMarker();
  Sequence watchLimit();
  Sequence watchThrottle();
  bool isAhead(float share) const;  // more than that share of the way is
};
