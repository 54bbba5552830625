#include "missions/passenger/PregnantLadyTalks.h"

DESCRIPTION(PregnantLadyPrologue, StagedTalk, conversationWithMaster, conversationWithRajiv, hero, rajiv, meetPoint,
            besideMeetPoint, playerView, rajivAndPlayerView, stationMasterAndPlayerView)
DESCRIPTION(PregnantLadyEpilogue, StagedTalk, conversationWithRajiv, rajivAndPlayerView)

Sequence PregnantLadyPrologue::play() {
  film(stationMasterAndPlayerView);
  co_await talk(conversationWithMaster);

  film(playerView);
  SequenceHandle rajivsWalk = start(rajiv->walkTo(besideMeetPoint));
  co_await hero->walkTo(meetPoint);
  co_await rajivsWalk;

  eventState = State_ConvoWithRajiv;
  film(rajivAndPlayerView);
  co_await talk(conversationWithRajiv);
}

Sequence PregnantLadyEpilogue::play() {
  film(rajivAndPlayerView);
  co_await talk(conversationWithRajiv);
}
