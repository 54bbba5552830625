/*
 * Plays the competitive chapters through a simulated driver and checks when measuring begins, how
 * the trip ends and whether the stored record changes. A test offers a chapter through the
 * fixture, lets the driver or the count-down start it, and reads the outcome from static state
 * such as MainController::endResult and from the preferences. Records outlive a single trip, so
 * later rounds in a test are compared with what the first one stored.
 */
#include "events/challenges/ChallengeEvent.h"

#include <gtest/gtest.h>

#include "events/ChapterTrip.h"
#include "freedrive/endscreens/CommonEndScreenController.h"
#include "trip/TestDriver.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/ending/ScoreController.h"

namespace {

struct Challenges : testing::Test {
  RunningTrip trip;
  TestDriver driver;

  // Leaves a game that is still running before starting the next, so one test can play several
  // rounds. A failed assertion here ends only this helper, not the calling test.
  void offer(CareerGenerationType chapter) {
    if (MainController::instance) trip.game.leave();
    ASSERT_TRUE(startChapter(trip, chapter, {.coach = TrainCoach::ICF_Blue}));
    driver.waitFor("the start button", TestDriver::offersChallenge);
  }
  bool countDown() {
    return driver.driveUntil([] { return currentMission<ChallengeEvent>()->isMeasuring; });
  }
  // The result is read as soon as the trip ends. The 5 seconds after it give slow motion and the
  // challenge display time to go away.
  void expectEnd(int result) {
    driver.driveToTheEnd();
    EXPECT_EQ(MainController::endResult, result);
    driver.wait(5);
    EXPECT_EQ(timeScale(), 1);
    EXPECT_EQ(currentMission<ChallengeEvent>()->currentDisplay->alpha, 0);
  }
};

TEST_F(Challenges, TheShortestStopIsKept) {
  const auto best = [] { return preferences::getFloat(BrakeEventController::bestKey); };
  offer(CareerGenerationType::Brake_Competitive);
  EXPECT_GE(PlayerTrainManager::speed, 95);
  EXPECT_EQ(timeScale(), 0.5f);
  driver.startEngine();
  driver.press(CabItemCategory::emergencybrake);
  ASSERT_TRUE(countDown());
  EXPECT_GE(PlayerTrainManager::speed, 85) << "the levers are locked, and nothing brakes for the player";
  EXPECT_FALSE(trip.hub().drivingControls->container->child("heat/brake")->isActiveInScene());
  // Taken at the moment measuring starts, because the record counts metres from here and not from
  // the press of the brake.
  const Vector3 from = Game::player->position();
  expectEnd(TripResult::completed);
  const float first = best();
  // For a measured 400 m this accepts a record from 397.5 to 400.5 m.
  EXPECT_NEAR(first, distance(from, Game::player->position()) - 1, 1.5f);
  EXPECT_EQ(MainController::_gamePlayTripData->totalScoreValue, 0) << "any stop would earn three stars";
  const CommonEndScreenController& report = *findInScenes<CommonEndScreenController>();
  driver.waitFor("the report", [&] { return report.topSpeedEndScreen->text != "--"; });
  EXPECT_EQ(report.passengerEndScreen->text, "--") << "nobody has bought a ticket";
  EXPECT_EQ(trip.hub().scoreController->scoreCard->scale().x, 0) << "a card that says 0";

  // A driver who sleeps through the start, and brakes late.
  offer(CareerGenerationType::Brake_Competitive);
  EXPECT_EQ(currentMission<ChallengeEvent>()->presonalBest->text, fixed(first, 1) + " m");
  driver.wait(10 + 8 + 4);
  EXPECT_TRUE(currentMission<ChallengeEvent>()->isMeasuring);
  EXPECT_EQ(timeScale(), 0.5f);
  expectEnd(TripResult::completed);
  // Late braking gives a longer distance, and for this record smaller is better, so the stored
  // value must stay.
  EXPECT_GT(currentMission<BrakeEventController>()->currentOccupiedDistance, first);
  EXPECT_EQ(best(), first);
}

TEST_F(Challenges, TheAutomaticStartWaitsForTheEndOfAPause) {
  offer(CareerGenerationType::Brake_Competitive);
  driver.wait(1);
  driver.pause();
  // These 12 seconds exceed the 9 that suffice after resuming, so a count-down that ran on during
  // the pause would be over by now.
  driver.wait(12);
  EXPECT_FALSE(trip.hub().drivingControls->container->isActive());
  driver.tap(trip.hub().pauseMenuManager->resume_btn->object());
  driver.wait(9);  // the count-down goes on in slow motion
  EXPECT_TRUE(currentMission<ChallengeEvent>()->isMeasuring);
  EXPECT_TRUE(trip.hub().drivingControls->container->isActive());
}

TEST_F(Challenges, ATrainThatNeverBrakesSetsNoRecord) {
  offer(CareerGenerationType::Brake_Competitive);
  driver.stopsAtStations = driver.obeysSignals = false;
  driver.driveToTheEnd();
  EXPECT_FALSE(TripResult::isSuccess(MainController::endResult));
  driver.wait(20);
  EXPECT_EQ(preferences::getFloat(BrakeEventController::bestKey), 0);
}

TEST_F(Challenges, TheTopSpeedCountsOnlyAtTheFinishLine) {
  const auto best = [] { return preferences::getFloat(TopSpeedCompetiveEvent::bestKey); };
  offer(CareerGenerationType::NewTopSpeed_Competitive);
  driver.wait(12);
  EXPECT_TRUE(TestDriver::offersChallenge()) << "it does not start by itself";
  driver.topSpeed = 90;
  expectEnd(TripResult::completed);
  const float first = best();
  EXPECT_NEAR(first, 90, 3);

  offer(CareerGenerationType::NewTopSpeed_Competitive);
  driver.topSpeed = 1000;
  // Beyond 100 the run has beaten the first record of about 90, so the label already follows the
  // current value. The crash below must still leave the stored record alone.
  ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 100; }));
  EXPECT_EQ(currentMission<ChallengeEvent>()->presonalBest->text, currentMission<ChallengeEvent>()->currentValue->text);
  trip.hub().endController->GameEndStatus(TripResult::crashed);
  expectEnd(TripResult::crashed);
  EXPECT_EQ(best(), first);

  // topSpeed is still 1000 from the crashed round, so this finish can beat 120.
  offer(CareerGenerationType::NewTopSpeed_Competitive);
  expectEnd(TripResult::completed);
  EXPECT_GT(best(), 120);
  driver.wait(40);
  EXPECT_EQ(PlayerTrainManager::speed, 0);
}

}  // namespace
