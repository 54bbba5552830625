/*
 * Moves people between a waiting pool and the platforms around the player's stop. Init looks for
 * the platform collection and, if there is one, starts a sequence that makes the people and then
 * sets up the platforms; without it, filling and clearing do nothing. A fill shuffles the pool,
 * places a crowd near the stop and may add a station master, and clearing hands them back. The ids
 * stored at a fill tell followTrain and onFrame what to clear. A separate pass each frame hides
 * figures close to the camera.
 */
#include "stations/people/PeopleManager.h"

#include "career/GameDataForCareerWeekDays.h"
#include "core/start/MainController.h"
#include "network/track/TrackItem.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Renderer.h"
#include "presentation/cameras/CameraController.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "stations/people/FollowBehaviour.h"
#include "stations/people/PeopleAssetController.h"
#include "stations/people/PlatformCollection.h"
#include "stations/people/StationMasterPeople.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/InputController.h"
#include "trip/RouteChange.h"

using namespace stage;

DESCRIPTION(PeopleManager, Component, minPeopleInTrain, maxPeopleInTrain, crowdLength, peopleCameraModel,
            peopleAssetController)

namespace {

bool levelHasPeople() {
  const auto& level = day();
  return !inSeason() || !level || level->isPlatformPeopleAvailable;
}

// Moves one person of each kind to the front.
void leadWithEveryKind(List<Ref<PeopleBehaviour>>& people) {
  auto next = people.begin();
  for (const PeopleType kind : allOf<PeopleType>()) {
    // The search starts at next, behind the people already settled, so a later swap cannot move
    // them. Shuffled as Vendor, Guard, CommonPeople, the list becomes CommonPeople, Guard, Vendor;
    // a kind that nobody has is skipped and leaves no gap.
    const auto found = std::find_if(next, people.end(), [&](const auto& person) { return person->peopleType == kind; });
    if (found != people.end()) std::iter_swap(next++, found);
  }
}

void setDrawn(const SceneObject& figure, bool drawn) {
  for (const Ref<Renderer>& part : figure.findAllBelow<Renderer>(Among::all)) part->setEnabled(drawn);
}

}  // namespace

void PeopleManager::Init() {
  // Reset so that the next fill is measured from the engine and may set the station camera.
  isFirstTime = false;
  const Ref<SceneObject> platforms = findObject("PlatformCollection");
  platformCollection = platforms ? platforms->find<PlatformCollection>() : nullptr;
  isPeopleModuleActive = platformCollection != nullptr;
  if (isPeopleModuleActive) start(InitPeopleAndPlatforms());
}

Sequence PeopleManager::InitPeopleAndPlatforms() {
  peopleAssetController->Init();
  co_await until([this] { return peopleAssetController->peopleSpawned; });
  platformCollection->Init();
  co_await nextFrame;  // the doors are set up after the crowds, in the same frame
  GetOffMeshLinks();
}

void PeopleManager::GetOffMeshLinks() {
  offMeshLinksInPlatform.clear();
  const Ref<TrainParentData> coaches = train().currentCoach;
  if (!coaches) return;
  for (const Ref<CompartmentData>& unit : coaches->trainModel)
    for (const Ref<SceneObject>& point : unit->platformLinkPoints)
      offMeshLinksInPlatform.add(point->parent()->find<NavLink>());
}

void PeopleManager::CheckForPathOffMeshLinks(bool activated) {
  for (const Ref<NavLink>& link : offMeshLinksInPlatform)
    if (link) link->activated = activated;
}

Ref<PlatformPeople> PeopleManager::GetPlatform(int station_id, int platform_id) const {
  if (!isPeopleModuleActive) return nullptr;
  for (const Ref<PlatformPeople>& platform : platformCollection->platforms)
    if (platform->stationNumber == station_id && platform->platformNumber == platform_id) return platform;
  return nullptr;
}

List<Ref<PeopleBehaviour>>& PeopleManager::pool() const { return peopleAssetController->people_list; }

// Filling -------------------------------------------------------------------------------------------------------------

Sequence PeopleManager::preparePlatforms(int station_id, int platform_id) {
  if (!isPeopleModuleActive) co_return;
  // One platform is set up per frame. SetPeopleInPlatform does the same work for a platform that
  // is not yet prepared, so running this first only spreads the cost.
  for (const int number : platformCollection->SelectPlatformsForPeople(station_id, platform_id)) {
    co_await nextFrame;
    const Ref<PlatformPeople> platform = GetPlatform(station_id, number);
    if (!platform->isNavmeshBuildAndPointsCreated) platform->CreatePointsNavMeshPointsAndObstacle();
  }
}

void PeopleManager::SetPeopleInPlatforms(int station_id, int platform_id) {
  if (!isPeopleModuleActive || !levelHasPeople()) return;
  current_station_id = station_id;
  current_platform_id = platform_id;
  // The trip's first fill is measured from the engine. Later ones gather the crowd about the
  // destination, and fall back on the engine if there is none.
  fillPlatforms(isFirstTime && destination() ? &destination()->object() : engine());
}

void PeopleManager::followTrain() {
  if (platformsWithPeople.empty()) return;
  // Clearing comes first: it returns people to the pool and empties stationMasterInPlatform,
  // without which no new master would be placed.
  ClearPeopleFromPlatforms(current_station_id, current_platform_id);
  fillPlatforms(engine());
}

void PeopleManager::fillPlatforms(Ref<SceneObject> stop) {
  const Ref<PlatformPeople> players = GetPlatform(current_station_id, current_platform_id);
  for (const int number : platformCollection->SelectPlatformsForPeople(current_station_id, current_platform_id)) {
    const Ref<PlatformPeople> platform = GetPlatform(current_station_id, number);
    // A platform whose connected one has been filled is passed over, so that a linked pair does
    // not get two crowds.
    if (platform->connectedPlatform && platform->connectedPlatform->initialized) continue;
    platform->initialized = true;
    SetPeopleInPlatform(platform, stop->position());
    if (!inSeason()) {
      // On the player's own paving a second flag would contradict the first.
      if (platform == players || !players || platform->surfaces != players->surfaces)
        SetStationMasterInPlatform(platform, stop);
      // isFirstTime is set at the end of this pass, so the camera is chosen at the first platform
      // filled and not again at its neighbours.
      if (!isFirstTime && !RouteChange::continuesTrip()) cameras().StationCamera(stage::platform(), true);
    }
    isFirstTime = true;
  }
}

void PeopleManager::SetPeopleInPlatform(Ref<PlatformPeople> platform, Vector3 stopPoint) {
  // The player's platform gets somebody of every kind, since its views follow them. Its neighbours draw those last.
  rng().shuffle(pool());
  leadWithEveryKind(pool());
  if (platform->platformNumber != current_platform_id) std::ranges::reverse(pool());
  if (!platform->isNavmeshBuildAndPointsCreated) platform->CreatePointsNavMeshPointsAndObstacle();
  platformsWithPeople.add(platform);
  constexpr float beyondStop = 6;  // room for the station master ahead of the cab
  const Vector3 back = normalized(platform->surfaces.front()->object().position() - stopPoint);
  // The vector back points from the stop to the paving's middle. With a crowdLength of 84 the
  // centre lies 36 m back and the reach is 42 m, so the stretch runs from 6 m ahead of the stop to
  // 78 m behind it.
  platform->useSpotsNear(stopPoint + back * (crowdLength / 2 - beyondStop), crowdLength / 2);
  rng().shuffle(platform->peoplePositions);
  // A trip's first picture looks back at the engine, along the platform's edge.
  constexpr float viewAhead = 6, engineLength = 8, clearWidth = 1.4f;
  // Ahead is minus back: the strip runs from 6 m in front of the stop to 8 m behind it, before
  // both ends are moved onto the platform.
  platform->keepClear(platform->closestPoint(stopPoint - back * viewAhead),
                      platform->closestPoint(stopPoint + back * engineLength), clearWidth);
  const int crowd = rng().integer(platform->minPeoplePerPlatform, platform->maxPeoplePerPlatform);
  for (int i = 0; i < crowd && !pool().empty(); ++i) platform->PlacePeople(pool().front());
  platform->StartConversationSystem();
}

void PeopleManager::SetStationMasterInPlatform(Ref<PlatformPeople> platform, Ref<SceneObject> spawnObject) {
  List<Ref<PeopleBehaviour>>& reserve = peopleAssetController->stationMaster_list;
  List<Vector3>& spots = platform->peoplePositions;
  if (reserve.empty() || spots.empty() || platform->stationMasterInPlatform) return;
  const Vector3 stop = spawnObject->position();
  const auto nearest = std::ranges::min_element(spots, {}, [&](Vector3 spot) { return distance(spot, stop); });
  // Copied before the erase, which makes the iterator invalid. Taking the spot off the list keeps
  // it from being given to somebody else.
  platform->stationMasterPosition = *nearest;
  spots.erase(nearest);

  const Ref<PeopleBehaviour> master = reserve.takeFirst();
  platform->PlacePeople(master);
  master->face(stop);
  // Has to follow the placing, because StaionMasterAction does nothing while
  // stationMasterInPlatform is null.
  StaionMasterAction(platform, true, "red");
}

void PeopleManager::StaionMasterAction(Ref<PlatformPeople> platform, bool startAnim, const std::string& colour) {
  if (isPeopleModuleActive && platform && platform->stationMasterInPlatform)
    platform->stationMasterInPlatform->StationMasterAction(startAnim, colour);
}

// Clearing ------------------------------------------------------------------------------------------------------------

// A crowd that the train has left far behind would cost time all the way to the next station.
void PeopleManager::onFrame() {
  constexpr float outOfSight = 600;  // metres from the platform's middle
  // Only the first platform on the list is measured, and its neighbours are cleared along with it.
  // Clearing takes them off the list, so the next frame stops at the first test.
  if (platformsWithPeople.empty() || !platformsWithPeople.front() || !engine()) return;
  if (distance(platformsWithPeople.front()->object().position(), engine()->position()) > outOfSight)
    ClearPeopleFromPlatforms(current_station_id, current_platform_id);
}

void PeopleManager::ClearPeopleFromPlatforms(int station_id, int platform_id) {
  if (!isPeopleModuleActive) return;
  for (const int number : platformCollection->SelectPlatformsForPeople(station_id, platform_id)) {
    ClearStationMasterFromPlatform(station_id, number);
    ClearPeopleFromPlatform(station_id, number);
  }
}

void PeopleManager::ClearStationMasterFromPlatform(int station_id, int platform_id) {
  const Ref<PlatformPeople> platform = GetPlatform(station_id, platform_id);
  // The field is emptied in the same step, so a second call finds nobody and the next fill can
  // place a master again.
  const Ref<PeopleBehaviour> master = std::exchange(platform->stationMasterInPlatform, nullptr);
  if (!master) return;
  platform->RemovePeople(master);
  peopleAssetController->stationMaster_list.add(master);
}

void PeopleManager::ClearPeopleFromPlatform(int station_id, int platform_id) {
  const Ref<PlatformPeople> platform = GetPlatform(station_id, platform_id);
  platformsWithPeople.remove(platform);
  platform->StopConversationSystem();
  List<Ref<PeopleBehaviour>> people = std::exchange(platform->peopleInPlatform, {});
  people.addAll(std::exchange(platform->buffer_peopleInPlatform, {}));
  // Those on their way through the doors are on lists shared by all platforms, hence the test of
  // currentPlatform. The loop runs over a copy because remove changes the list, and a person is
  // added only if remove succeeded.
  for (List<Ref<PeopleBehaviour>>* walking : {&peopleMoveToTrain, &peopleMoveToPlatform})
    for (const Ref<PeopleBehaviour>& person : List<Ref<PeopleBehaviour>>(*walking))
      if (person->currentPlatform == platform && walking->remove(person)) people.add(person);
  platform->peopleMovePlatformToTrain = platform->peopleMoveTrainToPlatform = 0;
  for (const Ref<PeopleBehaviour>& person : people) platform->RemovePeople(person);
  pool().addAll(people);
}

void PeopleManager::makeRoom(Vector3 middle, float reach) {
  if (!isPeopleModuleActive) return;
  // Places are closed on every platform first, because the loop below asks whether a person's way
  // is still open.
  for (const Ref<PlatformPeople>& platform : platformCollection->platforms) platform->closePlace(middle, reach);
  for (const Ref<PlatformPeople>& platform : platformsWithPeople)
    for (const Ref<PeopleBehaviour>& person : List<Ref<PeopleBehaviour>>(platform->peopleInPlatform)) {
      // Judged from where the person is now to the spot they hold: whoever is cut off from it goes
      // to the pool. People on the two walking lists are not looked at.
      if (platform->isWayOpen(person->object().position(), person->occupiedPosition)) continue;
      platform->peopleInPlatform.remove(person);
      platform->RemovePeople(person);
      pool().add(person);
    }
}

void PeopleManager::openPlatforms() {
  if (!isPeopleModuleActive) return;
  // Only the places come back: people removed by makeRoom stay in the pool until something places
  // them again.
  for (const Ref<PlatformPeople>& platform : platformCollection->platforms) platform->reopenPlaces();
}

// Keeping out of the camera -------------------------------------------------------------------------------------------

// The station's views are at head height, where people walk: somebody that near would fill the picture.
void PeopleManager::onLateFrame() {
  const Ref<Camera> camera = platformsWithPeople.empty() ? nullptr : Camera::main();
  const List<Ref<SceneObject>> tooNear = camera ? figuresNear(camera->object().position()) : List<Ref<SceneObject>>();
  // Comparing with the last frame's list means that renderers are switched only for figures that
  // came near or moved away.
  for (const Ref<SceneObject>& figure : hiddenFromCamera_)
    if (figure && !tooNear.contains(figure)) setDrawn(*figure, true);
  for (const Ref<SceneObject>& figure : tooNear)
    if (!hiddenFromCamera_.contains(figure)) setDrawn(*figure, false);
  hiddenFromCamera_ = tooNear;
}

List<Ref<SceneObject>> PeopleManager::figuresNear(Vector3 eye) const {
  constexpr float headHeight = 0.8f;  // metres; a view over the shoulder keeps 0.86 from the head
  List<Ref<SceneObject>> near;
  const auto test = [&](SceneObject& figure) {
    // With the usual clearance of 0.75, a figure at height 0.42 is measured from 1.22: an eye 0.7
    // m from that point hides it, one 0.86 m away does not.
    if (distance(figure.position() + Vector3{0, headHeight, 0}, eye) < viewClearance) near.add(figure);
  };
  const auto testAll = [&](const List<Ref<PeopleBehaviour>>& people) {
    for (const Ref<PeopleBehaviour>& person : people) {
      test(person->object());
      for (const Ref<FollowBehaviour>& follower : person->co_people) test(follower->object());
    }
  };
  // Boarding takes people off their platform's list, so those walking have to be tested from these
  // two.
  testAll(peopleMoveToTrain);
  testAll(peopleMoveToPlatform);
  for (const Ref<PlatformPeople>& platform : platformsWithPeople) {
    if (!platform) continue;
    testAll(platform->peopleInPlatform);
    testAll(platform->buffer_peopleInPlatform);
  }
  return near;
}
