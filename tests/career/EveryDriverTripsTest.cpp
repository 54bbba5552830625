// Career trips and free drives under the hands of different people; missions/EveryDriverTest.cpp has the stories.
//
//   EVERY_DRIVER=1 ./test EveryDriver              a trip of each chapter and the free drives with each of them
#include <gtest/gtest.h>

#include <iostream>

#include "career/CareerMenus.h"
#include "content/AllAssetManager.h"
#include "core/records/PlayerData.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "freedrive/setup/StopPlan.h"
#include "network/cities/Routeinfo.h"
#include "stage/Stage.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/ending/EndController.h"

namespace {

using enum CareerGenerationType;

bool playsAll() { return std::getenv("EVERY_DRIVER"); }

// Drives to the end of the trip, and tells how it went.
std::string outcomeOf(TestDriver& driver) {
  driver.driveUntil([] { return false; }, 3 * 3600);
  if (!stage::inTrip() || !stage::tripHasEnded()) return "no end";
  const auto offersTheWayOn = [] {
    return RunningTrip::hub().smileyMenuController->reportMenuNextButton->object().scale().x == 1;
  };
  if (!runUntil(offersTheWayOn, 90)) return "no way on";
  const int result = MainController::endResult;
  return TripResult::isSuccess(result) ? "won" : "lost with result " + text(result);
}

void expectWon(Manner manner, const std::string& trip, const std::string& outcome) {
  if (playsAll()) std::cout << nameOf(manner) << ", " << trip << ": " << outcome << std::endl;
  if (manner == Manner::hasty)
    EXPECT_FALSE(outcome.starts_with("no ")) << outcome;
  else
    EXPECT_EQ(outcome, "won");
}

List<Manner> manners() { return playsAll() ? allOf<Manner>() : List<Manner>{Manner::careful}; }
List<CareerGenerationType> chapters() {
  if (!playsAll()) return {Normal};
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

struct EveryDriverInTheCareer : testing::TestWithParam<std::tuple<Manner, CareerGenerationType>>, CareerMenus {
  RunningGame game;
};

TEST_P(EveryDriverInTheCareer, ArrivesInTheEnd) {
  const auto [manner, kind] = GetParam();
  ASSERT_TRUE(game.startAtMenu());
  MainController::instance->FreeMode();
  MainController::playerdata->playerCurrentStation =
      MainController::routeInfo->GetCityClassFromStationName(StationName::Sawai)->stationid;
  openCareer();
  enterChapter(kind);
  depart();
  ASSERT_TRUE(
      runUntil([] { return InputController::everythingInitialised && !DynamicLoad::instance->container->isActive(); }));
  TestDriver driver;
  driver.playLike(manner);
  expectWon(manner, nameOf(kind), outcomeOf(driver));
}

INSTANTIATE_TEST_SUITE_P(Trips, EveryDriverInTheCareer,
                         testing::Combine(testing::ValuesIn(manners()), testing::ValuesIn(chapters())),
                         [](const auto& drive) {
                           return nameOf(std::get<0>(drive.param)) + "_" + nameOf(std::get<1>(drive.param));
                         });

struct EveryDriverInAFreeDrive : testing::TestWithParam<Manner> {};

// From Chennai over a change of route, and with coaches to be fetched on the way.
TEST_P(EveryDriverInAFreeDrive, ArrivesInTheEnd) {
  RunningTrip trip;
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
    driver.playLike(GetParam());
    expectWon(GetParam(), fetchesCoaches ? "with coaches to fetch" : "over a change of route", outcomeOf(driver));
  }
}

INSTANTIATE_TEST_SUITE_P(Trips, EveryDriverInAFreeDrive, testing::ValuesIn(manners()),
                         [](const auto& manner) { return nameOf(manner.param); });

}  // namespace
