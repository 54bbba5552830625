/*
 * Takes the train up to the elephant herd and then works through horn, torch and crackers to drive
 * it off. The waits go by talk, by the herd's distance ahead and by the mission's state, and the
 * mission is looked up again at each use.
 */
#include "StoryTour.h"
#include "missions/elephants/AnimalCrossingEvent.h"
#include "missions/elephants/BarFillSystem.h"

namespace {

const Stretch elephants("elephants", [](Tour& tour) {
  StoryTour story(tour, EventEnum::animalCrossing);
  TestDriver& driver = story.level.driver;
  const auto herd = [] { return currentMission<AnimalCrossingEvent>(); };
  // No mission simply counts as not being in the state yet.
  const auto isIn = [&](AnimalCrossingEventState state) {
    return [=] { return herd() && herd()->eventState == static_cast<int>(state); };
  };
  using enum AnimalCrossingEventState;
  story.report("no-elephants");
  story.pictureWhen("two-in-a-cab", isTalking, 1);
  story.pictureWhen("warning", [&] { return herd()->herd.ahead() > 0 && offersReply(); });
  // The larger distance comes first; below 160 both tests hold, and the 300 picture would come too
  // late.
  for (int metres : {300, 160})
    story.pictureWhen(
        text(metres) + "-metres", [&] { return herd()->herd.ahead() < static_cast<float>(metres); }, 0);
  story.pictureWhen("stopped", isIn(State_ShowAnimals), 3);
  driver.wait(4);
  tour.picture("past-the-herd");
  story.pictureWhen("what-they-are", offersReply);
  for (const char* action : {"horn", "torch", "crackers"}) {
    story.pictureWhen(
        std::string(action) + "-before", [&] { return herd()->canvasAnimalCrossing->isActive(); }, 1);
    const Ref<SceneObject> button = herd()->barFillSystem->barPressBtn->object();
    // Three holds of 2.6 s give the numbered pictures. Holds of 0.5 s then go on until the canvas
    // closes, because the next action waits for it to be active and would otherwise find the old
    // one.
    for (int moment = 1; moment <= 3; ++moment)
      driver.hold(button, 2.6f, [&] { tour.picture(action + std::string("-") + text(moment)); });
    while (herd()->canvasAnimalCrossing->isActive()) driver.hold(button, 0.5f);
    driver.wait(1);
    tour.picture(std::string(action) + "-after");
  }
  story.pictureWhen("fists", isIn(State_RajivCabin), 3);
  story.report("driven-off");
  story.pictureWhen("by-train", isTalking, 2);
  story.report("finished");
});

}  // namespace
