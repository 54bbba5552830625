/*
 * Drives the camera components with simulated touches, wheel turns and moving targets on an
 * otherwise empty stage, then checks the camera's angles, position or field of view. Gestures are
 * spread over several frames, and the moving targets advance a fixed step per frame, so the limits
 * on jumps are limits per frame. The touchRestricted flags are static and outlive a test, which is
 * why the fixture clears them at both ends.
 */
#include "presentation/cameras/CameraMotion.h"

#include <gtest/gtest.h>

#include "EmptyStage.h"
#include "network/laying/PlacedPieces.h"
#include "platform/atmosphere/Terrain.h"

namespace {

class CameraMotion : public testing::Test {
 protected:
  CameraMotion() { CamRotate::touchRestricted = MouseOrbit::touchRestricted = false; }  // a trip may have set them
  ~CameraMotion() override {
    CamRotate::touchRestricted = MouseOrbit::touchRestricted = false;
    stage->destroyNow();
  }

  static Vector2 onScreen(float x, float y) {
    return {x * static_cast<float>(screenWidth()), y * static_cast<float>(screenHeight())};
  }
  // The frame between press and move lets a component see where the finger began, so that the move
  // counts as a drag of exactly this many pixels.
  static void drag(Vector2 from, Vector2 by) {
    pressTouch(0, from);
    runFrame();
    moveTouch(0, from + by);
    runFrame();
    releaseTouch(0);
    runSeconds(0.05f);
  }
  // The first finger stays, the second moves away from it.
  static void spread(Vector2 first, Vector2 second, float pixels) {
    pressTouch(0, first);
    pressTouch(1, second);
    runFrame();
    moveTouch(1, second + Vector2{pixels, 0});
    runFrame();
    releaseTouch(0);
    releaseTouch(1);
    runSeconds(0.05f);
  }
  // A widget over the left quarter of the screen.
  void addLever() {
    Ref<SceneObject> canvas = SceneObject::make("canvas", stage);
    canvas->add<Canvas>();
    Ref<SceneObject> lever = SceneObject::make("lever", canvas);
    // With zero offsets the widget fills its anchors, so onLever at 0.1 of the width is on it and
    // middle at 0.5 is not.
    lever->add<Rectangle>()->setAnchors({{0, 0}, {0.25f, 1}});
    lever->find<Rectangle>()->setOffsets({}, {});
    lever->add<Image>();
    runFrame();
  }

  // Declared first, so it is built before the objects below and outlives them. The destructor's
  // body destroys the stage while this still exists.
  EmptyStage empty;
  Ref<SceneObject> stage = SceneObject::make("stage");
  Ref<SceneObject> camera = SceneObject::make("camera", stage), target = SceneObject::make("target", stage);
  const Vector2 middle = onScreen(0.5f, 0.5f), onLever = onScreen(0.1f, 0.5f);
};

}  // namespace

TEST_F(CameraMotion, LookingAroundFollowsTheFingerWithinItsLimitsButNotAFingerOnALever) {
  addLever();
  Ref<CamRotate> look = camera->add<CamRotate>();
  look->xMinLimit = look->yMinLimit = -29;
  look->xMaxLimit = look->yMaxLimit = 30;

  // 50 pixels across give 20 degrees and 50 up or down give 10, so 0.4 and 0.2 degrees a pixel.
  // The next drag of 200 would add 80 and must stop at the limit of 30.
  drag(middle, {50, -50});
  EXPECT_NEAR(anglesOf(camera->localRotation()).y, 20, 0.01);
  EXPECT_NEAR(anglesOf(camera->localRotation()).x, 10, 0.01);
  drag(middle, {200, 0});
  EXPECT_EQ(look->x, 30);

  drag(onLever, {-20, 0});
  // The flag of MouseOrbit must hold back CamRotate too. Either leftward drag, if accepted, would
  // take x from 30 to 22.
  MouseOrbit::touchRestricted = true;
  drag(middle, {-20, 0});
  EXPECT_EQ(look->x, 30);
}

TEST_F(CameraMotion, TheOrbitCirclesItsTargetAndIgnoresTheScreensRightSixth) {
  Ref<MouseOrbit> orbit = camera->add<MouseOrbit>();
  orbit->Target = target;
  orbit->xMaxLimit = 360;
  target->setPosition({5, 1, 7});

  drag(middle, {112.5f, 0});  // from 45 degrees to 90
  // From 10 away at a pitch of 30 degrees, the camera stands 10 * cos 30 = 8.660 back along x and
  // 10 * sin 30 = 5 above the target's height of 1.
  EXPECT_LT(distance(camera->position(), Vector3{5 - 8.660f, 6, 7}), 0.01);
  EXPECT_LT(distance(camera->position() + camera->forward() * 10, target->position()), 0.01);
  // 0.85 is just past 5/6 (0.833) of the width. An accepted drag would add 20 degrees and give
  // 110.
  drag(onScreen(0.85f, 0.5f), {50, 0});
  EXPECT_NEAR(orbit->x, 90, 0.01);
}

// The deck lies at 4.5 to 5.6, and is 4.6 wide.
TEST_F(CameraMotion, BesideATrainTheOrbitRisesGentlyOverARoadBridge) {
  const Ref<PlacedPieces> bridge = SceneObject::make("bridge", stage)->add<PlacedPieces>();
  bridge->piece = "models/lineside/road_bridge.glb";
  bridge->places = {{0, 0, 0}};
  bridge->headings = {0};
  camera->add<MouseOrbit>()->Target = target;
  float before = 0;
  for (float along = -60; along < 60; along += 0.2f) {  // 86 km/h
    target->setPosition({0, 0.5f, along});
    runFrame();
    const Vector3 eye = camera->position();
    // The eye must be over 6 while within 3 of the bridge's centre, which takes in the half width
    // of 2.3 and a little on either side.
    if (std::abs(eye.z) < 3) {
      EXPECT_GT(eye.y, 6);
    }
    // The first frame has no earlier height to compare with. At 0.2 forward a frame, a limit of
    // 0.05 means a climb no steeper than 1 in 4.
    if (before > 0) {
      EXPECT_LT(std::abs(eye.y - before), 0.05f) << eye.z;
    }
    before = eye.y;
  }
}

// A hill stands beside the line, on the camera's side.
TEST_F(CameraMotion, TheOrbitRisesGentlyOverASlopeThatWouldHideTheTrain) {
  const Ref<Terrain> land = SceneObject::make("land", stage)->add<Terrain>();
  land->mounds = {{.centre = {-2.7f, 0}, .radii = {2.2f, 40}, .height = 6}};
  camera->add<MouseOrbit>()->Target = target;
  float before = 0;
  int hidden = 0;
  for (float along = -60; along < 60; along += 0.2f) {  // 86 km/h
    target->setPosition({0, 0.5f, along});
    runFrame();
    const Vector3 eye = camera->position(), roof = target->position() + Vector3{0, 0.8f, 0};
    const auto isInGround = [&](float share) {
      const Vector3 between = blend(eye, roof, share);
      return land->worldHeightAt(between.x, between.z) > between.y;
    };
    // Samples three points on the line of sight and counts a frame once, however many of them are
    // in the ground. The part nearest the train isn't sampled.
    hidden += isInGround(0.2f) || isInGround(0.4f) || isInGround(0.6f);
    if (before > 0) {
      EXPECT_LT(std::abs(eye.y - before), 0.1f) << along;
    }
    before = eye.y;
  }
  // Out of about 600 frames a few may be hidden, since a gentle rise can't clear the slope at
  // once.
  EXPECT_LT(hidden, 10) << "frames";
}

TEST_F(CameraMotion, AFollowingCameraStaysOutOfTheGround) {
  Ref<Terrain> ground = spawn("landscape/scenery/station-morning", stage)->findBelow<Terrain>();
  Ref<SmoothFollow> follow = camera->add<SmoothFollow>();
  follow->target = target;
  follow->distance = 1;
  follow->height = 0;
  // The camera follows 1 behind, at z = 39, so the ground is measured there. With no height of its
  // own it would end up 3 below the surface if nothing lifted it.
  target->setPosition({40, ground->worldHeightAt(40, 39) - 3, 40});
  runSeconds(1);
  EXPECT_GT(camera->position().y, ground->worldHeightAt(40, 39) + 0.1f);
}

TEST_F(CameraMotion, AFollowingCameraIsSteadyAtTheFarEndOfARoute) {
  Ref<SmoothFollow> follow = camera->add<SmoothFollow>();
  follow->target = target;
  follow->distance = 0.1f;
  follow->height = 0;
  target->setAngles({0, 37, 0});
  // Near 9000 a float moves in steps of about 0.001. A heading taken from two such positions only
  // 0.1 apart could waver by half a degree, far beyond the 0.01 allowed.
  target->setPosition({9000, 1.5f, 9000});
  follow->settle();
  for (int frame = 0; frame < 60; ++frame) {
    target->setPosition(target->position() + target->forward() * 0.233f);
    runFrame();
    ASSERT_NEAR(anglesOf(camera->rotation()).y, 37, 0.01);
  }
}

TEST_F(CameraMotion, OnASlopeAViewFromTheTrainStaysLevel) {
  Ref<SmoothFollow> follow = camera->add<SmoothFollow>();
  follow->target = target;
  follow->height = 0;
  for (const float distance : {0.1f, 0.2f, 1.0f}) {  // Reverse, Side, Wheel
    follow->distance = distance;
    // Starts each distance from a settled camera, so that what the last one left behind doesn't
    // count.
    follow->settle();
    for (int frame = 0; frame < 120; ++frame) {  // 140 km/h, up 1 in 80
      target->setPosition(target->position() + Vector3{0, 0.004f, 0.327f});
      runFrame();
    }
    // At a distance of 0.1, lagging by a single frame's climb of 0.004 would already tilt the view
    // by 0.04, four times the tolerance.
    EXPECT_NEAR(camera->forward().y, 0, 0.01f) << distance;
  }
}

TEST_F(CameraMotion, TwoFingersAndTheWheelZoomBetween30And60Degrees) {
  addLever();
  Ref<Camera> lens = camera->add<Camera>();
  camera->add<PinchZoom>()->mainCamera = lens;

  spread(middle, middle + Vector2{100, 0}, 50);
  EXPECT_NEAR(lens->fieldOfView, 45, 0.01);
  spread(onLever, middle, 50);  // a thumb on each lever is no pinch
  EXPECT_NEAR(lens->fieldOfView, 45, 0.01);

  moveMouse(middle);
  // Both turns are large enough to run into a limit, so the results can be compared exactly.
  for (const auto& [turns, fieldOfView] : {std::pair(20.0f, 30), std::pair(-20.0f, 60)}) {
    turnWheel(turns);
    runSeconds(0.05f);
    EXPECT_EQ(lens->fieldOfView, fieldOfView);
  }

  lens->fieldOfView = 95;  // the Side view
  // 95 is already outside the range of 30 to 60. The wheel must leave such a view alone and not
  // pull it back to 60.
  turnWheel(-1);
  runSeconds(0.05f);
  EXPECT_EQ(lens->fieldOfView, 95);
}
