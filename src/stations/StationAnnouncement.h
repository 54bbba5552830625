// The spoken announcements of stations.
#pragma once

#include "platform/platform.h"

// stand-in: the announcements come with the stations; until then they are silent
class StationAnnouncement : public Component {
 public:
  void InitializeAnnouncements() {}
  void StartAnnouncement(int /*station_id*/) {}

  DESCRIBED(StationAnnouncement)
};
