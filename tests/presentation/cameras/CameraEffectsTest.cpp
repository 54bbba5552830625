/*
 * Boxes the main camera's local positions over many frames, standing and then running, to measure
 * the cab's shake, and tries three small camera components on bare scene objects. The order
 * matters in the shake test: the standing reading comes before the train is driven off, the Front
 * reading while it still runs.
 */
#include "presentation/cameras/CameraEffects.h"

#include <gtest/gtest.h>

#include "presentation/cameras/CameraController.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"

TEST(CabShake, TheCabBouncesAboutItsViewPointOnlyWhileTheTrainRuns) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start() && trip.startEngine());
  CameraController& cameras = *trip.hub().cameraController;
  const auto reach = [&](CameraPermitType view) {
    cameras.ChangeAngleManualRefresh(view);
    runSeconds(0.3f);
    Box places;
    for (int frame = 0; frame < 240; ++frame, runFrame()) places.add(cameras.mainCamera->object().localPosition());
    return places;
  };
  runSeconds(2);
  EXPECT_EQ(reach(CameraPermitType::Driver).size(), Vector3{});

  TestDriver().driveUntil([] { return PlayerTrainManager::speed > 45; });
  const Box running = reach(CameraPermitType::Driver);
  // The box must reach both sides of zero, so the cab swings about its rest point instead of
  // drifting off it.
  EXPECT_TRUE(running.min.y < 0 && running.max.y > 0 && running.size().y < 0.016f) << running.size().y;
  EXPECT_EQ(running.size().x + running.size().z, 0);
  EXPECT_EQ(reach(CameraPermitType::Front).size(), Vector3{});
  EXPECT_TRUE(Game::player->find<CameraShakeValue>());
}

TEST(CameraRigs, AShowcaseTurnsUnderAFingerLeftOfTheLastSixthAndALookAtFindsItsTarget) {
  RunningGame game;
  const Ref<CameraLerp> rig = SceneObject::make("rig")->add<CameraLerp>();
  const auto drag = [](float shareOfWidth) {
    const Vector2 from{shareOfWidth * static_cast<float>(screenWidth()), 300};
    pressTouch(0, from);
    runFrame();
    moveTouch(0, from + Vector2{10, -20});
    runFrame();
    releaseTouch(0);
    runSeconds(0.1f);
  };
  rig->UpdateCamera(true);
  // 0.9 lies right of 5/6 (0.833) of the width. This drag goes first because x must still be
  // exactly 0.
  drag(0.9f);
  EXPECT_EQ(rig->x, 0);
  drag(0.5f);
  EXPECT_LT(distance(anglesOf(rig->object().rotation()), {8, 8, 0}), 0.01f);

  const Ref<LookAtSmooth> spot = SceneObject::make("spot")->add<LookAtSmooth>();
  spot->target = rig->object();
  rig->object().setPosition({5, 0, 0});
  runSeconds(1);
  // The target lies at 90 degrees. After one second the turn is about 63% done, so both a snap and
  // a standstill fail.
  EXPECT_NEAR(anglesOf(spot->object().rotation()).y, 57, 2);

  const Ref<CameraGrayScale> grey = SceneObject::make("camera")->add<CameraGrayScale>();
  EXPECT_EQ(grey->material->shader(), "Custom/ImageEffects/GrayScale");
}
