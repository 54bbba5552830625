/*
 * Deals out the standing spots of a platform to the people on it and takes them back when they
 * move on. CreatePointsInPlatform fills peoplePositions; PlacePeople and the two exchange methods
 * take from it, and releaseSpotOf gives back. Free spots that are not to be used for now lie in
 * spareSpots_. useSpotsNear sorts both lists afresh, so it has to run before keepClear, whose
 * choice it would undo. Closed places outlast it, since it checks them again at its end.
 */
#include "stations/people/PlatformPeople.h"

#include "platform/motion/Tween.h"
#include "stage/Stage.h"
#include "stations/people/AutoGenerate.h"
#include "stations/people/CommonPeople.h"
#include "stations/people/FollowBehaviour.h"
#include "stations/people/PeopleAssetController.h"
#include "stations/people/PeopleManager.h"
#include "stations/people/StationMasterPeople.h"
#include "stations/people/unused/PeopleConversationSystem.h"
#include "trip/InputController.h"
#include "trip/loading/LoadRouteAssets.h"

using namespace stage;

DESCRIPTION(PlatformPeople, Component, stationNumber, platformNumber, surfaces, peopleAutoGenerate, obstacleParents,
            connectedPlatform, sphereModel, peopleConversationSystem, peoplePositions, benchInfos)

void PlatformPeople::onStart() {
  for (const Ref<CommonPeople>& person : object().findAllBelow<CommonPeople>()) {
    person->currentPlatform = this;
    person->location = Location::InPlatform;
    // The place where the person was set down counts as its spot, though no generator made it;
    // once released, it joins the free ones.
    person->occupiedPosition = person->object().position();
    person->holdsSpot = true;
    peopleInPlatform.add(person);
    listPassenger(*person);
    person->StartPeopleAction();
  }
}

// Set-up --------------------------------------------------------------------------------------------------------------

void PlatformPeople::Init() {
  const std::string suffix = GenerateRandomText(10, "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789");
  // A surface "Floor" at station 3, platform 2 becomes "Floor3   2 " followed by ten random
  // characters.
  for (const Ref<NavSurface>& surface : surfaces)
    surface->object().rename(surface->object().name() + text(stationNumber) + "   " + text(platformNumber) + " " +
                             suffix);
  if (isNavmeshBuildAndPointsCreated) return;  // the first station's platforms are in use already
  for (const Ref<SceneObject>& parent : obstacleParents) parent->setActive(false);
  // GetBenchPoints appends to this list without clearing it, so seats of an earlier run have to go
  // here.
  benchInfos.clear();
}

std::string PlatformPeople::GenerateRandomText(int length, std::string_view alphabet) {
  std::string letters;
  // The upper bound is excluded: an alphabet of 62 characters gives the indexes 0 to 61.
  for (int i = 0; i < length; ++i) letters += alphabet[std::size_t(rng().integer(0, int(alphabet.size())))];
  return letters;
}

void PlatformPeople::CreatePointsNavMeshPointsAndObstacle() {
  // Set before the event, so that an Init from here on still renames the surfaces but leaves the
  // obstacles and seats alone.
  isNavmeshBuildAndPointsCreated = true;
  settingUp.raise();
  CreatePointsInPlatform();
  for (const Ref<NavSurface>& surface : surfaces)
    if (!surface->built() && !surface->building()) surface->build();  // an island platform's two records share one
  for (const Ref<SceneObject>& parent : obstacleParents) parent->setActive(true);
}

void PlatformPeople::CreatePointsInPlatform() {
  // The obstacles come first, because the generators need them to choose their spots.
  obstacles.clear();
  for (const Ref<SceneObject>& parent : obstacleParents)
    for (const Ref<SceneObject>& child : parent->children()) obstacles.add(child->find<MeshRenderer>());
  peoplePositions.clear();
  spareSpots_.clear();
  for (const Ref<AutoGenerate>& generator : peopleAutoGenerate) {
    generator->Init();
    peoplePositions.addAll(generator->GetIdlePositions(obstacles));
  }
  GetBenchPoints();
}

List<Ref<BenchComponent>> PlatformPeople::GetBench() const {
  List<Ref<BenchComponent>> benches;
  if (!scenery()) return benches;
  for (const Shared<BenchRouteData>& city : scenery()->_BenchRouteData)
    if (city->routeId == stationNumber) benches.addAll(city->benchComponents);
  // Drops null benches and those that list another platform. For platform 2, the ids {2} stay and
  // {1, 2} go; a bench without ids stays.
  std::erase_if(benches, [&](const Ref<BenchComponent>& bench) {
    return !bench || std::ranges::any_of(bench->platformId, [&](int id) { return id != platformNumber; });
  });
  return benches;
}

void PlatformPeople::GetBenchPoints() {
  benchData = GetBench();
  for (const Ref<BenchComponent>& bench : benchData) {
    const List<BenchInfo> seats = bench->seats();
    benchInfos.addAll(seats);
    // Seats of two-sided benches are recorded above but get no marks.
    if (!sphereModel || bench->benchType == BenchMesh::TwoSide) continue;
    for (const auto point : {&BenchInfo::checkPoint, &BenchInfo::sitPoint})
      for (const BenchInfo& seat : seats) sphereModel->copyAt(seat.*point, {}, seat.bench);
  }
}

// Spots ---------------------------------------------------------------------------------------------------------------

void PlatformPeople::useSpotsNear(Vector3 point, float reach) {
  // Both lists are emptied and dealt out again, so spots that an earlier call set aside can come
  // back.
  List<Vector3> all = std::exchange(peoplePositions, {});
  all.addAll(std::exchange(spareSpots_, {}));
  for (const Vector3 spot : all) (distance(spot, point) <= reach ? peoplePositions : spareSpots_).add(spot);
  // With no spot in reach, the swap makes all the far ones available instead of leaving none.
  if (peoplePositions.empty()) std::swap(peoplePositions, spareSpots_);
  setClosedSpotsAside();
}

// People who already stand in the place are not moved; if it is still closed when they give up
// their spots, these go to spareSpots_.
void PlatformPeople::closePlace(Vector3 middle, float reach) {
  closedPlaces_.add({middle, reach});
  setClosedSpotsAside();
}

// A spot is tested as a way from itself to itself. This can leave peoplePositions empty.
void PlatformPeople::setClosedSpotsAside() {
  const List<Vector3> spots = std::exchange(peoplePositions, {});
  for (const Vector3 spot : spots) (isWayOpen(spot, spot) ? peoplePositions : spareSpots_).add(spot);
}

// Finds the point of the way that is nearest to the middle of each place. From (0, 0, 0) to (10,
// 0, 0) with a middle at (4, 0, 3), `along` is 40 / 100 = 0.4 and the distance 3: a reach of 2
// leaves the way open, a reach of 5 blocks it.
bool PlatformPeople::isWayOpen(Vector3 from, Vector3 to) const {
  const Vector3 way = to - from;
  return std::ranges::none_of(closedPlaces_, [&](const Place& place) {
    // A way of no length would divide by zero; with 0, `from` itself is tested.
    const float along = way == Vector3() ? 0 : clamp01(dot(place.middle - from, way) / squaredLength(way));
    return distance(from + way * along, place.middle) < place.reach;
  });
}

void PlatformPeople::keepClear(Vector3 from, Vector3 to, float width) {
  const Vector3 line = to - from;
  const auto isInTheWay = [&](Vector3 spot) {
    const float along = clamp01(dot(spot - from, line) / squaredLength(line));
    return distance(spot, from + line * along) < width;
  };
  // Runs over a copy, because the loop removes from the list. The last free spot stays even if it
  // is in the way.
  for (const Vector3 spot : List<Vector3>(peoplePositions))
    if (isInTheWay(spot) && peoplePositions.count() > 1) {
      peoplePositions.remove(spot);
      spareSpots_.add(spot);
    }
}

// Adding `held` first means that the list is not empty and that the person can get its own spot
// back. With A, B, C free, H held and the way to A blocked, A B C H becomes B A C H and B is
// taken. If no way is open, the first spot is taken all the same.
Vector3 PlatformPeople::exchangeSpot(Vector3 held) {
  peoplePositions.add(held);
  const auto open = std::ranges::find_if(peoplePositions, [&](Vector3 spot) { return isWayOpen(held, spot); });
  if (open != peoplePositions.end()) std::rotate(peoplePositions.begin(), open, open + 1);
  return peoplePositions.takeFirst();
}

Vector3 PlatformPeople::exchangeForFarSpot(Vector3 held, Vector3 from) {
  const auto far = std::ranges::find_if(
      peoplePositions, [&](Vector3 spot) { return distance(spot, from) > 10 && isWayOpen(held, spot); });
  // Moved to the front, the far spot is the first that exchangeSpot finds open. Without a far one,
  // that method chooses among the near ones.
  if (far != peoplePositions.end()) std::rotate(peoplePositions.begin(), far, far + 1);
  return exchangeSpot(held);
}

void PlatformPeople::releaseSpotOf(PeopleBehaviour& person) {
  // Makes a second release harmless; otherwise the spot would be listed twice and two people could
  // be sent to it.
  if (!person.holdsSpot) return;
  person.holdsSpot = false;
  const Vector3 spot = person.occupiedPosition;
  (isWayOpen(spot, spot) ? peoplePositions : spareSpots_).add(spot);
}

// `floor` is relative to the first surface's object, so the point is converted there and back. An
// empty floor returns the point unchanged.
Vector3 PlatformPeople::closestPoint(Vector3 point) const {
  if (floor.empty()) return point;
  const SceneObject& surface = surfaces.front()->object();
  return surface.toWorld(floor.closestPoint(surface.toLocal(point)));
}

// People --------------------------------------------------------------------------------------------------------------

void PlatformPeople::PlacePeople(Ref<PeopleBehaviour> person) {
  const bool isMaster = person->peopleType == PeopleType::StationMaster;
  // Leaves the person untouched and in the pool. A station master needs no free spot.
  if (!isMaster && peoplePositions.empty()) return;
  person->currentPlatform = this;
  person->location = Location::InPlatform;
  person->occupiedPosition = isMaster ? stationMasterPosition : peoplePositions.takeFirst();
  person->holdsSpot = true;
  person->object().setPosition(person->occupiedPosition);
  if (isMaster) {
    stationMasterInPlatform = person->object().find<StationMasterPeople>();
    return person->object().setActive(true);
  }
  person->object().setRotation(rotationOf({0, rng().real(0, 360), 0}));
  peopleInPlatform.add(person);
  listPassenger(*person);
  // Out of the pool, so that it is not handed out again while it is here.
  crowds().peopleAssetController->people_list.remove(person);
  person->agent->setEnabled(true);
  after(0.5f, this, [this, person] { showPlaced(person); });
}

void PlatformPeople::showPlaced(Ref<PeopleBehaviour> person) {
  if (!person || person->currentPlatform != this) return;  // it has been taken off again
  person->object().setActive(true);
  for (const Ref<FollowBehaviour>& follower : person->co_people) follower->setOut();
  person->StartPeopleAction();
}

void PlatformPeople::RemovePeople(Ref<PeopleBehaviour> person) {
  person->agent->setEnabled(false);
  // This also makes a showPlaced that is still due give up, so the person stays hidden.
  person->currentPlatform = nullptr;
  releaseSpotOf(*person);
  for (const Ref<FollowBehaviour>& follower : person->co_people) follower->rejoin();
  unlistPassenger(*person);
  person->StopPeopleAction();
  person->StopRoutines();
  person->object().setActive(false);
}

void PlatformPeople::listPassenger(PeopleBehaviour& person) {
  if (person.peopleType == PeopleType::CommonPeople) commonPeopleInPlatform.add(person.object().find<CommonPeople>());
  commonPeopleCount = commonPeopleInPlatform.count();
}

void PlatformPeople::unlistPassenger(PeopleBehaviour& person) {
  commonPeopleInPlatform.remove(person.object().find<CommonPeople>());
  commonPeopleCount = commonPeopleInPlatform.count();
}
