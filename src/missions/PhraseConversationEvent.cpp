#include "missions/PhraseConversationEvent.h"

DESCRIPTION(PhraseConversationEvent, StoryEvent, conversationPhrase)
DESCRIPTION(StationEvent, Component)
DESCRIPTION(SoloTripEvent, Component)
DESCRIPTION(HumanEvent, StationEvent)
DESCRIPTION(NormalEvent, StationEvent)
DESCRIPTION(OtherPeoples, Component)

Sequence PhraseConversationEvent::StartEvent() {
  start(EventBaseClass::StartEvent());
  start(brakeForStation());
  eventState = State_Start;
  co_await talk(conversationPhrase);
  stage::closeWalkieTalkie();
}
