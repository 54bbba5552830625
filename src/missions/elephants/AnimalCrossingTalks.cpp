#include "missions/elephants/AnimalCrossingTalks.h"

DESCRIPTION(AnimalCrossingPrologue, StagedTalk, conversationWithManohar, conversationWithKavitha, manoharAndPlayerView,
            kavithaAndRajivView)
DESCRIPTION(AnimalCrossingEpilogue, StagedTalk, conversationWithManohar, manoharAndPlayerView)

Sequence AnimalCrossingPrologue::play() {
  film(manoharAndPlayerView);
  co_await talk(conversationWithManohar);
  film(kavithaAndRajivView);
  co_await talk(conversationWithKavitha);
}

Sequence AnimalCrossingEpilogue::play() {
  film(manoharAndPlayerView);
  co_await talk(conversationWithManohar);
}
