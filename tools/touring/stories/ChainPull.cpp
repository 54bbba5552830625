/*
 * Follows the chain-pull event from the rival's arrival to the evening by waiting for its states
 * in story order, with a speed test for the run in between.
 */
#include "StoryTour.h"
#include "missions/chainpull/ChainPullEventSeason.h"

namespace {

const Stretch theChain("the-chain", [](Tour& tour) {
  StoryTour story(tour, EventEnum::chainPullEventSeason);
  // An exact match, looked up afresh on each call: a state has to be caught while it lasts, as a
  // later one does not count.
  const auto comesTo = [](int state) {
    return [state] { return currentMission<ChainPullEventSeason>()->eventState == state; };
  };
  using enum ChainPullEventSeason::ChainPullSeasonEvent;
  story.pictureWhen("rival-comes", stage::isCurtainUp, 3);
  story.pictureWhen("rival", comesTo(rajivTalk), 3);
  story.pictureWhen("pilot-comes", comesTo(againRajivBacktoPlace), 3);
  story.pictureWhen("pilot", comesTo(locoPilotTalk), 3);
  story.pictureWhen("in-the-cab", comesTo(leavingStation), 2);
  story.pictureWhen("horn", comesTo(checkHornBlow), 0.2f);
  story.pictureWhen("running", [] { return stage::speed() > 60; });
  story.pictureWhen("pulled", comesTo(afterChainPulling), 3);
  story.pictureWhen("coach", comesTo(gaurd_passenger), 2.5f);
  // The labels go up by 6 as far as 24 and then by 4; the delays, 5.6 and 3.6 s, are 0.4 s shorter
  // than those steps.
  for (int second : {12, 18, 24, 28, 32, 36})
    story.pictureWhen(
        "coach-" + text(second), [] { return true; }, second > 24 ? 3.6f : 5.6f);
  story.pictureWhen("found", comesTo(againGaurd), 2);
  story.pictureWhen("going-on", comesTo(Co_Op_Mode), 4);
  story.pictureWhen("evening", comesTo(work_Assin), 3);
  story.report("finished");
});

}  // namespace
