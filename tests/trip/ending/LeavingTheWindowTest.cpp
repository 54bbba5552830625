// The window is left at awkward moments of a trip.
#include <gtest/gtest.h>

#include "freedrive/FreeDriveMenus.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "stations/stops/StationStopController.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

struct LeavingTheWindow : testing::Test, RunningTrip {
  TestDriver player;

  // Stays away until the trip has paused, comes back and drives on at the same pace.
  void leaveAndReturn(const char* moment) {
    SCOPED_TRACE(moment);
    // Kept because resuming has to bring back this pace, 0.1 in slow motion, and not simply 1.
    const float pace = timeScale();
    setInBackground(true);
    // The input controller may not exist while the trip loads, so it is tested before the hub is
    // asked.
    ASSERT_TRUE(runUntil([] { return Game::inputController && hub().pauseMenuManager->is_pause; }, 10));
    player.wait(1);
    setInBackground(false);
    player.wait(0.2f);
    // Coming back must not resume the game by itself; that takes the button.
    EXPECT_EQ(timeScale(), 0);
    EXPECT_EQ(Listener::volume, 0);
    player.tap(hub().pauseMenuManager->resume_btn->object());
    EXPECT_EQ(timeScale(), pace);
  }
};

TEST_F(LeavingTheWindow, PausesAtEveryStageOfATripOverTwoRoutesButNotOverItsEnd) {
  ASSERT_TRUE(prepare({.via = {StationName::Arakkonam, StationName::Anantapur}}));
  // Opens the scene without waiting until the trip is ready, so that the window can be left during
  // loading.
  DynamicLoad::instance->OpenScene(2, false);
  leaveAndReturn("while the trip loads");
  player.wait(2);
  leaveAndReturn("before the key");
  player.startEngine();

  ASSERT_TRUE(player.driveUntil([] { return PlayerTrainManager::speed > 30; }));
  hub().cameraController->ChangeAngleManualRefresh(CameraPermitType::Orbit);
  // Waits until the fade is under way, or the window would be left too early to interrupt it.
  ASSERT_TRUE(runUntil([] { return hub().cameraController->cameraEyeController->iSFadeHappen; }, 1));
  leaveAndReturn("during a camera fade");
  setTimeScale(0.1f);
  leaveAndReturn("in slow motion");
  setTimeScale(1);

  ASSERT_TRUE(player.driveToNextStop());
  leaveAndReturn("at a stop");
  ASSERT_TRUE(player.driveToNextStop());
  // The active container shows that the next route is being loaded, the moment wanted here.
  ASSERT_TRUE(player.driveUntil([] { return DynamicLoad::instance->container->isActive(); }, 60));
  leaveAndReturn("while the next route loads");
  ASSERT_TRUE(player.driveToNextStop());

  ASSERT_TRUE(runUntil([] { return hub().endController->hasEnded(); }));
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  setInBackground(true);
  // Gives a pause enough time to appear if the end of the trip did not prevent it.
  player.wait(3);
  EXPECT_FALSE(hub().pauseMenuManager->is_pause);
  setInBackground(false);
  FreeDriveMenus::leaveEndScreen();
}

}  // namespace
