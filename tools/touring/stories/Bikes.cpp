#include "StoryTour.h"
#include "missions/bikes/LoadBikeEvent.h"
#include "platform/basics/Log.h"

namespace {

const Stretch motorbikes("motorbikes", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Himalayan_Bikes_Transport);
  const LoadBikeEvent& mission = *currentMission<LoadBikeEvent>();
  story.pictureWhen("talk", isTalking, 1.5f);
  for (float share : {0.05f, 0.4f, 0.8f})
    story.pictureWhen(
        "way", [&] { return mission.bikerFollowCamera->active() && mission.bikerFollowCamera->trackPosition > share; },
        0);
  for (float share : {0.1f, 0.6f})
    story.pictureWhen(
        "bikes",
        [&] { return mission.bikeDisplayCamera->active() && mission.bikeDisplayCamera->trackPosition > share; }, 0);
  story.pictureWhen(
      "ready", [&] { return mission.bikes[0]->isActiveToMove; }, 1);
  BikeControl& bike = *mission.bikes[0];
  bike.controlMode = ControlMode::simple;
  bike.throttle = true;
  for (int i = 0; i < 12; ++i) {
    story.level.driver.wait(0.8f);
    tour.picture("ride");
  }
});

}  // namespace
