// The map's railway without a screen: the queue, the laying of nodes, the search for a way, and the train's trip.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "mapview/MapStage.h"
#include "mapview/routes/PriorityQueue.h"
#include "mapview/train/MapTrainManager.h"

using namespace Zelvoran2::MiniMap;
using MapTrain::MapTrainManager;
using PathFinding::MapAIPathFinder;
using PathFinding::NodeItem;
using Zelvoran2::Collections::PriorityQueue;

namespace {

struct Parcel {
  int weight;
  char name;
  // Negative if this parcel is lighter, zero if both weigh the same. The queue takes its order
  // from the sign, and the name plays no part.
  int CompareTo(const Parcel& other) const { return weight - other.weight; }
};

// The queue is taken by value, so emptying it here leaves the caller's own as it was.
std::string unloaded(PriorityQueue<Parcel> queue) {
  std::string names;
  while (queue.Count() > 0) names += queue.Dequeue().name;
  return names;
}

void link(const Ref<NodeItem>& a, const Ref<NodeItem>& b) {
  PathFinding::ConnectNodeItemsData{a, b}.ConnectNodeItems(true, true);
}

using MapRoutes = MapStage;
using SmallTrain = MapStage;

}  // namespace

TEST(MapQueue, TheLightestLeavesFirstAndEqualOnesInTheHeapsOrder) {
  EXPECT_EQ(unloaded(PriorityQueue<Parcel>({{3, 'c'}, {1, 'a'}, {2, 'b'}})), "abc");
  // The second argument turns the order round, and the heaviest leaves first.
  EXPECT_EQ(unloaded(PriorityQueue<Parcel>({{3, 'c'}, {1, 'a'}, {2, 'b'}}, true)), "cba");
  // Equal weights do not leave in the order they came. When a is taken, the last parcel c moves to
  // the top, and as b is not lighter it stays there: a, c, b.
  EXPECT_EQ(unloaded(PriorityQueue<Parcel>({{1, 'a'}, {1, 'b'}, {1, 'c'}})), "acb");
  PriorityQueue<Parcel> empty;
  EXPECT_THROW(empty.Dequeue(), Error);
}

TEST_F(MapRoutes, TheShorterOfTwoWaysIsFoundAndTheFormerRouteForgotten) {
  const auto at = [this](float x, float z) { return put<NodeItem>({x, 0, z}); };
  const Ref<NodeItem> a = at(0, 0), b = at(10, 0), detour = at(5, 8), c = at(20, 0), island = at(50, 0);
  // By way of b it is 10 + 10 = 20. The detour costs about 9.4 + 17 = 26.4, though it has as many
  // nodes and is linked first. The island gets no link at all.
  link(a, detour), link(detour, c), link(a, b), link(b, c);
  const auto finder = SceneObject::make("finder")->add<MapAIPathFinder>();
  finder->SetSourceAndDestination(a, c);
  const MapAIPathFinder::Route first = finder->FindRoute();
  EXPECT_EQ(*first, (List<Ref<NodeItem>>{a, b, c}));
  EXPECT_EQ(c->actualCost, 20);
  // The search marks its way in Parent and must remove the marks, or a later search would meet
  // those of an earlier one.
  EXPECT_FALSE(c->Parent || b->Parent || detour->Parent);

  finder->SetSourceAndDestination(a, island);
  // A failed search does not give an empty route but one that holds the destination alone, so a
  // caller can't tell failure by empty().
  EXPECT_EQ(*finder->FindRoute(), List<Ref<NodeItem>>{island}) << "no way leads there";
  // The next search empties the list that the first one handed out. Whoever needs a route for
  // longer has to copy it.
  EXPECT_TRUE(first->empty());
}

// A straight track of 100 units with a station at 30, and one that joins it at its end.
TEST_F(MapRoutes, NodesAreLaidAlongTheTracksAndLinkedWhereTheyMeet) {
  const Ref<SceneObject> plan = place(R"({
    "components": { "MapTrainPathGenerator": {
      "_mapTrainPathGenerateInputs": ["@main", "@branch"], "connectionNodeGroups": ["@junction"] } },
    "children": [
      { "name": "main", "components": { "Spline": {}, "MapTrainPathGenerateInput": {
          "sourceSpline": "@main", "noOfPoints": 4, "parentTransform": "@main nodes", "stationNodeGenerateInputs": ["@station"] } },
        "children": [{ "name": "CP0000" }, { "name": "CP0001", "position": [100, 0, 0] }] },
      { "name": "branch", "components": { "Spline": {}, "MapTrainPathGenerateInput": {
          "sourceSpline": "@branch", "noOfPoints": 4, "parentTransform": "@branch nodes" } },
        "children": [{ "name": "CP0000", "position": [75, 0, 2] }, { "name": "CP0001", "position": [75, 0, 42] }] },
      { "name": "station", "position": [30, 0, 5], "components": { "StationNodeGenerateInput": { "stationName": "Surat" } } },
      { "name": "junction", "position": [75, 0, 1], "components": { "ConnectionNodeGroup": {} } },
      { "name": "main nodes" }, { "name": "branch nodes" }
    ] })");
  const auto generator = plan->find<MapTrain::MapTrainPathGenerator>();
  // The order matters: first the nodes are laid, then neighbours on the same track are linked, and
  // last the tracks are joined at the junction, which needs nodes from both.
  generator->GenerateSplinePoints();
  generator->GenerateNodeConnections();
  expectComplaint("Already connected!!");  // the ring of two nodes is closed twice
  generator->ConnectNodeConnections();

  const Ref<SceneObject> nodes = plan->child("main nodes");
  // ASSERT, because the loop below asks for the children by number.
  ASSERT_EQ(nodes->childCount(), 4);
  // Four points on 100 units lie at 0, 25, 50 and 75. The station at 30 takes the place of the one
  // at 50, so the count stays at four and no node lies at the track's end.
  for (const auto& [i, name, x] : {std::tuple{0, "Node(0)", 0.0f},
                                   {1, "Node(1)", 25.0f},
                                   {2, "Surat StationItemNode", 30.0f},
                                   {3, "Node(3)", 75.0f}}) {
    EXPECT_EQ(nodes->child(i)->name(), name);
    EXPECT_NEAR(nodes->child(i)->position().x, x, 0.01f);
  }
  const auto finder = plan->add<MapAIPathFinder>();
  finder->SetSourceAndDestination(nodes->child(2)->find<NodeItem>(),
                                  plan->child("branch nodes")->child(3)->find<NodeItem>());
  // The station and Node(3) on the main track, then the four nodes of the branch. The junction
  // lies between the ends of both tracks, 1 unit from each, and adds no node.
  EXPECT_EQ(finder->FindRoute()->count(), 6);
}

TEST_F(SmallTrain, CoversTheShareOfTheWayThatIsAskedFor) {
  expectComplaint("Map Train bundle has not been assigned!");
  const Ref<SceneObject> map = place(R"({
    "components": { "MapAIPathFinder": {}, "MapTrainManager": { "_mapAIPathFinder": "@", "_mapTrain": "@engine" } },
    "children": [
      { "name": "engine", "components": { "MapTrain": { "_speed": 10,
          "_splineTravelPoints": ["@p0", "@p1", "@p2", "@p3"], "_compartments": ["@engine", "@c1", "@c2"] } } },
      { "name": "p0" }, { "name": "p1" }, { "name": "p2" }, { "name": "p3" }, { "name": "c1" }, { "name": "c2" }
    ] })");
  MapTrainManager& manager = *map->find<MapTrainManager>();
  const auto station = [this](float x) { return put<MapTrain::StationNodeItem>({x, 0, 0}); };
  const auto from = station(0), to = station(100), elsewhere = station(500);
  // The station at 500 stays without a link, which makes it the destination that can't be reached.
  link(from, to);

  bool hasArrived = false;
  const auto arrive = [&] { hasArrived = true; };
  // Uses the same callback as the real trip, so the check of hasArrived further down also shows
  // that this call did not report an arrival.
  manager.FindPathAndStartTrain(from, elsewhere, 1, arrive);
  EXPECT_FALSE(manager._mapTrain->isRunning()) << "no way leads there";

  manager._mapTrain->MoveTrainToPoint(from->position(), {1, 0, 0});
  // The train is laid out behind the given point, against its direction: the first travel point 1
  // unit back, and the others 16 apart.
  for (const auto& [name, x] : {std::pair{"p0", -1.0f}, {"p1", -17.0f}, {"p2", -33.0f}, {"p3", -49.0f}})
    EXPECT_NEAR(map->child(name)->position().x, x, 0.01f);
  // Half of the 100 units between the stations is asked for, so the train must stop on the open
  // track and still report its arrival.
  manager.FindPathAndStartTrain(from, to, 0.5f, arrive);
  // 5.25 s make 52.5 units, just short of the 53 that the trip takes. With the next 0.1 s it would
  // be 53.5, so the two looks enclose the arrival.
  runSeconds(5.25f);
  EXPECT_FALSE(hasArrived);
  // The difference of two directions has length 0 if they agree: the compartment has to point
  // along the track.
  EXPECT_NEAR(length(map->child("c1")->forward() - Vector3{1, 0, 0}), 0, 0.01f);
  EXPECT_GT(map->child("engine")->position().x, map->child("c1")->position().x);
  runSeconds(0.1f);
  EXPECT_TRUE(hasArrived) << "53 units at 10 a second";
}
