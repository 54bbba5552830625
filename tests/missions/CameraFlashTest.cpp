/*
 * Checks that the light of a photographer's flash starts dark and then comes on by itself, and
 * that taking a picture turns the flash image opaque at once and lets it fade within 2 s.
 */
#include "missions/filming/CameraFlash.h"

#include <gtest/gtest.h>

#include "core/RunningGame.h"
#include "platform/drawing/Light.h"

namespace {

TEST(CameraFlash, FlashesTwiceAndFadesFromThePicture) {
  const Ref<SceneObject> photographer = SceneObject::make("photographer");
  const Ref<CameraFlash> flash = photographer->add<CameraFlash>();
  flash->Flashlight = SceneObject::make("flashlight", photographer);
  flash->Flashlight->add<Light>();
  SceneObject::make("beam", flash->Flashlight);
  flash->flashImage = photographer->add<Image>();
  runFrame();
  EXPECT_FALSE(flash->light->enabled());

  int flashes = 0;
  // The comma adds one for each frame with the light on, and the false after it keeps the run
  // going to its limit.
  runUntil([&] { return flashes += flash->light->enabled(), false; }, 15);
  EXPECT_GE(flashes, 2);

  flash->picture = true;
  runFrame();
  EXPECT_EQ(flash->flashImage->color.a, 1);
  runUntil([] { return false; }, 2);
  EXPECT_LT(flash->flashImage->color.a, 0.01f);
  photographer->destroyNow();
}

}  // namespace
