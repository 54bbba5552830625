#include "StoryTour.h"
#include "missions/CementHands.h"

namespace {

using Cement = CementTransportEvent;

const Stretch cement("cement", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Dam_Transport);
  const Cement& mission = *currentMission<Cement>();
  TestDriver& driver = story.level.driver;
  const auto in = [](int state) { return [=] { return currentMission<Cement>()->eventState >= state; }; };
  const auto films = [](Ref<VirtualCamera> camera) { return [=] { return camera->active(); }; };
  for (int i = 0; i < mission.stationAngles.count(); ++i)
    story.pictureWhen("works-" + text(i + 1), films(mission.stationAngles[i]), 1);
  story.pictureWhen("talk", in(Cement::State_HeroEngineerSpeech), 4);
  for (const std::string wagon : {"first", "second"}) {
    story.pictureWhen(wagon + "-parking", isParking, 2);
    parkWagon(driver, 0, [&](float left) { return left > 5; });
    tour.picture(wagon + "-nearer");
    parkWagon(driver);
    story.pictureWhen(
        wagon + "-doors", [&] { return mission.doorOpenBtnCanvas->alpha == 1; }, 1);
    driver.tap(mission.doorOpen->object());
    driver.wait(3);
    tour.picture(wagon + "-ramp");
    for (int i = 0; i < 7; ++i) {
      driver.wait(2);
      tour.picture(wagon + "-sacks");
    }
    if (wagon == "first") driver.wait(3), tour.picture(wagon + "-closing");
  }
  story.pictureWhen("away", in(Cement::State_ShiftedAgain), 1);
  story.pictureWhen("cab", in(Cement::State_PlayerEngineer), 2);
  story.pictureWhen("cab", in(Cement::State_WhileEngineer), 1);
  for (int i = 0; i < 5; ++i)
    story.pictureWhen(
        "people", [] { return true; }, 3);
  story.pictureWhen("bend", in(Cement::State_NearDam), 1);
  story.pictureWhen("stop", in(Cement::State_StationReached), 1);
  for (int i = 0; i < 4; ++i)
    story.pictureWhen(
        "dam", [] { return true; }, 3);
  story.report("finished");
});

}  // namespace
