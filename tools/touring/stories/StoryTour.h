// A level of a season, played for pictures from its first talk to its last report.
#pragma once

#include "../Tour.h"
#include "events/SeasonTrip.h"
#include "events/Staging.h"
#include "platform/motion/VirtualCamera.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DrivingController.h"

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

inline bool offersReply() { return !radio().responsesBtns.empty(); }
inline bool isTalking() { return conversations().isTalking(); }

// A level that is only talked through, line by line.
inline void talkThrough(Tour& tour, EventEnum level) {
  StoryTour story(tour, level);
  story.pictureWhen("before-a-word", stage::isCurtainUp, 1);
  for (int line = 1; !SeasonTrip::report(); ++line) {
    const CharacterName speaker = conversations().speaker;
    story.pictureWhen(
        text(line), [&] { return SeasonTrip::report() || conversations().speaker != speaker; }, 1.2f);
  }
  story.report("finished");
}

// Every line of a part, until the moment at which the player may drive.
inline void listen(StoryTour& story, const std::function<bool()>& end) {
  for (int line = 1; !end(); ++line) {
    const CharacterName speaker = conversations().speaker;
    story.pictureWhen(
        "line-" + text(line), [&] { return end() || conversations().speaker != speaker; }, 1.2f);
  }
}
inline bool mayDrive() { return stage::hasPath() && stage::levers().container->scale().x == 1; }
inline bool hasReport() { return SeasonTrip::report() != nullptr; }
inline auto metresLeft(float metres) {
  return [=] { return stage::toStation() < metres; };
}
