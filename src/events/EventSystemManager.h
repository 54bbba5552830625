// The mission director.
#pragma once

#include "events/EventBaseClass.h"
#include "events/ListOfEventItem.h"

struct List_Of_Event {
  std::string prefabName;
  int subLevelCount = 0;  // how many parts the event has
  Ref<ListOfEventItem> listOfEventItem;
  EventEnum eventEnum = EventEnum::none;
  DESCRIBED_RECORD
};

// stand-in: knows the events; the mission framework will place and start them
class EventSystemManager : public Component {
 public:
  List<List_Of_Event> list_of_Event;
  Ref<EventBaseClass> currentEvent;
  SequenceHandle startSearch;  // waits until the next event may start

  Ref<ListOfEventItem> _listOfEventItem;      // the running story
  Ref<ListOfEventItem> _templistOfEventItem;  // the story that was loaded last
  bool isSelectedEventStarted = false;        // the trip's stops have their missions

  // What a trip asks. No stop has a mission yet.
  void SetEventData() { isSelectedEventStarted = true; }
  void TracksetSetUp() {}
  void Initialized() {}
  void EventFired() {}
  void DestoryEvent() {
    if (currentEvent) currentEvent->object().destroy();
  }

  // Lets go of the loaded story templates.
  void RemovedAllEvent() {
    for (List_Of_Event& entry : list_of_Event) entry.listOfEventItem = nullptr;
    _templistOfEventItem = nullptr;
  }

  void stopStartSearch() {
    startSearch.stop();
    startSearch = nullptr;
  }

  // The first entry for this event; none when there is none.
  const List_Of_Event* GetListEventBaseClass(EventEnum eventType) const {
    for (const List_Of_Event& entry : list_of_Event)
      if (entry.eventEnum == eventType) return &entry;
    return nullptr;
  }

  DESCRIBED(EventSystemManager)
};
