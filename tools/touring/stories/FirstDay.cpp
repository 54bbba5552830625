/*
 * Three tours of the training day: one of talk alone, one of the platform once the curtain is up,
 * and one that hurries through the prologue and then follows the first drive. The drive is timed
 * by the chosen camera's name, the distance to the signal and the speed, so its steps must stay in
 * the order in which the event shows them.
 */
#include "StoryTour.h"
#include "missions/firstday/FirstDayEvent.h"

namespace {

const Stretch firstDay("first-day", [](Tour& tour) { talkThrough(tour, EventEnum::trainingDay); });

const Stretch firstMorning("first-morning", [](Tour& tour) {
  StoryTour story(tour, EventEnum::trainingDay);
  for (int second : {3, 6, 9, 12}) story.pictureWhen("platform-" + text(second), stage::isCurtainUp, 2.8f);
});

const Stretch firstDrive("first-drive", [](Tour& tour) {
  StoryTour story(tour, EventEnum::trainingDay);
  // Hurries only as far as the prologue's report, and stops the tour with an error if none comes.
  // Patience is back before the first picture.
  story.level.isImpatient = true;
  if (!story.level.playToReport()) throw Error("The prologue does not end");
  story.level.goOn();
  story.level.isImpatient = false;
  const auto mission = [] { return currentMission<FirstDayEvent>(); };
  // Compares names, and no chosen camera counts as no match. "beside the engine" is waited for
  // twice, before and after the signal; only the order of the steps tells the two apart.
  const auto films = [](const std::string& camera) {
    return [camera] {
      const Ref<VirtualCamera> live = VirtualCamera::chosen();
      return live && live->object().name() == camera;
    };
  };
  const auto toSignal = [&](float metres) { return [=] { return stage::distanceTo(mission()->signal) < metres; }; };
  story.pictureWhen("curtain", films("over the road"), 1.5f);
  for (int second : {3, 5, 7})
    story.pictureWhen(
        "opening-" + text(second), [] { return true; }, 2);
  story.pictureWhen("leaving", films("beside the engine"), 2);
  story.pictureWhen("above", films("above the train"), 3);
  story.pictureWhen(
      "above-later", [] { return true; }, 3);
  // From far to near: under 60 the test for 100 holds as well, so the other order would take the
  // remaining pictures all at once.
  for (int metres : {100, 60, 28, 12})
    story.pictureWhen("signal-" + text(metres), toSignal(static_cast<float>(metres)), 0);
  for (int i = 0; i < 4; ++i)
    story.pictureWhen(
        "passing-" + text(i + 1), [] { return true; }, 1.4f);
  story.pictureWhen("passed", films("beside the engine"), 2);
  story.pictureWhen("pilot", films("from the windscreen"), 2);
  story.pictureWhen("throttle", films("from the driver's seat"), 2);
  story.pictureWhen(
      "levers", [&] { return !mission()->cutsceneObject; }, 2);
  story.pictureWhen("to-ninety", offersReply);
  story.pictureWhen(
      "ninety", [] { return stage::speed() > 90; }, 1);
  // The picture is named after its camera: "at the ramp" becomes "at-the-ramp".
  for (const char* camera : {"at the ramp", "on the platform", "at the stop"})
    story.pictureWhen(replaced(camera, " ", "-"), films(camera), 1.5f);
  story.report("arrived");
  story.pictureWhen("two-minutes", isTalking, 2);
  story.pictureWhen(
      "not-hungry", [] { return conversations().speaker == CharacterName::playeruniform; }, 1.5f);
  story.report("finished");
});

}  // namespace
