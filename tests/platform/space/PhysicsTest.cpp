#include <gtest/gtest.h>

#include "platform/drawing/Camera.h"
#include "platform/interface/Pointer.h"
#include "platform/scene/Scene.h"
#include "platform/space/Raycast.h"
#include "platform/space/RigidBody.h"

using namespace platform;

namespace {

std::string notices;

// Writes down what touches its object.
class Feeler : public Component, public ContactListener {
 public:
  void onEnter(Ref<Collider> other) override { note("enters", other); }
  void onInside(Ref<Collider> other) override { note("inside", other); }
  void onLeave(Ref<Collider> other) override { note("leaves", other); }
  void onCollision(Ref<Collider> other, Vector3 point) override {
    note("bumps", other);
    bump = point;
  }
  Vector3 bump;
  DESCRIBED(Feeler)

 private:
  void note(const char* what, const Ref<Collider>& other) {
    notices += object().name() + ": " + (other ? other->object().name() : "nobody") + " " + what + "; ";
  }
};
DESCRIPTION(Feeler, Component)

class Handle : public Component, public ClickHandler, public DragHandler {
 public:
  int taps = 0;
  Vector2 pulled;
  void onClick(const Press&) override { ++taps; }
  void onDrag(const Press& press) override { pulled += press.movement; }
  DESCRIBED(Handle)
};
DESCRIPTION(Handle, Component)

struct Space : testing::Test {
  ~Space() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
    notices.clear();
  }
  // A cube of 1 m.
  Ref<BoxCollider> cube(const std::string& name, Vector3 position, bool trigger = false) {
    Ref<SceneObject> object = SceneObject::make(name);
    object->setPosition(position);
    object->add<Feeler>();
    auto box = object->add<BoxCollider>();
    box->setTrigger(trigger);
    return box;
  }
  std::string step() {
    notices.clear();
    runFrame(physicsStep);
    return notices;
  }
};

void expectNear(Vector3 a, Vector3 b, float by = 0.001f) {
  EXPECT_LT(distance(a, b), by) << a.x << " " << a.y << " " << a.z;
}

}  // namespace

TEST_F(Space, ColliderMeasuresHoldAtOnceAndWhileHidden) {
  Ref<SceneObject> coach = SceneObject::make("coach");
  coach->setPosition({10, 0, 0});
  coach->setAngles({0, 90, 0});
  coach->setScale(2);
  coach->setActive(false);
  auto box = coach->add<BoxCollider>();
  box->setCentre({0, 1, 0});
  box->setSize({1, 2, 10});
  expectNear(box->bounds().size(), {20, 4, 2});
  expectNear(box->bounds().centre(), {10, 2, 0});
  Vector3 seat{17.3f, 0.7f, 0.9f};
  EXPECT_EQ(box->closestPoint(seat), seat);
  expectNear(box->closestPoint({30, 1, 5}), {20, 1, 1});

  auto ball = coach->add<SphereCollider>();
  expectNear(ball->closestPoint({10, 5, 0}), {10, 1, 0});
  EXPECT_TRUE(ball->contains({10.5f, 0.5f, 0.5f}));
  auto pillar = coach->add<CapsuleCollider>();
  expectNear(pillar->bounds().size(), {2, 4, 2});
  EXPECT_FALSE(pillar->contains({10.9f, 1.9f, 0}));
}

TEST_F(Space, TriggersTellOfObjectsThatAreSetToTheirPlaces) {
  cube("switch", {}, true);
  auto end = cube("end", {0.5f, 0, 0}, true);
  EXPECT_EQ(step(), "switch: end enters; end: switch enters; ");  // it appeared there
  EXPECT_EQ(step(), "switch: end inside; end: switch inside; ");
  end->object().setPosition({1.5f, 0, 0});
  EXPECT_EQ(step(), "switch: end leaves; end: switch leaves; ");
  EXPECT_EQ(step(), "");
  end->object().setPosition({0, 0, 0.9f});
  EXPECT_EQ(step(), "switch: end enters; end: switch enters; ");
  end->setEnabled(false);
  EXPECT_EQ(step(), "switch: end leaves; end: switch leaves; ");
  EXPECT_EQ(step(), "");
  end->setEnabled(true);
  EXPECT_EQ(step(), "switch: end enters; end: switch enters; ");
  end->object().destroyNow();
  EXPECT_EQ(step(), "switch: nobody leaves; ");
}

TEST_F(Space, ARayBetweenTwoStepsHidesNoContact) {
  auto socket = cube("socket", {}, true), plug = cube("plug", {1.1f, 0, 0}, true);
  step();
  socket->object().setPosition({1, 0, 0});
  plug->object().setPosition({1.5f, 0, 0});
  castRay({{0, 9, 0}, {0, -1, 0}});
  EXPECT_EQ(step(), "socket: plug enters; plug: socket enters; ");
}

TEST_F(Space, SolidSceneryIsSilentButTriggersNoticeIt) {
  cube("wall", {});
  cube("floor", {0, 0.5f, 0});
  EXPECT_EQ(step(), "");
  auto cutter = cube("cutter", {0, 0, 5}, true);
  step();
  cutter->object().setPosition({0, 0.9f, 0.9f});
  EXPECT_EQ(step(), "wall: cutter enters; cutter: wall enters; floor: cutter enters; cutter: floor enters; ");
}

TEST_F(Space, FrozenBodiesMovedByHandBumpOnce) {
  auto prop = cube("prop", {0, 0, 3});
  prop->object().add<RigidBody>()->freeze();
  auto train = cube("train", {});
  Ref<SceneObject> buffer = SceneObject::make("buffer", train->object());
  buffer->add<BoxCollider>()->setCentre({0, 0, 1});
  train->object().add<RigidBody>()->freeze();
  EXPECT_EQ(step(), "");  // colliders of one body don't meet
  train->object().setPosition({0, 0, 1.1f});
  EXPECT_EQ(step(), "prop: buffer bumps; train: prop bumps; ");
  EXPECT_NEAR(prop->object().find<Feeler>()->bump.z, 2.55f, 0.06f);
  EXPECT_EQ(step(), "");
  expectNear(prop->object().position(), {0, 0, 3});
  prop->object().find<RigidBody>()->velocity = {1, 1, 1};  // frozen means frozen, also once it is released
  step();
  prop->object().find<RigidBody>()->release();
  prop->object().find<RigidBody>()->gravity = false;
  train->object().destroyNow();
  step();
  expectNear(prop->object().position(), {0, 0, 3});
}

TEST_F(Space, BodiesFallRestAndAreThrown) {
  cube("ground", {0, -0.5f, 0})->setSize({100, 1, 100});
  auto stone = cube("stone", {0, 3, 0});
  auto body = stone->object().add<RigidBody>();
  runSeconds(0.5f);
  EXPECT_NEAR(body->velocity.y, -9.81f * 0.5f, 0.2f);
  runSeconds(2);
  expectNear(stone->object().position(), {0, 0.5f, 0}, 0.03f);
  body->addExplosion(8, {-1, 0.5f, 0}, 2);
  EXPECT_NEAR(body->velocity.x, 4, 0.01f);
  body->velocity = {0, 0, 6};
  body->frozenRotation = {true, true, true};
  runSeconds(0.2f);
  EXPECT_GT(stone->object().position().z, 0.8f);
  expectNear(stone->object().up(), {0, 1, 0});
}

TEST_F(Space, ASteelRopeHoldsItsLoadAndPullsItUp) {
  Ref<SceneObject> winch = SceneObject::make("winch"), load = SceneObject::make("load");
  winch->setPosition({0, 20, 0});
  load->setPosition({0, 15, 0});
  load->add<RigidBody>()->mass = 100;
  auto rope = winch->add<SpringJoint>();
  rope->other = load;
  rope->maxDistance = 7;
  rope->spring = 160000;
  rope->damper = 130000;
  runSeconds(5);
  EXPECT_NEAR(load->position().y, 13, 0.05f);
  for (; rope->maxDistance > 2; rope->maxDistance -= 0.02f) runFrame();
  runSeconds(5);
  EXPECT_NEAR(load->position().y, 18, 0.05f);
}

TEST_F(Space, RaysTellWhatTheyMeet) {
  auto near = cube("near", {0, 0, 10}), far = cube("far", {0, 0, 900}), trigger = cube("trigger", {0, 0, 5}, true);
  trigger->object().setLayer(3);
  Ray ray{{0.1f, 0.2f, 0}, {0, 0, 1}};
  auto hit = castRay(ray, 1000, ~layer(3));
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->collider, near);
  expectNear(hit->point, {0.1f, 0.2f, 9.5f}, 0.01f);
  expectNear(hit->normal, {0, 0, -1}, 0.01f);
  EXPECT_EQ(castRay(ray, 1000)->collider, trigger);
  near->object().setPosition({5, 0, 10});  // counts at once
  EXPECT_FALSE(castRay(ray, 800, ~layer(3)));
  auto all = castRayAll(ray, 1000);
  ASSERT_EQ(all.count(), 2);
  EXPECT_EQ(all[1].collider, far);
  EXPECT_EQ(collidersWithin({0, 0, 4}, 0.6f), List<Ref<Collider>>{trigger});
  EXPECT_TRUE(collidersWithin({0, 0, 4}, 0.4f).empty());
}

TEST_F(Space, MeshesAreGroundHullsAndMeasures) {
  // A roof: two slopes from x = -2 and x = 2 up to a ridge of 1 m, and its underside.
  auto roof = std::make_shared<Mesh>();
  roof->positions = {{-2, 0, 0}, {-2, 0, 4}, {0, 1, 0}, {0, 1, 4}, {2, 0, 0}, {2, 0, 4}};
  roof->submeshes = {{"tin", {0, 3, 1, 0, 2, 3, 2, 5, 3, 2, 4, 5, 0, 5, 4, 0, 1, 5, 0, 4, 2, 1, 3, 5}}};
  roof->computeBounds();
  Ref<SceneObject> hut = SceneObject::make("hut");
  hut->setPosition({0, 3, 0});
  auto mesh = hut->add<MeshCollider>();
  mesh->setMesh(roof);
  expectNear(mesh->bounds().max, {2, 4, 4});
  expectNear(mesh->closestPoint({0, 5, 2}), {0, 4, 2});
  EXPECT_TRUE(mesh->contains({0.5f, 3.4f, 2}));
  auto hit = castRay({{1, 10, 2}, {0, -1, 0}}, 100);
  ASSERT_TRUE(hit);
  expectNear(hit->point, {1, 3.5f, 2});

  hut->setScale(2);
  expectNear(castRay({{1, 10, 2}, {0, -1, 0}}, 100)->point, {1, 4.5f, 2});
  mesh->setTrigger(true);
  cube("bird", {0, 4, 4});
  EXPECT_EQ(step(), "bird: hut enters; ");
}

TEST_F(Space, ThingsAreTappedAndPulledThroughTheCamera) {
  Vector2 middle{screenWidth() / 2.0f, screenHeight() / 2.0f};
  auto tap = [&] {
    pressTouch(0, middle);
    releaseTouch(0);
    for (int i = 0; i < 3; ++i) runFrame();
  };
  SceneObject::make("camera")->add<Camera>();
  auto lever = cube("lever", {0, 0, 10}), zone = cube("zone", {0, 0, 8}, true);
  auto handle = lever->object().add<Handle>();
  tap();
  EXPECT_EQ(handle->taps, 1);
  pressTouch(0, middle);
  runFrame();
  for (int i = 1; i <= 4; ++i) {
    moveTouch(0, middle + Vector2{100.0f * i, 0});  // far beyond the lever's own edge
    runFrame();
  }
  releaseTouch(0);
  runFrame();
  runFrame();
  EXPECT_EQ(handle->taps, 1);
  EXPECT_EQ(handle->pulled, (Vector2{400, 0}));
  zone->setTrigger(false);  // a wall hides the lever
  tap();
  EXPECT_EQ(handle->taps, 1);
}
