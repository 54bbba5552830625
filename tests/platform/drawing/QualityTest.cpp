// What the lower graphics levels must still show.
#include "mapview/MapHands.h"
#include "minigames/cricket/BallFlight.h"
#include "network/laying/LaidPieces.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/drawing/StaticInstances.h"
#include "platform/drawing/StaticScenery.h"

namespace {

constexpr int lowest = 0, medium = 2, high = 3;

// What a test shows hangs below the stage, so that TearDown removes it in one go. Quality,
// lighting and the suspension of drawing are shared by the whole program and have to be put back
// for the tests that follow.
class Quality : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    // Without a window the camera stays null.
    if (!Display::isOpen()) return;
    camera = SceneObject::make("camera", stage)->add<Camera>();
    camera->background = {0, 0, 1, 1};
    sceneLighting().hazeOpacity = 0;
  }
  void TearDown() override {
    if (stage) stage->destroyNow();
    Display::suspendDrawing(false);
    sceneLighting() = {};
    setQuality(high);
  }

  static int trianglesAt(int level) {
    setQuality(level);
    // The statistics belong to the picture drawn last, so one has to be taken at the new level
    // first.
    Display::capture();
    return Display::frameStats().triangles;
  }
  // Over sandy ground.
  void lookDownFrom(float height, float fieldOfView) {
    camera->object().setPosition({0, height, 0});
    camera->object().setAngles({90, 0, 0});
    camera->fieldOfView = fieldOfView;
    auto mesh = std::make_shared<Mesh>();
    mesh->positions = {{-30, 0, -30}, {-30, 0, 30}, {30, 0, 30}, {30, 0, -30}};
    // Seen from above the corners run counter-clockwise; the other way round the camera would look
    // at the back of the ground.
    mesh->submeshes = {{"paint", {0, 2, 1, 0, 3, 2}}};
    mesh->computeBounds();
    const Ref<MeshRenderer> ground = SceneObject::make("ground", stage)->add<MeshRenderer>();
    ground->mesh = mesh;
    ground->materials = {std::make_shared<Material>("paint")};
    ground->material()->setColor({0.5f, 0.48f, 0.4f, 1});
  }

  Ref<SceneObject> stage = SceneObject::make("stage");
  Ref<Camera> camera;
};

}  // namespace

TEST_F(Quality, TheMapHasItsRailsAtTheLowest) {
  Display::suspendDrawing(true);  // but for pictures
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu() && MapHands::open());
  MapHands::lookAt({6, 1, 34}, 106);
  runSeconds(1);
  setQuality(lowest);
  const Bitmap map = Display::capture();
  const auto rails = findAllInScenes<LaidPieces>();
  ASSERT_FALSE(rails.empty());
  // The same view without rails is the measure: what differs between the two pictures must be the
  // rails.
  for (const Ref<LaidPieces>& track : rails) track->object().setActive(false);
  const Bitmap bare = Display::capture();
  int changed = 0;
  // One step of four is one pixel, of which the red value is compared.
  for (std::size_t i = 0; i < map.pixels.size(); i += 4) changed += std::abs(map.pixels[i] - bare.pixels[i]) > 10;
  EXPECT_GT(changed, 400);
}

TEST_F(Quality, OverheadWiresSeenFromAboveAreNoWhiteStripes) {
  lookDownFrom(25, 60);
  setQuality(medium);
  const Shade ground = shadeAt(Display::capture(), 0.5f, 0.5f);
  SceneObject::make("line", stage)->add<StaticInstances>()->add("models/track/wires.glb", {{{.origin = {0, 0, -12}}}});
  // Blue is the ground's weakest colour, 0.4 against 0.5 of red, so a white stripe would show
  // there first.
  EXPECT_NEAR(shadeAt(Display::capture(), 0.5f, 0.5f).blue, ground.blue, 15);
}

TEST_F(Quality, WhatASceneIsAboutShowsAtTheLowest) {
  setQuality(lowest);
  camera->object().setPosition({0, 1.2f, 0});
  const Ref<SceneObject> ball = SceneObject::make("six", stage);
  spawn("models/lineside/flying_ball.glb", ball);
  // As high as the camera and 4 in front of it, hence in the middle of the picture.
  ball->add<BallFlight>()->from = {0, 1.2f, 4};
  runFrame();
  const Shade middle = shadeAt(Display::capture(), 0.5f, 0.5f);
  EXPECT_GT(middle.red, middle.green + 30);

  ball->destroyNow();
  const Bitmap empty = Display::capture();
  spawn("missions/season2/heap-barrels", stage)->setPosition({0, 0, 45});  // the driver has to see it coming
  runFrame();
  EXPECT_TRUE(Display::capture().pixels != empty.pixels);
}

TEST_F(Quality, ElephantsHaveEyesAndTheNearestEngineItsBuffersAtTheLowest) {
  for (const auto& [model, distance] :
       {std::pair{"missions/season1/elephant", 8.0f}, {"models/vehicles/wap7.glb", 18.0f}}) {
    const Ref<SceneObject> seen = spawn(model, stage);
    seen->setPosition({0, -1, distance});
    runFrame();
    // Fewer triangles at the lowest level would mean that a part has been left out there.
    EXPECT_GE(trianglesAt(lowest), trianglesAt(high)) << model;
    seen->destroyNow();
  }
}

TEST_F(Quality, PassersByCloseToTheCameraHaveAFaceAtTheLowest) {
  for (const auto& [model, x] : {std::pair{"porter", -0.6f}, {"vendor", 0.0f}, {"woman_sari", 0.6f}})
    spawn(std::string("models/people/") + model + ".glb", stage)->setPosition({x, -0.6f, 1.6f});
  // All three are in one picture, side by side and 1.6 from the camera, so a face missing from one
  // of them lowers the sum.
  runFrame();
  EXPECT_GE(trianglesAt(lowest), trianglesAt(high));
}

TEST_F(Quality, ATrackGangsStoresDontBlackenTheGroundBesideThem) {
  lookDownFrom(14, 60);
  setQuality(lowest);
  // A little to the left of the middle, beside the stores and not on them.
  const auto ground = [] { return shadeAt(Display::capture(), 0.455f, 0.5f).green; };
  const int bare = ground();
  spawn("models/people/work_site.glb", stage)->add<StaticScenery>();
  runFrame();
  EXPECT_NEAR(ground(), bare, 5);
}

TEST_F(Quality, FromHighAboveACarDoesNotLieInItsOwnShadow) {
  // From 60 above, an angle of 4 degrees covers 2 * 60 * tan(2°), about 4.2, so that the car's
  // roof lies under the middle of the picture.
  lookDownFrom(60, 4);
  setQuality(lowest);
  const auto roof = [&](bool castsShadow) {
    const Ref<SceneObject> street = SceneObject::make("street", stage);
    street->add<StaticScenery>()->castsShadow = castsShadow;
    street->add<StaticInstances>()->add("models/town/car_white.glb", {{{}}});
    const Shade shade = shadeAt(Display::capture(), 0.5f, 0.5f);
    // The second street must not stand in the first. The two differ in nothing but the shadow, so
    // a darker roof can come from that alone.
    street->destroyNow();
    return shade.green;
  };
  EXPECT_NEAR(roof(true), roof(false), 5);
}

TEST_F(Quality, FromAfarAFootbridgesRoofStandsOnPosts) {
  setQuality(lowest);
  stage->add<StaticScenery>()->detail = 0.01f;  // the distance version
  SceneObject::make("bridge", stage)->add<StaticInstances>()->add("models/lineside/footbridge_span.glb", {{{}}});
  camera->fieldOfView = 4;
  camera->object().setAngles({0, 90, 0});
  camera->object().setPosition({-60, 4.35f, 0.65f});
  // The background has a blue of 255. A lower value here means that something stands in between.
  EXPECT_LT(shadeAt(Display::capture(), 0.5f, 0.5f).blue, 200) << "between roof and deck one sees the sky";
}

TEST_F(Quality, TheMapsPalmsAreGreen) {
  lookDownFrom(40, 8);
  setQuality(lowest);
  SceneObject::make("beach", stage)->add<StaticInstances>()->add("models/map/map_palm.glb", {{{}}});
  const Vector3 frond = camera->worldToView({0.3f, 1, 0});
  // worldToView counts the height from below and shadeAt from above, hence 1 - y.
  const Shade leaf = shadeAt(Display::capture(), frond.x, 1 - frond.y);
  EXPECT_GT(leaf.green, 145);
  EXPECT_GT(leaf.green, leaf.red + 15);
}
