// Conversations of a trip.
#pragma once

#include "platform/platform.h"

// One step of a conversation.
struct Phrase {
  std::string text;
  RECORD(Phrase, text)
};

// stand-in: the messenger comes with the conversations
class CommunicationManager : public Component {
 public:
  List<Phrase> sent;
  void SendPhrase(const Phrase& _phrase) { sent.add(_phrase); }

  COMPONENT(CommunicationManager, Component)
};
