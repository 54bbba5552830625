/*
 * Runs whole trips and watches which camera is the main one while the cinematic view cuts between
 * shots. A shot counts as begun when isClear turns true, and as ended when it turns false again;
 * if the main camera is then the controller's own mainCamera, the shot is from on board, otherwise
 * from beside the track. Since the kind of shot isn't chosen by the tests, they wait or restart
 * the view until the one they need comes up.
 */
#include "presentation/cameras/DynamicCamera.h"

#include <gtest/gtest.h>

#include "events/cutscenes/CutsceneController.h"
#include "network/followers/TrainController.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

class CinematicCamera : public testing::Test {
 protected:
  // Its ASSERT ends only this function, so callers need ASSERT_NO_FATAL_FAILURE around it to end
  // the test.
  void getReady(const TripPlan& plan = {}) {
    ASSERT_TRUE(trip.start(plan) && trip.startEngine());
    runSeconds(2);
  }
  static CameraController& cameras() { return *RunningTrip::hub().cameraController; }
  static DynamicCamera& cinematic() { return *RunningTrip::hub().dynamicCameraSystem; }
  static CameraEyeController& eye() { return *cameras().cameraEyeController; }
  // Both are needed: no fade may be under way, and the object that covers the picture must be
  // switched off.
  static bool isClear() { return !eye().iSFadeHappen && !eye().objectFading->enabled(); }

  RunningTrip trip;
};

}  // namespace

TEST_F(CinematicCamera, ItFilmsFromAlternateSidesAheadOfTheTrainAndFromOnBoard) {
  // Towards Chennai the train runs against the direction of the track.
  ASSERT_NO_FATAL_FAILURE(getReady({.via = {StationName::Arakkonam, StationName::Chennai}, .coaches = 3}));
  cameras().ChangeAngleManualRefresh(CameraPermitType::Orbit);
  runSeconds(1);
  // Picks the cinematic view through the list itself, where it is entry 0, instead of calling the
  // controller.
  cameras().dropdown->setValue(0);
  List<Vector3> trackSide;  // from the head of the train: x to the right, z ahead
  int onTrain = 0;
  bool wasClear = false;
  const auto isAhead = [](Vector3 place) { return place.z > 12; };
  TestDriver driver;
  driver.driveUntil([&] {
    // Passes only in the check where the picture has just become clear, so each shot is counted
    // once. exchange returns the old state and stores the new one, which the second half then
    // tests.
    if (std::exchange(wasClear, isClear()) || !wasClear) return false;
    if (Camera::main() == cameras().mainCamera) return ++onTrain, false;
    const Vector3 head = Game::player->position(), camera = Camera::main()->object().position();
    // From the first unit to the head is the way the train is going, whichever way the track runs.
    const Vector3 ahead = head - cameras()._trainData->units()[0]->object().position();
    // Undoing the train's heading turns the world offset into one relative to the train, so the
    // signs of x and z mean side and ahead.
    trackSide.add(lookRotation(ahead).inverse() * (camera - head));
    EXPECT_TRUE(Camera::main()->sees(head, 0.1f));
    return trackSide.count() >= 6 && onTrain > 0 && std::ranges::any_of(trackSide, isAhead);
  });
  ASSERT_GE(trackSide.count(), 6);
  EXPECT_GT(onTrain, 0);
  // A negative product means that neighbours lie on opposite sides. Shots from on board aren't in
  // the list, so the sides must alternate across them too.
  for (int i = 1; i < trackSide.count(); ++i) EXPECT_LT(trackSide[i - 1].x * trackSide[i].x, 0) << i;
  for (const Vector3 place : trackSide) EXPECT_TRUE(place.z < 0 || (place.z > 12 && place.z < 39.1f)) << place.z;
  EXPECT_TRUE(std::ranges::any_of(trackSide, isAhead));
  EXPECT_EQ(cameras().dropdown->caption->text, "Dynamic Camera");
  EXPECT_FALSE(cameras().camNext_btn->object().isActive()) << "the orbit's arrows came back";
}

TEST_F(CinematicCamera, AShotFromOnBoardLastsAsLongWhereTheTrainChangesTracks) {
  // All its platforms are on loops, so every train leaves over a switch.
  ASSERT_NO_FATAL_FAILURE(getReady({.via = {StationName::Vaaniyambadi, StationName::Bengalurujn}}));
  // Sets the speed again at each check, so the train holds it whatever the controls or brakes do.
  // Gives up after 60 seconds and returns false.
  const auto driveUntil = [](float kmh, const auto& condition) {
    return runUntil(
        [&] {
          PlayerTrainManager::speed = kmh;
          return condition();
        },
        60);
  };
  const PlayerTrainManager& driver = RunningTrip::driver();
  ASSERT_TRUE(driveUntil(100, [&] { return driver.dist_to_trackitem[int(TrackItemType::trackchange)] < 30; }));
  // Restarts the view until it opens with a shot from on board. At 5 km/h, about 1.4 m/s, the
  // tries use up little of the 30 m left before the switch.
  do {
    cinematic().StopDynamicCamera(false);
    driveUntil(5, [] { return Camera::main() == cameras().mainCamera; });
    cameras().ChangeAngleManualRefresh(CameraPermitType::Dynamic);
    driveUntil(5, [] { return !isClear(); });
    ASSERT_TRUE(driveUntil(5, isClear));
  } while (Camera::main() != cameras().mainCamera);

  const auto track = driver.trainController->current_track;
  const Vector3 from = Game::player->position();
  ASSERT_TRUE(driveUntil(60, [] { return !isClear(); }));
  // Shows that the shot really spanned the switch. Without this the length below would prove
  // nothing about changing tracks.
  EXPECT_NE(driver.trainController->current_track, track);
  EXPECT_NEAR(distance(from, Game::player->position()), 70, 3);
}

TEST_F(CinematicCamera, LeavesAPictureToAStoryThatHidesTheHudAndTheViewToACutScene) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  TestDriver driver;
  // While no distance to a station is known, infinity keeps the train going.
  ASSERT_TRUE(driver.driveUntil([] { return TestDriver::read().toStation.value_or(INFINITY) < 1500; }));
  driver.brakeToStand();  // on the open line, so that a shot from beside it lasts
  const auto filmFromTheLineside = [] {
    runUntil([] {
      if (isClear() && Camera::main() != cameras().mainCamera) return true;
      // A clear picture here is a shot from on board. Going to the orbit first ends it, so that
      // asking for the cinematic view starts a new one.
      if (isClear()) cameras().ChangeAngleManualRefresh(CameraPermitType::Orbit);
      cameras().ChangeAngleManualRefresh(CameraPermitType::Dynamic);
      return false;
    });
    return Camera::main() != cameras().mainCamera;
  };
  ASSERT_TRUE(filmFromTheLineside());
  trip.hub().HUDisEnabled(false);
  runSeconds(0.3f);
  EXPECT_EQ(Camera::main(), cameras().mainCamera) << "the picture is frozen";
  // Entry 0 is the cinematic view. If it stayed selected, choosing it would be no change of value.
  EXPECT_NE(cameras().dropdown->value(), 0) << "it can't be picked again";

  trip.hub().HUDisEnabled(true);
  ASSERT_TRUE(filmFromTheLineside());
  trip.hub().HUDisEnabled(false);
  const Ref<SceneObject> rig = spawn("Assets/Cutscene Controller");
  runSeconds(0.3f);
  EXPECT_EQ(Camera::main(), rig->find<CutsceneController>()->cutsceneCamera);
  EXPECT_FALSE(cameras().mainCamera->enabled()) << "the world is drawn twice";
  // The cut scene's camera has to go before the next part can look for a shot from the lineside.
  rig->destroyNow();

  // In the seasons, a pause during a shot from beside the track took the list of views away.
  trip.hub().HUDisEnabled(true);
  ASSERT_TRUE(filmFromTheLineside());
  Game::gamemode = GameMode::seasonChapter;
  trip.hub().pauseMenuManager->PauseBtn(true);
  trip.hub().pauseMenuManager->PauseBtn(false);
  EXPECT_TRUE(cameras().cameraCanvasContainer->enabled());
}

TEST_F(CinematicCamera, StoppingOrPausingAtAnyMomentOfACutLeavesAPictureAndAWorkingPause) {
  ASSERT_NO_FATAL_FAILURE(getReady());
  PauseMenuManager& pause = *trip.hub().pauseMenuManager;
  // Twelve rounds, interrupted after 0, 2, 4 and so on up to 22 frames, so that the stop falls at
  // different moments of the cut. Each round ends on the main camera, where the next one starts.
  for (int frames = 0; frames < 24; frames += 2) {
    SCOPED_TRACE(frames);
    cameras().ChangeAngleManualRefresh(CameraPermitType::Dynamic);
    for (int i = 0; i < frames; ++i) runFrame();
    // The pause comes from the game going into the background, not from a button, and must arrive
    // within a second at each of these moments.
    setInBackground(true);
    ASSERT_TRUE(runUntil([&] { return pause.is_pause; }, 1));
    setInBackground(false);
    pause.PauseBtn(false);
    cinematic().StopDynamicCamera(false);
    runSeconds(0.4f);
    EXPECT_TRUE(isClear());
    EXPECT_EQ(Camera::main(), cameras().mainCamera);
  }

  cameras().ChangeAngleManualRefresh(CameraPermitType::Dynamic);
  runFrame();
  // With true the view stays marked as enabled and the main camera stays off, whereas false, as in
  // the loop, gives the picture back to the main camera.
  cinematic().StopDynamicCamera(true);
  runSeconds(0.3f);
  EXPECT_TRUE(isClear() && cinematic().dynamicCameraEnable);
  EXPECT_FALSE(cameras().mainCamera->enabled()) << "the cut scene has its own camera";

  // Leaving the trip behind a black picture.
  cameras().ChangeAngleManualRefresh(CameraPermitType::Dynamic);
  // Short enough to leave while the cut is still in progress; the menu must come up all the same.
  runSeconds(0.1f);
  pause.ExitBtn();
  EXPECT_TRUE(trip.waitForMenu());
}
