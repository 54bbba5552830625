/*
 * Plays the willow level through its states to the cricket ground, where it first watches three
 * balls and then bats three times itself. For its own hits it waits until the bar stands on the
 * wanted result and taps, so no run, six and out come in a fixed order.
 */
#include "StoryTour.h"
#include "minigames/cricket/CricketMiniGame.h"
#include "missions/willow/WillowWoodEvent.h"
#include "platform/motion/ClipPlayer.h"

namespace {

const Stretch longestSix("longest-six", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Cricket_Bat);
  using Willow = WillowWoodEvent;
  const Willow& mission = *currentMission<Willow>();
  // A state already passed still counts here, so a late check does not stall the tour. The number
  // is copied because it is a parameter, gone by the time the condition runs.
  const auto in = [&](int state) { return [&mission, state] { return mission.eventState >= state; }; };
  story.pictureWhen(
      "sawyers", [&] { return mission.pickupPointView->active(); }, 1);
  story.pictureWhen("sawmill", in(Willow::State_ShowWoodPickupView), 1);
  story.pictureWhen("logs", in(Willow::State_ShowWoodPickupView), 3.5f);
  story.pictureWhen("out", [] { return PlayerTrainManager::speed > 40; });
  story.pictureWhen("cab", in(Willow::State_InsideTrainConvo), 2);
  story.pictureWhen("factory", in(Willow::State_ShowWoodFactoryView), 1.5f);
  story.pictureWhen("yard", in(Willow::State_ShowWoodFactoryView), 4);
  story.pictureWhen("bulb", in(Willow::State_KarthickKhalidConvo), 5);
  story.pictureWhen("nasreen", in(Willow::State_CelebrityKhalidConvo), 3);

  const CricketMiniGame& game = *mission.cricketMiniGame;
  story.pictureWhen(
      "ground", [&] { return game.object().isActiveInScene(); }, 1);
  for (int ball = 0; ball < 3; ++ball) {
    const auto flies = [&] { return game.balls[ball]->isActive(); };
    story.pictureWhen("six-run-up", flies, 0);
    // While the ball stays active, the three pictures come 0, 0.7 and 1.7 after it appears.
    story.pictureWhen("six-hit", flies, 0.7f);
    story.pictureWhen("six-flies", flies, 1);
    story.pictureWhen(
        "six-counts", [&] { return game.hitStatusAnimation->object().isActive(); }, 0.5f);
  }
  for (const HitStatus wanted : {HitStatus::NoRun, HitStatus::Six, HitStatus::Out}) {
    story.pictureWhen(
        "bar", [&] { return game.isMiniGameRunning; }, 0.5f);
    story.level.driver.waitFor("the zone", [&] { return game.barSystem->currentHit == wanted; });
    // The tap follows the wait directly; a picture between them would let the bar move on.
    story.level.driver.tap(game.barSystem->object());
    // Nine pictures at steps of 0.5 cover 4.5 of play after the tap.
    for (int i = 0; i < 9; ++i)
      story.pictureWhen(
          nameOf(wanted), [] { return true; }, 0.5f);
  }
  story.pictureWhen("after", isTalking, 1.5f);
  story.report("finished");
});

}  // namespace
