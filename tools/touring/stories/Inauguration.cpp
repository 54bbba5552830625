/*
 * Plays the inauguration run, waiting in turn for talk, a chosen camera, speed and the objective
 * on show. The wiper is the only cab control pressed directly here.
 */
#include "StoryTour.h"

namespace {

const Stretch horn("the-ministers-horn", [](Tour& tour) {
  StoryTour story(tour, EventEnum::inauguration);
  story.pictureWhen("collar", isTalking, 2);
  story.pictureWhen(
      "arch", [] { return VirtualCamera::chosen() != nullptr; }, 0.5f);
  story.pictureWhen(
      "carpet", [] { return true; }, 2.5f);
  listen(story, mayDrive);
  story.pictureWhen("guest", [] { return PlayerTrainManager::speed > 30; });
  story.pictureWhen("what-does-this-do", offersReply);
  story.pictureWhen(
      "horn", [] { return VirtualCamera::chosen() != nullptr; }, 1.5f);
  // Compares the objective on show with the mission's own list, which counts from 0, so task(1) is
  // the second entry.
  const auto task = [](int number) {
    return
        [=] { return stage::objectives().objectiveData == currentMission<EventBaseClass>()->_objectiveData[number]; };
  };
  story.pictureWhen("wipers", task(1), 1);
  story.level.driver.press(CabItemCategory::wiper);
  story.pictureWhen("lamp", task(2), 1);
  story.pictureWhen("beginners", task(3));
  // A chosen camera alone would not do, as "arch" and "horn" wait for one too; the arrival sets
  // this one apart.
  story.pictureWhen(
      "farewell", [] { return stage::hasArrived() && VirtualCamera::chosen(); }, 1);
  story.pictureWhen(
      "applause", [] { return true; }, 2.5f);
  story.report("finished");
});

}  // namespace
