#include "missions/filming/FilmShootTalks.h"

DESCRIPTION(FilmShootCallWithAshok, StagedTalk, callWithAshok)
DESCRIPTION(FilmShootEpilogue, StagedTalk, conversationWithRajiv, actorAndPlayerView)

Sequence FilmShootEpilogue::play() {
  film(actorAndPlayerView);
  co_await talk(conversationWithRajiv);
}
