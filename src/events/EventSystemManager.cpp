#include "events/EventSystemManager.h"

RECORD_DESCRIPTION(List_Of_Event, prefabName, subLevelCount, listOfEventItem, eventEnum)
DESCRIPTION(EventSystemManager, Component, list_of_Event)
