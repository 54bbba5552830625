/*
 * Plays the brake failure level from the moment the train passes speed 20 to its report, with
 * pictures at five heaps, during the wire game and around the valley view. Each condition is
 * waited for in turn, so these calls must keep the order in which the level reaches them.
 */
#include "StoryTour.h"
#include "minigames/wires/WireHands.h"
#include "missions/runaway/BrakeFailureEvent.h"

namespace {

const Stretch runawayTrain("runaway-train", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Brake_Failure);
  const BrakeFailureEvent& mission = *currentMission<BrakeFailureEvent>();
  story.pictureWhen("off", [] { return PlayerTrainManager::speed > 20; });
  story.pictureWhen("no-brakes", stage::isWarning, 1.5f);
  for (int heap = 0; heap < 5; ++heap) {
    const Ref<SceneObject> thing = mission.heaps->children()[heap]->child("things");
    const auto isNear = [=] { return stage::distanceTo(thing) < 14; };
    story.pictureWhen("heap", isNear, 0.1f);
    // This condition holds at once, so the picture comes 0.7 after the heap's own.
    story.pictureWhen(
        "smashed", [] { return true; }, 0.7f);
  }
  const WireConnectMiniGame& game = *mission.miniGame;
  story.pictureWhen(
      "cables", [&] { return game.gameStats == WireConnectMiniGameStats::Stats_Running; }, 1);
  for (int i = 0; i < game.wireDestinations.count(); ++i) {
    joinAny(game, i);
    // Only even indexes get a picture: with four destinations, those after joins 0 and 2.
    if (i % 2 == 0)
      story.pictureWhen(
          "joined", [] { return true; }, 0.2f);
  }
  story.pictureWhen(
      "stopping", [] { return true; }, 1);
  story.pictureWhen(
      "dark", [&] { return mission.valleyView->active(); }, 1);
  story.pictureWhen(
      "light", [] { return true; }, 5.5f);
  story.report("finished");
});

}  // namespace
