// A new player's first lessons, as somebody sees them who only looks on.
#include "Tour.h"
#include "events/SeasonTrip.h"

namespace {

void watch(Tour& tour, EventEnum lesson, float secondsBetween) {
  tour.startAtMenu();
  SeasonTrip trip;
  if (!trip.start(lesson)) throw Error("The lesson does not start");
  const auto isOver = [] { return RunningTrip::hub().smileyMenuController->smileyCanvas->enabled(); };
  for (float passed = 0; !isOver() && passed < 600; passed += secondsBetween) {
    tour.picture(text(passed));
    trip.driver.wait(secondsBetween);
  }
  for (const char* moment : {"banner", "outcome", "ways on"}) {
    trip.driver.wait(0.7f);
    tour.picture(moment);
  }
}

const Stretch throttle("lesson-throttle", [](Tour& tour) { watch(tour, EventEnum::gameStartHelp, 4); });

}  // namespace
