// Whole trips, from the first scene through the menus and back, played by the test driver.
#include <gtest/gtest.h>

#include "core/records/OptionsData.h"
#include "freedrive/FreeDriveMenus.h"
#include "network/routing/TrainPathFinder.h"
#include "stage/GamePlayTripData.h"
#include "stations/stops/StationStopController.h"
#include "trains/building/TrainData.h"
#include "trains/parts/PantoAnim.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"
#include "trip/hud/TimeMarker.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"

namespace {

// The driver calls `advance` for its frames, and this fixture hooks into it to log the score cards
// that open. Tests set off with setOff, or with trip.start, and compare the log and the trip's
// record with what the drive should have earned.
struct FirstDrive : testing::Test {
  RunningTrip trip;
  TestDriver driver;
  List<std::string> told;  // the score messages, in the order of showing

  void SetUp() override {
    ASSERT_TRUE(trip.game.startAtMenu());
    runSeconds(0.5f);
    // A card is logged only in the frame in which its opening routine begins to run: exchange
    // returns the last frame's state and stores the new one. Running states of no, yes, yes, no,
    // yes log two messages. The lambda is mutable because it keeps `opening` from frame to frame.
    driver.advance = [this, opening = false]() mutable {
      runFrame();
      if (!Game::inputController || !Game::inputController->messageSystem) return;
      const MessageCard& card = *Game::inputController->messageSystem->activeCard;
      if (!std::exchange(opening, card.normalMessage_OpenRoutine.running()) && opening)
        told.add(card.messageText->text);
    };
  }
  // The fixed seed and the emptied log make two trips with the same choice comparable, message by
  // message.
  void setOff(const FreeDriveChoice& choice = {}) {
    told.clear();
    rng().seed(7);
    FreeDriveMenus::startTrip(choice);
    driver.startEngine();
  }
  // The messages shown and those that still wait for the card.
  List<std::string> messages() const {
    // The log misses what has not had its turn on the card, so the phrases in the queue are added.
    // This reads the hub, so it must be called before the driving scene is left.
    List<std::string> all = told;
    const MessageSystem& system = *trip.hub().messageSystem;
    for (int id : system.queue) all.add(system.message[id]->phrase);
    return all;
  }
};

// Both rounds run in one game, so anything that the first trip leaves behind would show as a
// difference in the second.
TEST_F(FirstDrive, ABriskCleanRunArrivesOnTimeAndTheSecondTripGoesAsTheFirst) {
  struct Outcome {
    List<std::string> messages;
    float score;
  };
  List<Outcome> outcomes;
  for (int round = 0; round < 2; ++round) {
    setOff();
    ASSERT_TRUE(driver.driveToNextStop());
    // Taken at the stop, before driveToTheEnd, so messages that come later are not compared.
    const List<std::string> all = messages();
    for (const char* praise : {"Driving Under Limit", "Crossed green signal", "On time arrival", "Fantastic Stop"})
      EXPECT_TRUE(all.contains(praise)) << praise << " is not among " << testing::PrintToString(all);
    driver.driveToTheEnd();
    driver.wait(3);

    EXPECT_EQ(MainController::endResult, TripResult::completed);
    EXPECT_EQ(trip.record().CurrentScoreValue, trip.record().totalScoreValue) << testing::PrintToString(all);
    EXPECT_GT(trip.record().topSpeed, 100);
    // Accepts 2454 to 2654.
    EXPECT_NEAR(trip.record().everyStationDistance, 2554, 100);
    outcomes.add({all, trip.record().CurrentScoreValue});
    FreeDriveMenus::leaveEndScreen();
  }
  EXPECT_EQ(outcomes[1].messages, outcomes[0].messages);
  EXPECT_EQ(outcomes[1].score, outcomes[0].score);
}

// The options are set before setOff, so that the trip starts with them. Two stops are counted, one
// at the far end and one back home; the start is not counted.
TEST_F(FirstDrive, ARoundTripWithTwoLeversInMilesAnHourTurnsRoundAndComesHome) {
  MainController::optionData->gamePlayData[4].gamePlayButton = 1;
  MainController::optionData->gamePlayData[5].gamePlayButton = 0;
  setOff({.roundTrip = true});
  driver.driveToTheEnd();
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(StationStopController::stationStoppedCount, 2);
  EXPECT_EQ(trip.record().stationId, trip.record().starting_station);
  EXPECT_FALSE(messages().contains("Speed Limit Exceeded"));
  FreeDriveMenus::leaveEndScreen();
}

// Midnight falls on the first leg, and the second is on another route, in a new driving scene.
TEST_F(FirstDrive, ATrainsetKeepsItsTimetableAndItsPowerThroughMidnightAndAChangeOfRoute) {
  // 23.7 is 23:42, so the clock passes 24 soon after the start.
  ASSERT_TRUE(trip.start(
      {.via = {StationName::Vaaniyambadi, StationName::Anantapur}, .engine = TrainEngine::Train_18, .hour = 23.7f}));
  driver.startEngine();
  const auto isUp = [](const Ref<PantoAnim>& pantograph) { return pantograph->_moving == PantoAnim::Moving::up; };
  for (int route : {0, 1}) {
    SCOPED_TRACE(route);
    ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 60; }));
    EXPECT_EQ(MainController::_gameData->route_id, route);
    EXPECT_TRUE(
        std::ranges::any_of(Game::player->find<TrainData>()->currentCoach->object().findAllBelow<PantoAnim>(), isUp));
    // While no distance to a station is known, value_or gives infinity and the drive goes on.
    ASSERT_TRUE(driver.driveUntil([] { return TestDriver::read().toStation.value_or(INFINITY) < 300; }));
    // Still 1 on the second route: the change of scene neither resets the count nor adds to it. It
    // returns to 0 only once the end screen is left.
    EXPECT_EQ(trip.record().wholeTimer, 1);
    // Accepts 0 to 0.7 hours, that is up to 42 minutes left. A timetable that mishandled midnight
    // would be off by about 24 hours.
    EXPECT_NEAR(trip.hub().textController->timeMarker->actual_timeLeft, 0.35f, 0.35f) << "hours to the arrival";
    // Otherwise the praise for the first leg would satisfy the check on the second.
    told.clear();
    ASSERT_TRUE(driver.driveToNextStop());
    EXPECT_TRUE(messages().contains("On time arrival")) << testing::PrintToString(messages());
  }
  driver.driveToTheEnd();
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  // Accepts 0.3 to 1.7, so the arrival is counted from midnight and does not run on to 25.
  EXPECT_NEAR(MainController::_gameData->StationList.back()->reachedTimer, 1, 0.7f);
  FreeDriveMenus::leaveEndScreen();
  EXPECT_EQ(trip.record().wholeTimer, 0);
}

// The signal ahead falls to Red, as when another train takes the line.
void turnNextSignalRed() {
  // Slot 3 moves on to another item as the train advances, so a caller that wants Red to stay
  // ahead must call this again at each check. The train needs a path first.
  RunningTrip::driver().stored_track_item[3]->object().find<SignalController>()->actualState = SignalState::Red;
}

// One way to fail a trip: `play` drives into it, and the test then expects this result and that
// the message with this id was called.
struct Mishap {
  const char* name;
  FreeDriveChoice choice;
  void (*play)(TestDriver& driver);
  TripResult::Code result;
  int message;
};
// GoogleTest finds this by its name and uses the output as the test's name, so names must be
// unique and made of letters, digits or underscores.
void PrintTo(const Mishap& mishap, std::ostream* out) { *out << mishap.name; }

// WithParamInterface is used because FirstDrive already brings testing::Test; TestWithParam would
// bring it a second time.
struct GoingWrong : FirstDrive, testing::WithParamInterface<Mishap> {};

const Mishap mishaps[] = {
    {"RedPassed",
     {},
     [](TestDriver& driver) {
       // The train gathers speed while it still obeys signals, so that it is too fast to be
       // standing when the signal changes.
       driver.driveUntil([] { return TestDriver::read().speed > 80; });
       driver.obeysSignals = false;
       // The condition never holds; it is there to turn the signal Red at each check, and
       // driveUntil has to end for another reason.
       driver.driveUntil([] {
         if (RunningTrip::driver().playerPathStatus == PlayerPathStatus::in_path) turnNextSignalRed();
         return false;
       });
     },
     TripResult::signalMissed,
     MessageId::crossedRed},
    {"StationMissed",
     {},
     [](TestDriver& driver) {
       // Signals are ignored too, since a driver who halted at a Red one would never run past the
       // station.
       driver.stopsAtStations = driver.obeysSignals = false;
       driver.driveToTheEnd();
     },
     TripResult::stationMissed,
     MessageId::overshot},
    {"BufferStop",
     {.from = "Arakkonam", .to = "Chennai"},
     [](TestDriver& driver) {
       // The driving is the same as in StationMissed; only the journey differs, and here it ends
       // at the buffer.
       driver.stopsAtStations = driver.obeysSignals = false;
       driver.driveToTheEnd();
     },
     TripResult::crashed,
     MessageId::hitBuffer},
};

TEST_P(GoingWrong, EndsWithItsResultAndAnEndScreen) {
  setOff(GetParam().choice);
  GetParam().play(driver);
  driver.wait(3);
  EXPECT_EQ(MainController::endResult, GetParam().result);
  EXPECT_TRUE(trip.hub().messageSystem->message[GetParam().message]->isCalled);
  EXPECT_LT(trip.record().CurrentScoreValue, trip.record().totalScoreValue);
  FreeDriveMenus::leaveEndScreen();
}
INSTANTIATE_TEST_SUITE_P(, GoingWrong, testing::ValuesIn(mishaps), testing::PrintToStringParamName());

// A pause left by way of the menu must not leave the game's time standing still, hence the check
// of timeScale.
TEST_F(FirstDrive, LeavingFromThePauseMenuAtSpeedLeadsBackToTheMenu) {
  setOff();
  ASSERT_TRUE(driver.driveUntil([] { return TestDriver::read().speed > 60; }));
  driver.pause();
  driver.leaveFromPause();
  EXPECT_TRUE(trip.waitForMenu());
  EXPECT_EQ(MainController::endResult, TripResult::left);
  EXPECT_EQ(timeScale(), 1);
}

TEST_F(FirstDrive, ARedSignalIsWaitedAtAndRewardedOnce) {
  setOff();
  ASSERT_TRUE(
      driver.driveUntil([&] { return told.contains("Crossed green signal") && TestDriver::read().speed > 60; }));
  // Waiting until another item takes the slot means that the signal has only just come ahead,
  // which leaves the train the most room to brake.
  Ref<TrackItem> passed = trip.driver().stored_track_item[3];
  ASSERT_TRUE(driver.driveUntil([&] { return trip.driver().stored_track_item[3] != passed; }));
  ASSERT_TRUE(driver.driveUntil([] {
    turnNextSignalRed();
    return PlayerTrainManager::speed == 0;
  }));
  // The condition is never met, so this simply drives on for 10 s: long enough for a second
  // reward, or an end of the trip, to show up.
  driver.driveUntil([] { return false; }, 10);
  EXPECT_EQ(std::ranges::count(messages(), "Stopped at red signal"), 1);
  EXPECT_FALSE(trip.hub().endController->hasEnded());
}

}  // namespace
