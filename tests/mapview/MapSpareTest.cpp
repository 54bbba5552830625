// What the map's parts offer to whoever lays out a map or flies its camera. The game's own map does not use it.
#include "Complaints.h"
#include "mapview/MapStage.h"
#include "mapview/life/AIPoint.h"
#include "mapview/life/CullingManger.h"
#include "mapview/page/CameraControl.h"
#include "mapview/train/MapTrainManager.h"

using namespace Zelvoran2::MiniMap;
using PathFinding::NodeItem;

using MapSpare = MapStage;

TEST_F(MapSpare, ANodeIsMovedAndItsEdgesAreMeasuredAgainAndRemoved) {
  const Ref<NodeItem> from = put<NodeItem>({}), near = put<NodeItem>({10, 0, 0}), far = put<NodeItem>({0, 0, 20});
  for (const Ref<NodeItem>& to : {near, far}) from->AddConnectNodeItem(to);
  // The distance from the origin to (30, 0, 40) is 50. The edge still holds the cost of the old
  // place until it is measured again.
  near->object().setPosition({30, 0, 40});
  from->ReCalculateAllNodeConnectionsCost();
  // Edges keep the order in which they were added, so the first one leads to near.
  EXPECT_EQ(from->adjacentNodes[0].actualCost, 50);

  from->RemoveRoadItemNode(near);
  ASSERT_EQ(from->adjacentNodes.count(), 1);
  EXPECT_EQ(from->adjacentNodes[0].nodeItem, far);
  // Removing an edge that is gone already is reported and does no more; the edge to far must
  // survive it until the reset.
  expectComplaint("connection not found");
  from->RemoveRoadItemNode(near);
  from->ResetAdjacentNodes();
  EXPECT_TRUE(from->adjacentNodes.empty());
}

TEST_F(MapSpare, PlacesAreDescribed) {
  const auto station = [this](Vector3 at) { return put<MapTrain::StationNodeItem>(at); };
  // Halfway in a straight line and on all three axes: (-10 + 30) / 2 = 10, (4 + 0) / 2 = 2 and (0
  // + 8) / 2 = 4.
  EXPECT_EQ(MapTrain::MapTrainManager::GetCenterPointBetweenStations(station({-10, 4, 0}), station({30, 0, 8})),
            (Vector3{10, 2, 4}));
  // The point gets no terrain, and is given a next target below, so the description must say False
  // for the one and True for the other.
  AIPoint point({1, 2, 3}, 7, nullptr), next;
  point.nextTargetPoint = &next;
  const std::string described = point.ToString();
  // The beginning and the end are compared, which leaves the way the numbers are written open.
  EXPECT_TRUE(described.starts_with("AI Point\n\tposition : ")) << described;
  EXPECT_TRUE(
      described.ends_with("\n\t is Occupied : False\n\t Has next target point : True\n\t Has terrain : False\n"))
      << described;
}

TEST_F(MapSpare, OnceTheListIsClearedTheCameraSwitchesNothingOff) {
  const Ref<SceneObject> map = place(R"({ "children": [
      { "name": "camera", "components": { "Camera": { "far": 100 }, "CullingManger": {} } },
      { "name": "tree", "position": [0, 0, 20], "components": { "BasicCullingMember": { "radius": 1 } } },
      { "name": "house", "position": [0, 0, 30], "components": { "BasicCullingMember": { "radius": 1 } } }
    ] })");
  // Both stand before the camera and are on after this frame, so whatever is off later was
  // switched off after the list was cleared.
  runFrame();
  CullingManger::instance->ClearMembers();
  // Just the house is put back. When the camera turns round both are out of sight, but the tree is
  // no longer watched and keeps its state.
  CullingManger::instance->AddMember(map->child("house")->find<BasicCullingMember>().get(), {{}, 1});
  map->child("camera")->setAngles({0, 180, 0});
  runFrame();
  EXPECT_TRUE(map->child("tree")->isActive());
  EXPECT_FALSE(map->child("house")->isActive());
}

TEST_F(MapSpare, TheCameraTellsWhenItHasZoomedFlownOrBeenLocked) {
  const Ref<SceneObject> map = place(R"({
    "components": { "MapCameraControl": { "cameraGrayScale": "@eye", "blur": "@eye/lens", "targetPoint": "@target" } },
    "children": [
      { "name": "eye", "components": { "Camera": {}, "CameraGrayScale": {} }, "children": [{ "name": "lens", "components": { "CameraGrayScale": {} } }] },
      { "name": "target", "position": [1, 2, 3] }, { "name": "Map Page", "components": { "MapPosition": {} } }
    ] })");
  // The component makes its own object known through a static member, so it is found without a
  // search.
  EXPECT_EQ(mapview::MapPosition::MapPage, map->child("Map Page"));
  CameraControl& view = *map->find<CameraControl>();
  int calls = 0;
  const auto count = [&] { ++calls; };

  view.CameraMovementTarget(map->child("target"), count, 0);
  // Asked before a frame has run: the view is locked at once, even for a move that takes no time,
  // and is released in the next frame together with the callback.
  EXPECT_EQ(view.camState, CameraMovementState::CantMoveAndZoom);
  runFrame();
  EXPECT_EQ(view.camState, CameraMovementState::CanMoveAndZoom);
  EXPECT_EQ(calls, 1);
  view.start(view.ZoomOutRoutine(0, count));
  // It is given the same callback, yet the count rises by the zooming out alone.
  view.ZoomInCallRoutine(0, count);
  runFrame();
  EXPECT_EQ(calls, 2) << "zooming in tells nobody";

  view.UpdateController(-8);
  // The number replaces z, and x and y stay as they were: (1, 2, 3) becomes (1, 2, -8).
  EXPECT_EQ(map->child("target")->localPosition(), (Vector3{1, 2, -8}));
  view.UnBlur();
  EXPECT_FALSE(view.blur->enabled());
  view.Blur();
  EXPECT_TRUE(view.blur->enabled());

  List<CameraMovementState> told;
  view.cameraStateUpdate.add(&view, std::function<void(CameraMovementState)>([&](auto state) { told.add(state); }));
  view.ChangeCameraState(CameraMovementState::CantMoveAndZoom, true);
  // The news comes with a delay: nothing after 0.2 s, but by 0.3 s the listener has been told
  // once.
  runSeconds(0.2f);
  EXPECT_TRUE(told.empty());
  runSeconds(0.1f);
  EXPECT_EQ(told, List<CameraMovementState>{CameraMovementState::CantMoveAndZoom});
  EXPECT_EQ(view.cameraGrayScale->transition, 1);
  view.ChangeCameraState(CameraMovementState::CanMove, true);
  // As long as the first change needed to be told, so the unchanged count shows that CanMove is
  // not passed on.
  runSeconds(0.3f);
  EXPECT_EQ(told.count(), 1);
}
