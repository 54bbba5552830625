/*
 * Effects on a camera are judged by the colour in the middle of a captured picture. The camera
 * sees nothing but a red background, which one effect turns grey and a second one covers in green.
 * Switching both off must bring the first value back.
 */
#include "platform/atmosphere/CameraEffect.h"

#include "platform/drawing/Camera.h"
#include "platform/drawing/ScreenTest.h"
#include "platform/scene/Scene.h"

using namespace platform;

namespace {

// As a map does that turns grey while it is locked.
class Greying : public CameraEffect {
 public:
  float transition = 0;
  DESCRIBED(Greying)

 protected:
  void onEnabled() override { material = std::make_shared<Material>("Custom/ImageEffects/GrayScale"); }
  // Handed over before each use, so a changed transition shows in the next picture without making
  // a new material.
  void onBeforeApply() override { material->setNumber("_Transition", transition); }
};
DESCRIPTION(Greying, CameraEffect, transition)

}  // namespace

using CameraEffectTest = ScreenTest;

TEST_F(CameraEffectTest, ChangesTheCamerasPictureAsLongAsItIsOn) {
  Scene::make("test")->makeCurrent();
  const Ref<Camera> camera = SceneObject::make("camera")->add<Camera>();
  camera->background = {1, 0, 0, 1};
  // Red minus green: high for the red background, 0 for any grey, negative for green.
  const auto colourfulness = [] {
    const Shade shade = shadeAt(Display::capture(), 0.5f, 0.5f);
    return shade.red - shade.green;
  };
  const int full = colourfulness();
  const Ref<Greying> grey = camera->object().add<Greying>();
  EXPECT_EQ(colourfulness(), full);
  grey->transition = 0.5f;
  EXPECT_NEAR(colourfulness(), full / 2, 3);
  grey->transition = 1;
  EXPECT_EQ(colourfulness(), 0);

  // A second one works on what the first one left.
  const Ref<CameraEffect> curtain = camera->object().add<CameraEffect>();
  // The grey effect is at full strength here, so were it applied last the result would be 0. A
  // value below -200 proves that the later component comes later.
  curtain->material = std::make_shared<Material>("post/dissolve");
  curtain->material->setNumber("_Transition", 1);
  curtain->material->setColor({0, 1, 0, 1});
  EXPECT_LT(colourfulness(), -200);
  curtain->setEnabled(false);
  grey->setEnabled(false);
  EXPECT_EQ(colourfulness(), full);
  camera->object().destroyNow();
}
