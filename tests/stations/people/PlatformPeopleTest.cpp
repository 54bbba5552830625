// The rules of platforms and their people, on small fixtures, and the platforms of every route.
#include <gtest/gtest.h>

#include "core/RunningGame.h"
#include "network/track/PlatformController.h"
#include "platform/space/Collider.h"
#include "stations/people/AutoGenerate.h"
#include "stations/people/CommonPeople.h"
#include "stations/people/PeopleAssetController.h"
#include "stations/people/PeopleManager.h"
#include "stations/people/PlatformCollection.h"
#include "stations/people/unused/HumanMovement.h"
#include "stations/people/unused/PeopleBehaviourTest.h"
#include "stations/people/unused/PeopleConversationSystem.h"
#include "stations/people/workers/WorkerBehaviour.h"
#include "stations/people/workers/WorkerManager.h"

namespace {

struct People : testing::Test {
  Ref<SceneObject> root = SceneObject::make("people");
  People() { rng().seed(1); }
  ~People() override { root->destroyNow(); }

  Ref<SceneObject> boxAt(Vector3 min, Vector3 max) {
    const auto mesh = std::make_shared<Mesh>();
    mesh->bounds = {min, max};
    const Ref<SceneObject> box = SceneObject::make("box", root);
    box->add<MeshRenderer>()->mesh = mesh;
    box->find<MeshRenderer>()->setEnabled(false);
    return box;
  }
  // A paved square of 30 m by 4 m, with its spots.
  Ref<PlatformPeople> paving() {
    const Ref<PlatformPeople> platform = spawn("people/platform", root)->find<PlatformPeople>();
    platform->surfaces = {platform->object().add<NavSurface>()};
    platform->surfaces[0]->boxes = {{{-1, -0.1f, -1}, {31, 0, 3}}};
    platform->peopleAutoGenerate[0]->ending->setLocalPosition({30, 0, 2});
    platform->CreatePointsNavMeshPointsAndObstacle();
    return platform;
  }
  Ref<SceneObject> olderPerson() {
    const Ref<SceneObject> person = spawn("models/people/porter.glb", root);
    person->add<NavAgent>();
    person->add<Animator>()->states = AnimatorStates::read(R"({
      "clips": ["models/people/motions.glb"],
      "parameters": { "animint": 0, "animSpeed": 1, "walk": 0, "idle": 1 },
      "states": [{ "name": "Idle", "clip": "idle", "when": "idle" }, { "name": "Walk", "clip": "walk", "when": "walk" }]
    })",
                                                           "older.json");
    return person;
  }
  Ref<CommonPeople> passengerAt(Vector3 spot, Ref<PlatformPeople> platform) {
    const Ref<SceneObject> person = spawn("people/man_shirt", platform->object());
    person->setPosition(spot);
    return person->find<CommonPeople>();
  }
};

TEST_F(People, TheGridRunsFromItsStartingMarkerAndKeepsClearOfObstacles) {
  const Ref<AutoGenerate> grid = spawn("people/platform", root)->findBelow<AutoGenerate>();
  grid->characterSize = 0.25f;
  grid->ending->setLocalPosition({-9, 0, 1});
  grid->Init();
  const List<Vector3> all = grid->GetIdlePositions({});
  ASSERT_EQ(all.count(), 35);
  EXPECT_EQ(all[1], (Vector3{-1.5f, 0, 0}));
  EXPECT_EQ(all[7], (Vector3{0, 0, 0.25f}));

  // The first ends 0.1 short of the points at x = 0; the second is exactly half a person from those at x = -3.
  const List<Ref<MeshRenderer>> obstacles{boxAt({-1, 5, -1}, {-0.1f, 6, 2})->find<MeshRenderer>(), nullptr,
                                          boxAt({-2.875f, 0, -1}, {-2, 1, 2})->find<MeshRenderer>()};
  EXPECT_EQ(grid->GetIdlePositions(obstacles).count(), 35 + 30);

  grid->boundsCollider = root->add<BoxCollider>();
  grid->boundsCollider->setSize({3, 1, 0.5f});
  EXPECT_EQ(grid->RemoveOutsideColliderPositions(all), (List<Vector3>{all[0], all[1], all[7], all[8]}));

  grid->object().setAngles({0, 90, 0});
  grid->Init();
  EXPECT_LT(distance(grid->GetIdlePositions({}).back(), Vector3{1, 0, 9}), 0.001f);
}

TEST_F(People, ThePlayersPlatformComesWithItsNeighbours) {
  const Ref<PlatformCollection> collection = root->add<PlatformCollection>();
  for (const auto& [station, number] : {std::pair{1, 4}, {1, 1}, {2, 3}, {1, 3}, {1, 2}}) {
    collection->platforms.add(root->add<PlatformPeople>());
    collection->platforms.back()->stationNumber = station;
    collection->platforms.back()->platformNumber = number;
  }
  const std::tuple<int, int, List<int>> cases[] = {{1, 1, {1, 2}}, {1, 4, {3, 4}}, {1, 9, {1, 2}},
                                                   {2, 3, {3}},    {7, 1, {}},     {1, 3, {2, 3, 4}}};
  for (const auto& [station, number, selected] : cases)
    EXPECT_EQ(collection->SelectPlatformsForPeople(station, number), selected) << station << " " << number;
  EXPECT_EQ(collection->platforms[3]->maxPeoplePerPlatform, 55);
  EXPECT_EQ(collection->platforms[0]->maxPeoplePerPlatform, 20);
}

TEST_F(People, BenchSeatsFollowTheBenchsOwnAxes) {
  const Ref<BenchComponent> bench = boxAt({-2, 0, -1}, {2, 1, 1})->add<BenchComponent>();
  bench->object().setAngles({0, 90, 0});
  for (const auto& [type, seats] : {std::pair{BenchMesh::TwoSide, 4},
                                    {BenchMesh::OneSideFrontFace, 0},
                                    {BenchMesh::OneSideRightFace, 2},
                                    {BenchMesh::OneSideLeftFace, 2}}) {
    bench->benchType = type;
    EXPECT_EQ(bench->seats().count(), seats);
  }
  EXPECT_LT(distance(bench->seats()[0].checkPoint, Vector3{-1, 0, 1}), 0.001f);
  EXPECT_LT(distance(bench->seats()[1].sitPoint, Vector3{-0.5f, 0, -1}), 0.001f);
}

TEST_F(People, OnlyCopiesEnterThePoolAndNoStationMaster) {
  const Ref<PeopleAssetController> population = spawn("Assets/PeopleManager", root)->find<PeopleAssetController>();
  population->commonPeople_count = 20;  // 14 models
  population->family_count = 1;         // 2 models
  population->coolie_count = population->cleaner_count = population->guard_count = population->vendor_count = 0;
  population->makePopulation();
  EXPECT_EQ(population->commonPeople_list.count(), 20);
  EXPECT_EQ(population->family_list.count(), 1);
  EXPECT_EQ(population->stationMaster_list.count(), 3);
  ASSERT_EQ(population->people_list.count(), 6);
  const std::string name = population->people_list[0]->object().name();
  EXPECT_TRUE(population->object().child("passengers/" + name.substr(0, name.size() - 4))) << name;
}

TEST_F(People, WithoutPlatformRecordsNothingHappens) {
  const Ref<PeopleManager> crowds = spawn("Assets/PeopleManager", root)->find<PeopleManager>();
  crowds->Init();
  crowds->SetPeopleInPlatforms(1, 1);
  crowds->PeopleInOut(crowds->GetPlatform(1, 1), nullptr);
  crowds->ClearPeopleFromPlatforms(1, 1);
  EXPECT_FALSE(crowds->peopleAssetController->peopleSpawned);
  EXPECT_EQ(crowds->current_station_id, 0);
}

TEST_F(People, FourInFiveOfThePassengersWithinFifteenMetresBoard) {
  const Ref<PlatformPeople> platform = paving();
  const Ref<PeopleBehaviour> near = passengerAt({15, 0, 0}, platform), far = passengerAt({15.01f, 0, 0}, platform),
                             talking = passengerAt({}, platform),
                             porter = spawn("people/porter", root)->find<PeopleBehaviour>();
  talking->peopleAction = PeopleActions::Conversation;
  int picked = 0;
  for (int stop = 0; stop < 1000; ++stop) {
    platform->peopleInPlatform = {near, far, talking, porter};
    picked += PeopleManager::GetProbablePeople({Vector3{}}, platform).count();
    ASSERT_EQ(platform->peopleInPlatform.count() - platform->peopleInPlatform.contains(near), 3);
  }
  EXPECT_NEAR(picked, 790, 40);
}

TEST_F(People, AGroupGathersTalksAndParts) {
  const Ref<PlatformPeople> platform = paving();
  List<Ref<CommonPeople>> people;
  for (const float x : {2.0f, 4.0f, 6.0f, 8.0f}) people.add(passengerAt({x, 0, 1}, platform));
  runSeconds(1);
  const Ref<PeopleConversationSystem> talks = platform->peopleConversationSystem;
  talks->start(talks->ConversationSystem(platform));
  ASSERT_TRUE(runUntil([&] { return people[1]->isPositionReached; }, 60));
  runSeconds(0.5f);
  EXPECT_EQ(people[1]->controller->state(), "Conversation");
  EXPECT_LT(distance(people[0]->object().position(), people[1]->object().position()), 1);
  EXPECT_LE(talks->currentConversation, 2);

  platform->peopleInPlatform.clear();  // ends the starter
  ASSERT_TRUE(runUntil([&] { return !people[1]->peopleInConversation; }, 90));
  EXPECT_TRUE(people[1]->setRandomPeopleActionsRoutine.running());
}

TEST_F(People, AGangWorksBesideTheLineAndSharesItsPlaces) {
  const Ref<WorkerManager> gang = spawn("routes/parts/track-gang", root)->find<WorkerManager>();
  WorkersGroup& group = gang->workersGroup[0];
  for (int spare = 0; spare < 3; ++spare) group.workingPositionParent->child(1)->destroyNow();
  int framesOfWork = 0;
  for (int frame = 0; frame < 120 * 60; ++frame) {
    runFrame();
    int atWork = 0;
    for (const Ref<WorkerBehaviour>& worker : group.workers) {
      if (!worker->controller) continue;
      atWork += worker->controller->state() == "Work" && worker->isPositionReached && !worker->agent->hasPath() &&
                distance(worker->object().position(), group.workingPositionParent->child(0)->position()) < 0.15f;
      ASSERT_GT(worker->object().position().x, -2.1f);
    }
    ASSERT_LE(atWork, 1);
    framesOfWork += atWork;
  }
  EXPECT_GT(framesOfWork, 30 * 60);
  for (const auto& [name, state] : {std::pair{"look-out", "Flag"},
                                    {"resting", "Sit"},
                                    {"ganger", "Work"},
                                    {"mate", "Idle"},
                                    {"rail man", "Work"},
                                    {"trolley man", "Push"}})
    EXPECT_EQ(gang->object().child(name)->find<Animator>()->state(), state) << name;
  const Vector3 trolley = gang->object().child("trolley man")->position();
  runSeconds(2);
  EXPECT_GT(distance(gang->object().child("trolley man")->position(), trolley), 0.5f);

  gang->instantiatePeoples = true;
  gang->maxPeople = 10;
  gang->Init({});
  EXPECT_EQ(group.workers.count(), 6);
  gang->Init({findTemplate("people/gang/pan_carrier")});
  EXPECT_NEAR(group.workers.count(), 6 + 7, 2);
}

TEST_F(People, TheOlderPassengerWalksPastTheNearestDoorThenIntoIt) {
  const Ref<HumanMovement> person = olderPerson()->add<HumanMovement>();
  person->point = SceneObject::make("point", root);
  person->point->setPosition({0, 0, -2});
  runSeconds(0.1f);
  EXPECT_EQ(person->playingAnim, "idle");
  HumanMovement::possibleTargetspos = {{9, 0, 0}, {0, 0, 0}};
  HumanMovement::possibleTargets = {SceneObject::make("far door", root), SceneObject::make("near door", root)};
  HumanMovement::possibleTargets[0]->setPosition({9, 0, 0});
  person->start(person->MoveTowardsDoor(true));
  float farthestRight = 0;
  EXPECT_TRUE(runUntil(
      [&] {
        farthestRight = std::max(farthestRight, person->object().position().x);
        return !person->object().isActive();
      },
      10));
  EXPECT_NEAR(farthestRight, 0.48f, 0.12f);
  EXPECT_LE(length(person->object().position()), 0.2f);
  HumanMovement::possibleTargets.clear();
}

TEST_F(People, TheOlderStaffWalkToFarSpotsUntilStopped) {
  const Ref<PeopleBehaviourTest> person = olderPerson()->add<PeopleBehaviourTest>();
  person->currentPlatform = paving();
  const int spots = person->currentPlatform->peoplePositions.count();
  runSeconds(0.5f);
  person->StartCoolieAction();
  EXPECT_EQ(person->occupiedPosition, (Vector3{10.5f, 0, 0}));
  runSeconds(1);
  EXPECT_EQ(person->controller->state(), "Walk");
  ASSERT_TRUE(runUntil([&] { return person->controller->state() == "Idle"; }, 30));
  person->StopCoolieAction();
  runSeconds(5);
  EXPECT_NEAR(person->object().position().x, 10.5f, 0.2f);
  person->StartCleanerAction();
  runSeconds(4);
  EXPECT_GT(distance(person->object().position(), Vector3{10.5f, 0, 0}), 0.3f);
  EXPECT_EQ(person->currentPlatform->peoplePositions.count(), spots);
}

TEST_F(People, EveryPlatformOfEveryRouteHasRoomForItsCrowdAndEveryLegAGang) {
  for (const char* name : {"Agra-NewDelhi", "Asansol-Kharagpur", "Bengaluru-Mumbai", "Chennai-Bengaluru",
                           "Howrah-Vishakapatnam", "Kota-Jaipur", "Mumbai-Vadodara", "Ratlam-Mathura",
                           "Vadodara-Ahmedabad", "Vadodara-Ratlam", "Vishakapatnam-Chennai"}) {
    SCOPED_TRACE(name);
    const Ref<SceneObject> route = spawn(std::string("routes/packages/") + name, root);
    const List<Ref<WorkerManager>> gangs = route->findAllBelow<WorkerManager>();
    EXPECT_GE(gangs.count(), route->childCount() - 2);  // the track, and a child for each city
    for (const Ref<WorkerManager>& gang : gangs) gang->object().setActive(false);
    runFrame();
    const List<Ref<PlatformPeople>> records = route->findBelow<PlatformCollection>()->platforms;
    for (const Ref<PlatformController>& stop : route->findAllBelow<PlatformController>()) {
      SCOPED_TRACE(stop->object().path());
      const auto record = std::ranges::find_if(records, [&](const auto& it) {
        return it->stationNumber == stop->station_id && it->platformNumber == stop->platform_id;
      });
      ASSERT_NE(record, records.end());
      PlatformPeople& platform = **record;
      if (!platform.isNavmeshBuildAndPointsCreated) platform.CreatePointsNavMeshPointsAndObstacle();
      platform.useSpotsNear(stop->object().position(), 70);
      EXPECT_GT(platform.peoplePositions.count(), 54 + 15 + 30);
      for (const Vector3 spot : platform.peoplePositions) {
        const float fromTrack = std::abs(stop->object().toLocal(spot).x);
        ASSERT_TRUE(fromTrack > 1.2f && fromTrack < 2.5f) << fromTrack;
      }
    }
    route->destroyNow();
  }
}

}  // namespace
