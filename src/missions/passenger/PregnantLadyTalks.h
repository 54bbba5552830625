// Before and after the day on which the hero travels as a passenger.
#pragma once

#include "missions/StoryEvent.h"

class PregnantLadyPrologue : public StagedTalk {
 public:
  enum PregnantLadyPrologueState { State_ConvoWithMaster, State_MoveToTrain, State_ConvoWithRajiv, State_End };

  Ref<Phrase> conversationWithMaster, conversationWithRajiv;
  Ref<Actor> hero, rajiv;
  Ref<SceneObject> meetPoint, besideMeetPoint;  // where hero and Rajiv walk to
  Ref<VirtualCamera> playerView, rajivAndPlayerView, stationMasterAndPlayerView;

  DESCRIBED(PregnantLadyPrologue)

 protected:
  Sequence play() override;
};

class PregnantLadyEpilogue : public StagedTalk {
 public:
  enum PregnantLadyEpilogueState { State_ConvoWithRajiv, State_End };

  Ref<Phrase> conversationWithRajiv;
  Ref<VirtualCamera> rajivAndPlayerView;

  DESCRIBED(PregnantLadyEpilogue)

 protected:
  Sequence play() override;
};
