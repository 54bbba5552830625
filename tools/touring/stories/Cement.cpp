/*
 * Two tours of the dam transport that share one loading routine. The first pictures the loading of
 * a wagon step by step, then parks the second wagon with 6 instead of 0 and loads it after a
 * picture. The other loads twice without pictures and goes on to the meeting and the dam.
 */
#include "StoryTour.h"
#include "missions/CementHands.h"
#include "trip/Game.h"

#include <chrono>
#include <thread>

namespace {

using Cement = CementTransportEvent;

auto films(const Ref<VirtualCamera>& camera) {
  return [=] { return camera->active(); };
}

// Parks and loads a wagon, with a picture of each step if it has a name.
void load(StoryTour& story, const std::string& name = "") {
  const Cement& mission = *currentMission<Cement>();
  TestDriver& driver = story.level.driver;
  // Without a name it still waits for the same condition, so named and unnamed loads go through
  // the same steps; only the picture and its delay are dropped.
  const auto picture = [&](const std::string& moment, const std::function<bool()>& when, float later) {
    if (name.empty())
      story.level.playUntil(when);
    else
      story.pictureWhen(name + "-" + moment, when, later);
  };
  picture("parking", isParking, 1);
  // Parking is done in two calls so that the "nearer" picture falls between them; only the first
  // is given a test on what is left.
  parkWagon(driver, 0, [](float left) { return left > 4; });
  picture(
      "nearer", [] { return true; }, 0);
  parkWagon(driver);
  picture(
      "doors", [&] { return mission.doorOpenBtnCanvas->interactable; }, 1);
  driver.tap(mission.doorOpen->object());
  // Tested with >= so that a count already past 2, 4 or 6 cannot leave the wait hanging.
  for (const int sacks : {2, 4, 6})
    picture(
        "sacks", [=, &mission] { return mission.workerMovement >= sacks; }, 1.5f);
  driver.wait(5);
}

const Stretch cement("cement", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Dam_Transport);
  const Cement& mission = *currentMission<Cement>();
  for (int i = 0; i < mission.stationAngles.count(); ++i)
    story.pictureWhen("works-" + text(i + 1), films(mission.stationAngles[i]), 1);
  story.pictureWhen(
      "talk", [&] { return mission.eventState == Cement::State_HeroEngineerSpeech; }, 4);
  load(story, "first");
  story.pictureWhen("second", isParking, 1);
  parkWagon(story.level.driver, 6);
  story.pictureWhen("too-far", [] { return true; });
  // Starts by waiting for isParking and then parks again, so the wagon left by the call with 6 is
  // brought in here before the sacks.
  load(story);
});

const Stretch cementAtTheDam("cement-at-the-dam", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Dam_Transport);
  const Cement& mission = *currentMission<Cement>();
  load(story);
  load(story);
  story.pictureWhen("cab", films(mission.cabAngle), 2);
  // The other train's model is read in the background, while the tour hurries.
  for (; Game::AITrains.empty(); std::this_thread::sleep_for(std::chrono::milliseconds(10)))
    story.level.driver.wait(0.01f);
  story.pictureWhen("her-people", films(mission.aheadAngle), 3);
  // The condition holds at once, so the delays alone space these two pictures: 3 s, then 2.5 s
  // more.
  for (float later : {3.0f, 2.5f})
    story.pictureWhen(
        "her-people", [] { return true; }, later);
  story.pictureWhen(
      "meeting", [&] { return mission.meetingPlace->isActive(); }, 3);
  for (int i = 0; i < 2; ++i)
    story.pictureWhen(
        "meeting", [] { return true; }, 1.5f);
  for (const Ref<VirtualCamera>& view : mission.damAngles) {
    story.pictureWhen("dam", films(view), 1);
    story.pictureWhen(
        "dam", [] { return true; }, 4);
  }
  story.report("finished");
});

}  // namespace
