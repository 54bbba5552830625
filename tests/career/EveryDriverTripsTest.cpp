// Career trips and free drives under the hands of different people; missions/EveryDriverTest.cpp has the stories, and
// trip/EveryDriver.h tells how to play all of them.
#include <gtest/gtest.h>

#include <iostream>

#include "career/CareerMenus.h"
#include "content/AllAssetManager.h"
#include "core/records/PlayerData.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "freedrive/endscreens/TripRating.h"
#include "freedrive/setup/StopPlan.h"
#include "network/cities/Routeinfo.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/EveryDriver.h"
#include "trip/RunningTrip.h"
#include "trip/ending/EndController.h"
#include "trip/messages/MessageSystem.h"

namespace {

using enum CareerGenerationType;

// A fine for the doors, the speed or a signal since the last station.
std::string fine() {
  using enum categories;
  if (!stage::inTrip() || !RunningTrip::hub().messageSystem) return "";
  for (const Shared<Message>& entry : stage::messages().message) {
    const bool isFine = entry && entry->isCalled && entry->polarity == polarities::negative && entry->score > 0 &&
                        entry->messageType == MessageCardType::NormalMessage;
    if (isFine && List<categories>{door, speed, signal}.contains(entry->category)) return entry->phrase;
  }
  return "";
}

// Drives to the end of the trip, and tells how it went. Whoever obeys must not be fined, either.
std::string outcomeOf(TestDriver& driver) {
  std::string fined;
  driver.driveUntil(
      [&] {
        if (driver.obeysTasks && fined.empty()) fined = fine();
        return false;
      },
      3 * 3600);
  TestDriver::liftThumb();
  if (!fined.empty()) return "fined: " + fined;
  if (!stage::inTrip()) return "no trip";
  if (!stage::tripHasEnded())
    return formatText("no end: {0} km/h, {1} m before stop {2}",
                      {text(stage::speed()), text(stage::toStation()), text(stage::trip().targetStationIndex)});
  const auto offersTheWayOn = [] {
    return RunningTrip::hub().smileyMenuController->reportMenuNextButton->object().scale().x == 1;
  };
  if (!runUntil(offersTheWayOn, 90)) return "no way on";
  if (TripResult::isSuccess(MainController::endResult)) return "won";
  const std::string reason = tripRating::failureReason();
  return reason.empty() ? "no reason for result " + text(MainController::endResult) : "lost: " + reason;
}

void expectWon(const Player& player, const std::string& trip, const std::string& outcome) {
  if (Player::areAllAsked()) std::cout << player.name() << ", " << trip << ": " << outcome << std::endl;
  if (player.manner == Manner::hasty)
    EXPECT_FALSE(outcome.starts_with("no ")) << outcome;
  else
    EXPECT_EQ(outcome, "won");
}

List<Player> players() { return Player::areAllAsked() ? Player::all() : List<Player>{{Manner::careful}}; }
List<CareerGenerationType> chapters() {
  if (!Player::areAllAsked()) return {Normal};
  return {Normal,
          Gem_Challenge,
          Vande_Bharat,
          Freight,
          ALCO,
          LongTrain,
          NonStop,
          RoundTrip,
          Howarh,
          Taj_Mahal,
          Maintenance,
          chainPull,
          TopSpeed_Competitive,
          NewTopSpeed_Competitive,
          Brake_Competitive};
}

struct EveryDriverInTheCareer : testing::TestWithParam<std::tuple<Player, CareerGenerationType>>, CareerMenus {
  RunningGame game;
};

TEST_P(EveryDriverInTheCareer, ArrivesInTheEnd) {
  const auto& [player, kind] = GetParam();
  ASSERT_TRUE(game.startAtMenu());
  player.choosesQuality();
  MainController::instance->FreeMode();
  MainController::playerdata->playerCurrentStation =
      MainController::routeInfo->GetCityClassFromStationName(StationName::Sawai)->stationid;
  openCareer();
  enterChapter(kind);
  depart();
  ASSERT_TRUE(
      runUntil([] { return InputController::everythingInitialised && !DynamicLoad::instance->container->isActive(); }));
  TestDriver driver;
  player.takesOver(driver);
  SCOPED_TRACE(driver.habits());
  expectWon(player, nameOf(kind), outcomeOf(driver));
}

INSTANTIATE_TEST_SUITE_P(Trips, EveryDriverInTheCareer,
                         testing::Combine(testing::ValuesIn(players()), testing::ValuesIn(chapters())),
                         [](const auto& drive) {
                           return std::get<0>(drive.param).name() + "_" + nameOf(std::get<1>(drive.param));
                         });

struct EveryDriverInAFreeDrive : testing::TestWithParam<Player> {};

// From Chennai over a change of route, and with coaches to be fetched on the way.
TEST_P(EveryDriverInAFreeDrive, ArrivesInTheEnd) {
  RunningTrip trip;
  ASSERT_TRUE(trip.game.startAtMenu());
  GetParam().choosesQuality();
  for (const bool fetchesCoaches : {false, true}) {
    const List<StationName> there{StationName::Chennai, StationName::Arakkonam, StationName::Chennai};
    const List<StationName> across{StationName::Arakkonam, StationName::Chennai, StationName::Vijayawadajn};
    ASSERT_TRUE(trip.prepare({.via = fetchesCoaches ? there : across}));
    if (fetchesCoaches) {
      const int coaches = MainController::allAssetManager->GetCoachClassFromCareer(TrainCoach::ICF_Blue)->id;
      stopPlan::setCoachWork(MainController::_gameData->StationList, 1, TrainState::couple, coaches);
    }
    ASSERT_TRUE(trip.open());
    TestDriver driver;
    GetParam().takesOver(driver);
    SCOPED_TRACE(driver.habits());
    expectWon(GetParam(), fetchesCoaches ? "with coaches to fetch" : "over a change of route", outcomeOf(driver));
  }
}

INSTANTIATE_TEST_SUITE_P(Trips, EveryDriverInAFreeDrive, testing::ValuesIn(players()),
                         [](const auto& player) { return player.param.name(); });

}  // namespace
