// The second season's levels, played by touches.
#include <gtest/gtest.h>

#include "events/SeasonTrip.h"
#include "minigames/wires/WireHands.h"
#include "missions/rescue/AvalancheRescueEvent.h"
#include "missions/snow/SnowWayOutEvent.h"
#include "trip/ending/EndController.h"

namespace {

struct Kashmir : testing::Test {
  SeasonTrip level;
  TestDriver& driver = level.driver;

  static State_Chapter_Level stateOf(EventEnum story) {
    return MainController::seasonCareerData->GetChapterStateLevel(story);
  }
};

using Rescue = AvalancheRescueEvent;

TEST_F(Kashmir, TheWeddingTrainIsJoinedAndPulledOutOfTheSnow) {
  ASSERT_TRUE(level.start(EventEnum::Avalanche_Rescue));
  const auto state = [] { return currentMission<Rescue>() ? currentMission<Rescue>()->eventState : -1; };
  ASSERT_TRUE(level.playUntil([&] { return state() == Rescue::State_CoupleTrain; })) << state();
  EXPECT_LE(PlayerTrainManager::speed, 1);
  ASSERT_TRUE(level.playUntil([&] { return state() == Rescue::State_BrakePowerLine; }, 200)) << state();

  const WireConnectMiniGame& game = *currentMission<Rescue>()->miniGameObj;
  ASSERT_TRUE(level.playUntil([&] { return game.gameStats == WireConnectMiniGameStats::Stats_Running; }, 60));
  driver.wait(1);
  const int lives = game.numberOfLives;
  dragOnto(*game.connectedWires[1], *game.wireDestinations[0]);
  EXPECT_EQ(game.numberOfLives, lives - 1) << "yellow on red";
  EXPECT_EQ(game.numberOfConnectedWires, 0);
  for (int i = 0; i < 3; ++i) {
    dragOnto(*game.connectedWires[i], *game.wireDestinations[i]);
    EXPECT_EQ(game.numberOfConnectedWires, i + 1);
    driver.wait(1);
  }
  EXPECT_EQ(state(), Rescue::State_BrakePowerConnected);

  ASSERT_TRUE(level.playToReport(200)) << state();
  EXPECT_EQ(MainController::endResult, TripResult::completed) << state();
  EXPECT_EQ(stateOf(EventEnum::Avalanche_Rescue), State_Chapter_Level::finished);
  level.goOn();
  EXPECT_TRUE(level.trip.waitForMenu());
}

TEST_F(Kashmir, TheWeddingTrainStaysInTheSnowWhenNobodyTouchesAnything) {
  ASSERT_TRUE(level.start(EventEnum::Avalanche_Rescue));
  EXPECT_TRUE(runUntil([] { return SeasonTrip::report() != nullptr; }, 900));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(stateOf(EventEnum::Avalanche_Rescue) == State_Chapter_Level::finished, false);
}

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

TEST_F(Kashmir, TheLineIsClearedByWhoHoldsTheCutter) {
  clearTheLine(level, true);
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(stateOf(EventEnum::Snow_Way_Out), State_Chapter_Level::finished);
}

TEST_F(Kashmir, DriftsThatNobodyCutsEndTheWay) {
  clearTheLine(level, false);
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(currentMission<Drifts>()->snowCutter->noOfSnowCleared, 0);
}

}  // namespace
