/*
 * Two runs of the track gang's event. The first keeps to a top speed of 45 and pictures the gang
 * as it comes closer and is passed; the second goes at 70 until the warning shows and ends in the
 * "lost" report.
 */
#include "StoryTour.h"
#include "missions/maintenance/MaintenanceSeason.h"

namespace {

const Stretch trackGang("track-gang", [](Tour& tour) {
  StoryTour story(tour, EventEnum::maintenanceSeason);
  // Strictly less, so gangWithin(0) turns true only when ahead() is negative, with the gang behind
  // the train.
  const auto gangWithin = [](float metres) {
    return [=] { return currentMission<MaintenanceEventSeason>()->position.ahead() < metres; };
  };
  story.pictureWhen("order", isTalking, 3);
  story.pictureWhen("vest", [] {
    return conversations().communicationUIManager->_faceToFaceCommunicationMessenger->rewardItemController->isClicked;
  });
  story.report("order-given");

  story.level.driver.topSpeed = 45;
  story.pictureWhen("setting-out", [] { return PlayerTrainManager::speed > 20; });
  story.pictureWhen("warning", offersReply);
  // From far to near, because a small distance also meets the tests for the larger ones.
  for (int metres : {240, 175, 140, 95, 70, 30, 8})
    story.pictureWhen(text(metres) + "-metres", gangWithin(static_cast<float>(metres)), 0);
  story.pictureWhen("counted", [&] { return gangWithin(0)() && offersReply(); });
  story.report("passed");
  story.pictureWhen("marks", isTalking, 3);
  story.report("finished");
});

const Stretch tooFast("track-gang-lost", [](Tour& tour) {
  StoryTour story(tour, EventEnum::maintenanceSeason);
  story.level.isImpatient = true;
  story.report("order-given");
  story.level.driver.topSpeed = 70;
  story.pictureWhen("too-fast", stage::isWarning, 3);
  story.report("lost");
});

}  // namespace
