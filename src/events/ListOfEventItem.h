// A story: its events in order, on the story's template.
#pragma once

#include "events/EventEnum.h"

class ListOfEventItem : public Component {
 public:
  // stand-in: the mission director will bring the list of the story's events
  EventEnum eventEnum = EventEnum::none;

  DESCRIBED(ListOfEventItem)
};
