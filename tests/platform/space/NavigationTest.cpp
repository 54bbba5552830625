#include <gtest/gtest.h>

#include "platform/drawing/MeshRenderer.h"
#include "platform/scene/Scene.h"
#include "platform/space/Collider.h"
#include "platform/space/NavAgent.h"

using namespace platform;

namespace {

struct Navigation : testing::Test {
  ~Navigation() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
  }
  static Ref<BoxCollider> box(Ref<SceneObject> parent, Vector3 centre, Vector3 size) {
    Ref<SceneObject> object = SceneObject::make("box", parent);
    object->setLocalPosition(centre);
    auto box = object->add<BoxCollider>();
    box->setSize(size);
    return box;
  }
  // A floor whose top is at the position, with its long side along z.
  static Ref<NavSurface> floor(Vector3 position, float width, float length) {
    Ref<SceneObject> object = SceneObject::make("floor");
    object->setPosition(position);
    box(object, {0, -0.5f, 0}, {width, 1, length});
    return object->add<NavSurface>();
  }
  static void build(const Ref<NavSurface>& surface) {
    surface->build();
    for (int frame = 0; frame < 100 && !surface->built(); ++frame) runFrame();
    ASSERT_TRUE(surface->built());
  }
  static Ref<NavAgent> person(Vector3 position) {
    Ref<SceneObject> object = SceneObject::make("person");
    object->setPosition(position);
    return object->add<NavAgent>();
  }
  // What the game asks to know that somebody has come to where they were sent.
  static bool arrived(const Ref<NavAgent>& walker) {
    return !walker->pathPending() && (walker->onSurface() || walker->onLink()) &&
           walker->remainingDistance() <= walker->stoppingDistance &&
           (!walker->hasPath() || squaredLength(walker->velocity()) == 0);
  }
  static float secondsUntilArrived(const Ref<NavAgent>& walker, float most = 60) {
    float seconds = 0;
    for (; seconds < most && !arrived(walker); seconds += 1 / 60.0f) runFrame();
    return seconds;
  }
};

float flat(Vector3 a, Vector3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

}  // namespace

TEST_F(Navigation, APersonWalksAroundAKioskAndArrives) {
  auto platform = floor({0, 1, 0}, 10, 100);
  box(platform->object(), {0, 1.5f, 0}, {7, 3, 2});
  build(platform);
  auto walker = person({0, 1.1f, -5});
  EXPECT_TRUE(walker->onSurface());
  EXPECT_NEAR(walker->object().position().y, 1, 0.03f);
  EXPECT_EQ(walker->pathTo({0, 1, 20}), NavPathStatus::complete);

  walker->setDestination({0, 1, 5});
  EXPECT_FALSE(arrived(walker));
  EXPECT_TRUE(walker->pathPending());
  runFrame();
  EXPECT_TRUE(walker->hasPath());
  float seconds = secondsUntilArrived(walker);
  EXPECT_GT(seconds, 11);  // around, at 1 m/s
  EXPECT_LT(seconds, 16);
  EXPECT_LT(flat(walker->object().position(), {0, 1, 5}), 0.15f);
  Vector3 place = walker->object().position();
  runSeconds(1);
  EXPECT_EQ(walker->object().position(), place);

  walker->stoppingDistance = 2;
  walker->setDestination({0, 1, 15});
  secondsUntilArrived(walker);
  EXPECT_NEAR(flat(walker->object().position(), {0, 1, 15}), 2, 0.1f);
}

TEST_F(Navigation, GroundCanComeFromWhatIsShown) {
  auto slope = std::make_shared<Mesh>();
  slope->positions = {{-5, 0, -5}, {5, 0, -5}, {-5, 2, 5}, {5, 2, 5}};
  slope->submeshes = {{"", {0, 3, 2, 0, 1, 3}}};
  slope->computeBounds();
  Ref<SceneObject> hill = SceneObject::make("hill");
  hill->add<MeshRenderer>()->mesh = slope;
  auto surface = hill->add<NavSurface>();
  surface->from = NavGeometry::meshes;
  hill->setActive(false);
  surface->build();  // as soon as it is shown
  runFrame();
  hill->setActive(true);
  for (int frame = 0; frame < 10 && !surface->built(); ++frame) runFrame();
  auto walker = person({0, 0.4f, -3});
  walker->setDestination({0, 1.6f, 3});
  EXPECT_LT(secondsUntilArrived(walker), 10);
  EXPECT_NEAR(walker->object().position().y, 1.6f, 0.05f);
}

TEST_F(Navigation, TwoSentToOnePointBothArrive) {
  build(floor({}, 10, 30));
  auto a = person({-3, 0, 0}), b = person({3, 0, 0}), c = person({0, 0, 5});
  for (const auto& walker : {a, b, c}) walker->setDestination({});
  runSeconds(8);
  for (const auto& walker : {a, b, c}) {
    EXPECT_TRUE(arrived(walker));
    EXPECT_LT(flat(walker->object().position(), {}), 1);
  }
}

TEST_F(Navigation, OffOrAwayFromAllGroundEverythingIsHarmless) {
  build(floor({}, 10, 30));
  auto walker = person({50, 0, 0});
  EXPECT_FALSE(walker->onSurface());
  walker->setDestination({0, 0, 5});
  EXPECT_EQ(walker->pathTo({}), NavPathStatus::none);
  runFrame();
  EXPECT_FALSE(arrived(walker));
  walker->setEnabled(false);
  walker->warp({0, 0, -5});
  walker->setDestination({0, 0, 5});  // counts once it is on
  runSeconds(0.5f);
  EXPECT_EQ(walker->object().position().z, -5);
  walker->object().setPosition({2, 0, 0});
  walker->setEnabled(true);
  EXPECT_TRUE(walker->onSurface());
  EXPECT_LT(secondsUntilArrived(walker), 8);
  EXPECT_LT(flat(walker->object().position(), {0, 0, 5}), 0.15f);

  walker->setDestination({0, 0, -10});
  runSeconds(1);
  walker->setEnabled(false);
  walker->setEnabled(true);
  runSeconds(1);
  EXPECT_GT(walker->object().position().z, 3);  // the old destination is forgotten
}

TEST_F(Navigation, PeopleBoardThroughADoorThatMovesAndRideAlong) {
  auto platform = floor({0, 1, 0}, 8, 60);
  auto coach = floor({10, 1.3f, 0}, 3, 20);
  build(platform);
  build(coach);
  auto walker = person({-2, 1, 0});
  Vector3 seat{10, 1.3f, 5};
  EXPECT_EQ(walker->pathTo(seat), NavPathStatus::partial);

  Ref<SceneObject> door = SceneObject::make("door", coach->object());
  auto link = door->add<NavLink>();
  link->from = SceneObject::make("outside", door);
  link->to = SceneObject::make("inside", door);
  link->from->setLocalPosition({-2.5f, -0.3f, 0});
  link->to->setLocalPosition({-1, 0, 0});
  EXPECT_EQ(walker->pathTo(seat), NavPathStatus::partial);
  coach->object().setPosition({6, 1.3f, 2});  // the train comes in
  runFrame();
  seat = {6, 1.3f, 7};
  EXPECT_EQ(walker->pathTo(seat), NavPathStatus::complete);
  link->activated = false;
  runFrame();
  EXPECT_EQ(walker->pathTo(seat), NavPathStatus::partial);
  link->activated = true;

  walker->setDestination(seat);
  bool crossed = false;
  for (int frame = 0; frame < 1800 && !arrived(walker); ++frame) {
    runFrame();
    crossed |= walker->onLink();
    walker->speed = walker->onLink() ? 0.5f : 1;
  }
  EXPECT_TRUE(crossed);
  EXPECT_LT(distance(walker->object().position(), seat), 0.15f);

  Vector3 place = coach->object().toLocal(walker->object().position());
  coach->object().setPosition({6, 1.3f, 500});
  coach->object().setAngles({0, 30, 0});
  runFrame();
  EXPECT_LT(distance(coach->object().toLocal(walker->object().position()), place), 0.01f);
  EXPECT_TRUE(arrived(walker));
}
