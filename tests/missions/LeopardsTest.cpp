// The snow leopards and their vaccine.
#include "SeasonLevels.h"

#include "events/conversations/CommunicationManager.h"
#include "missions/leopards/SpawnLeopardEvent.h"
#include "platform/interface/Control.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

using Clinic = SpawnLeopardEvent;

struct Leopards : SeasonLevels {
  static Clinic& mission() { return *currentMission<Clinic>(); }
  static int state() { return currentMission<Clinic>() ? mission().eventState : -1; }

  static List<Ref<Leopard>> all() {
    List<Ref<Leopard>> found;
    for (const Ref<SpawnLeopard>& place : mission().spawnLeopardMesh) found.addAll(place->animals);
    return found;
  }
  // A leopard whose pin a finger can reach now, and where; or null.
  static Ref<Leopard> offered(Vector2& place) {
    const Camera& camera = *mission().cutsceneController->cutsceneCamera;
    for (const Ref<Leopard>& leopard : all()) {
      if (!leopard->spotButtonCanvas->object().isActive()) continue;
      const Vector3 seen = camera.worldToScreen(leopard->aimButton->child("touch/disc")->position());
      place = {seen.x, seen.y};
      const bool isOnScreen =
          seen.z > 0 && seen.x > 0 && seen.x < screenWidth() && seen.y > 0 && seen.y < screenHeight();
      if (isOnScreen && widgetAt(place) && widgetAt(place)->findAbove<Leopard>() == leopard) return leopard;
    }
    return nullptr;
  }
  void tapAt(Vector2 place) {
    pressTouch(1, place);
    driver.wait(0.1f);
    releaseTouch(1);
    driver.wait(0.1f);
  }
  // How far a place is from the middle of the telescope's picture, in world units.
  static float aside(Vector3 place) {
    const SceneObject& eye = mission().cutsceneController->cutsceneCamera->object();
    return length(cross(place - eye.position(), eye.forward()));
  }
  static Vector3 head() { return mission().waniHoldingGun->findBelow<Actor>()->topOfHead() - Vector3{0, 0.09f, 0}; }
  // At the first that is offered, or only once the train has passed it.
  bool aim(bool isLate = false) {
    Vector2 place;
    const auto canAim = [&] {
      const Ref<Leopard> leopard = offered(place);
      return leopard && (!isLate || mission().coachModel->toLocal(leopard->object().position()).z < 0);
    };
    if (!level.playUntil([&] { return SeasonTrip::report() || canAim(); }, 200) || SeasonTrip::report()) return false;
    tapAt(place);
    return mission().currentLeopard && runUntil([] { return mission().shootBtn->isActiveInScene(); }, 2);
  }
};

TEST_F(Leopards, ThreeDartsInAGoodPaceMakeTheClinicGoHome) {
  rng().seed(11);  // the first two wait side by side, where the view turns from one to the other
  ASSERT_TRUE(level.start(EventEnum::Snow_Leopard));
  ASSERT_TRUE(level.playUntil([] { return state() == Clinic::State_SpottingLeopards; })) << state();
  EXPECT_EQ(mission()._objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::Completed);
  EXPECT_GE(all().count(), mission().minLeopardsToSpot);

  // Five seconds, and it is out of the telescope for good.
  ASSERT_TRUE(aim()) << state();
  const Ref<Leopard> first = mission().currentLeopard;
  ASSERT_TRUE(runUntil([] { return !mission().shootBtn->isActiveInScene(); }, 6));
  driver.wait(2);
  EXPECT_TRUE(first->wasAimedAt);
  EXPECT_EQ(mission().spotedLeopard, 0);

  const auto& heard = RunningTrip::hub().communicationManager->_communicationHistory;
  for (double said = 0; aim();) {
    EXPECT_GT(gameTime() - said, 2.5) << "The quickest aim leaves no time to read what is said about the last one";
    const int lines = heard.count();
    driver.tap(mission().shootBtn);
    EXPECT_FLOAT_EQ(timeScale(), 0.075f);
    driver.wait(0.5f);
    driver.pause();
    driver.wait(3);
    EXPECT_FALSE(mission().bulletCrossed);
    driver.tap(RunningTrip::hub().pauseMenuManager->resume_btn->object());
    EXPECT_FLOAT_EQ(timeScale(), 0.075f);
    ASSERT_TRUE(runUntil([] { return mission().bulletCrossed; }, 8));
    EXPECT_EQ(timeScale(), 1);
    ASSERT_TRUE(runUntil([&] { return heard.count() > lines; }, 4));
    said = gameTime();
    const auto isOffered = [](const Ref<Leopard>& leopard) { return leopard->spotButtonCanvas->object().isActive(); };
    if (!level.playUntil([&] { return SeasonTrip::report() || std::ranges::any_of(all(), isOffered); }, 200)) break;
    driver.wait(0.1f);
    EXPECT_FALSE(radio().is_menu_open) << "it lies over the next one's button";
  }
  ASSERT_TRUE(level.playToReport(60)) << state();
  EXPECT_GE(mission().spotedLeopard, mission().minLeopardsToSpot);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Snow_Leopard), State_Chapter_Level::finished);
  level.goOn();
  expectTheMenuAndASoundFreeDrive();
}

// Wherever the leopards stand, and however many have been hit: the telescope points at the next one.
TEST_F(Leopards, EveryDartThatIsFiredInTimeHits) {
  int fired = 0;
  for (const std::uint64_t chance : {2, 3}) {  // in the first, one walks into the line of fire
    rng().seed(chance);
    ASSERT_TRUE(level.start(EventEnum::Snow_Leopard));
    ASSERT_TRUE(level.playUntil([] { return state() == Clinic::State_SpottingLeopards; })) << state();
    mission().minLeopardsToSpot = 1000;
    pressTouch(2, {300, 300});  // the other thumb rests on the glass
    for (int dart = 0; aim(dart % 2 == 1); ++dart, ++fired) {
      const float beside = aside(head());
      driver.tap(mission().shootBtn);
      EXPECT_EQ(mission().hitResult, true) << chance << ": dart " << dart;
      ASSERT_TRUE(runUntil([] { return mission().bulletCrossed; }, 8));
      for (const float later : {0.0f, 0.9f}) {
        driver.wait(later);
        EXPECT_NEAR(aside(head()), beside, 0.05f) << chance << ": dart " << dart << " has hit behind his head";
        EXPECT_LT(aside(mission().currentLeopard->lookPoint->position()), 0.4f) << chance << ": dart " << dart;
      }
    }
    releaseTouch(2);
  }
  EXPECT_GT(fired, 8);
}

TEST_F(Leopards, WhoeverOnlyLooksAtThemGoesHomeWithTheVaccine) {
  rng().seed(2);  // some of these wait high up in the middle of the picture
  ASSERT_TRUE(level.start(EventEnum::Snow_Leopard));
  ASSERT_TRUE(level.playToReport()) << state();
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(mission().spotedLeopard, 0);
}

}  // namespace
