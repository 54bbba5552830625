/*
 * Plays the bike mission and pictures it, timing the camera shots by the share of track covered
 * and riding three bikes in turn. A bike has to be active before its riding loop, and parked
 * before the next one has its turn.
 */
#include "StoryTour.h"
#include "missions/bikes/LoadBikeEvent.h"

namespace {

const Stretch motorbikes("motorbikes", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Himalayan_Bikes_Transport);
  const LoadBikeEvent& mission = *currentMission<LoadBikeEvent>();
  const auto rolled = [](const Ref<VirtualCamera>& camera, float share) {
    return [=] { return camera->active() && camera->trackPosition > share; };
  };
  const auto isRiding = [&](int number) {
    return [&mission, number] { return mission.bikes[number]->isActiveToMove; };
  };
  story.pictureWhen("talk", isTalking, 3);
  for (float share : {0.05f, 0.5f, 0.95f}) story.pictureWhen("way", rolled(mission.bikerFollowCamera, share), 0);
  story.pictureWhen("bikes", rolled(mission.bikeDisplayCamera, 0.3f), 0);
  for (int bike = 0; bike < 3; ++bike) {
    story.pictureWhen("start", isRiding(bike), 0.2f);
    BikeControl& ridden = *mission.bikes[bike];
    ridden.controlMode = ControlMode::simple;
    ridden.throttle = true;
    // Ends when the bike is no longer active. Steering repeats over four moments of 0.35 s
    // (straight, 1, straight, -1), so a full round of 1.4 s sums to zero.
    for (int moment = 0; ridden.isActiveToMove; ++moment) {
      ridden.steering = moment % 4 == 1 ? 1.0f : moment % 4 == 3 ? -1.0f : 0.0f;
      story.level.driver.wait(0.35f);
      // The first bike is pictured at moments 3, 8, 13 and so on, the other two only at 3, 18, 33.
      if (moment % (bike ? 15 : 5) == 3) tour.picture("ride");
    }
    story.pictureWhen(
        "parked", [&] { return ridden.standingBiker->object().isActiveInScene(); }, 0.6f);
  }
  story.pictureWhen("drive", [] { return stage::speed() > 30; });
  story.pictureWhen("arrived", rolled(mission.endStationCamera, 0.1f), 0);
  for (float share : {0.5f, 0.95f}) story.pictureWhen("pupils", rolled(mission.endStationCamera, share), 0);
  story.report("finished");
});

}  // namespace
