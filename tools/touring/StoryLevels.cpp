// The levels of the seasons, each from its first talk to its last report.
#include "Tour.h"
#include "events/SeasonTrip.h"
#include "missions/maintenance/MaintenanceSeason.h"

namespace {

// Plays a level and takes pictures of its moments. The tour's own trip is not used.
class StoryTour {
 public:
  StoryTour(Tour& tour, EventEnum story) : tour_(tour) {
    tour.startAtMenu();
    if (!level.start(story)) throw Error("The level does not start");
  }

  SeasonTrip level;

  void pictureWhen(const std::string& name, const std::function<bool()>& moment, float later = 0.4f) {
    if (!level.playUntil(moment)) throw Error("The level does not come to: " + name);
    level.driver.wait(later);
    tour_.picture(name);
  }
  // The report on a part, and on to the next.
  void report(const std::string& name) {
    pictureWhen(name, [] { return SeasonTrip::report() != nullptr; });
    level.goOn();
  }

 private:
  Tour& tour_;
};

bool offersReply() { return !radio().responsesBtns.empty(); }
bool isTalking() { return conversations().isTalking(); }

const Stretch trackGang("track-gang", [](Tour& tour) {
  StoryTour story(tour, EventEnum::maintenanceSeason);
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

// A level that is only talked through, line by line.
void talkThrough(Tour& tour, EventEnum level) {
  StoryTour story(tour, level);
  for (int line = 1; !SeasonTrip::report(); ++line) {
    const CharacterName speaker = conversations().speaker;
    story.pictureWhen(
        text(line), [&] { return SeasonTrip::report() || conversations().speaker != speaker; }, 1.2f);
  }
  story.report("finished");
}

const Stretch thankYou("thank-you", [](Tour& tour) { talkThrough(tour, EventEnum::rewardDay); });
const Stretch firstDay("first-day", [](Tour& tour) { talkThrough(tour, EventEnum::trainingDay); });
const Stretch elephants("elephants", [](Tour& tour) { talkThrough(tour, EventEnum::animalCrossing); });
const Stretch theSuit("the-suit", [](Tour& tour) {
  StoryTour story(tour, EventEnum::packageDelivery);
  for (int line = 1; !stage::hasPath(); ++line) {
    const CharacterName speaker = conversations().speaker;
    story.pictureWhen(text(line), [&] { return stage::hasPath() || conversations().speaker != speaker; }, 1.2f);
  }
  story.pictureWhen("racing", [] { return PlayerTrainManager::speed > 60; });
  story.pictureWhen("fits", [] { return stage::speed() < 1 && isTalking(); }, 3);
  story.report("finished");
});
const Stretch evening("evening", [](Tour& tour) { talkThrough(tour, EventEnum::epilogue); });

}  // namespace
