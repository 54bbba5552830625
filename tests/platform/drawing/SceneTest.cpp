// Small scenes, and what their pictures show.
#include <thread>

#include "Complaints.h"
#include "ExpectPicture.h"
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/atmosphere/Sky.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/atmosphere/Weather.h"
#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/ClearView.h"
#include "platform/drawing/DetailOffset.h"
#include "platform/drawing/LineRenderer.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/drawing/ShaderWarmUp.h"
#include "platform/drawing/StaticInstances.h"
#include "platform/drawing/StaticScenery.h"
#include "platform/drawing/TexturePixels.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// An upright plate that faces whoever looks along z.
Asset<Mesh> plate(float width, float height) {
  auto mesh = std::make_shared<Mesh>();
  const float x = width / 2, y = height / 2;
  mesh->positions = {{-x, -y, 0}, {-x, y, 0}, {x, y, 0}, {x, -y, 0}};
  mesh->normals = {{0, 0, -1}, {0, 0, -1}, {0, 0, -1}, {0, 0, -1}};
  // For the viewer the corners run counter-clockwise, from lower left to lower right to upper
  // right, which makes this the front. Reversed, the plate would turn its back to him.
  mesh->submeshes = {{"paint", {0, 3, 2, 0, 2, 1}}};
  mesh->computeBounds();
  return mesh;
}

// Each thing gets a material of its own, so that changing one colour leaves the others alone.
// Tests about light and shadow replace "flat" by "paint".
Ref<MeshRenderer> show(const Asset<Mesh>& mesh, Vector3 position, Color color) {
  Ref<SceneObject> object = SceneObject::make("thing");
  object->setPosition(position);
  Ref<MeshRenderer> renderer = object->add<MeshRenderer>();
  renderer->mesh = mesh;
  renderer->materials = {std::make_shared<Material>("flat")};
  renderer->material()->setColor(color);
  return renderer;
}

// Every test has its own current scene with a camera that looks along z before a blue background.
// Blue in a picture therefore means that nothing is there.
class SceneTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    if (!Display::isOpen()) return;
    scene_ = Scene::make("test");
    // Has to come before the camera is made, so that it and what the tests make become part of
    // this scene.
    scene_->makeCurrent();
    camera_ = SceneObject::make("camera")->add<Camera>();
    camera_->background = {0, 0, 1, 1};
    sceneLighting().hazeOpacity = 0;
  }
  void TearDown() override {
    // Without a window there is no scene and nothing to remove. The loop walks over a list of its
    // own, so it does not matter that the scene's roots become fewer meanwhile.
    for (const Ref<SceneObject>& root : scene_ ? scene_->roots() : List<Ref<SceneObject>>()) root->destroyNow();
    sceneLighting() = {};
  }

  Ref<Scene> scene_;
  Ref<Camera> camera_;
};

// These three leave a gap: a mixed or dark colour is none of them. "Not blue" therefore says that
// something is there, but not what.
bool isRed(auto shade) { return shade.red > 150 && shade.green < 90 && shade.blue < 90; }
bool isGreen(auto shade) { return shade.green > 150 && shade.red < 90 && shade.blue < 90; }
bool isBlue(auto shade) { return shade.blue > 150 && shade.red < 90 && shade.green < 90; }

}  // namespace

TEST_F(SceneTest, ATextureTakenOffTheGpuComesBackWhenItIsDrawn) {
  const auto board = show(plate(8, 8), {0, 0, 10}, {});
  // The first corner is the lower left one, so v counts downwards from the top of the picture.
  board->mesh->uvs = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
  board->material()->setTexture(Asset<Texture>::load("pictures/garage/tab-teal.png"));
  // Drawing brings the texture onto the GPU; before that there would be no memory to measure.
  const Shade before = shadeAt(Display::capture(), 0.5f, 0.5f);
  ASSERT_GT(before.green, before.red + 50);
  const std::size_t bytes = Display::gpuMemory();
  // One small picture stays below a million bytes, and the next call names another folder, so
  // neither of them may free anything.
  trimGpuTextures("pictures/garage/", 1'000'000);
  trimGpuTextures("vehicles/no such folder/", 0);
  EXPECT_EQ(Display::gpuMemory(), bytes);
  trimGpuTextures("pictures/garage/", 0);
  EXPECT_LT(Display::gpuMemory(), bytes);
  EXPECT_EQ(shadeAt(Display::capture(), 0.5f, 0.5f).green, before.green);
}

TEST_F(SceneTest, LiveriesAreLargeOnTheGpuOnlyWhileTheyAreSeenFromCloseBy) {
  constexpr std::size_t fullSize = 5'500'000;
  // The first picture asks for the textures that this distance needs, the half second lets the
  // change happen, and the second picture uses the result.
  const auto settledMemory = [] {
    Display::capture();
    runSeconds(0.5f);
    Display::capture();
    return Display::gpuMemory();
  };
  Display::suspendDrawing(true);
  trimGpuTextures("vehicles/", 0);  // what other tests have shown
  // The baseline is measured before the engines exist, so that memoryAt() counts what they add.
  const std::size_t empty = settledMemory();
  const Ref<SceneObject> engines = SceneObject::make("engines");
  for (const std::string name : {"wap4", "wap5", "wap7", "wag5", "wag7", "wag9"})
    spawn("models/vehicles/" + name + ".glb", engines);
  const auto memoryAt = [&](float distance) {
    engines->setPosition({0, -1, distance});
    return settledMemory() - empty;
  };
  // Far away all six engines together need less than a single livery in full size.
  EXPECT_LT(memoryAt(150), fullSize);
  const std::size_t close = memoryAt(7);
  EXPECT_GT(close, 4 * fullSize);
  const Bitmap sharp = Display::capture();
  EXPECT_LT(memoryAt(150), close - fullSize);

  // In running frames they grow again one by one, from the background.
  Display::suspendDrawing(false);
  // The engines are still 150 away from the last measurement, so the running frames begin with the
  // small textures.
  runSeconds(0.1f);
  engines->setPosition({0, -1, 7});
  // The limit of 2000 frames lets the test fail instead of waiting forever.
  for (int frame = 0; frame < 2000 && Display::gpuMemory() - empty < close; ++frame) runFrame();
  EXPECT_GE(Display::gpuMemory() - empty, close);
  EXPECT_TRUE(Display::capture().pixels == sharp.pixels);
}

TEST_F(SceneTest, ThingsStandWhereTheGameHasThem) {
  const auto red = show(plate(2, 2), {3, 1.5f, 10}, {1, 0, 0, 1});  // right, above
  show(plate(8, 8), {3, 1.5f, 20}, {0, 1, 0, 1});                   // behind it
  const Bitmap picture = Display::capture();
  const Vector3 place = camera_->worldToView(red->object().position());
  EXPECT_GT(place.x, 0.5f);
  EXPECT_TRUE(isRed(shadeAt(picture, place.x, 1 - place.y)));
  // A little further down, past the lower edge of the red plate, the larger one behind it shows.
  EXPECT_TRUE(isGreen(shadeAt(picture, place.x, 1 - place.y + 0.14f)));
  EXPECT_TRUE(isBlue(shadeAt(picture, 0.2f, 0.8f)));

  red->object().turn({0, 1, 0}, 180);  // its back is not drawn, unless it is mirrored
  red->setMaterial(std::make_shared<Material>("paint"));
  EXPECT_TRUE(isGreen(shadeAt(Display::capture(), place.x, 1 - place.y)));
  // The corners have z = 0, so this mirroring moves none of them. The sign of the scale alone has
  // to tell the renderer that the front is now on the other side.
  red->object().setScale({1, 1, -1});
  EXPECT_FALSE(isGreen(shadeAt(Display::capture(), place.x, 1 - place.y)));
}

TEST_F(SceneTest, CamerasChooseLayersAndDrawOverOneAnother) {
  const auto cab = show(plate(4, 4), {0, 0, 5}, {1, 0, 0, 1});
  show(plate(4, 4), {0, 0, 4}, {0, 1, 0, 1});
  cab->object().setLayer(8);
  EXPECT_TRUE(isGreen(shadeAt(Display::capture(), 0.5f, 0.5f)));

  Ref<Camera> over = SceneObject::make("over")->add<Camera>();
  // It sees nothing but the cab and clears depth but not colour. Drawn second, it puts the red
  // plate over the green one, although that is nearer.
  over->layers = {8};
  over->clearMode = ClearMode::depth;
  over->drawOrder = 1;
  // A further camera that draws later does not take the place of the main one.
  EXPECT_EQ(Camera::main(), camera_);
  EXPECT_TRUE(isRed(shadeAt(Display::capture(), 0.5f, 0.5f)));

  over->setEnabled(false);
  camera_->setEnabled(false);  // with no camera the last picture stays
  EXPECT_TRUE(isRed(shadeAt(Display::capture(), 0.5f, 0.5f)));
}

TEST_F(SceneTest, TheSunThrowsShadowsUntilTheyAreSwitchedOff) {
  auto ground = std::make_shared<Mesh>();
  ground->positions = {{-20, -2, -20}, {-20, -2, 40}, {20, -2, 40}, {20, -2, -20}};
  ground->submeshes = {{"paint", {0, 2, 1, 0, 3, 2}}};
  ground->computeBounds();
  show(ground, {}, {})->setMaterial(std::make_shared<Material>("paint"));
  const auto roof = show(plate(6, 6), {0, 4, 10}, {1, 1, 1, 1});
  roof->object().setAngles({90, 0, 0});
  // Points towards the sun, which is straight above, so the roof's shadow falls right below it.
  sceneLighting().sunDirection = {0, 1, 0};
  const Vector3 under = camera_->worldToView({0, -2, 10});
  // The roof reaches 3 to each side, so at 5 the ground lies in the sun.
  const Vector3 beside = camera_->worldToView({5, -2, 10});
  const auto brightnessUnderRoof = [&] {
    const Bitmap picture = Display::capture();
    // The share of the sunlit ground's brightness, so that the general lighting cancels out: 1
    // means no shadow.
    return float(shadeAt(picture, under.x, 1 - under.y).green) / float(shadeAt(picture, beside.x, 1 - beside.y).green);
  };
  EXPECT_LT(brightnessUnderRoof(), 0.85f);
  setShadowsOn(false);
  EXPECT_GT(brightnessUnderRoof(), 0.98f);
  setShadowsOn(true);
  // Shadows are on again here, so this time it is the roof's own setting that has to remove the
  // shadow.
  roof->castsShadow = false;
  EXPECT_GT(brightnessUnderRoof(), 0.98f);
}

TEST_F(SceneTest, AnOwnMaterialChangesOneThingASharedOneAll) {
  const auto left = show(plate(2, 2), {-2, 0, 6}, {1, 0, 0, 1});
  const auto right = show(plate(2, 2), {2, 0, 6}, {1, 0, 0, 1});
  right->setMaterial(left->material());
  const auto shades = [&] {
    const Bitmap picture = Display::capture();
    return std::pair(shadeAt(picture, 0.33f, 0.5f), shadeAt(picture, 0.67f, 0.5f));
  };
  left->material()->setColor({0, 1, 0, 1});
  EXPECT_TRUE(isGreen(shades().first) && isGreen(shades().second));
  // The right plate gets its own copy before it turns red. With material() here the left one would
  // turn red as well, since both share it.
  right->ownMaterial()->setColor({1, 0, 0, 1});
  EXPECT_TRUE(isGreen(shades().first) && isRed(shades().second));
}

TEST_F(SceneTest, StillThingsAreDrawnTogetherUntilOneOfThemGoes) {
  const auto fence = SceneObject::make("fence");
  const auto material = std::make_shared<Material>("flat");
  material->setColor({1, 0, 0, 1});
  List<Ref<MeshRenderer>> boards;
  camera_->object().setPosition({20, 0, 0});
  for (int i = 18; i <= 22; ++i) {
    boards.add(show(plate(0.9f, 2), {float(i), 0, 6}, {}));
    // show() gave every board a material of its own. They have to share one to be drawn in one
    // call.
    boards.back()->setMaterial(material);
    boards.back()->object().setParent(fence);
  }
  Display::capture();
  EXPECT_EQ(Display::frameStats().drawCalls, 5);
  // From now on the boards are joined: the same picture takes one call instead of five.
  StaticScenery::take(*fence);
  const auto middle = [&] { return shadeAt(Display::capture(), 0.5f, 0.5f); };
  EXPECT_TRUE(isRed(middle()));
  EXPECT_EQ(Display::frameStats().drawCalls, 1);

  // The board in the middle, at x = 20. The joined boards have to be put together anew without it,
  // and again when it returns.
  boards[2]->object().setActive(false);
  EXPECT_TRUE(isBlue(middle()));
  boards[2]->object().setActive(true);
  EXPECT_TRUE(isRed(middle()));
  fence->destroyNow();
  EXPECT_TRUE(isBlue(middle()));
}

TEST_F(SceneTest, AModelIsOneDrawCallAndItsPartsStillMoveChangeAndVanish) {
  const auto doors = SceneObject::make("doors");
  List<Ref<MeshRenderer>> parts;
  const auto red = std::make_shared<Material>("flat");
  red->setColor({1, 0, 0, 1});
  for (float x : {-1.0f, 1.0f}) {
    parts.add(show(plate(1, 2), {x, 0, 6}, {}));
    parts.back()->setMaterial(red);
    parts.back()->object().setParent(doors);
  }
  doors->add<BatchedModel>()->join(parts);
  // A copy has to bring its own joined model. It stands 2.5 higher, out of the way of the two
  // places that are looked at.
  const Ref<SceneObject> second = doors->copy();
  second->setPosition({0, 2.5f, 0});

  const Vector3 left = camera_->worldToView({-1, 0, 6}), right = camera_->worldToView({1, 0, 6});
  const auto shades = [&] {
    const Bitmap picture = Display::capture();
    return std::pair(shadeAt(picture, left.x, 1 - left.y), shadeAt(picture, right.x, 1 - right.y));
  };
  EXPECT_TRUE(isRed(shades().first) && isRed(shades().second));
  // The call covers both models, four plates in all, because they have the same parts and
  // materials.
  EXPECT_EQ(Display::frameStats().drawCalls, 1);

  // Each change to a part after the joining has to reach the joined model: place, material, mesh
  // and whether it is active.
  parts[0]->object().setPosition({-4, 0, 6});
  parts[1]->ownMaterial()->setColor({0, 1, 0, 1});
  EXPECT_TRUE(isBlue(shades().first) && isGreen(shades().second));
  parts[1]->mesh = plate(0.1f, 0.1f);
  EXPECT_TRUE(isBlue(shades().second));
  parts[1]->mesh = plate(1, 2);
  EXPECT_TRUE(isGreen(shades().second));
  parts[1]->object().setActive(false);
  EXPECT_TRUE(isBlue(shades().second));
}

TEST_F(SceneTest, AVehiclesPartsAreCulledWithItAndItsEndShowsWhileItsMiddleIsOutOfView) {
  const std::size_t others = Renderer::drawList().size();
  const auto coach = spawn("models/vehicles/icf_sleeper.glb");
  // The parts do not enter the list one by one, so culling decides about the coach as a whole.
  EXPECT_EQ(Renderer::drawList().size(), others);
  camera_->fieldOfView = 20;
  coach->setAngles({0, 90, 0});
  coach->setScale(10);
  // The middle lies about 58 degrees to the side (48 against a depth of 30), far outside a view of
  // 20 degrees. At ten times its length the coach still reaches into the picture, so its whole
  // extent has to be tested and not its middle.
  coach->setPosition({48, -12.5f, 30});
  EXPECT_FALSE(isBlue(shadeAt(Display::capture(), 0.6f, 0.5f)));
  coach->find<BatchedModel>()->setEnabled(false);
  EXPECT_FALSE(isBlue(shadeAt(Display::capture(), 0.6f, 0.5f))) << "without their model the parts draw themselves";
}

TEST_F(SceneTest, WhatIsBuiltInTheBackgroundEndsUpAsInAScreenshot) {
  const auto terrain = SceneObject::make("land")->add<Terrain>();
  terrain->biomes = {Asset<Biome>::load("landscape/terrain/deccan.json")};
  camera_->object().setPosition({0, 2, 0});
  camera_->far = 1000;
  setQuality(2);
  runFrame();
  // A cut, to a place where an engine stands that has not been drawn yet.
  camera_->object().setPosition({150, 2, 130});
  const auto engine = spawn("models/vehicles/wap7.glb");
  engine->setPosition({152, 0, 140});
  // Another test may already have drawn this engine. Dropping its data on the GPU makes it new
  // again.
  engine->find<BatchedModel>()->near->gpu = {};
  runFrame();
  const int atOnce = Display::frameStats().triangles;
  // Background work has no signal for its end, so the test waits until the number of triangles has
  // stayed the same for 25 frames, but for 500 frames at the longest. The pause gives the other
  // threads time.
  for (int frame = 0, unchanged = 0; frame < 500 && unchanged < 25; ++frame) {
    const int before = Display::frameStats().triangles;
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    runFrame();
    unchanged = Display::frameStats().triangles == before ? unchanged + 1 : 0;
  }
  const int inTheEnd = Display::frameStats().triangles;
  Display::capture();
  // Fewer triangles right after the cut prove that something was still being built. Otherwise the
  // comparison below would show nothing about the background.
  EXPECT_LT(atOnce, inTheEnd);
  EXPECT_EQ(inTheEnd, Display::frameStats().triangles);
}

TEST_F(SceneTest, AfterTheWarmUpNeitherDuskNorRainCompilesAShader) {
  // The warm-up is spread over frames, so they have to run until it has ended.
  for (const SequenceHandle warming = camera_->start(warmUpShaders(Conditions::any)); warming.running();) runFrame();
  const int compiled = shadersCompiled();
  spawn("models/vehicles/icf_sleeper.glb")->setPosition({0, 0, 15});
  // Each of these pictures asks for other shader variants: day, lit lamps and wet surfaces. The
  // count must stay as it was after the warm-up.
  Display::capture();
  sceneLighting().lampGlow = 1;
  Display::capture();
  sceneLighting().lampGlow = 0;
  sceneLighting().wetness = 1;
  Display::capture();
  EXPECT_GT(Display::frameStats().drawCalls, 0);
  EXPECT_EQ(shadersCompiled(), compiled);
}

TEST_F(SceneTest, ADamagedMeshCostsOnlyItself) {
  expectComplaint("thing can't be drawn");
  auto damaged = std::make_shared<Mesh>(*plate(2, 2));
  // The plate has the corners 0 to 3, so this index points outside the mesh.
  damaged->submeshes[0].indices[0] = 9;
  const auto broken = show(damaged, {0, 0, 5}, {0, 1, 0, 1});
  // Stands behind the damaged plate and is seen because that one is left out.
  const auto sound = show(plate(2, 2), {0, 0, 6}, {1, 0, 0, 1});
  StaticScenery::take(broken->object());
  StaticScenery::take(sound->object());
  for (int frame = 0; frame < 2; ++frame) Display::draw(0.1f);
  EXPECT_TRUE(isRed(shadeAt(Display::capture(), 0.5f, 0.5f)));
}

TEST_F(SceneTest, LinesAreAsBroadFromEverySide) {
  const auto line = SceneObject::make("line")->add<LineRenderer>();
  line->points = {{0, -1, 6}, {0, 5, 6}};
  line->startColor = line->endColor = {1, 0, 0, 1};
  line->startWidth = line->endWidth = 1;
  for (float angle : {0.0f, 90.0f}) {
    camera_->object().setAngles({0, angle, 0});
    // The camera circles the line at a distance of 6. A flat ribbon fixed in the world would
    // shrink to an edge after a quarter turn.
    camera_->object().setPosition(Vector3{0, 0, 6} - camera_->object().forward() * 6);
    const Bitmap picture = Display::capture();
    EXPECT_TRUE(isRed(shadeAt(picture, 0.52f, 0.4f))) << angle;
    EXPECT_TRUE(isBlue(shadeAt(picture, 0.56f, 0.4f))) << angle;
  }
  line->startWidth = line->endWidth = 0;
  EXPECT_TRUE(isBlue(shadeAt(Display::capture(), 0.5f, 0.4f)));
}

TEST_F(SceneTest, ACabIsSteadyAroundItsCameraFarFromTheOrigin) {
  const auto engine = SceneObject::make("engine");
  // The dial is 0.05 in front of the eye, so the near plane has to be closer than that.
  camera_->near = 0.01f;
  camera_->object().setParent(engine);
  camera_->object().setLocalPosition({0.3f, 1.2f, 4.1f});
  SceneObject& dial = show(plate(0.02f, 0.02f), {0.3f, 1.2f, 4.15f}, {1, 0, 0, 1})->object();
  dial.setParent(engine);
  const Bitmap atOrigin = Display::capture();
  ASSERT_TRUE(isRed(shadeAt(atOrigin, 0.5f, 0.5f)));
  for (int step = 0; step < 5; ++step) {
    // Around 9000 neighbouring floats are about 0.001 apart, a twentieth of the dial's width.
    // Worked out from world positions, the dial would visibly jump from step to step.
    engine->setPosition({9000 + 0.37f * float(step), 40, -7000});
    engine->setAngles({0, 31 + 0.3f * float(step), 0});
    const Bitmap moved = Display::capture();
    int changed = 0;
    for (std::size_t i = 0; i < moved.pixels.size(); i += 4)
      changed += std::abs(moved.pixels[i] - atOrigin.pixels[i]) > 100;
    EXPECT_EQ(changed, 0) << step;
  }
}

TEST_F(SceneTest, AModelGetsCoarserWithDistanceAndAHiddenBodyStaysHidden) {
  const auto coach = spawn("models/vehicles/icf_sleeper.glb");
  const auto trianglesAt = [&](float distance) {
    coach->setPosition({0, 0, distance});
    Display::capture();
    return Display::frameStats().triangles;
  };
  const int near = trianglesAt(15), middle = trianglesAt(45), far = trianglesAt(250);
  EXPECT_LT(middle, near * 0.7);
  EXPECT_LT(far, middle / 3);

  camera_->fieldOfView = 40;
  coach->setAngles({0, 90, 0});
  coach->setPosition({0, -1.2f, 220});
  const auto showsBody = [] {
    const Bitmap picture = Display::capture();
    // The blue value of the pixel in the middle. The background has 255, so less than 240 means
    // that something covers it.
    return picture.pixels[std::size_t(height / 2 * width + width / 2) * 4 + 2] < 240;
  };
  EXPECT_TRUE(showsBody());
  // At this distance a simpler version stands for the whole coach. It must not bring back a body
  // whose parts have been switched off.
  for (const Ref<MeshRenderer>& part : coach->findAllBelow<MeshRenderer>())
    if (!part->object().name().starts_with("wheels")) part->setEnabled(false);
  EXPECT_FALSE(showsBody());
}

TEST_F(SceneTest, AThrongOfVehiclesStaysWithinTheBudgetAndTheNearestKeepTheirDetail) {
  const auto addCoach = [](float distance) { spawn("models/vehicles/icf_sleeper.glb")->setPosition({0, 0, distance}); };
  const auto triangles = [] {
    Display::capture();
    return Display::frameStats().triangles;
  };
  addCoach(15);
  const int one = triangles();
  for (int i = 0; i < 60; ++i) addCoach(16 + 0.1f * float(i));
  // 61 coaches are drawn with more than eight times the triangles of one and still stay below the
  // fixed limit, so the further ones have to become simpler.
  EXPECT_GT(triangles(), 8 * one);
  EXPECT_LT(triangles(), 100'000);
}

TEST_F(SceneTest, DistantShadowsAreDrawnInEveryFrameAndTogetherWhateverThrowsThem) {
  show(plate(4, 4), {0, 0, 25}, {});
  show(plate(2, 6), {6, 0, 25}, {1, 0, 0, 1});
  for (int frame = 0; frame < 3; ++frame) {
    runFrame();
    // The two plates differ in mesh and colour, but a shadow needs neither colour nor texture, so
    // one call is enough. Three frames in a row show that none of them skips the shadows.
    EXPECT_EQ(Display::frameStats().shadowDrawCalls, 1) << frame;
  }
}

TEST_F(SceneTest, ShadowsCanBeFocusedBeyondTheirUsualRange) {
  show(plate(200, 200), {0, 0, 200}, {})->setMaterial(std::make_shared<Material>("paint"));
  show(plate(20, 20), {30, 0, 170}, {});
  // From the middle of the wall, (0, 0, 200), the way to the sun leads through (30, 0, 170), the
  // middle of the smaller plate. That one begins at x = 20 and so does not cover the spot itself.
  sceneLighting().sunDirection = normalized(Vector3{1, 0, -1});
  const int unshaded = shadeAt(Display::capture(), 0.5f, 0.5f).green;
  sceneLighting().shadowFocus = 200;
  EXPECT_LT(shadeAt(Display::capture(), 0.5f, 0.5f).green, unshaded * 0.85f);
  sceneLighting().shadowFocus = 0;
}

TEST_F(SceneTest, AChangeOfQualityReachesMaterialsThatWereAlreadyDrawn) {
  const auto wall = show(plate(40, 40), {0, 0, 20}, {});
  show(plate(3, 3), {0, 0, 16}, {})->object().setAngles({0, 0, 30});
  sceneLighting().sunDirection = {0.7f, 0.2f, -0.7f};
  const int before = quality();
  setQuality(2);
  // This material is drawn at level 2 first, so it has to notice the change to 3.
  wall->setMaterial(std::make_shared<Material>("paint"));
  Display::capture();
  setQuality(3);
  const Bitmap changed = Display::capture();
  // A fresh material knows only the new level and gives the picture that the old one must match
  // exactly.
  wall->setMaterial(std::make_shared<Material>("paint"));
  EXPECT_TRUE(Display::capture().pixels == changed.pixels);
  setQuality(before);
}

TEST_F(SceneTest, StaticInstancesArriveInTheBackgroundAndLeaveWithTheirOwner) {
  expectComplaint("There is no model models/nothing.glb");
  runFrame();
  const auto village = SceneObject::make("village")->add<StaticInstances>();
  List<StaticInstances::Placement> row;
  // Five houses from x = 4 to x = 20, the third one straight ahead of the camera at x = 12.
  for (float x = -8; x <= 8; x += 4) row.add({.transform = {.origin = {x + 12, -1, 12}}, .tint = {1, 0, 0, 1}});
  camera_->object().setPosition({12, 0, 0});
  village->add("models/village/house_pink.glb", row);
  village->add("models/nothing.glb", row);
  runFrame();
  // Nothing may be drawn yet: had the model been loaded within this frame, the frame would have
  // had to wait for it.
  EXPECT_EQ(Display::frameStats().drawCalls, 0);
  for (int frame = 0; frame < 2000 && Display::frameStats().drawCalls == 0; ++frame) runFrame();
  EXPECT_GT(Display::frameStats().triangles, 0);

  const auto middle = [] { return shadeAt(Display::capture(), 0.5f, 0.5f); };
  // The tint turns the houses red, so this also shows that each placement's colour arrives.
  EXPECT_GT(middle().red, middle().blue + 20);
  village->setEnabled(false);
  EXPECT_TRUE(isBlue(middle()));
  village->setEnabled(true);
  EXPECT_FALSE(isBlue(middle()));
}

TEST_F(SceneTest, ABatchDrawsOnlyTheCopiesInViewEachAtItsOwnLevelOfDetail) {
  const auto trianglesOf = [&](const List<float>& distances) {
    const auto row = SceneObject::make("row")->add<StaticInstances>();
    row->object().add<StaticScenery>()->detail = 0.1f;
    for (const float z : distances) row->add("models/station/canopy.glb", {{{.origin = {16, -1, 8 + z}}}});
    Display::capture();
    // The statistics keep the last picture's numbers, so the row can go before they are read, and
    // the next call starts without it.
    row->object().destroyNow();
    return Display::frameStats().triangles;
  };
  camera_->object().setPosition({16, 0, 8});  // so that all copies share a batch
  const int near = trianglesOf({1}), far = trianglesOf({19});
  EXPECT_GT(far, 0);
  EXPECT_LT(far, near / 10);
  // With the camera at z = 8 the copies stand 8 behind it, 1 ahead and 19 ahead. The first adds
  // nothing, and the other two cost what they cost alone, though they share a batch.
  EXPECT_EQ(trianglesOf({-8, 1, 19}), near + far);
}

// A smooth crown looks like plastic: between leaves it has dark places.
TEST_F(SceneTest, ADistantCrownStillHasLeaves) {
  const auto grove = SceneObject::make("grove")->add<StaticInstances>();
  grove->object().add<StaticScenery>()->detail = 0.05f;  // the distance version
  grove->add("models/nature/neem.glb", {{{.origin = {16, -2.6f, 14}}}});
  camera_->object().setPosition({16, 0, 8});
  const Bitmap picture = Display::capture();
  const auto green = [&](int x, int y) { return int(picture.pixels[std::size_t(4 * (y * picture.width + x) + 1)]); };
  int darkPlaces = 0;
  for (int y = 70; y < 105; ++y)
    for (int x = 120; x < 200; ++x) darkPlaces += green(x, y) + 6 < std::min(green(x - 2, y), green(x + 2, y));
  EXPECT_GT(darkPlaces, 140);
}

TEST_F(SceneTest, ADistantCoachShowsItsLitWindowsOnlyAtNight) {
  spawn("models/vehicles/lhb_berths.glb")->setAngles({0, 90, 0});
  camera_->object().setPosition({0, 1, -75});
  sceneLighting().sun = sceneLighting().sky = sceneLighting().ground = {};
  const auto brightest = [] {
    const Bitmap picture = Display::capture();
    std::uint8_t red = 0;
    for (std::size_t i = 0; i < picture.pixels.size(); i += 4) red = std::max(red, picture.pixels[i]);
    return red;
  };
  const int byDay = brightest();
  // So few triangles show that the picture just taken has the distance version of the coach, which
  // is the one in question.
  ASSERT_LT(Display::frameStats().triangles, 500);
  sceneLighting().lampGlow = 1;
  EXPECT_GT(brightest(), byDay + 30);
}

TEST_F(SceneTest, AtNightAStreetLampLightsTheGroundAndFloodlightsALandmark) {
  auto ground = show(plate(60, 60), {5000, 0, 10}, {});
  ground->setMaterial(std::make_shared<Material>("paint"));
  ground->object().setAngles({90, 0, 0});
  SceneObject::make("street")->add<StaticInstances>()->add("models/station/lamp_post.glb",
                                                           {{{.origin = {5004, 0, 14}}}});
  SceneObject::make("city")->add<StaticInstances>()->add("models/landmarks/taj_mahal.glb",
                                                         {{{.origin = {5000, 0, 60}}}});
  camera_->object().setPosition({5000, 6, 0});
  sceneLighting().sun = {};
  sceneLighting().sky = {0.05f, 0.05f, 0.05f};
  const auto redAt = [&](Vector3 position) {
    const Vector3 view = camera_->worldToView(position);
    return shadeAt(Display::capture(), view.x, 1 - view.y).red;
  };
  const Vector3 below{5003, 0, 13}, away{4994, 0, 13}, plinth{4990, 1, 32};
  // Without lamps both places are equally bright, so the later difference can come from the lamp
  // post alone, which stands beside the first.
  EXPECT_NEAR(redAt(below), redAt(away), 5);
  const int unlit = redAt(plinth);
  sceneLighting().lampGlow = 1;
  EXPECT_GT(redAt(below), redAt(away) + 80);
  EXPECT_GT(redAt(plinth), unlit + 60);
}

TEST_F(SceneTest, APowerCutLeavesATrainItsHeadLamp) {
  auto ground = show(plate(60, 60), {0, 0, 20}, {});
  ground->setMaterial(std::make_shared<Material>("paint"));
  ground->object().setAngles({90, 0, 0});
  camera_->object().setPosition({0, 3, -4});
  const Ref<Sky> sky = spawn("landscape/sky/sky")->find<Sky>();
  sky->hour = 23;
  const Ref<Light> lamp = SceneObject::make("head lamp")->add<Light>();
  lamp->kind = LightKind::spot;
  lamp->range = 60;
  lamp->object().setPosition({0, 1, 0});
  lamp->object().setAngles({5, 0, 0});
  const auto lit = [&](bool hasPower, float intensity) {
    sky->lampsWork = hasPower;
    lamp->intensity = intensity;
    // Gives the lamps time to reach their new state before the picture is taken.
    runSeconds(5);
    return shadeAt(Display::capture(), 0.5f, 0.6f).red;
  };
  const int usual = lit(true, 2);
  // The head lamp has to add a clear share to the light at this spot, or the comparison below
  // would pass without it.
  ASSERT_GT(usual, lit(true, 0) + 40);
  EXPECT_NEAR(lit(false, 2), usual, 3);
}

namespace {

// Sums over every channel, alpha included. Both pictures must have the same size. The bytes become
// int before the subtraction, so a darker value does not wrap round.
int difference(const Bitmap& a, const Bitmap& b) {
  int sum = 0;
  for (std::size_t i = 0; i < a.pixels.size(); ++i) sum += std::abs(a.pixels[i] - b.pixels[i]);
  return sum;
}

// The largest change between two of the pictures, as a share of the change from the first to the last.
float largestJump(int steps, const std::function<void(float)>& setUp) {
  List<Bitmap> pictures;
  for (int step = 0; step <= steps; ++step) {
    setUp(float(step) / float(steps));
    pictures.add(Display::capture());
  }
  int largest = 0;
  for (int i = 0; i < steps; ++i) largest = std::max(largest, difference(pictures[i], pictures[i + 1]));
  // An even change in 12 steps gives 1/12, about 0.08. If the first and the last picture were the
  // same, the division by zero would give infinity or NaN, and both fail the callers' check.
  return float(largest) / float(difference(pictures[0], pictures.back()));
}

}  // namespace

TEST_F(SceneTest, ACoachsWindowsBrightenGraduallyAtDusk) {
  spawn("models/vehicles/lhb_berths.glb")->setAngles({0, 90, 0});
  sceneLighting().sun = {};
  for (const float away : {6.0f, 75.0f}) {
    camera_->object().setPosition({0, 1, -away});
    const auto glow = [](float seen) {
      // The square lets the glow begin slowly: half way it is 0.25.
      sceneLighting().lampGlow = seen * seen;
      runFrame();
    };
    EXPECT_LT(largestJump(12, glow), 0.25f) << away;
  }
}

// Seen from a train that runs away from them at 120 km/h, and then stands: a house and a coach become simple, and an
// engine nearby loses its small parts.
TEST_F(SceneTest, LevelsOfDetailFadeAndThenStandStill) {
  // Two frames of 16.8 / 60 make a step of 0.56, and 36 steps lead about 20 away. At half size
  // 16.8 a second are 33.6 m/s, or about 120 km/h.
  constexpr float framesPerStep = 2, stepLength = 16.8f / 60 * framesPerStep;
  constexpr int steps = 36;
  sceneLighting().sun = {};  // its shadows follow the camera
  camera_->object().setPosition({16, 0, 8});
  const auto street = SceneObject::make("street")->add<StaticInstances>();
  street->object().add<StaticScenery>()->detail = 0.3f;
  street->add("models/village/house_tiled.glb", {{{Matrix::of({14, -1, 16}, rotationOf({0, 140, 0}), {1, 1, 1})}}});
  spawn("models/vehicles/icf_sleeper.glb")->setPosition({18.5f, -1, 50});

  for (const char* seen : {"house and coach", "engine"}) {
    SCOPED_TRACE(seen);
    List<Bitmap> pictures{Display::capture()};
    // Each picture now takes the fades two frames further, as if the game had run between them.
    screenshotFadeSeconds = framesPerStep / 60;
    for (int step = 1; step <= steps; ++step) {
      // The camera stays where it is, and only the place from which the levels of detail are
      // chosen moves back. The pictures therefore differ by the levels and not by the perspective.
      detailOffset = {0, 0, -stepLength * float(step)};
      pictures.add(Display::capture());
    }
    // The train stands. Another 30 pictures, one second of fading, have to bring every change to
    // its end.
    for (int frame = 0; frame < 30; ++frame) pictures.add(Display::capture());
    // With infinite time a fade is over at once, which gives the final state to compare with.
    screenshotFadeSeconds = INFINITY;
    const Bitmap settled = Display::capture();
    detailOffset = {};
    const int whole = difference(pictures[0], settled);
    ASSERT_GT(whole, 0);
    EXPECT_EQ(difference(pictures.back(), settled), 0);
    // No single step may carry a third of the whole change, which the eye would see as a jump.
    for (int i = 1; i < pictures.count(); ++i)
      EXPECT_LT(difference(pictures[i - 1], pictures[i]), 0.3f * float(whole)) << i;

    for (const Ref<SceneObject>& root : scene_->roots())
      if (root != camera_->object().root()) root->destroyNow();
    spawn("models/vehicles/wap7.glb")->setPosition({19, -1, 22});
  }
}

TEST_F(SceneTest, WhatStandsInFrontOfAnOutsideCameraDissolves) {
  camera_->object().setPosition({16, 0, 8});
  const Bitmap empty = Display::capture();
  const Ref<ClearView> clearView = camera_->object().add<ClearView>();
  for (const char* thing : {"models/track/mast_left.glb", "models/people/work_site.glb"}) {
    const Ref<SceneObject> line = SceneObject::make("line");
    line->add<StaticInstances>()->add(thing, {{{.origin = {16, -1, 11}}}});
    clearView->ahead = 0;
    EXPECT_GT(difference(empty, Display::capture()), 0) << thing;
    clearView->ahead = 5;
    // Not one pixel may be left of the thing, which stands 3 in front of the camera and so within
    // the 5 that are kept clear.
    EXPECT_EQ(difference(empty, Display::capture()), 0) << thing;
    line->destroyNow();
  }
}

// At 120 km/h there are masts beside the line three times in two seconds.
TEST_F(SceneTest, WhatAFastOutsideCameraMeetsIsGoneBeforeItIsInTheWay) {
  camera_->object().add<ClearView>()->ahead = 5;
  const auto line = SceneObject::make("line");
  line->add<StaticInstances>()->add("models/track/mast_left.glb", {{{.origin = {16, -2, 11}}}});
  const auto travel = [&](float from, float to) {
    for (float x = from; x < to; x += 16.8f / 60) {
      camera_->object().setPosition({x, 0, 8});
      runFrame();
    }
  };
  // Taking a picture must not advance the fades here: it shows the mast as far as the running
  // frames have dissolved it.
  screenshotFadeSeconds = 0;
  // 67 frames of 0.28 each bring the camera to about x = 12.5, so that the mast at 16 is still
  // ahead to the side.
  travel(-6, 12.5f);
  const Bitmap near = Display::capture();
  line->destroyNow();
  // The same place without a mast. If it had still been fading, the two pictures would differ.
  EXPECT_EQ(difference(near, Display::capture()), 0);
  screenshotFadeSeconds = INFINITY;
}

TEST_F(SceneTest, ARoadBridgeOpensWhereItHidesTheTrainFromOutside) {
  camera_->object().setPosition({0, 8, 0});
  camera_->object().setAngles({45, 0, 0});
  // Lies in the line of sight: from a height of 8, looking down at 45 degrees, one reaches 0.5 at
  // a depth of 7.5.
  show(plate(2, 2), {0, 0.5f, 7.5f}, {1, 0, 0, 1});
  const auto look = [] { return shadeAt(Display::capture(), 0.5f, 0.5f); };
  ASSERT_TRUE(isRed(look()));
  const Bitmap open = Display::capture();
  const Ref<SceneObject> road = SceneObject::make("road");
  // Stands between the camera and the red plate, which takes the place of the train.
  road->add<StaticInstances>()->add("models/lineside/road_bridge.glb", {{{.origin = {0, 0, 3}}}});
  EXPECT_FALSE(isRed(look()));
  camera_->object().add<ClearView>()->ahead = 5;
  EXPECT_TRUE(isRed(look()));
  EXPECT_GT(difference(open, Display::capture()), 0) << "the rest of the bridge stays";

  // One sees the train through a truss, which stays whole.
  road->destroyNow();
  SceneObject::make("river")->add<StaticInstances>()->add("models/lineside/truss_span.glb", {{{.origin = {0, 2, 5}}}});
  const Bitmap truss = Display::capture();
  EXPECT_GT(difference(open, truss), 0);
  camera_->object().find<ClearView>()->ahead = 0;
  // With and without the clear view the truss has to look the same, down to the pixel.
  EXPECT_EQ(difference(truss, Display::capture()), 0);
}

TEST_F(SceneTest, RightBeforeTheEyeASlantingEdgeOfALiveryIsStraight) {
  constexpr int texels = 32;  // each 12 pixels wide
  Bitmap livery{texels, texels, {}};
  for (int y = 0; y < texels; ++y)
    for (int x = 0; x < texels; ++x) {
      // The edge lies at x = 8 + y / 2 with one grey texel on it. In the first row texel 7 has 30,
      // texel 8 has 130 and texel 9 has 230.
      const auto paint = std::uint8_t(30 + 200 * clamp01(float(x) - 8 - 0.5f * float(y) + 0.5f));
      livery.pixels.insert(livery.pixels.end(), {paint, paint, paint, 255});
    }
  const auto side = show(plate(8, 8), {0, 0, 3.25f}, {});
  side->mesh->uvs = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};
  side->setMaterial(std::make_shared<Material>("skin"));
  side->material()->setTexture(std::make_shared<Texture>(livery, "livery"));

  const Bitmap picture = Display::capture();
  const auto edgeIn = [&](int row) {  // the first pixel of the brighter paint, and how far that one reaches into it
    const auto shade = [&](int x) { return int(picture.pixels[std::size_t(4 * (row * width + x))]); };
    // The value half way between the two paints, taken from the ends of the row. This needs a row
    // that begins in the darker paint and ends in the brighter one.
    const float middle = float(shade(0) + shade(width - 1)) / 2;
    int x = 0;
    while (x < width - 1 && float(shade(x + 1)) < middle) ++x;
    // Adds a fraction of a pixel: if the values are 100 at x = 50 and 200 at x = 51, and the
    // middle is 130, the edge lies at 50.3. The lower limit of 1 prevents a division by zero.
    return float(x) + (middle - float(shade(x))) / float(std::max(shade(x + 1) - shade(x), 1));
  };
  constexpr int first = 40, last = 140;
  const float slope = (edgeIn(last) - edgeIn(first)) / float(last - first);
  ASSERT_NEAR(std::abs(slope), 0.5f, 0.03f);
  for (int row = first; row <= last; ++row)
    EXPECT_NEAR(edgeIn(row), edgeIn(first) + slope * float(row - first), 2) << row;
}

// The camera looks back from the first wagon, at 100 km/h.
TEST_F(SceneTest, ThroughTheEnginesSmokeOneSeesTheTrain) {
  const auto exhaust = spawn("effects/diesel-smoke");
  exhaust->find<ParticleEmitter>()->rate = 40;
  const auto wagon = show(plate(12, 12), {}, {1, 0, 0, 1});
  Display::suspendDrawing(true);
  for (int frame = 0; frame < 180; ++frame) {
    // 14 a second towards negative z, which at half size are 28 m/s.
    const Vector3 train{0, 0, -14.0f / 60 * float(frame)};
    // The exhaust is 6 ahead of the camera in the direction of travel and so behind its back. The
    // smoke drifts past the camera into the view of the wagon.
    exhaust->setPosition(train - Vector3{0, 0.8f, 6});
    wagon->object().setPosition(train + Vector3{0, 0, 25});
    camera_->object().setPosition(train);
    runFrame();
  }
  Display::suspendDrawing(false);
  EXPECT_TRUE(isRed(shadeAt(Display::capture(), 0.5f, 0.65f)));
}

TEST_F(SceneTest, OnATrainATreesLeavesTravelWithIt) {
  // Without wind the leaves can change for no other reason than the tree's new place.
  sceneLighting().wind = 0;
  const auto tree = spawn("models/payloads/load_tree.glb");
  List<Bitmap> pictures;
  for (const float along : {0.0f, 3.3f}) {
    // The camera moves along with the tree, so both pictures show it from the same side. Leaves
    // worked out from the place in the world would differ between them.
    camera_->object().setPosition({5, 1, along - 2});
    camera_->object().lookAt({0, 0.6f, along - 2});
    tree->setPosition({0, 0, along});
    pictures.add(Display::capture());
  }
  EXPECT_LT(difference(pictures[0], pictures[1]), 20000);
}

TEST_F(SceneTest, InFogATowerVanishesFromFootToTop) {
  spawn("landscape/sky/sky")->find<Sky>()->hour = 10;
  camera_->background.a = 0;
  camera_->far = 1500;
  sceneLighting().hazeOpacity = 1;
  Weather::current()->change(5);
  // Ends the transition at once; otherwise the picture would show weather that is still changing.
  Weather::current()->finishChange();
  runFrame();
  const Bitmap fog = Display::capture();
  // Its middle is at 150, so it stands from the ground to 300. Black would show most clearly
  // against the bright fog.
  show(plate(60, 300), {0, 150, 600}, {0, 0, 0, 1});
  const Bitmap withTower = Display::capture();
  for (const float height : {10.0f, 100.0f, 290.0f}) {
    const Vector3 at = camera_->worldToView({0, height, 600});
    // Each height is compared with the fog at the same spot, since the fog itself need not be
    // equally bright everywhere.
    EXPECT_NEAR(shadeAt(withTower, at.x, 1 - at.y).red, shadeAt(fog, at.x, 1 - at.y).red, 5) << height;
  }
}

TEST_F(SceneTest, TheLandLooksTheSameWhenItsRingsMoveOn) {
  const Ref<Terrain> land = SceneObject::make("land")->add<Terrain>();
  land->biomes = {Asset<Biome>::load("landscape/terrain/deccan.json")};
  // On level ground a wrong ring would go unnoticed, so the land gets hills.
  land->anchors = {{.hills = 9}};
  land->hillSize = 18;
  land->detailDensity = 0;
  camera_->object().setAngles({25, 0, 0});
  camera_->fieldOfView = 40;
  for (const float movesAt : {36.0f, 40.0f, 48.0f}) {  // where the first, second and third ring do
    camera_->object().setPosition({0, 30, movesAt});
    // The rings follow this offset while the camera stands still. Half a unit before and after the
    // place where a ring moves on, the pictures can differ only by that move.
    detailOffset = {0, 0, -0.5f};
    const Bitmap before = Display::capture();
    detailOffset = {0, 0, 0.5f};
    const Bitmap after = Display::capture();
    detailOffset = {};
    EXPECT_LE(largestDifference(before, after), 2) << movesAt;
  }
}
