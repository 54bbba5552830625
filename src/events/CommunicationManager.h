// Conversations of a trip.
#pragma once

#include "platform/platform.h"

ENUM(CharacterName, none, playercasual, sr_loco_pilot, station_master, mom, rajiv, ashok, kavitha, guard, playeruniform,
     playersuited, passenger, minister, packageGuy, interview, director, actor, biker, ALP_Khalid, engineer, pilot,
     military, doctor, playerSummer, playerWinter, cricketer, rajendranWinter)

// One step of a conversation.
// stand-in: speaker, lines and replies come with the conversations
class Phrase : public Component {
 public:
  DESCRIBED(Phrase)
};

// Lines that have been shown, and where they lead.
struct CommData {
  int response_action = 0;  // the state that the mission goes to; 0: it stays
  DESCRIBED_RECORD
};

// stand-in: the messenger comes with the conversations
class CommunicationManager : public Component {
 public:
  Event<const CommData&> CommunicationEvent;
  List<Ref<Phrase>> sent;
  void SendPhrase(Ref<Phrase> _phrase) { sent.add(_phrase); }
  void closeWalkieTalkie() {}

  DESCRIBED(CommunicationManager)
};
