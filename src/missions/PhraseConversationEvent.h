// The simplest story: one conversation on the way. The trip goes on by itself, and ends as every other.
#pragma once

#include "missions/StoryEvent.h"

class PhraseConversationEvent : public StoryEvent {
 public:
  enum PhraseConversationState { State_Start, State_End };

  Ref<Phrase> conversationPhrase;

  Sequence StartEvent() override;

  DESCRIBED(PhraseConversationEvent)
};

// Marks for story templates without a script. The game does not use them.
class StationEvent : public Component {
 public:
  DESCRIBED(StationEvent)
};
class SoloTripEvent : public Component {
 public:
  DESCRIBED(SoloTripEvent)
};
class HumanEvent : public StationEvent {
 public:
  DESCRIBED(HumanEvent)
};
class NormalEvent : public StationEvent {
 public:
  DESCRIBED(NormalEvent)
};
class OtherPeoples : public Component {
 public:
  DESCRIBED(OtherPeoples)
};
