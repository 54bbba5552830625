/*
 * Plays the helicopter rescue. The way out and back is timed by the chosen camera; the rescue in
 * between is worked from here, with a held rope button and a tapped grab button. The rope is
 * lowered once before the loop, and each of the three rounds then grabs a person, raises the rope
 * and, except in the last, lowers it again.
 */
#include "StoryTour.h"
#include "missions/helicopter/PeopleRecuseEvent.h"
#include "platform/interface/Control.h"
#include "platform/interface/Layout.h"

namespace {

const Stretch helicopterRescue("helicopter-rescue", [](Tour& tour) {
  StoryTour story(tour, EventEnum::People_Rescue);
  const PeopleRecuseEvent& mission = *currentMission<PeopleRecuseEvent>();
  // Being enabled is not enough, as more than one camera may be so at a time; it must also be the
  // chosen one.
  const auto shows = [](const Ref<VirtualCamera>& camera) {
    return [=] { return camera->enabled() && VirtualCamera::chosen() == camera; };
  };
  const auto offers = [](const Ref<CanvasGroup>& group) { return [=] { return group->interactable; }; };
  const auto hold = [&](const std::string& name, float seconds) {
    // The layout is brought up to date first, or the button's centre, and the touch with it, could
    // be out of place.
    layOutNow();
    const Vector3 middle = mission.ropeButton->object().find<Rectangle>()->centre();
    pressTouch(1, {middle.x, middle.y});
    // The touch stays down through both halves: of 5.2 s, 2.6 s pass before the picture and 2.6 s
    // after it. It has to be released at the end so that the next hold starts with a new press.
    story.pictureWhen(
        name, [] { return true; }, seconds / 2);
    story.level.driver.wait(seconds / 2);
    releaseTouch(1);
  };
  story.pictureWhen("camp", shows(mission.rescuePeopleCam), 1);
  story.pictureWhen("people", shows(mission.rescuePeopleCam), 4);
  story.pictureWhen("platform", shows(mission.playerHeadView), 3);
  story.pictureWhen("phone", isTalking, 2);
  story.pictureWhen("approach", shows(mission.chopperView), 1);
  story.pictureWhen("over-shoulder", shows(mission.chopperPlayerView), 3);
  story.pictureWhen("touch-down", shows(mission.chopperPlayerOutsideView), 3);
  story.pictureWhen("run", shows(mission.chopperAgainPlayerView), 1);
  story.pictureWhen("door", offers(mission.doorOpenCanvas));
  story.level.driver.tap(mission.doorOpen->object());
  story.pictureWhen("take-off", shows(mission.chopperPlatformView), 4);
  story.pictureWhen("flight", shows(mission.choppersAngle[2]), 2);
  story.pictureWhen("flight", shows(mission.chopperView), 3);
  story.pictureWhen("flight", shows(mission.choppersAngle[0]), 2);
  story.pictureWhen("flight", shows(mission.longShoot), 2);
  story.pictureWhen("flight", shows(mission.choppersAngle[1]), 1);
  story.pictureWhen("arrival", shows(mission.downAngle), 3);
  story.pictureWhen("found", shows(mission.topAngle), 2);
  story.pictureWhen("over", shows(mission.topAngleAgain), 0);
  story.pictureWhen("hatch", shows(mission.doorAngleBottom), 1);
  story.pictureWhen("rope", offers(mission.ropeMovementCanvas), 1);
  hold("lowering", 5.2f);
  for (int person = 1; person <= 3; ++person) {
    // An interactable button is not enough: the bar must also stand at grab, so the tap follows
    // directly on this wait with no picture in between.
    const auto grabs = [&] {
      return mission.grapPeopleCanvas->interactable && mission.barSystem->currentHit == GrabStatus::grab;
    };
    if (person == 1) story.pictureWhen("grab", offers(mission.grapPeopleCanvas), 0.5f);
    story.level.playUntil(grabs);
    story.level.driver.tap(mission.grapPeople->object());
    story.level.playUntil(offers(mission.ropeMovementCanvas));
    hold("raising-" + text(person), 5.2f);
    // Waits until this person is counted, so that the rope is not sent down again while the
    // raising is still going on.
    story.level.playUntil([&] { return mission.peopleCount == person; });
    // Nobody is left to go down for after the third, so the story goes straight on to
    // "all-aboard".
    if (person == 3) break;
    story.level.playUntil(offers(mission.ropeMovementCanvas));
    hold("lowering-" + text(person), 5.2f);
  }
  story.pictureWhen("all-aboard", shows(mission.chopperFinalAngle), 1);
  story.pictureWhen("way-back", shows(mission.longShoot), 1);
  story.pictureWhen("back", shows(mission.chopperPlatformView), 2);
  story.pictureWhen("landing", shows(mission.endAngle), 2);
  story.pictureWhen("meeting", isTalking, 2);
  story.pictureWhen(
      "counted", [] { return conversations().speaker == CharacterName::engineer; }, 2);
  story.report("finished");
});

}  // namespace
