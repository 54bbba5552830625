// A story: the templates of its events in playing order (prologue, mission, epilogue).
#pragma once

#include "stage/EventEnum.h"

class EventBaseClass;

class ListOfEventItem : public Component {
 public:
  List<Ref<EventBaseClass>> sub_list_of_Event;
  EventEnum eventEnum = EventEnum::none;

  DESCRIBED(ListOfEventItem)
};
