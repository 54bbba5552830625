#include "platform/drawing/Camera.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ScreenTest.h"
#include "stations/people/CommonPeople.h"
#include "stations/people/PeopleAssetController.h"

namespace {

struct CrowdDrawing : ScreenTest {};

TEST_F(CrowdDrawing, ThreeFullPlatformsKeepTheBudgetAndTheirColours) {
  setQuality(3);
  const Ref<SceneObject> stage = SceneObject::make("stage");
  const Ref<Camera> camera = SceneObject::make("camera", stage)->add<Camera>();
  camera->object().setPosition({0, 0.6f, 0});
  runFrame();
  Display::capture();
  const Display::FrameStats empty = Display::frameStats();

  const Ref<PeopleAssetController> population = spawn("Assets/PeopleManager", stage)->find<PeopleAssetController>();
  rng().seed(1);
  population->makePopulation();
  rng().shuffle(population->people_list);
  for (int i = 0; i < 54 + 2 * 19; ++i) {
    SceneObject& person = population->people_list[i]->object();
    person.setPosition({0.5f * float(i % 5 - 2), 0, 2 + 0.85f * float(i)});
    person.setActive(true);
  }
  runFrame();
  for (const Ref<CommonPeople>& person : stage->findAllBelow<CommonPeople>())
    person->EnableSideObjects(rng().pick(person->sideObjects));
  Display::capture();
  const Display::FrameStats full = Display::frameStats();
  EXPECT_LE(full.drawCalls - empty.drawCalls, 20);
  EXPECT_LE(full.triangles - empty.triangles, 42'000);
  EXPECT_LE(full.shadowTriangles, 20'000);
  population->object().destroyNow();

  // Two far figures of one draw call: a red shirt and a turquoise one.
  for (const auto& [model, x] : {std::pair{"porter", -0.6f}, {"vendor", 0.6f}})
    spawn(std::string("models/people/") + model + ".glb", stage)->setPosition({x, 0, 4.2f});
  setQuality(0);
  runFrame();
  const Bitmap picture = Display::capture();
  EXPECT_LT(Display::frameStats().triangles - empty.triangles, 700);
  const float aside = camera->worldToView({0.6f, 0.6f, 4.2f}).x - 0.5f;
  const Shade porter = shadeAt(picture, 0.5f - aside, 0.5f), vendor = shadeAt(picture, 0.5f + aside, 0.5f);
  EXPECT_GT(porter.red, porter.green + 30);
  EXPECT_GT(vendor.green, vendor.red + 30);
  setQuality(3);
  stage->destroyNow();
}

}  // namespace
