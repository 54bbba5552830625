// Who steps off the player's train and who boards it. Each person's own walk is in PeopleBehaviour.Doors.cpp.
#include "stations/people/PeopleManager.h"
#include "core/start/MainController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/people/PeopleAssetController.h"
#include "stations/people/PlatformPeople.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/DoorData.h"
#include "trip/InputController.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

namespace {

constexpr float boardingRange = 15;  // from a vestibule, in metres
constexpr float farthestDoor = 100;

bool trainStands() { return PlayerTrainManager::speed <= 0; }
bool isPassenger(const Ref<PeopleBehaviour>& person) { return person->peopleType == PeopleType::CommonPeople; }

// Of two records for one platform, the one that has the crowd.
Ref<PlatformPeople> filled(const Ref<PlatformPeople>& platform) {
  // The result can still be null, when the platform is null or has no connected one, so callers
  // test it.
  return platform && !platform->initialized ? platform->connectedPlatform : platform;
}

List<Ref<CompartmentData>> coachesOf(const Ref<TrainData>& train) {
  return train && train->currentCoach ? train->currentCoach->trainModel : List<Ref<CompartmentData>>();
}

// Only active floors hold up the wait. With neither platform nor coaches there is nothing to wait
// for and the answer is true.
bool floorsAreReady(const Ref<PlatformPeople>& platform, const Ref<TrainData>& train) {
  List<Ref<NavSurface>> floors = platform ? platform->surfaces : List<Ref<NavSurface>>();
  for (const Ref<CompartmentData>& unit : coachesOf(train)) floors.addAll(unit->surfaces);
  return std::ranges::none_of(floors, [](const auto& floor) { return floor->active() && floor->building(); });
}

// The nearest isle point that the person can reach; the first if there is none.
Vector3 nearestIsle(const PeopleBehaviour& person, const List<Vector3>& isles) {
  const auto away = [from = person.object().position()](Vector3 isle) { return distance(from, isle); };
  List<Vector3> byDistance = isles;
  // Sorted first so that the path search, the costly part, stops at the nearest isle point that
  // works.
  std::ranges::stable_sort(byDistance, {}, away);
  for (const Vector3 isle : byDistance)
    if (away(isle) < farthestDoor && PeopleManager::CalculatePath(*person.agent, isle)) return isle;
  // Needs at least one isle point. The boarding routine ensures this, because GetProbablePeople
  // returns nobody when there are none.
  return isles.front();
}

}  // namespace

// Starts the exchange at a stop afresh: whatever exchange was running is ended first, so two never
// send people at the same time.
void PeopleManager::PeopleInOut(Ref<PlatformPeople> platform, Ref<TrainData> train) {
  if (!isPeopleModuleActive) return;
  StopPeopleInOut(platform, train);
  peopleInOutRoutine = start(PeopleInOutRoutine(platform, train));
}

void PeopleManager::StopPeopleInOut(Ref<PlatformPeople>, Ref<TrainData>) {
  std::exchange(peopleInOutRoutine, nullptr).stop();
  StopTrainPeople();
  // The routine may have been stopped in the frame in which it had a link switched off; without
  // this the link would stay off.
  for (const Ref<NavLink>& link : offMeshLinksInPlatform)
    if (link) link->setEnabled(true);
}

// Ends the picking and the waiting only. Those already sent walk on, since their walks are
// routines of their own.
void PeopleManager::StopTrainPeople() {
  std::exchange(movePeopleFromPlatformToTrainRoutine, nullptr).stop();
  std::exchange(movePeopleFromTrainToPlatformRoutine, nullptr).stop();
}

// Runs in a fixed order: renew the links, wait for the floors, let people off, then let people
// board. Stepping off comes first and boarding starts only when its routine has ended.
Sequence PeopleManager::PeopleInOutRoutine(Ref<PlatformPeople> platform, Ref<TrainData> train) {
  // Each link is tied anew to the platform at which it now stands.
  for (const Ref<NavLink>& link : List<Ref<NavLink>>(offMeshLinksInPlatform)) {
    if (!link) continue;
    link->setEnabled(false);
    co_await nextFrame;
    // Tested again because the link may have gone during the frame in between.
    if (link) link->setEnabled(true);
  }
  // Paths are searched on these floors, so nobody is sent while one is still being built.
  co_await until([&] { return floorsAreReady(filled(platform), train); });

  if (stationStop().state != TrainStoppage::FirstStation) {
    MovePeopleFromTrainToPlatform(platform, train);
    co_await until([this] { return !movePeopleFromTrainToPlatformRoutine.running(); });
    co_await seconds(0.5);
  }
  const int stop = coupling().stationIndex;
  // At a stop in the deCouple state people may step off, but nobody boards.
  if (stops()[stop]->trainState == TrainState::deCouple) co_return;
  MovePeopleFromPlatformToTrain(platform, train);
  co_await until([this] { return !movePeopleFromPlatformToTrainRoutine.running(); });
}

// Returns one point inside the train for each right door, halfway to the nearest left door: doors
// at x 1.5 and -1.5 with the same z give x 0. It also changes the coaches, setting their platform
// link points to the platform's height. The platform must have at least one surface.
List<Vector3> PeopleManager::GetIslePointsAndGroundLinkPoints(Ref<PlatformPeople> platform, Ref<TrainData> train) {
  if (!platform) return {};
  const float platformHeight = platform->surfaces.front()->object().position().y;
  List<Vector3> rightDoors, leftDoors;
  std::optional<float> floorHeight;
  for (const Ref<CompartmentData>& unit : coachesOf(train)) {
    for (const Ref<SceneObject>& point : unit->platformLinkPoints)
      point->setPosition({point->position().x, platformHeight, point->position().z});
    // The first coach that has a floor sets the height for the points of the whole train.
    if (!floorHeight && !unit->surfaces.empty()) floorHeight = unit->surfaces.front()->object().position().y;
    if (!unit->doorData) continue;
    for (const Ref<DoorType>& door : unit->doorData->doors)
      (door->doorSide == Side::right ? rightDoors : leftDoors).add(door->object().position());
  }
  List<Vector3> isles;
  // The search for the nearest left door needs at least one to choose from.
  if (leftDoors.empty()) return isles;
  for (const Vector3 right : rightDoors) {
    const Vector3 left = std::ranges::min(leftDoors, {}, [&](Vector3 door) { return distance(door, right); });
    const Vector3 middle = (left + right) / 2;
    isles.add({middle.x, floorHeight.value_or(middle.y), middle.z});
  }
  return isles;
}

bool PeopleManager::CalculatePath(const NavAgent& agent, Vector3 point) {
  // A partial path counts as no way at all, since the person would stop short of the point.
  return agent.pathTo(point) == NavPathStatus::complete;
}

// Stepping off --------------------------------------------------------------------------------------------------------

void PeopleManager::MovePeopleFromTrainToPlatform(Ref<PlatformPeople> platform, Ref<TrainData> train) {
  movePeopleFromTrainToPlatformRoutine = start(MovePeopleFromTrainToPlatformRoutine(platform, train));
}

Sequence PeopleManager::MovePeopleFromTrainToPlatformRoutine(Ref<PlatformPeople> platform, Ref<TrainData> train) {
  constexpr int framesPerPerson = 4, failuresAllowed = 30;
  if (pool().empty()) co_return;
  const List<Vector3> isles = GetIslePointsAndGroundLinkPoints(platform, train);
  platform = filled(platform);
  if (!platform) co_return;
  // The smallest of three limits: a draw of 12 with 40 in the pool and 8 isle points sends 8.
  // Without isle points this is 0, so the loop below never picks from an empty list.
  int wanted = std::min({rng().integer(minPeopleInTrain, maxPeopleInTrain), pool().count(), isles.count()});
  co_await nextFrame;

  // A person leaves the pool only in the step that sends it, so the doors may close at any moment.
  for (int failures = 0; wanted > 0 && failures < failuresAllowed;) {
    for (int frame = 0; frame < framesPerPerson; ++frame) co_await nextFrame;
    // Gathered anew for each person, because the pool can change during the frames waited.
    List<Ref<PeopleBehaviour>> passengers;
    std::ranges::copy_if(pool(), std::back_inserter(passengers), isPassenger);
    if (passengers.empty() || platform->peoplePositions.empty() || !trainStands()) break;
    const Ref<PeopleBehaviour> person = rng().pick(passengers);
    // Failures are counted over the whole stop, not per person. Each try takes four frames, so 30
    // failures cost 120 frames before the attempt is given up.
    sendOut(person, platform, rng().pick(isles)) ? --wanted : ++failures;
  }
  // Each person lowers the count once it is through the doorway. A train that starts moving ends
  // the wait too.
  co_await until([&] { return platform->peopleMoveTrainToPlatform == 0 || !trainStands(); });
}

// Returns false if there is no way from the isle point to the first free spot; that spot then goes to the back.
bool PeopleManager::sendOut(Ref<PeopleBehaviour> person, Ref<PlatformPeople> platform, Vector3 isle) {
  // The caller has made sure that a free spot is left.
  const Vector3 spot = platform->peoplePositions.takeFirst();
  // The path is searched from where the agent stands, so the person must be at the isle point
  // first.
  person->agent->warp(isle);
  if (!CalculatePath(*person->agent, spot)) {
    platform->peoplePositions.add(spot);
    return false;
  }
  pool().remove(person);
  --peopleAssetController->currentCommonPeopleCount;
  peopleMoveToPlatform.add(person);
  // Raised before the walk starts; the person's own routine lowers it again and leaves
  // peopleMoveToPlatform.
  ++platform->peopleMoveTrainToPlatform;
  person->MoveToPlatform(platform, spot);
  return true;
}

// Boarding ------------------------------------------------------------------------------------------------------------

void PeopleManager::MovePeopleFromPlatformToTrain(Ref<PlatformPeople> platform, Ref<TrainData> train) {
  movePeopleFromPlatformToTrainRoutine = start(MovePeopleFromPlatformToTrainRoutine(platform, train));
}

// Picks and sends everyone in one frame; the hesitation in each person's walk spreads them out. It
// then waits until all are aboard or the train moves.
Sequence PeopleManager::MovePeopleFromPlatformToTrainRoutine(Ref<PlatformPeople> platform, Ref<TrainData> train) {
  platform = filled(platform);
  if (!platform || platform->peopleInPlatform.empty()) co_return;
  if (trainStands()) {  // nobody is picked who could not be sent
    const List<Vector3> isles = GetIslePointsAndGroundLinkPoints(platform, train);
    for (const Ref<SceneObject>& candidate : GetProbablePeople(isles, platform)) {
      const Ref<PeopleBehaviour> person = candidate->find<PeopleBehaviour>();
      peopleMoveToTrain.add(person);
      // Paired with enterTrain, which lowers it once per person.
      ++platform->peopleMovePlatformToTrain;
      person->MoveToTrain(platform, nearestIsle(*person, isles));
    }
  }
  co_await until([&] { return platform->peopleMovePlatformToTrain == 0 || !trainStands(); });
  if (peopleCameraModel) peopleCameraModel->setActive(false);
}

// This is more than a query: whoever is returned has already left peopleInPlatform and is marked
// as moving to the train, so the caller must send each of them.
List<Ref<SceneObject>> PeopleManager::GetProbablePeople(const List<Vector3>& isles, Ref<PlatformPeople> platform) {
  List<Ref<SceneObject>> candidates;
  for (const Vector3 isle : isles)
    for (const Ref<PeopleBehaviour>& person : List<Ref<PeopleBehaviour>>(platform->peopleInPlatform)) {
      // The draw is made anew for each isle point in range, so someone who stands near two doors
      // and is passed over at the first gets a second chance.
      if (distance(person->object().position(), isle) > boardingRange || rng().integer(1, 101) >= 80) continue;
      if (!isPassenger(person) || person->peopleAction == PeopleActions::Conversation) continue;
      candidates.add(person->object());
      person->location = Location::MovingToTrain;
      // Removed at once, so that a later isle point cannot pick the same person again. The loop
      // runs over a copy of the list, which keeps this removal from disturbing it.
      platform->peopleInPlatform.remove(person);
    }
  return candidates;
}
