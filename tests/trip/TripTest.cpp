// Whole trips in the real game: from the menu to the last platform and back.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "core/loading/CommonCanvasFunctions.h"
#include "core/records/CategorygameData.h"
#include "core/wallet/PlayerDetails.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/TrainController.h"
#include "stations/stops/Indication.h"
#include "stations/stops/StationStopController.h"
#include "trip/RunningTrip.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"

namespace {

// Plays whole trips through the scenes, from preparing the plan to the result, and looks at the
// score, the counters and what is left over. A test prepares, opens, starts the engine and then
// goes from stop to stop; start does the first two together. The stop controller tells whether a
// platform is the first, a middle or the last one, and the end controller reports the result
// shortly after the last. The counters belong to the program and not to the trip, so they add up
// over several trips.
struct Trip : testing::Test, RunningTrip {
  static StationStopController& stops() { return *driver().stationStopController; }
  static int counted(achievementType category) {
    const CategorygameData& counters = *MainController::categorygameData;
    // Counters hold fractions, and the cast drops what is behind the point.
    return static_cast<int>(counters._categorygameDataValues[counters.IsCategoryAvailable(category, -1)].value);
  }
  // Walks down from all roots, so an object that outlives its trip raises the count wherever it
  // hangs.
  static int objectsInGame() {
    int count = 0;
    std::function<void(const Ref<SceneObject>&)> visit = [&](const Ref<SceneObject>& object) {
      ++count;
      for (const Ref<SceneObject>& child : object->children()) visit(child);
    };
    for (const Ref<SceneObject>& root : allRoots()) visit(root);
    return count;
  }
};

TEST_F(Trip, RunsToItsLastStopAndBackToTheMenuTwiceAlike) {
  List<int> objectsInMenu;
  for (int round = 1; round <= 2; ++round) {
    SCOPED_TRACE(round);
    ASSERT_TRUE(prepare());
    // Real time is taken before the opening, since game time would not show what the player waits
    // for.
    double tapped = realTime();
    ASSERT_TRUE(open());
    EXPECT_LT(realTime() - tapped, 2) << "the waits alone; reading the files takes the rest of 3 s";
    EXPECT_EQ(Game::engineState, EngineState::Off);
    EXPECT_EQ(MainController::endResult, TripResult::none);
    EXPECT_EQ(record().CurrentScoreValue, 0);
    EXPECT_EQ(Listener::volume, 1);
    EXPECT_EQ(Listener::hearing(), hub().mainCameraListener);

    ASSERT_TRUE(startEngine());
    EXPECT_EQ(stops().state, TrainStoppage::FirstStation);
    ASSERT_TRUE(runToNextStop());
    EXPECT_EQ(stops().state, TrainStoppage::LastStation);
    EXPECT_NEAR(record().targetStop().accuracy, 2, 1);
    EXPECT_GT(record().targetStop().reachedTimer, 10);
    EXPECT_TRUE(hub().indication->IndicationObj.empty());

    ASSERT_TRUE(runUntil([] { return hub().endController->hasEnded(); }, 3));
    EXPECT_EQ(MainController::endResult, TripResult::completed);
    ASSERT_TRUE(runUntil([] { return hub().smileyMenuController->smileyCanvas->enabled(); }, 4));
    // The round number is the expected count, so a trip counted twice or not at all shows up at
    // once.
    EXPECT_EQ(counted(achievementType::tripCompleted), round);
    EXPECT_EQ(counted(achievementType::stationStopped), round);
    // The counter moves in whole kilometres and the rest waits in stationDistance. Only their sum
    // grows evenly: 2.55 after the first trip and 5.1 after the second.
    EXPECT_NEAR(counted(achievementType::distance) + MainController::playerDetails->stationDistance, 2.55f * round,
                0.1f)
        << "what is less than a kilometre counts at the next stop";
    hub().smileyMenuController->GoToMenu();
    ASSERT_TRUE(waitForMenu());
    runSeconds(2);
    objectsInMenu.add(objectsInGame());
    EXPECT_FALSE(Game::inputController || Game::player || Game::loadRouteAsstes);
  }
  // The menu after one trip is compared with the menu after two. What the first trip loads for
  // good is in both counts, so only growth with each trip makes them differ.
  EXPECT_EQ(objectsInMenu[0], objectsInMenu[1]);
}

TEST_F(Trip, TurnsRoundAtAMiddleStop) {
  ASSERT_TRUE(start({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Chennai}}));
  ASSERT_TRUE(startEngine());
  // Noted before the train leaves, as the turn at the middle stop reverses it.
  Direction outward = driver().trainController->direction;
  ASSERT_TRUE(runToNextStop());
  EXPECT_EQ(stops().state, TrainStoppage::MidStation);

  ASSERT_TRUE(waitUntilReadyToLeave());
  EXPECT_EQ(record().currentStationIndex, 1);
  EXPECT_EQ(driver().trainController->direction, opposite(outward));
  ASSERT_TRUE(runToNextStop());
  EXPECT_EQ(stops().state, TrainStoppage::LastStation);
  // Chennai is in this plan twice, so a lookup by station alone could return the first call's
  // time.
  EXPECT_EQ(stops().timeDifference, record().targetStop().arrivalTimer) << "not the time of the first call at Chennai";
  ASSERT_TRUE(runUntil([] { return hub().endController->hasEnded(); }, 3));
  EXPECT_EQ(MainController::endResult, TripResult::completed);
}

TEST_F(Trip, GoesOnInANewSceneWhereTheRouteChanges) {
  ASSERT_TRUE(prepare({.via = {StationName::Vaaniyambadi, StationName::Anantapur, StationName::Solapur}}));
  ASSERT_EQ(MainController::_gameData->StationList[1]->stopState, StopState::change);
  // The stop after the change is passed without a halt, so the button below has to name the one
  // beyond it.
  MainController::_gameData->StationList[2]->stopState = StopState::skip;
  ASSERT_TRUE(open());
  int firstRoute = MainController::_gameData->route_id;
  ASSERT_TRUE(startEngine());
  ASSERT_TRUE(runToNextStop());

  // Nobody opens the doors: the trip waits until the player goes on without it, which costs nothing.
  Ref<SceneObject> firstTrain = Game::player;
  runSeconds(9);
  ASSERT_TRUE(firstTrain);
  // Kept from before the tap to show that leaving with closed doors takes nothing off the score.
  const float score = record().CurrentScoreValue;
  SceneObject& goOn = hub().commonCanvasContoller->continueToNextRoute->object();
  EXPECT_EQ(goOn.findBelow<Label>()->text, "On to Solapur");
  RunningGame::tap(&goOn);
  ASSERT_TRUE(runUntil([&] { return !firstTrain; }, 10));
  EXPECT_GE(record().CurrentScoreValue, score);
  ASSERT_TRUE(waitUntilReadyToLeave()) << "the engine starts by itself";
  EXPECT_NE(MainController::_gameData->route_id, firstRoute);
  // The stop made in the first scene must still be counted in the second.
  EXPECT_EQ(StationStopController::stationStoppedCount, 1);
  EXPECT_GT(record().totalScoreValue, 0);
  ASSERT_TRUE(runToNextStop());
  ASSERT_TRUE(runUntil([] { return hub().endController->hasEnded(); }, 3));
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  // Both sides are whole kilometres: a plan of 412,700 metres has to count as 412.
  EXPECT_EQ(counted(achievementType::distance),
            std::trunc(MainController::routeInfo->TotalKilometer(MainController::_gameData->StationList) / 1000))
      << "also the way to and from a skipped station";
}

}  // namespace
