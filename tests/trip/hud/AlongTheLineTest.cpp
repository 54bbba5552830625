// What the HUD tells on a whole leg, driven both ways, against the track; and what it shows after an interruption.
#include <gtest/gtest.h>

#include "platform/interface/Canvas.h"
#include "presentation/photo/Screenshot.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/doors/DoorScript.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/TextController.h"
#include "trip/messages/MessageSystem.h"

namespace {

// A thing ahead stays where it is: its distance shrinks by what the train runs, until the train is there.
class Milestone {
 public:
  explicit Milestone(const char* name) : name_(name) {}

  void expectSteady(std::optional<float> ahead, float run, float speed) {
    const float refresh = speed * PlayerTrainManager::unitsPerKmh * 0.7f;  // the HUD is not written every frame
    const float tolerance = 4 + refresh;
    if (!ahead) return;
    const float place = run + *ahead;
    if (place_ && std::abs(place - *place_) > tolerance && *place_ - run > tolerance && !complained_) {
      ADD_FAILURE() << name_ << " jumps from " << *place_ - run << " to " << *ahead << " m after " << run << " m";
      complained_ = true;
    }
    if (!place_ || std::abs(place - *place_) > tolerance) place_ = place;
  }

 private:
  const char* name_;
  std::optional<float> place_;  // metres from the start
  bool complained_ = false;
};

struct Leg : testing::TestWithParam<List<StationName>> {};

TEST_P(Leg, EveryDistanceShrinksByWhatTheTrainRuns) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start({.via = GetParam()}));
  TestDriver driver;
  driver.startEngine();
  Milestone station("the station"), limit("the next limit"), signal("the red signal");
  float run = 0;
  driver.advance = [&] {
    runFrame();
    run += PlayerTrainManager::speed * PlayerTrainManager::unitsPerKmh * frameTime();
    if (PlayerTrainManager::speed < 5) return;
    const TestDriver::Reading hud = TestDriver::read();
    station.expectSteady(hud.toStation, run, hud.speed);
    limit.expectSteady(hud.toNextLimit, run, hud.speed);
    // A signal farther beyond the platform is none of ours.
    EXPECT_LT(hud.toRedSignal.value_or(0), hud.toStation.value_or(INFINITY) + 300);
    signal.expectSteady(hud.toRedSignal, run, hud.speed);
  };
  ASSERT_TRUE(driver.driveToNextStop());
}
INSTANTIATE_TEST_SUITE_P(BothWays, Leg,
                         testing::Values(List<StationName>{StationName::Chennai, StationName::Arakkonam},
                                         List<StationName>{StationName::Arakkonam, StationName::Chennai}));

void listShown(const SceneObject& widget, int levels, List<std::string>& shown) {
  const Ref<CanvasGroup> group = widget.find<CanvasGroup>();
  if (!widget.isActive() || widget.scale().x == 0 || (group && group->alpha == 0)) return;
  if (widget.find<Image>() || widget.find<Label>()) shown.add(widget.path());
  if (levels > 0)
    for (const Ref<SceneObject>& child : widget.children()) listShown(*child, levels - 1, shown);
}

// The cards come and go by themselves, and so does the arrow that shows people boarding.
List<std::string> shownPanels() {
  List<std::string> shown;
  for (const Ref<Canvas>& canvas : findAllInScenes<Canvas>())
    if (canvas->enabled() && canvas->object().isActiveInScene()) listShown(canvas->object(), 4, shown);
  std::erase_if(shown, [](const std::string& path) {
    return path.find("score message") != std::string::npos || path.find("warning") != std::string::npos ||
           path.find("passengers/panel/up") != std::string::npos;
  });
  return shown;
}

TEST(Interruptions, GiveBackEveryPanel) {
  RunningTrip trip;
  ASSERT_TRUE(trip.start());
  TestDriver driver;
  const auto interrupt = [&](const char* moment) {
    SCOPED_TRACE(moment);
    PauseMenuManager& pause = *trip.hub().pauseMenuManager;
    for (bool forPhoto : {false, true}) {
      SCOPED_TRACE(forPhoto ? "photo" : "pause");
      const List<std::string> before = shownPanels();
      forPhoto ? pause.shot->OpenPhotoMode() : driver.pause();
      driver.wait(1);
      driver.tap(forPhoto ? pause.shot->cancel->object() : pause.resume_btn->object());
      driver.wait(1);
      if (pause.is_pause) driver.tap(pause.resume_btn->object());
      driver.wait(1);
      const List<std::string> after = shownPanels();
      for (const std::string& panel : before) EXPECT_TRUE(after.contains(panel)) << panel;
      EXPECT_TRUE(trip.hub().messageSystem->container->enabled()) << "the next message";
      const std::string& clock = trip.hub().textController->slot(TextTypes::time).value->text;
      // A tick every 4 s is a little less than a minute, so two of them surely change the time that is shown.
      EXPECT_TRUE(runUntil([&, then = clock] { return clock != then; }, 8.1f)) << "the clock";
    }
  };
  driver.waitFor("the key", [&] { return trip.hub().pauseMenuManager->pause_btn->interactable; });
  driver.startEngine();
  driver.waitFor("the doors", TestDriver::offersDoors);
  driver.wait(3);
  interrupt("closed doors");
  driver.pressDoors();
  driver.wait(4);
  interrupt("open doors");
  ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 40; }, 60));
  driver.wait(3);
  interrupt("on the line");
}

}  // namespace
