/*
 * Three runs against time or for speed that share a pattern: listen until the train may drive,
 * picture the run, then wait for the talk at the end. The second also pictures the cameras along
 * the line, and the third a bridge and the moment the speed reaches 206.
 */
#include "StoryTour.h"

namespace {

const Stretch theSuit("the-suit", [](Tour& tour) {
  StoryTour story(tour, EventEnum::packageDelivery);
  listen(story, mayDrive);
  story.pictureWhen("racing", [] { return PlayerTrainManager::speed > 60; });
  story.pictureWhen(
      "fits", [] { return stage::hasArrived() && isTalking(); }, 3);
  story.report("finished");
});

const Stretch allGreen("all-green", [](Tour& tour) {
  StoryTour story(tour, EventEnum::oxygenCylinder);
  story.pictureWhen("kavitha-calls", isTalking, 3);
  story.report("called");
  story.pictureWhen("pilot-calls", isTalking, 3);
  story.report("called-again");
  // One condition with three delays: while the curtain stays up, the delays alone put the second
  // picture 4 s after the first and the third 5 s after that.
  story.pictureWhen("tanks", stage::isCurtainUp, 1);
  story.pictureWhen("more-tanks", stage::isCurtainUp, 4);
  story.pictureWhen("engine", stage::isCurtainUp, 5);
  listen(story, mayDrive);
  story.pictureWhen("racing", [] { return PlayerTrainManager::speed > 60; });
  // Goes on for at least three rounds, and longer while a camera is chosen, unless metresLeft(300)
  // ends it first.
  for (int moment = 0; VirtualCamera::chosen() || moment < 3; ++moment) {
    // The distance is the way out if no camera comes; without it the wait could outlast the run.
    story.pictureWhen(
        "beside-the-line", [] { return VirtualCamera::chosen() || metresLeft(300)(); }, 2);
    // The limit is 200 here, not 300, so a camera still on at 300 has a little longer to finish.
    story.pictureWhen(
        "onwards", [] { return !VirtualCamera::chosen() || metresLeft(200)(); }, 1);
    if (metresLeft(300)()) break;
  }
  story.pictureWhen(
      "arrived", [] { return stage::hasArrived() && isTalking(); }, 2);
  story.report("delivered");
  listen(story, hasReport);
  story.report("finished");
});

const Stretch record("206", [](Tour& tour) {
  StoryTour story(tour, EventEnum::speedLimitTest);
  listen(story, [] { return stage::hasPath(); });
  listen(story, mayDrive);
  story.pictureWhen("off", [] { return stage::speed() > 100; });
  story.pictureWhen(
      "bridge", [] { return VirtualCamera::chosen() != nullptr; }, 0.6f);
  for (int shot = 0; shot < 4; ++shot)
    story.pictureWhen(
        "on-the-bridge", [] { return true; }, 1);
  // Speed may step past 206 between two looks, which >= allows for and an exact match would not.
  story.pictureWhen("206", [] { return stage::speed() >= 206; });
  // The null check comes first, as the name can be read only when some camera is chosen.
  const auto filmsStation = [] {
    const Ref<VirtualCamera> camera = VirtualCamera::chosen();
    return camera && camera->object().name() == "down the platform";
  };
  story.pictureWhen("arakkonam", filmsStation, 1.5f);
  story.pictureWhen(
      "standing", [] { return !stage::isMoving() && isTalking(); }, 2);
  listen(story, hasReport);
  story.report("finished");
});

}  // namespace
