/*
 * Follows the avalanche rescue from the station to the stranded train, through the coupling and
 * back. The waits mix mission states with active cameras, and the wires are the one step in which
 * the tour itself acts, between the coupling and the return.
 */
#include "StoryTour.h"
#include "minigames/wires/WireHands.h"
#include "missions/rescue/AvalancheRescueEvent.h"

namespace {

const Stretch weddingTrain("wedding-train", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Avalanche_Rescue);
  using Rescue = AvalancheRescueEvent;
  // With >= a state already passed still counts, so a short one cannot be missed. This relies on
  // the states being numbered in story order.
  const auto in = [](int state) { return [=] { return currentMission<Rescue>()->eventState >= state; }; };
  const auto films = [](Ref<VirtualCamera> camera) { return [=] { return camera->active(); }; };
  const Rescue& rescue = *currentMission<Rescue>();
  story.pictureWhen("station", films(rescue.outerView), 1);
  for (int i = 0; i < rescue.aiAngles.count(); ++i)
    story.pictureWhen("train-" + text(i + 1), films(rescue.aiAngles[i]), 1.5f);
  story.pictureWhen("avalanche", in(Rescue::State_MountainShow), 4.2f);
  story.pictureWhen("shock", films(rescue.playerView), 1.2f);
  // This state was reached before "shock", so both tests hold at once and only the 4.2 s delays
  // space the pictures.
  for (int i = 1; i <= 2; ++i) story.pictureWhen("avalanche-" + text(i), in(Rescue::State_MountainShow), 4.2f);
  story.pictureWhen("call", in(Rescue::State_KarthikGetMessage), 1.5f);
  story.pictureWhen(
      "answer", [] { return conversations().speaker == CharacterName::playerWinter; }, 1);
  story.pictureWhen("run", films(rescue.runningView), 1);
  story.pictureWhen("out", [] { return PlayerTrainManager::speed > 40; });
  story.pictureWhen("halfway", offersReply);
  story.pictureWhen("close", in(Rescue::State_CoupleTrain), 2);
  story.pictureWhen("touching", films(rescue.couplingViewFinal), 1);
  story.pictureWhen("couple", [&] { return rescue.couplingBar->alpha == 1; });
  const WireConnectMiniGame& game = *rescue.miniGameObj;
  story.pictureWhen(
      "lines", [&] { return game.gameStats == WireConnectMiniGameStats::Stats_Running; }, 1);
  // Dragging starts only after the game is seen running. Wire i goes onto destination i, and a
  // picture follows 1 s after each, before the next is moved.
  for (int i = 0; i < 3; ++i) {
    dragOnto(*game.connectedWires[i], *game.wireDestinations[i]);
    story.pictureWhen(
        "line-" + text(i + 1), [] { return true; }, 1);
  }
  story.pictureWhen("back", in(Rescue::State_AgainMoveTrain), 4);
  // Waits for the cameras in list order, so the list has to match the order in which the event
  // turns them on; entry 0 gives "back-1".
  for (int i = 0; i < rescue.listOfAngle.count(); ++i)
    story.pictureWhen("back-" + text(i + 1), films(rescue.listOfAngle[i]), 1);
  story.report("finished");
});

}  // namespace
