/*
 * Drives to the film set and follows the last take through its mission states, with talk before
 * and after. The top speed is set to 45 before the first wait, so it holds for the whole run.
 */
#include "StoryTour.h"
#include "missions/filming/FilmShootEvent.h"

namespace {

const Stretch lastTake("the-last-take", [](Tour& tour) {
  StoryTour story(tour, EventEnum::filmShoot);
  story.level.driver.topSpeed = 45;
  // A mission that is not there counts as not having reached the state, so the test may be asked
  // at any point of the story.
  const auto comesTo = [](int state) {
    return [state] {
      const Ref<FilmShootEvent> mission = currentMission<FilmShootEvent>();
      return mission && mission->eventState == state;
    };
  };
  using enum FilmShootEvent::FilmShootEventState;
  story.pictureWhen("cousin", isTalking, 3);
  story.report("called");
  story.pictureWhen("guard", offersReply);
  story.pictureWhen(
      "to-the-flag", [] { return stage::speed() > 35; }, 6);
  story.pictureWhen("aboard", comesTo(State_ShowTrain), 2);
  story.pictureWhen("director", comesTo(State_DirectorCommunication), 2);
  story.pictureWhen("levers", comesTo(State_MoveTrain), 3);
  // Both must hold together, as replies are offered at other points too, such as "guard" above.
  story.pictureWhen("action", [&] { return comesTo(State_StartCamera)() && offersReply(); });
  // The state is tested before each picture, so it has to outlast the first two delays, 4.4 s
  // together.
  for (int second : {1, 4, 7}) story.pictureWhen("dance-" + text(second), comesTo(State_ShowActor), 2.2f);
  for (int camera : {1, 2}) {
    story.pictureWhen(
        "camera-" + text(camera),
        [&] {
          // The state alone is not enough: the picture also waits for a cutscene object to be
          // there.
          return comesTo(camera == 1 ? State_View1 : State_View2)() && currentMission<EventBaseClass>()->cutsceneObject;
        },
        4);
    story.level.driver.wait(5);
    tour.picture("camera-" + text(camera) + "-near");
  }
  story.pictureWhen("second-flag", comesTo(State_DirectorFinalMessage), 4);
  story.pictureWhen("cut", comesTo(State_LevelSucess), 2);
  story.report("last-take");
  story.pictureWhen("one-second", isTalking, 2);
  story.report("finished");
});

}  // namespace
