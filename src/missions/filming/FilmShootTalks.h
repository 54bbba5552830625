// Before and after the shooting of a film on the train: a cousin's call, and what became of his autograph.
#pragma once

#include "missions/StoryEvent.h"

class FilmShootCallWithAshok : public StagedTalk {
 public:
  enum FilmShootCallWithKavithaState { State_CallWithAshok, State_EndCall };

  Ref<Phrase> callWithAshok;

  DESCRIBED(FilmShootCallWithAshok)

 protected:
  Sequence play() override { return talk(callWithAshok); }
};

class FilmShootEpilogue : public StagedTalk {
 public:
  enum FilmShootEpilogueState { State_ConvoWithRajiv, State_End };

  Ref<Phrase> conversationWithRajiv;
  Ref<VirtualCamera> actorAndPlayerView;

  DESCRIBED(FilmShootEpilogue)

 protected:
  Sequence play() override;
};
