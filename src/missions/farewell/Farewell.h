// The last two days of the first season: the pilot gives away his key, and in the evening he goes home.
#pragma once

#include "missions/StoryEvent.h"

class RewardDayEvent : public StagedTalk {
 public:
  enum RewardDayEventState { State_ShowPlayerAndLocoPilot, State_LocoPilotConvo, State_PhoneCallMom, State_End };

  Ref<Actor> playerController, locoPilotController;
  Ref<VirtualCamera> outsideOfficeCamera;
  Ref<Phrase> locoPilotPhrase;

  DESCRIBED(RewardDayEvent)

 protected:
  Sequence play() override;

 private:
  Sequence handOverKey();
};

class Epilogue : public StagedTalk {
 public:
  enum EpilogueState { None, State_ShowPlayer, State_ConversionEpilogue, State_EndEpilogue };

  Ref<Phrase> epilogueConversationSeason, epilogueEndSeason;
  Ref<Actor> playerController, locoPilotController;
  Ref<VirtualCamera> outsideOfficeCamera;

  DESCRIBED(Epilogue)

 protected:
  Sequence play() override;
};
