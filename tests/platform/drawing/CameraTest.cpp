/*
 * Three pieces of view geometry are checked against positions worked out by hand: points projected
 * by a camera, the world bounds of a turned mesh, and the changes a visibility watch reports. No
 * picture is drawn; the camera only needs a display size.
 */
#include "platform/drawing/Camera.h"

#include <gtest/gtest.h>

#include "platform/drawing/Display.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/VisibilityWatch.h"
#include "platform/scene/Scene.h"

using namespace platform;

TEST(Camera, PointsGoToTheScreenAndBack) {
  if (Display::isOpen()) Display::close();
  Display::resize(1000, 500);
  Scene::make("test")->makeCurrent();
  Ref<Camera> camera = SceneObject::make("camera")->add<Camera>();
  camera->fieldOfView = 90;
  camera->object().setPosition({1, 2, 3});
  camera->object().setAngles({0, 90, 0});

  // 10 m ahead, half as far to the side and above as is seen there.
  const Vector3 point{11, 7, 3 - 10};
  const Vector3 screen = camera->worldToScreen(point);
  // The camera looks along +x, so the point lies 10 ahead, 10 to the right and 5 up. At 90 degrees
  // and twice as wide as high, the view there reaches 20 sideways and 10 up: 500 + 500 / 2 = 750
  // and 250 + 250 / 2 = 375, with y counted upwards.
  EXPECT_NEAR(screen.x, 750, 0.01);
  EXPECT_NEAR(screen.y, 375, 0.01);
  EXPECT_NEAR(screen.z, 10, 1e-4);
  EXPECT_LT(distance(camera->screenToWorld(screen), point), 1e-3f);
  const Ray ray = camera->rayThrough({screen.x, screen.y});
  EXPECT_LT(distance(ray.at(distance(ray.origin, point)), point), 1e-3f);
  EXPECT_LT(camera->worldToView({-5, 2, 3}).z, 0);

  camera->orthographic = true;
  camera->orthographicSize = 10;
  // The orthographic size is half the height: 5 of 10 up gives 0.5 + 0.25.
  EXPECT_NEAR(camera->worldToView(point).y, 0.75f, 1e-5);
  camera->object().destroyNow();
  EXPECT_FALSE(Camera::main());
}

TEST(MeshRenderer, BoundsFollowAHiddenObject) {
  Scene::make("test")->makeCurrent();
  Ref<SceneObject> object = SceneObject::make("bench");
  Ref<MeshRenderer> renderer = object->add<MeshRenderer>();
  auto mesh = std::make_shared<Mesh>();
  mesh->positions = {{0, 0, 0}, {2, 1, 0}};
  mesh->computeBounds();
  renderer->mesh = mesh;
  object->setActive(false);
  object->setPosition({10, 0, 0});
  object->setAngles({0, 90, 0});  // its right side now looks backwards
  const Box bounds = renderer->worldBounds();
  // The turn takes the corner {2, 1, 0} to {0, 1, -2}, so the old far end now supplies the minimum
  // in z. No frame runs, and the object is inactive, yet the bounds must be current.
  EXPECT_LT(distance(bounds.min, {10, 0, -2}), 1e-4f);
  EXPECT_LT(distance(bounds.max, {10, 1, 0}), 1e-4f);
}

TEST(VisibilityWatch, ReportsEachChangeOnceAndEverythingAtFirst) {
  Scene::make("test")->makeCurrent();
  Ref<Camera> camera = SceneObject::make("camera")->add<Camera>();
  List<VisibilityWatch::Sphere> houses{{{0, 0, 50}, 5}, {{0, 0, -50}, 5}, {{0, 0, 300}, 5}};
  VisibilityWatch watch;
  watch.spheres = &houses;
  watch.camera = camera;
  watch.distances = {100};
  List<int> reported, bands;
  watch.changed = [&](const VisibilityWatch::Change& change) {
    // Hidden ones are coded as -1 - index, since a plain minus would lose house 0. Thus -2 means
    // that house 1 is hidden.
    reported.add(change.isVisible ? change.index : -1 - change.index);
    bands.add(change.band);
  };
  watch.update();
  EXPECT_EQ(reported, (List<int>{0, -2, 2}));
  // Bands go by distance alone: house 1 is behind the camera but, at 50, still within the first
  // 100.
  EXPECT_EQ(bands, (List<int>{0, 0, 1}));

  reported.clear();
  watch.update();
  EXPECT_TRUE(reported.empty());
  camera->object().setAngles({0, 180, 0});
  watch.update();
  EXPECT_EQ(reported, (List<int>{-1, 1, -3}));
  camera->object().destroyNow();
  // The watch still refers to the destroyed camera, and updating must get through without it.
  watch.update();
}
