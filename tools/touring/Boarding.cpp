// A station that lives: the crowd, the station master, people stepping off and boarding, and a gang on the line.
#include "Tour.h"
#include "stations/people/PeopleManager.h"
#include "stations/people/PlatformPeople.h"
#include "stations/people/StationMasterPeople.h"
#include "stations/people/workers/WorkerManager.h"

namespace {

// Both helpers look up the running trip anew at each call, so they follow the train to its next
// platform. They need a trip that has started.
PeopleManager& crowds() { return *RunningTrip::hub().peopleManager; }
PlatformPeople& platform() { return *crowds().GetPlatform(crowds().current_station_id, crowds().current_platform_id); }

void pictureFrom(Tour& tour, const std::string& name, Vector3 eye, Vector3 subject) {
  // The bystander lives until the picture is taken. Pictures taken directly through the tour have
  // none and show the player's own view.
  const Bystander bystander(eye, subject);
  tour.driver.wait(0.3f);
  tour.picture(name);
}

// Along the platform, from its middle, towards somebody.
void pictureOf(Tour& tour, const std::string& name, const PeopleBehaviour& person, float along, float height = 0.9f) {
  const SceneObject& paving = platform().surfaces[0]->object();
  // Reckoned in the paving's own axes, with x along it from the middle. The eye stands farther out
  // than the person and looks back: somebody at x = 6 with `along` 2.5 is seen from 8.5, somebody
  // at -6 from -8.5. The sign of z keeps the eye on the person's side of the platform.
  const Vector3 at = paving.toLocal(person.object().position());
  const float outwards = at.x > 0 ? 1 : -1, side = at.z > 0 ? 1 : -1;
  pictureFrom(tour, name, paving.toWorld({at.x + outwards * along, height, side * 0.75f}),
              person.object().position() + Vector3{0, 0.5f, 0});
}

void pictureOfKind(Tour& tour, PeopleType kind) {
  // Takes the first person of the kind. If the platform has none, there is simply no picture.
  for (const Ref<PeopleBehaviour>& person : platform().peopleInPlatform)
    if (person->peopleType == kind) return pictureOf(tour, nameOf(kind), *person, 2.5f);
}

void waitForOneInADoor(Tour& tour, const std::string& name, const List<Ref<PeopleBehaviour>>& people) {
  // Searches afresh at each call, because people join and leave the list while the driver waits.
  // The second call comes with no frame in between, so it still finds the one that ended the wait.
  const auto inDoor = [&] { return std::ranges::find_if(people, [](const auto& it) { return it->isOnOffMesh; }); };
  tour.driver.waitFor("somebody in a door", [&] { return inDoor() != people.end(); });
  pictureOf(tour, name, **inDoor(), 3);
}

const Stretch boarding("boarding", [](Tour& tour) {
  tour.startTrip({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Vaaniyambadi}, .traffic = 2});
  tour.driver.wait(4);
  // Taken before the engine starts, while the flag is still out.
  pictureOf(tour, "red-flag", *platform().stationMasterInPlatform, 2.5f);
  tour.driver.startEngine();
  tour.driver.wait(2);
  tour.picture("terminus");
  pictureOf(tour, "crowd", *platform().stationMasterInPlatform, 4, 1.4f);
  for (const PeopleType kind : {PeopleType::Coolie, PeopleType::Family}) pictureOfKind(tour, kind);
  tour.driver.pressDoors();
  waitForOneInADoor(tour, "boarding", crowds().peopleMoveToTrain);
  tour.picture("boarding-as-the-player-sees-it");

  Ref<WorkerManager> gang;
  tour.driver.driveUntil([&] {
    // Looks through the scenes on every 60th frame only, as the search goes over everything in
    // them. If several gangs are within 70, the last one found is used, which need not be the
    // nearest.
    if (frameCount() % 60 != 0) return false;
    for (const Ref<WorkerManager>& it : findAllInScenes<WorkerManager>())
      if (distance(it->object().position(), Game::player->position()) < 70) gang = it;
    return gang != nullptr;
  });
  // Eye and subject are given in the gang's own axes, so both pictures are framed alike wherever
  // the gang works.
  pictureFrom(tour, "gang", gang->object().toWorld({-3, 1.6f, -9.5f}), gang->object().toWorld({-0.5f, 0.3f, -2}));
  pictureFrom(tour, "gang-at-work", gang->object().toWorld({2.8f, 1.4f, 4.5f}),
              gang->object().toWorld({-1.2f, 0.4f, 0.5f}));

  tour.driver.driveToNextStop();
  tour.driver.waitFor("the door panel", TestDriver::offersDoors);
  tour.driver.wait(2);
  tour.driver.pressDoors();
  // The other list than at the terminus: here people come out of the train.
  waitForOneInADoor(tour, "stepping-off", crowds().peopleMoveToPlatform);
});

}  // namespace
