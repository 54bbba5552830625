// The station at different hours and in different weathers, as people have looked at it and liked it.
#include "ExpectPicture.h"
#include "platform/assets/Templates.h"
#include "platform/atmosphere/Sky.h"
#include "platform/atmosphere/Weather.h"
#include "platform/basics/Random.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

class SkyPictures : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    if (!Display::isOpen()) return;
    Display::resize(480, 270);
    setQuality(2);
    scene_ = Scene::make("station");
    scene_->makeCurrent();
    rng().seed(1);  // people do the same each time
    spawn("landscape/scenery/station-morning");
    const Ref<Camera> camera = SceneObject::make("camera")->add<Camera>();
    camera->object().setPosition({1.8f, 1.3f, 23.5f});
    camera->object().lookAt({0.5f, 1.5f, 14});
    camera->fieldOfView = 45;
    camera->far = 3000;
    spawn("landscape/sky/sky")->find<Sky>()->east = 40;
    for (int i = 0; i < 4; ++i) runFrame(0.1f);  // until the pantograph is up
  }
  void TearDown() override {
    for (const Ref<SceneObject>& root : scene_ ? scene_->roots() : List<Ref<SceneObject>>()) root->destroyNow();
  }

  Ref<Scene> scene_;
};

}  // namespace

TEST_F(SkyPictures, OfTheStation) {
  struct Moment {
    const char* picture;
    float hour;
    int weather;
  };
  for (const auto& [picture, hour, weather] :
       {Moment{"noon", 12, 2}, {"dusk", 19.1f, 1}, {"rain", 15, 7}, {"snow", 10, 9}}) {
    Sky::current()->hour = hour;
    Weather::current()->change(weather);
    Weather::current()->finishChange();
    for (int i = 0; i < 2; ++i) runFrame();
    expectPicture(Display::capture(), "platform/atmosphere/" + std::string(picture) + ".png");
  }

  // What a phone of the middle range bears. Here, as the wind and the rain that a test of its own leaves behind would
  // show in the pictures.
  setQuality(3);
  runFrame();
  EXPECT_LE(Display::frameStats().drawCalls, 150);
  EXPECT_LE(Display::frameStats().triangles, 250000);
}
