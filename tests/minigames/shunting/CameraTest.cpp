#include "Complaints.h"
#include "minigames/shunting/YardStage.h"
#include "minigames/shunting/camera/CameraControl.h"
#include "minigames/shunting/camera/CameraLimits.h"
#include "minigames/shunting/camera/WorldPointUIAnchor.h"
#include "minigames/shunting/camera/unused/YardInitialSequence.h"

namespace shunting {
namespace {

using enum CameraMovementState;

class YardCamera : public YardStage {
 protected:
  Vector3 position() const { return rig.object().position(); }
  // How far a point of the yard is from the middle of the screen, in fractions of the screen.
  float offCentre(Vector3 point) const {
    const Vector3 view = rig.Camera()->worldToView(point);
    return distance(Vector2{view.x, view.y}, Vector2{0.5f, 0.5f});
  }
  Vector3 groundAt(Vector2 pointer) const {
    const Ray ray = rig.Camera()->rayThrough(pointer);
    return ray.at(-ray.origin.y / ray.direction.y);
  }
  // Slows down towards the end, as a finger does, and stays down.
  static void drag(Vector2 from, Vector2 to) {
    press(from);
    for (float left = 1; left > 0.001f;) moveTo(blend(to, from, left *= 0.85f));
  }
  // Changes the fingers' distance by this many pixels.
  static void pinch(float spread) {
    const Vector2 thumb = onScreen(0.2f, 0.5f), finger = onScreen(0.6f, 0.5f);
    press(thumb);
    press(finger, 1);
    for (float step = 1; step <= 10; ++step) moveTo(finger + Vector2{spread * step / 10, 0}, 1);
    release(1);
    release();
  }
  static void scroll(int notches) {
    for (int i = 0; i < std::abs(notches); ++i) {
      turnWheel(notches > 0 ? 1 : -1);
      runSeconds(0.05f);
    }
  }

  CameraControl& rig = *place(R"({ "base": "shunting/camera" })")->findBelow<CameraControl>();
};

TEST_F(YardCamera, TheGroundStaysUnderAFingerThatDidNotComeDownOnAWidget) {
  runSeconds(0.1f);
  const Vector2 from = onScreen(0.6f, 0.5f), to = onScreen(0.45f, 0.47f);
  const Vector3 held = groundAt(from);
  drag(from, to);
  EXPECT_LT(distance(groundAt(to), held), 0.2f);

  // A second finger comes and goes while the first has moved on: the yard must not jump after it.
  press(onScreen(0.8f, 0.5f), 1);
  rig.zoomLerpSpeedAndroid = 0;
  moveTo(from);
  release(1);
  const Vector3 before = position();
  moveTo(from + Vector2{1, 0});
  runSeconds(0.5f);
  EXPECT_LT(distance(position(), before), 0.3f);
  release();

  place(R"({ "components": { "Canvas": {} }, "children": [{ "name": "button", "base": "interface/button" }] })");
  drag(onScreen(0.5f, 0.5f), onScreen(0.2f, 0.5f));
  release();
  EXPECT_LT(distance(position(), before), 0.3f);
}

TEST_F(YardCamera, EachStateAllowsItsOwnGestures) {
  for (auto [state, pans, zooms] : {std::tuple{CanMoveAndZoom, true, true},
                                    {CanMove, true, false},
                                    {CanZoom, false, true},
                                    {CantMoveAndZoom, false, false}}) {
    SCOPED_TRACE(nameOf(state));
    rig.ChangeCurrentCameraState(state);
    Vector3 before = position();
    drag(onScreen(0.5f, 0.5f), onScreen(0.45f, 0.5f));
    release();
    runSeconds(1);
    EXPECT_EQ(position().x > before.x + 1, pans);
    before = position();
    pinch(90);
    EXPECT_EQ(position().y < before.y - 1, zooms);
    before = position();
    scroll(-1);
    EXPECT_EQ(position().y > before.y + 1, zooms);
  }
}

TEST_F(YardCamera, ItTiltsAsItComesDownAndReachesTheWholeYard) {
  scroll(-12);
  const float topTilt = anglesOf(rig.object().rotation()).x;
  EXPECT_NEAR(position().y, rig.CameraBounds().max.y, 0.001f);
  EXPECT_NEAR(rig.CameraBounds().size().x, 84, 0.01f);
  for (float x : {-40.0f, 45.0f}) EXPECT_TRUE(rig.Camera()->sees({x, 0, 0}, 0)) << x;

  scroll(20);
  EXPECT_NEAR(position().y, 20, 0.001f);
  EXPECT_NEAR(anglesOf(rig.object().rotation()).x, topTilt - 10, 0.01f);
  const Vector3 bottom = position();
  pinch(200);
  EXPECT_LT(distance(position(), bottom), 0.01f) << "no further in";

  for (auto [x, swipeTo] : {std::pair{66.0f, 0.1f}, {-45.0f, 0.9f}}) {
    for (int swipe = 0; swipe < 8; ++swipe) {
      drag(onScreen(0.5f, 0.5f), onScreen(swipeTo, 0.5f));
      release();
    }
    EXPECT_GT(groundAt(onScreen(0.5f, 0.5f)).x / x, 1);
    EXPECT_LT(distance(rig.CameraBounds().closestPoint(position()), position()), 0.001f);
  }
}

TEST_F(YardCamera, AGlideEndsAtItsPointOrAtTheEdgeOfTheBox) {
  for (auto [x, isInside] : {std::pair{60.0f, true}, {-38.0f, true}, {400.0f, false}}) {
    SCOPED_TRACE(x);
    bool hasArrived = false;
    rig.start(rig.MoveCameraToPosition(
        {x, 0, 0}, [&] { hasArrived = true; }, 40));
    EXPECT_EQ(rig.camState, CantMoveAndZoom);
    runSeconds(3);
    ASSERT_TRUE(hasArrived);
    EXPECT_EQ(rig.camState, CanMoveAndZoom);
    EXPECT_NEAR(position().y, 20, 2);
    EXPECT_EQ(offCentre({x, 0, 0}) < 0.15f, isInside) << offCentre({x, 0, 0});
  }
}

TEST_F(YardCamera, ItSnapsOntoAVehicleAndKeepsItsOffsetWhileItFollows) {
  const Ref<SceneObject> engine = SceneObject::make("engine", root);
  engine->setPosition({-50, 0, 9});
  rig.SnapCamera(engine->position(), 20, 40);
  const Vector3 snapped = position();
  EXPECT_EQ(snapped.y, 20);
  rig.SetFollowTarget(engine);
  rig.camState = CameraMovementState::CantMoveAndZoom;
  rig.onPhysicsStep();
  EXPECT_GT(position().y, 25) << "it goes on from where it was";
  runSeconds(1);
  EXPECT_LT(distance(position(), snapped), 0.01f);
  EXPECT_LT(offCentre(engine->position()), 0.02f);

  engine->setPosition({-80, 0, 9});
  rig.SetFollowTarget(engine);
  runSeconds(1);
  EXPECT_NEAR(position().x, snapped.x - 30, 0.01f);

  rig.gameCamera->setEnabled(false);
  engine->setPosition({});
  runSeconds(0.2f);
  EXPECT_NEAR(position().x, snapped.x - 30, 0.01f);
}

TEST_F(YardCamera, ATargetOutOfThePictureIsBroughtIntoIt) {
  const Ref<SceneObject> engine = SceneObject::make("engine", root);
  for (const float x : {60.0f, -70.0f}) {
    engine->setPosition({x, 0, 0});
    ASSERT_GT(offCentre(engine->position()), 0.5f);
    rig.SetFollowTarget(engine);
    runSeconds(1);
    EXPECT_LT(offCentre(engine->position()), 0.35f) << x;
    rig.SetFollowTarget(nullptr);
  }
}

TEST_F(YardCamera, AnObstaclePushesItOut) {
  rig.object().add<SphereCollider>();
  const Vector3 start = position();
  place(R"({ "components": { "SphereCollider": { "trigger": true, "radius": 4 }, "CameraCollider": {} } })")
      ->setPosition(start - Vector3{1, 0, 0});
  runSeconds(1);
  EXPECT_NEAR(position().x - start.x, 4, 0.6f);
  EXPECT_NEAR(position().z, start.z, 0.01f);
}

TEST_F(YardCamera, BoundsWithoutACameraComplainAndStayAsTheyAre) {
  expectComplaint("_cameraControl is null here, Assign in inspector");
  const auto box =
      place(R"({ "components": { "BoxCollider": {}, "MapViewBoundsAdjuster": {} } })")->find<BoxCollider>();
  EXPECT_EQ(box->size(), (Vector3{1, 1, 1}));
}

TEST_F(YardCamera, AMarkerStandsOverItsPointOrLeansInFromTheEdge) {
  const Ref<SceneObject> canvas = place(R"({ "components": { "Canvas": {} }, "children": [
    { "name": "point" },
    { "name": "pin", "components": { "Rectangle": {}, "WorldPointUIAnchor": { "TargetTransform": "@point" } } }] })");
  const SceneObject& pin = *canvas->child("pin");
  for (auto [seen, shown, up] : {std::tuple{Vector2{0.3f, 0.9f}, Vector2{0.3f, 0.9f}, Vector3{0, 1, 0}},
                                 {{-0.4f, 0.5f}, {0, 0.5f}, {1, 0, 0}},
                                 {{0.5f, 0.97f}, {0.5f, 0.97f}, {0, -1, 0}}}) {
    runSeconds(0.1f);
    canvas->child("point")->setPosition(rig.Camera()->viewToWorld({seen.x, seen.y, 50}));
    runFrame();
    EXPECT_LT(distance(Vector2{pin.position().x, pin.position().y}, onScreen(shown.x, shown.y)), 1);
    EXPECT_LT(distance(pin.up(), up), 0.01f);
  }
}

TEST_F(YardStage, TheTourShowsCoachesStopMarkersAndEngineInTurn) {
  const Ref<SceneObject> tour = place(R"({
    "components": { "Camera": {}, "CameraBrain": {}, "YardInitialSequence": {
      "_coachesCamera": "@shots/coaches", "_stopMarkerLookAtCamera": "@shots/stops", "_engineLookAtCamera": "@shots/engine",
      "_coachesLookAtTime": 1, "_stopMarkersLookAtTime": 2, "_engineLookAtTime": 3,
      "_camerasParent": "@shots", "_cameraBrain": "@", "_blendTime": 0.4 } },
    "children": [{ "name": "shots", "active": false, "children": [
      { "name": "coaches", "components": { "VirtualCamera": {} } },
      { "name": "stops", "components": { "VirtualCamera": {} } },
      { "name": "engine", "components": { "VirtualCamera": {} } }] }] })");
  EXPECT_EQ(tour->find<CameraBrain>()->blendSeconds, 0.4f);
  tour->find<YardInitialSequence>()->call("PlaySequence");
  runSeconds(0.5f);
  for (const std::string shot : {"coaches", "stops", "stops", "engine", "engine", "engine", "none"}) {
    EXPECT_EQ(VirtualCamera::chosen() ? VirtualCamera::chosen()->object().name() : "none", shot);
    runSeconds(1);
  }
}

}  // namespace
}  // namespace shunting
