/*
 * Plays the snow level through its talk, two camera moves and two button presses, then holds one
 * touch while the drifts are cleared. That touch goes down before the counting and is lifted only
 * after the report.
 */
#include "StoryTour.h"
#include "missions/snow/SnowWayOutEvent.h"
#include "platform/interface/Layout.h"

namespace {

const Stretch snowCutter("snow-cutter", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Snow_Way_Out);
  using Drifts = SnowWayOutEvent;
  const Drifts& mission = *currentMission<Drifts>();
  story.pictureWhen("talk", isTalking, 3);
  for (float share : {0.2f, 0.9f}) {
    const auto rolled = [&](const Ref<VirtualCamera>& camera) {
      return [=] { return camera->active() && camera->trackPosition > share; };
    };
    story.pictureWhen("engine", rolled(mission.engineIntroView), 0);
    // At 0.2 only the engine's camera is pictured; at 0.9 the cutter's follows.
    if (share > 0.5f) story.pictureWhen("cutter", rolled(mission.snowCutterIntroView), 0);
  }
  for (const Ref<CanvasGroupButton>& button : {mission.couplingBtn, mission.snowCutterStartBtn}) {
    story.pictureWhen("button", [&] { return button->canvasGroup->alpha == 1; });
    story.level.driver.tap(button->object());
    story.pictureWhen(
        "pressed", [] { return true; }, 1.5f);
  }
  story.pictureWhen("ready", [&] { return mission.snowCutterBtn->canvasGroup->alpha == 1; });
  // The layout comes first because the touch goes to a point read once from the button's
  // rectangle.
  layOutNow();
  const Vector3 middle = mission.snowCutterBtn->object().find<Rectangle>()->centre();
  pressTouch(1, {middle.x, middle.y});
  // A count that jumps from 1 to 6 still gives the pictures for 3 and 6, one after the other.
  for (int cleared : {1, 3, 6, 9, 13, 17, 21})
    story.pictureWhen(text(cleared) + "-drifts", [&] { return mission.snowCutter->noOfSnowCleared >= cleared; });
  story.report("finished");
  releaseTouch(1);
});

}  // namespace
