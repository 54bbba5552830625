// The wedding train in the snow.
#include "SeasonLevels.h"

#include "events/conversations/WalkiTalkieMessenger.h"
#include "minigames/wires/WireHands.h"
#include "missions/rescue/AvalancheRescueEvent.h"
#include "network/followers/CompartmentController.h"
#include "platform/interface/Input.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"

namespace {

using Rescue = AvalancheRescueEvent;

TEST_F(SeasonLevels, TheWeddingTrainIsJoinedAndPulledOutOfTheSnow) {
  ASSERT_TRUE(level.start(EventEnum::Avalanche_Rescue));
  const auto state = [] { return currentMission<Rescue>() ? currentMission<Rescue>()->eventState : -1; };
  // The train runs into the avalanche; a tap goes on.
  ASSERT_TRUE(level.playUntil([] { return currentMission<Rescue>()->aiAngles[0]->active(); }, 60));
  for (const int next : {Rescue::State_MountainShow, Rescue::State_KarthikGetMessage}) {
    pressTouch(1, {0.4f * float(screenWidth()), 0.5f * float(screenHeight())});
    runFrame();
    releaseTouch(1);
    driver.wait(0.2f);
    EXPECT_EQ(state(), next);
  }
  ASSERT_TRUE(level.playUntil([&] { return state() == Rescue::State_CoupleTrain; })) << state();
  EXPECT_LE(PlayerTrainManager::speed, 1);
  TrainController& engine = stage::follower();
  const Ref<TrainController> stranded = engine.marker()->trainBeside(engine.direction, &engine);
  ASSERT_TRUE(stranded) << "the network knows nothing of it";
  EXPECT_TRUE(stranded->behind()->behind());
  const Rescue& mission = *currentMission<Rescue>();
  ASSERT_TRUE(level.playUntil([&] { return mission.couplingBar->interactable && radio().is_menu_open; }, 200));
  driver.tap(mission.couplingBtn->object());  // beside the radio's panel
  EXPECT_EQ(state(), Rescue::State_CoupledTrain);
  ASSERT_TRUE(level.playUntil([&] { return state() == Rescue::State_BrakePowerLine; }, 30)) << state();
  const Ref<SceneObject> middle = currentMission<Rescue>()->trainMovements[0]->object();
  constexpr float halfAnEngine = 5.58f;
  EXPECT_NEAR(stage::distanceTo(middle), halfAnEngine, 0.15f) << "buffer to buffer";

  currentMission<Rescue>()->CameraAngleChanged();
  const SceneObject& unit = stage::train().engine->trainModel[0]->object();
  EXPECT_EQ(unit.child("couplingAngles/above back")->localPosition(), (Vector3{-3.67f, 1.88f, -2.12f}));

  const WireConnectMiniGame& game = *currentMission<Rescue>()->miniGameObj;
  ASSERT_TRUE(level.playUntil([&] { return game.gameStats == WireConnectMiniGameStats::Stats_Running; }, 60));
  driver.wait(1);
  // One that is let go stays there, and one that shows its way comes back.
  ConnectedWireMiniGame& red = *game.connectedWires[0];
  pressTouch(0, onScreen(red));
  runFrame();
  moveTouch(0, onScreen(red) + Vector2{0, -0.05f * float(screenHeight())});
  runFrame();
  releaseTouch(0);
  runFrame();
  const Vector3 hangs = red.object().localPosition();
  EXPECT_NE(hangs, red.startPos);
  driver.wait(2);
  EXPECT_NEAR(distance(red.object().localPosition(), hangs), 0, 0.01f);
  driver.wait(4.4f);
  EXPECT_NEAR(distance(red.object().localPosition(), red.startPos), 0, 0.01f);
  const int lives = game.numberOfLives;
  dragOnto(*game.connectedWires[1], *game.wireDestinations[0]);
  EXPECT_EQ(game.numberOfLives, lives - 1) << "yellow on red";
  EXPECT_EQ(game.numberOfConnectedWires, 0);
  const auto pushHome = [&](int i) { dragOnto(*game.connectedWires[i], *game.wireDestinations[i]); };
  pushHome(1);
  EXPECT_EQ(game.numberOfConnectedWires, 0) << "it is the red one's turn";
  pushHome(0);
  EXPECT_EQ(game.numberOfConnectedWires, 2) << "the yellow one lay in its socket";
  const ConnectedWireMiniGame& green = *game.connectedWires[2];
  const auto shownWay = [&] { return distance(green.object().localPosition(), green.startPos); };
  ASSERT_TRUE(runUntil([&] { return shownWay() > 0.01f; }, 5));
  driver.wait(0.75f);  // as far as it goes
  EXPECT_EQ(game.numberOfConnectedWires, 2) << "it only shows the way";
  pushHome(2);
  EXPECT_EQ(game.numberOfConnectedWires, 3);
  EXPECT_EQ(state(), Rescue::State_BrakePowerConnected);

  const List<History>& said = conversations()._communicationHistory;
  ASSERT_TRUE(level.playUntil([&] { return said.back().content == "What is at the back of your train?"; }, 60));
  EXPECT_EQ(conversations().communicationUIManager->_WalkiTalkieMessenger->_theirLocation->text, "Army")
      << "Rajendran is not on board";

  float fastest = 0;
  ASSERT_TRUE(level.playUntil(
      [&] {
        fastest = std::max(fastest, PlayerTrainManager::speed);
        EXPECT_FALSE(SeasonTrip::isReverserPointedAt()) << "back is the way home";
        return SeasonTrip::report() != nullptr;
      },
      200))
      << state();
  EXPECT_GT(fastest, 40) << "only the coupling was slow";
  EXPECT_EQ(MainController::endResult, TripResult::completed) << state();
  EXPECT_EQ(stateOf(EventEnum::Avalanche_Rescue), State_Chapter_Level::finished);
  level.goOn();
  EXPECT_TRUE(level.trip.waitForMenu());
}

TEST_F(SeasonLevels, WhoDawdlesWithTheWeddingTrainHasLost) {
  ASSERT_TRUE(level.start(EventEnum::Avalanche_Rescue));
  const WireConnectMiniGame& game = *currentMission<Rescue>()->miniGameObj;
  ASSERT_TRUE(level.playUntil([&] { return game.gameStats == WireConnectMiniGameStats::Stats_Running; }));
  driver.wait(1);
  for (int i = 0; i < 3; ++i) dragOnto(*game.connectedWires[i], *game.wireDestinations[i]), driver.wait(1);
  ASSERT_TRUE(level.playUntil([] { return currentMission<Rescue>()->eventState == Rescue::State_AgainMoveTrain; }, 60));
  driver.topSpeed = 12;
  ASSERT_TRUE(level.playToReport(150));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_NE(stateOf(EventEnum::Avalanche_Rescue), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, TheWeddingTrainStaysInTheSnowWhenNobodyTouchesAnything) {
  ASSERT_TRUE(level.start(EventEnum::Avalanche_Rescue));
  EXPECT_TRUE(runUntil([] { return SeasonTrip::report() != nullptr; }, 900));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(stateOf(EventEnum::Avalanche_Rescue) == State_Chapter_Level::finished, false);
}

}  // namespace
