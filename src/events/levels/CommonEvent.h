// Season levels without a story. The game has none of its own: the lesson of the doors builds on this one.
#pragma once

#include "events/EventBaseClass.h"

// An ordinary level: it may start the engine and brake for the station, and it ends with the report.
class CommonEvent : public EventBaseClass {
 public:
  Sequence StartEvent() override;
  void EndEvent() override;

  void StationReachEvent(bool /*isClimax*/) { EndEvent(); }
  void PathFound();

  DESCRIBED(CommonEvent)

 protected:
  void joinTrip();
};
