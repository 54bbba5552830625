// Before and after the day with the elephants, of which the station master says that there are none.
#pragma once

#include "missions/StoryEvent.h"

class AnimalCrossingPrologue : public StagedTalk {
 public:
  enum AnimalCrossingPrologueState { State_ConvoWithManohar, State_ConvoWithKavitha, State_End };

  Ref<Phrase> conversationWithManohar, conversationWithKavitha;
  Ref<VirtualCamera> manoharAndPlayerView, kavithaAndRajivView;

  DESCRIBED(AnimalCrossingPrologue)

 protected:
  Sequence play() override;
};

class AnimalCrossingEpilogue : public StagedTalk {
 public:
  enum AnimalCrossingEpilogueState { State_ConvoWithManohar, State_End };

  Ref<Phrase> conversationWithManohar;
  Ref<VirtualCamera> manoharAndPlayerView;

  DESCRIBED(AnimalCrossingEpilogue)

 protected:
  Sequence play() override;
};
