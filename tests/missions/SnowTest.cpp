// The snow cutter.
#include "SeasonLevels.h"

#include "missions/snow/SnowWayOutEvent.h"

namespace {

using Drifts = SnowWayOutEvent;

Vector2 middleOf(const SceneObject& widget) {
  layOutNow();
  const Vector3 middle = widget.find<Rectangle>()->centre();
  return {middle.x, middle.y};
}

// With the cut button held from the first drift on, or never touched.
void clearTheLine(SeasonTrip& level, bool cuts) {
  ASSERT_TRUE(level.start(EventEnum::Snow_Way_Out));
  const auto state = [] { return currentMission<Drifts>() ? currentMission<Drifts>()->eventState : -1; };
  for (const auto button : {&Drifts::couplingBtn, &Drifts::snowCutterStartBtn}) {
    const CanvasGroupButton& shown = *(*currentMission<Drifts>().*button);
    ASSERT_TRUE(level.playUntil([&] { return shown.canvasGroup->alpha == 1; }, 120)) << state();
    level.driver.tap(shown.object());
  }
  const CanvasGroupButton& cut = *currentMission<Drifts>()->snowCutterBtn;
  ASSERT_TRUE(level.playUntil([&] { return cut.canvasGroup->alpha == 1; }, 30));
  if (cuts) pressTouch(1, middleOf(cut.object()));
  EXPECT_TRUE(level.playToReport(300)) << state();
  if (cuts) releaseTouch(1);
}

TEST_F(SeasonLevels, TheLineIsClearedByWhoHoldsTheCutter) {
  clearTheLine(level, true);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Snow_Way_Out), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, DriftsThatNobodyCutsEndTheWay) {
  clearTheLine(level, false);
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(currentMission<Drifts>()->snowCutter->noOfSnowCleared, 0);
}

}  // namespace
