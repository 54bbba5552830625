// The very first morning: the station master hands over uniform, radio and lunch, the hero walks along the platform to
// his engine, and the pilot takes a look at him.
#pragma once

#include "missions/StoryEvent.h"

class ConversationSystem;

class Prologue : public StagedTalk {
 public:
  enum PrologueEventState {
    State_ShowStationMaster,
    State_StationMasterConvo,
    State_MoveToEngine,
    State_LocoPilotConvo,
    State_End
  };

  Ref<Actor> player, locoPilot, stationMaster;
  Ref<VirtualCamera> stationMasterCamera, playerFollowCamera, outsideEngineView, outsidePlayerEngineView;
  Ref<SoundSource> intro;
  Ref<Phrase> stationMasterConvo, locoPilotConvo;
  Ref<ConversationSystem> chatter;  // of those who wait for the train

  DESCRIBED(Prologue)

 protected:
  Sequence play() override;
};
