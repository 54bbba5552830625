// The end of the first day's drive: at the next platform the hero would like to have his lunch.
#pragma once

#include "missions/StoryEvent.h"

class TwoMinutes : public StagedTalk {
 public:
  Ref<Actor> player, locoPilot;
  Ref<VirtualCamera> platformView;
  Ref<Phrase> conversation;

  DESCRIBED(TwoMinutes)

 protected:
  Sequence play() override;
};
