// Who moves on the map: cars, animals, birds, vehicles, and what the camera switches off.
#include "Complaints.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "mapview/MapStage.h"
#include "mapview/life/CullingManger.h"
#include "mapview/life/MiniMapRoamingAI.h"
#include "mapview/life/MinimapAIManager.h"
#include "mapview/life/MovingParts.h"

using MapLife = MapStage;

// A road of four points, 10 apart.
TEST_F(MapLife, ACarComesBackInAnotherColour) {
  // A value such as "@car" points at the object of that name in the same tree, so names and
  // references must change together.
  const Ref<SceneObject> map = place(R"({
    "components": { "MinimapAIManager": { "roamingAreaGenerateInputs": [
        { "spline": "@road", "distanceBetweenPoints": 4.7, "miniMapRoamingAIs": ["@car"] }] } },
    "children": [
      { "name": "road", "components": { "Spline": {} }, "children": [{ "name": "CP0000" }, { "name": "CP0001", "position": [40, 0, 0] }] },
      { "name": "car", "components": { "MeshRenderer": {}, "CarMiniMapAI": { "walkSpeed": 10, "_meshRenderer": "@car",
          "_carMaterials": ["materials/map/car-red.json", "materials/map/car-blue.json"] } } }
    ] })");
  const SceneObject& car = *map->child("car");
  const Renderer& body = *car.find<Renderer>();
  // Taken before any time runs, so that the comparison after the drive can show a change.
  const Asset<Material> red = body.material();
  // At 10 units a second the car needs 3 s to the last of the points 0, 10, 20 and 30. The other
  // 0.2 s fall into its pause there.
  runSeconds(3.2f);
  EXPECT_NEAR(car.position().x, 30, 0.2f);
  EXPECT_NE(body.material(), red);
  const float left = car.position().x;
  // The clock now stands at 3.9 s. A pause that began at 3 s and lasts at least one second is not
  // over, so the position has to be exactly the same.
  runSeconds(0.7f);
  EXPECT_EQ(car.position().x, left) << "it pauses for a second at least";
  // This makes 10 s in all. Even after the longest pause the car left at about 9 s and has driven
  // for one second, which puts it near 20 and so below 25.
  runSeconds(6.1f);  // it has waited for 6 s at most, and can't be here again
  EXPECT_LT(car.position().x, 25);
}

TEST_F(MapLife, AnAnimalRestsAndKeepsToTheGround) {
  const Ref<SceneObject> map = place(R"({
    "components": { "MinimapAIManager": { "roamingAreaGenerateInputs": [
        { "boxCollider": "@meadow", "terrain": "@hill", "distanceBetweenPoints": 5, "miniMapRoamingAIs": ["@cow"] }] } },
    "children": [
      { "name": "hill", "position": [0, 1, 0], "components": { "Terrain": { "areas": [{ "centre": [0, 3, 0], "size": [4, 4], "slope": 10 }] } } },
      { "name": "meadow", "components": { "BoxCollider": { "trigger": true, "size": [24, 2, 24] } } },
      { "name": "cow", "components": { "LandAnimalMiniMapAI": { "walkSpeed": 4, "_waitTime": 2 } } }
    ] })");
  const Terrain& hill = *map->child("hill")->find<Terrain>();
  const Ref<LandAnimalMiniMapAI> cow = map->child("cow")->find<LandAnimalMiniMapAI>();
  int rests = 0;
  for (int second = 0; second < 60; ++second) {
    const bool rested = cow->State() == AIState::Idle;
    // A rest is set to 2 s, so looking once a second does not miss one.
    runSeconds(1);
    // Counts the step from another state into Idle, so a rest that spans two looks counts once.
    rests += !rested && cow->State() == AIState::Idle;
    const Vector3 at = cow->object().position();
    // The height is compared wherever the cow happens to be, on the raised area or beside it.
    // ASSERT ends the test at the first wrong height instead of repeating it for each second.
    ASSERT_NEAR(at.y, hill.worldHeightAt(at.x, at.z), 0.01f);
  }
  EXPECT_GT(rests, 5);
}

TEST_F(MapLife, ABirdFliesOnWhereFewFramesAreDrawn) {
  const Ref<SceneObject> map = place(R"({
    "components": { "MinimapAIManager": { "roamingAreaGenerateInputs": [
        { "boxCollider": "@air", "distanceBetweenPoints": 7, "miniMapRoamingAIs": ["@gull"] }] } },
    "children": [
      { "name": "air", "components": { "BoxCollider": { "trigger": true, "size": [50, 7, 22] } } },
      { "name": "gull", "components": { "BirdMiniMapAI": { "walkSpeed": 3.2, "turnSpeedValue": 0.6 } } }
    ] })");
  const BirdMiniMapAI& gull = *map->child("gull")->find<BirdMiniMapAI>();
  int reached = 0;
  // 4800 frames of 1/20 s are 240 s. At 3.2 units a second the bird covers up to 768 units, which
  // leaves 48 for each of the 16 targets that it must at least reach.
  for (int frame = 0; frame < 20 * 240; ++frame) {
    // The pointer is kept for comparison and not followed; a different target after the frame
    // means that the bird has done with the former one.
    const AIPoint* target = gull.targetAIPoint;
    runFrame(1 / 20.0f);
    reached += gull.targetAIPoint != target;
  }
  EXPECT_GT(reached, 15) << "or it circles one spot";
}

TEST_F(MapLife, AVehicleShuttlesAndItsEngineIsHeard) {
  MainController::optionData->audioData.assign(6, {0.5f});
  const Ref<SceneObject> map = place(R"({ "children": [
      { "name": "course", "components": { "Spline": {} }, "children": [{ "name": "CP0000" }, { "name": "CP0001", "position": [0, 0, 5] }] },
      { "name": "ferry", "components": { "Follower": { "spline": "@course" }, "SoundSource": {},
          "VechicleAiMovement": { "totalSpeed": 1, "planeSound": "@ferry", "_splineController": "@ferry" } } }
    ] })");
  const Ref<SceneObject> ferry = map->child("ferry");
  const Ref<SoundSource> engine = ferry->find<SoundSource>();
  runSeconds(1);
  // The ferry gathers speed for about 2 s, so after one second the engine is still below its full
  // volume, and at 2.5 s it must be louder.
  const float half = engine->volume;
  runSeconds(1.5f);
  EXPECT_GT(engine->volume, half);
  runSeconds(3.7f);  // 1 unit while it gathers speed, 4 more at full speed
  // An exact comparison: the ferry has to stop on the end of its course, neither short of it nor
  // past it.
  EXPECT_EQ(ferry->position().z, 5);
  // The way back takes as long as the way out, 6.2 s with a little to spare, and the 4 s before it
  // leave room for the stay at the far end.
  runSeconds(4 + 6.2f);
  EXPECT_LT(ferry->position().z, 1);
}

TEST_F(MapLife, WhatTheCameraDoesNotSeeIsOff) {
  // Tree and house stand equally far from the camera and well within its range of 100, so the
  // direction of view alone decides between them.
  const Ref<SceneObject> map = place(R"({ "children": [
      { "name": "camera", "components": { "Camera": { "far": 100 }, "CullingManger": {} } },
      { "name": "tree", "position": [0, 0, 20], "components": { "BasicCullingMember": { "radius": 1 } } },
      { "name": "house", "position": [0, 0, -20], "components": { "BasicCullingMember": { "radius": 1 } } }
    ] })");
  runFrame();
  EXPECT_TRUE(map->child("tree")->isActive());
  EXPECT_FALSE(map->child("house")->isActive());
  map->child("camera")->setAngles({0, 180, 0});
  runFrame();
  EXPECT_FALSE(map->child("tree")->isActive());
  // An object that is switched off must still be watched, or the house could not come back when
  // the camera turns to it.
  EXPECT_TRUE(map->child("house")->isActive());
}
