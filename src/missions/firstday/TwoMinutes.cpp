#include "missions/firstday/TwoMinutes.h"

DESCRIPTION(TwoMinutes, StagedTalk, player, locoPilot, platformView, conversation)

using namespace stage;

Sequence TwoMinutes::play() {
  film(platformView);
  co_await roll(platformView, 2.5f);
  co_await talk(conversation);
  // He looks back along the train all the same.
  player->turnTo(set->child("end of the train")->position());
  co_await seconds(1.5f);
}
