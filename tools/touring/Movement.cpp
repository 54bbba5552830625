// What moves, in strips: people who walk and board, wheels, a camera's cut, a train that passes.
#include "Tour.h"
#include "network/followers/TrainController.h"
#include "platform/space/NavSurface.h"
#include "presentation/cameras/CameraController.h"
#include "stations/people/PeopleBehaviour.h"
#include "stations/people/PeopleManager.h"
#include "stations/people/PlatformPeople.h"
#include "trains/ai/AITrainManager.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/doors/DoorScript.h"

namespace {

// From the middle of the platform on which the person is.
void stripOf(Tour& tour, const std::string& name, const PeopleBehaviour& person) {
  const PeopleManager& crowds = *RunningTrip::hub().peopleManager;
  const SceneObject& paving =
      crowds.GetPlatform(crowds.current_station_id, crowds.current_platform_id)->surfaces[0]->object();
  // In the paving's own space, the sign of z tells on which side of the middle line the person is.
  // The eye goes to the other side: for z = 2 it stands at z = -0.8, 1.5 units further along x.
  const Vector3 at = person.object().position(), local = paving.toLocal(at);
  // Needs a name: a temporary would be gone before the strip is taken.
  const Bystander bystander(paving.toWorld({local.x + 1.5f, 1.6f, local.z > 0 ? -0.8f : 0.8f}),
                            at + Vector3{0, 0.45f, 0});
  tour.strip(name);
}

// Finds a walker by comparing positions between two checks, so the first check can only record
// them and never succeeds.
Ref<PeopleBehaviour> somebodyWalking(Tour& tour) {
  const PeopleManager& crowds = *RunningTrip::hub().peopleManager;
  std::map<const PeopleBehaviour*, Vector3> before;
  Ref<PeopleBehaviour> walking;
  tour.driver.waitFor("somebody who walks", [&] {
    for (const Ref<PeopleBehaviour>& person :
         crowds.GetPlatform(crowds.current_station_id, crowds.current_platform_id)->peopleInPlatform) {
      const Vector3 now = person->object().position();
      const auto known = before.find(person.get());
      // A move of more than 0.005 units since the last check counts as walking. The loop doesn't
      // stop at a match, so the last walker in the list is taken.
      if (known != before.end() && distance(known->second, now) > 0.005f) walking = person;
      before[person.get()] = now;
    }
    return walking != nullptr;
  });
  return walking;
}

// The train coming the other way that the player is about to meet.
Ref<AITrainManager> oncomingTrain() {
  // The speed and the short distance make the strip start just before the trains meet; a slow
  // train would still have most of the way to go when it ends.
  for (const Ref<AITrainManager>& train : Game::AITrains)
    if (train && PlayerTrainManager::speed > 50 &&
        train->trainController->direction != RunningTrip::driver().trainController->direction &&
        distance(train->object().position(), Game::player->position()) < 22)
      return train;
  return nullptr;
}

const Stretch movement("movement", [](Tour& tour) {
  tour.startAtMenu();
  RunningTrip::ownEveryVehicle();
  tour.startTrip({.via = {StationName::Chennai, StationName::Bengalurujn}, .traffic = 2});
  tour.driver.startEngine();
  tour.view(CameraPermitType::Driver);  // or the opening view would cut during the strip
  stripOf(tour, "walk", *somebodyWalking(tour));

  // The driver may have opened them already, and would then shut them.
  tour.driver.driveUntil([] { return DoorScript::MainDoorState == DoorState::open; });
  const List<Ref<PeopleBehaviour>>& boarding = RunningTrip::hub().peopleManager->peopleMoveToTrain;
  // Searches again at each call, because people join and leave this list while the driver waits.
  // An iterator kept from before could be invalid.
  const auto inDoor = [&] { return std::ranges::find_if(boarding, [](const auto& it) { return it->isOnOffMesh; }); };
  tour.driver.waitFor("somebody in a door", [&] { return inDoor() != boarding.end(); });
  // The wait has just ended with somebody found, so the iterator can be dereferenced, and then the
  // reference it points to.
  stripOf(tour, "boarding", **inDoor());

  tour.driver.driveUntil([] { return PlayerTrainManager::speed > 40; });
  const SceneObject& coach = *Game::player->find<TrainData>()->currentCoach->trainModel[1]->object().child("model");
  {
    // These first values don't matter, since the callback places the eye again for the frames of
    // the strip. The block ends the bystander before the next view is chosen.
    Bystander bystander({}, {0, 0, 1});
    tour.strip("wheels", [&](int) {
      // Both points are fixed to the coach, so the eye travels along and only the wheels seem to
      // move.
      bystander.look(coach.toWorld({2.1f, 0.5f, 5}), coach.toWorld({0.7f, 0.25f, 3.7f}));
    });
  }

  tour.view(CameraPermitType::Driver);
  tour.strip("cut", [&](int frame) {
    // The earlier frames show the cab and the later ones the outside, so the strip holds both
    // sides of the cut.
    if (frame == 4) RunningTrip::hub().cameraController->ChangeAngleManualRefresh(CameraPermitType::Orbit);
  });

  // The strip before has left the view outside.
  tour.view(CameraPermitType::Driver);
  if (!tour.driver.driveUntil([] { return oncomingTrain() != nullptr; })) throw Error("No train comes the other way");
  tour.strip("passing-train");
});

}  // namespace
