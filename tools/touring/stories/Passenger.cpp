/*
 * Follows a day off as a passenger, from the ticket through the coach to the seat, then through a
 * question and the ambulance. The mission may not be there right after the first report, so the
 * tour waits for it before reading its buttons, which it then taps itself.
 */
#include "StoryTour.h"
#include "missions/passenger/PregnantLadyEvent.h"

namespace {

const Stretch seat14("seat-14", [](Tour& tour) {
  StoryTour story(tour, EventEnum::perganentLady);
  TestDriver& driver = story.level.driver;
  const auto mission = [] { return currentMission<PregnantLadyEvent>(); };
  story.pictureWhen("ticket", isTalking, 2);
  story.pictureWhen(
      "two-drivers", [] { return conversations().speaker == CharacterName::rajiv; }, 2);
  story.report("day-off");
  if (!story.level.playUntil([&] { return mission() != nullptr; })) throw Error("No train to get on");
  // The buttons belong to the mission, so they can be read only after the wait above. The order is
  // that of the taps, as the loop waits for one button to show before it goes on to the next.
  const List<std::pair<std::string, Ref<Button>>> steps{{"platform", mission()->findCoachBtn},
                                                        {"coach", mission()->enterCoachBtn},
                                                        {"gangway", mission()->findSeatBtn},
                                                        {"seat", mission()->sitBtn}};
  // Two pictures for each button: "seat" before the tap, for example, and "seat-later" 1.5 s after
  // it.
  for (const auto& [name, button] : steps) {
    story.pictureWhen(name, [&] { return button->object().isActiveInScene(); });
    driver.tap(button->object());
    driver.wait(1.5f);
    tour.picture(name + "-later");
  }
  for (const char* view : {"window", "neighbours", "lady"}) {
    driver.wait(3.5f);
    tour.picture(view);
  }
  story.pictureWhen(
      "from-outside", [&] { return mission()->eventState == PregnantLadyEvent::State_ShowOutside; }, 4);
  story.pictureWhen(
      "question", [&] { return mission()->miniGame->object().isActiveInScene(); }, 1);
  // The wrong answer has to go first, since the story moves on to the ambulance after the right
  // one. The taps are 4 s apart, with a picture after the first second.
  driver.tap(mission()->miniGame->wrongButton1->object());
  driver.wait(1);
  tour.picture("no-water");
  driver.wait(3);
  driver.tap(mission()->miniGame->correctButton->object());
  driver.wait(0.4f);
  tour.picture("right");
  story.pictureWhen(
      "ambulance", [&] { return mission()->ambulanceView->enabled(); }, 0.5f);
  for (int second : {2, 4, 7}) {
    driver.wait(2);
    tour.picture("ambulance-" + text(second));
  }
  story.report("helped");
  story.pictureWhen("ramani", isTalking, 2);
  story.report("finished");
});

}  // namespace
