/*
 * Exercises a real camera whose brain takes its view from virtual cameras. The brain picks the
 * camera shown last among those still active and either cuts or blends to it; with none left, it
 * leaves the real camera alone. A virtual camera can look at a target, follow one with damping,
 * ride a track or shake. Each test changes the scene, runs frames and reads the result from the
 * real camera's object.
 */
#include <gtest/gtest.h>

#include "platform/drawing/Camera.h"
#include "platform/motion/Tween.h"
#include "platform/motion/VirtualCamera.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

struct VirtualCameras : testing::Test {
  ~VirtualCameras() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
  }

  Ref<SceneObject> real = SceneObject::make("camera");
  Ref<Camera> lens = real->add<Camera>();
  Ref<CameraBrain> brain = real->add<CameraBrain>();

  // A camera made here counts as shown at once, so the one made last is the one taken.
  Ref<VirtualCamera> virtualCamera(Vector3 position) {
    Ref<VirtualCamera> camera = SceneObject::make("virtual")->add<VirtualCamera>();
    camera->object().setPosition(position);
    return camera;
  }
};

TEST_F(VirtualCameras, TheOneShownLastIsTaken) {
  // Cutting lets a single frame show the choice, with no blend in between.
  brain->blend = CameraBlend::cut;
  Ref<VirtualCamera> a = virtualCamera({1, 0, 0}), b = virtualCamera({2, 0, 0});
  a->fieldOfView = 30;
  auto seen = [&] {
    runFrame();
    return real->position().x;
  };
  EXPECT_EQ(seen(), 2);
  a->object().setActive(false);
  b->object().setActive(false);
  a->object().setActive(true);  // all off and one on, as missions do
  EXPECT_EQ(seen(), 1);
  EXPECT_EQ(lens->fieldOfView, 30);
  b->object().setActive(true);
  EXPECT_EQ(seen(), 2);
  b->setEnabled(false);
  EXPECT_EQ(seen(), 1) << "the next one that is still shown";
  a->object().destroyNow();
  // No virtual camera is left to take the view from, so a position written by hand must survive
  // the frame.
  real->setPosition({7, 0, 0});
  EXPECT_EQ(seen(), 7) << "with none the view stays";
}

// The rig holds both the real camera and its shot and is switched on from a delayed call within
// the frame. The view has to be right by the end of that same frame, or one picture would show the
// old place.
TEST_F(VirtualCameras, TheFirstPictureOfACutSceneIsTheRightOne) {
  Ref<SceneObject> rig = SceneObject::make("rig");
  rig->setActive(false);
  real->setParent(rig);
  SceneObject::make("shot", rig)->add<VirtualCamera>()->object().setPosition({3, 0, 0});
  Ref<Camera> trip = SceneObject::make("trip")->add<Camera>();
  after(0, trip.get(), [&] { rig->setActive(true); });  // late in the frame
  runFrame();
  EXPECT_EQ(real->position().x, 3);
}

TEST_F(VirtualCameras, OneViewBlendsIntoTheNext) {
  brain->blendSeconds = 1;
  Ref<SceneObject> train = SceneObject::make("train");
  Ref<VirtualCamera> a = virtualCamera({0, 0, 0});
  // Riding on the train lets the test move the outgoing camera during the blend.
  a->object().setParent(train);
  runFrame();
  EXPECT_EQ(real->position().x, 0) << "the first one is there at once";
  virtualCamera({10, 0, 0});
  a->object().setActive(false);
  train->setPosition({0, 4, 0});
  // Halfway between (0, 4, 0) and (10, 0, 0) is (5, 2, 0). The first camera is already off, yet
  // its present place still counts.
  runSeconds(0.5f);
  EXPECT_NEAR(real->position().x, 5, 0.01f);
  EXPECT_NEAR(real->position().y, 2, 0.01f) << "the old one still rides on its train";
  // The new blend starts from the mixed view at (5, 2, 0) and not from either camera, so the
  // picture does not jump.
  Ref<VirtualCamera> c = virtualCamera({5, 0, 0});
  runFrame();
  EXPECT_NEAR(real->position().x, 5, 0.01f) << "a blend that is cut short goes on from where it was";
  EXPECT_NEAR(real->position().y, 2, 0.01f);
  runSeconds(1);
  EXPECT_EQ(real->position().y, 0);
  brain->blend = CameraBlend::cut;
  c->setEnabled(false);
  runFrame();
  EXPECT_EQ(real->position().x, 10);
}

TEST_F(VirtualCameras, LookFollowAndRoll) {
  brain->blend = CameraBlend::cut;
  Ref<SceneObject> train = SceneObject::make("train");
  train->setPosition({0, 0, 10});
  Ref<VirtualCamera> camera = virtualCamera({0, 0, 0});
  camera->lookAt = train;
  train->setPosition({10, 0, 0});
  runFrame();
  EXPECT_NEAR(real->forward().x, 1, 1e-5f);
  train->destroyNow();
  runFrame();
  EXPECT_NEAR(real->forward().x, 1, 1e-5f) << "a target that is gone leaves the view";

  Ref<SceneObject> helicopter = SceneObject::make("helicopter");
  helicopter->setAngles({0, 90, 0});
  camera->follow = helicopter;
  // The offset turns with the target. Turned by 90 degrees the helicopter looks along x, so 6
  // behind and 2 above it is (-6, 2, 0). The camera is there after one frame, so damping does not
  // slow the first placing.
  camera->followOffset = {0, 2, -6};
  camera->damping = {0, 0, 5};
  runFrame();
  EXPECT_LT(distance(real->position(), {-6, 2, 0}), 1e-4f) << "behind what looks to the right";
  helicopter->setPosition({10, 10, 0});
  runSeconds(1);
  EXPECT_NEAR(real->position().y, 12, 1e-4f);
  // The wanted x is 10 - 6 = 4, which is 10 away from -6. Damping of 5 leaves a share of exp(-0.92
  // * seconds): about 0.4 after one second, which puts x near 0, and 0.01 after five. Height has
  // no damping and arrives at once.
  EXPECT_NEAR(real->position().x, 4 - 10 * std::exp(-0.92f), 0.05f) << "forward it catches up in five seconds";

  Ref<SceneObject> rails = SceneObject::make("rails");
  // The points stand at x = 0, 1, 4 and 9. Uneven gaps make each unit give another place: half the
  // length is 4.5, while point 2.5 lies midway between 4 and 9, at 6.5.
  for (int i = 0; i < 4; ++i)
    SceneObject::make("CP000" + text(i), rails)->setPosition({static_cast<float>(i * i), 0, 0});
  // The camera still has a target to follow, but from here on the track decides its place.
  camera->track = rails->add<Spline>();
  struct Case {
    TrackUnit unit;
    float position, x;
  };
  for (auto [unit, position, x] : std::initializer_list<Case>{{TrackUnit::fraction, 0.5f, 4.5f},
                                                              {TrackUnit::fraction, 7, 9},
                                                              {TrackUnit::points, 2, 4},
                                                              {TrackUnit::points, 2.5f, 6.5f},
                                                              {TrackUnit::points, 6, 9},
                                                              {TrackUnit::points, -1, 0},
                                                              {TrackUnit::metres, 3, 3}}) {
    camera->trackUnit = unit;
    camera->trackPosition = position;
    runFrame();
    EXPECT_NEAR(real->position().x, x, 0.01f) << nameOf(unit) << " " << position;
  }
}

TEST_F(VirtualCameras, ShakeOnlyTheView) {
  Ref<VirtualCamera> camera = virtualCamera({0, 0, 0});
  camera->shake = 1;
  float most = 0;
  for (int i = 0; i < 100; ++i) {
    runFrame();
    // The angle between the view and straight ahead. Rounding can lift the component slightly
    // above 1, where acos would give not a number, hence the limit.
    most = std::max(most, std::acos(std::min(real->forward().z, 1.0f)) * toDegrees);
  }
  EXPECT_GT(most, 0.5f);
  EXPECT_LT(most, 4);
  // The shake is added to the real camera's view only; written into the virtual camera, it would
  // pile up from frame to frame.
  EXPECT_EQ(camera->object().rotation(), Quaternion());
}

}  // namespace
