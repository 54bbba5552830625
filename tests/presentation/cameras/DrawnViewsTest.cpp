// What the views of a trip show, in pictures.
#include "platform/drawing/Camera.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/drawing/StaticInstances.h"
#include "presentation/cameras/AngleClass.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraMotion.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"

namespace {

using enum CameraPermitType;

class DrawnViews : public ScreenTest {
 protected:
  // A failed ASSERT leaves only this function, so tests wrap the call in ASSERT_NO_FATAL_FAILURE
  // to stop there as well.
  void getReady(const TripPlan& plan) {
    Display::suspendDrawing(true);  // but for pictures
    ASSERT_TRUE(trip.start(plan) && trip.startEngine());
  }
  // Runs after a failed test too, so drawing doesn't stay suspended for the tests that follow.
  void TearDown() override { Display::suspendDrawing(false); }
  static CameraController& cameras() { return *RunningTrip::hub().cameraController; }
  static SceneObject& eye() { return cameras().mainCamera->object(); }
  static void show(CameraPermitType kind) {
    // The half second gives the change of view time to finish before a picture is taken.
    cameras().ChangeAngleManualRefresh(kind);
    runSeconds(0.5f);
  }

  RunningTrip trip;
};

}  // namespace

TEST_F(DrawnViews, FromAboveOneSeesTheEngineThroughThePlatformsRoof) {
  ASSERT_NO_FATAL_FAILURE(getReady({}));
  // A roof's shadow would darken the engine in only one of the two pictures compared below.
  setShadowsOn(false);
  show(Orbit);
  MouseOrbit& orbit = *eye().find<MouseOrbit>();
  const auto engineFrom = [&](float side, float height) {
    orbit.x = side;
    orbit.y = height;
    runFrame();
    return shadeAt(Display::capture(), 0.5f, 0.5f);
  };
  const Ref<SceneObject> roofs = SceneObject::make("roofs");
  // Taking over the engine's place and heading lets the pieces be laid out relative to it: 2.85 to
  // either side, and from -18.75 to 12.5 along it.
  roofs->setPosition(Game::player->position());
  roofs->setRotation(Game::player->rotation());
  List<StaticInstances::Placement> places;
  for (const float platform : {-2.85f, 2.85f})
    for (int piece = -3; piece < 3; ++piece)
      places.add({roofs->world() * Matrix{.origin = {platform, 0.42f, 6.25f * float(piece)}}});
  roofs->add<StaticInstances>()->add("models/station/canopy.glb", places);
  for (const float side : {-120.0f, -60.0f, 60.0f, 120.0f})
    for (const float height : {28.0f, 40.0f}) {
      // Each view is taken twice, with the roof and without. Little difference in the middle of
      // the picture means that the roof doesn't cover the engine.
      roofs->setActive(true);
      const Shade below = engineFrom(side, height);
      roofs->setActive(false);
      EXPECT_NEAR(below.green, engineFrom(side, height).green, 20) << side << ", " << height;
    }
  // Only EXPECT checks come before this in the loops, so a failed comparison doesn't skip it.
  setShadowsOn(true);
}

TEST_F(DrawnViews, AfterDarkACoachsLampsLightItAndTheCabStaysDark) {
  ASSERT_NO_FATAL_FAILURE(getReady({.coach = TrainCoach::Double_Decker, .hour = 22}));
  ASSERT_TRUE(TestDriver().driveUntil([] { return TestDriver::read().speed > 20; }));  // at the stop its own views show
  const auto above = [] {                                                              // the ceiling, beside its lamps
    // The turn is added to the view's own angles, and no frame is run before the capture, so the
    // view gets no update in which to turn the eye back.
    eye().setAngles(anglesOf(eye().rotation()) + Vector3{-75, 0, 0});
    return shadeAt(Display::capture(), 0.5f, 0.5f);
  };
  show(Standing);
  const Shade saloon = above();
  EXPECT_GT(saloon.red, 120);
  // More red than blue, so the light is the warm one of lamps and not just a bright picture.
  EXPECT_GT(saloon.red, saloon.blue + 15);
  show(Driver);
  EXPECT_LT(above().red, 60);
}
