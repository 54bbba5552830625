// Multi-city and custom trips: built by touches, and driven.
#include <gtest/gtest.h>

#include "Setting.h"
#include "freedrive/FreeDriveMenus.h"
#include "freedrive/setup/CoupleCard.h"
#include "network/cities/Routeinfo.h"
#include "stage/GamePlayTripData.h"
#include "stations/stops/StationStopController.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"

namespace {

using enum OptionAvailable;

// Works on the page where a trip is put together stop by stop. The tests read the plan from the
// game data as well as from the cards, and the driver takes the finished plan to its end.
struct RouteBuilder : testing::Test, FreeDriveMenus {
  RunningTrip trip;
  TestDriver driver;

  void SetUp() override {
    ASSERT_TRUE(trip.game.startAtMenu());
    runSeconds(0.5f);
    // A fixed seed makes random choices repeat from run to run; the random trip further down sets
    // its own.
    rng().seed(3);
  }
  static stopPlan::Stops& stops() { return MainController::_gameData->StationList; }
  static bool canStart() { return screens::isShown(CommonPop::_commonPopController->nextB->canvasGroup); }
  static std::string stopsShown() {
    std::string all;
    for (const Ref<CoupleCard>& card : trainPage().stationButtonList)
      all += (all.empty() ? "" : ", ") + card->station->text + " " + card->stationType->text;
    return all;
  }
  // Opens the city's choices and lists the usable ones. A space follows each name, so the expected
  // texts end in one.
  static std::string optionsAt(const std::string& city) {
    pickCandidate(city);
    std::string all;
    for (const Ref<EditAction>& action : trainPage()._editAction)
      if (action->optionButton->isUsable()) all += nameOf(action->optionAvailable) + " ";
    return all;
  }
};

TEST_F(RouteBuilder, AMultiCityTripFillsInTheWayAndStartsOnlyWhenFinished) {
  beginBuilding(TripType::MultiCity, "Chennai");
  // An origin alone is no trip, so finishing here must not offer a start.
  tap(trainPage().multiFinish);
  EXPECT_FALSE(canStart());
  // Switched on before any stop is added, it has to hold for each stop that follows.
  tap(trainPage().engineOnly->toggle);
  tap(trainPage().AddStop);
  EXPECT_EQ(trainPage().headingSampleCard.count(), openCities() - 1);
  // Picking Bengaluru fills in the two cities on the way. The step back to Vaaniyambadi then makes
  // Bengaluru a turning point.
  pickCandidate("Bengaluru");
  pickCandidate("Vaaniyambadi");
  EXPECT_FALSE(canStart());
  tap(trainPage().multiFinish);
  EXPECT_TRUE(canStart());
  EXPECT_EQ(stopsShown(),
            "CHENNAI ORIGIN, ARAKKONAM STOP, VAANIYAMBADI STOP, BENGALURU ROTATE, VAANIYAMBADI DESTINATION");
  for (const auto& planned : stops()) EXPECT_TRUE(planned->isEngineOnly && planned->coachId == stopPlan::noCoach);
  tap(trainPage().roundTrip->toggle);
  // The way home adds every stop but the last one again: 5 + 4 = 9.
  EXPECT_EQ(stops().count(), 9);
}

TEST_F(RouteBuilder, ACustomTripOffersWhatTheTrainCanDoAtEachNeighbour) {
  beginBuilding(TripType::Custom, "Chennai");
  // The train still has its coaches here, so it can leave them but not couple others.
  EXPECT_EQ(optionsAt("Arakkonam"), "stop skip decouple lastStation ");
  addCustomStop("Arakkonam", skip);
  addCustomStop("Vaaniyambadi", decouple);
  EXPECT_EQ(optionsAt("Bengaluru"), "stop lastStation ");  // it lies on two routes
  // With the coaches left at Vaaniyambadi, decoupling is gone and coupling takes its place.
  EXPECT_EQ(optionsAt("Arakkonam"), "stop couple lastStation ");
  addCustomStop("Arakkonam", couple);
  EXPECT_THROW(pickCandidate("Chennai"), Error);  // the coaches stand in that way
  EXPECT_FALSE(canStart());
  addCustomStop("Vaaniyambadi", lastStation);
  EXPECT_TRUE(canStart());
  EXPECT_EQ(stopsShown(),
            "CHENNAI ORIGIN, ARAKKONAM SKIP, VAANIYAMBADI ROTATE, ARAKKONAM ROTATE, VAANIYAMBADI DESTINATION");
  EXPECT_EQ(stops()[4]->coachId, stops()[3]->coachId);
  // Needed beside the line above, since two stops without coaches would be equal as well.
  EXPECT_NE(stops()[4]->coachId, stopPlan::noCoach);

  // A stop added after the last station ends the trip, whatever was chosen for it.
  addCustomStop("Bengaluru", decouple);
  next();
  EXPECT_EQ(stops().back()->trainState, TrainState::none);
}

TEST_F(RouteBuilder, BackGoesOneStepAndAnAbandonedBuildLeavesNothingBehind) {
  beginBuilding(TripType::Custom, "Chennai");
  addCustomStop("Arakkonam", stop);
  pressBack();
  EXPECT_TRUE(isReachable(&trainPage().engine->object()));
  pressBack();
  // An ordinary trip planned after the abandoned one has just its own two cities, and the way back
  // makes three stops of them.
  choose({});
  next();
  EXPECT_TRUE(canStart());
  tap(trainPage().roundTrip->toggle);
  EXPECT_EQ(stopsShown(), "CHENNAI ORIGIN, ARAKKONAM ROTATE, CHENNAI DESTINATION");
}

TEST_F(RouteBuilder, ATripAcrossThreeRoutesIsDrivenToItsEnd) {
  beginBuilding(TripType::MultiCity, "Dahod");
  pickCandidate("Sawai Madhopur");
  pickCandidate("Jaipur");
  tap(trainPage().multiFinish);
  SCOPED_TRACE(stopsShown());
  next();
  driver.startEngine();
  List<int> routes;
  double driven = 0;
  // Replaces the driver's way of passing a frame, so it is set before the drive begins. Each frame
  // adds speed times units per km/h times frame time, a second account of the distance that does
  // not rely on the game's own.
  driver.advance = [&] {
    runFrame();
    driven += PlayerTrainManager::speed * TrainDriver::unitsPerKmh * frameTime();
    // A route is noted when first seen, so the count is of different routes, not of changes.
    if (!routes.contains(MainController::_gameData->route_id)) routes.add(MainController::_gameData->route_id);
  };
  driver.driveToTheEnd();
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  EXPECT_EQ(routes.count(), 3);
  // The game's distance is compared once it has been stored and three more seconds have passed.
  ASSERT_TRUE(runUntil([] { return MainController::_gamePlayTripData->distanceDriven > 0; }));
  runSeconds(3);
  EXPECT_NEAR(MainController::_gamePlayTripData->distanceDriven, driven, 10);
  leaveEndScreen();
}

// DRIVER_SEED=7 draws another one.
TEST_F(RouteBuilder, DISABLED_EveryDriverArrivesOnARandomCustomTrip) {
  rng().seed(std::uint64_t(setting("DRIVER_SEED", 1)));
  Ref<CityClass> from;
  // The first pass always draws, as there is no city yet; closed cities are drawn again.
  while (!from || from->_availableState != AvailableState::available)
    from = rng().pick(MainController::routeInfo->cities);
  beginBuilding(TripType::Custom, from->object().name());
  if (rng().integer(0, 2) == 0) tap(trainPage().engineOnly->toggle);
  tap(trainPage().AddStop);
  std::string plan = stops()[0]->city->object().name() + (stops()[0]->isEngineOnly ? " alone" : "");
  // Adds four stops, and the last one, at 0, has to be the last station.
  for (int left = 3; left >= 0; --left) {
    const std::string city = rng().pick(trainPage().headingSampleCard)->buttonText->text;
    const std::string offered = optionsAt(city);
    List<OptionAvailable> choices;
    // Repeated entries weigh the draw: with everything on offer, coupling gets 3 chances in 7. The
    // space before the name keeps "couple" from being found inside "decouple". Since "stop" opens
    // the text with no space before it, it is let in separately.
    for (OptionAvailable option : {stop, skip, couple, couple, couple, decouple, decouple})
      if (offered.find(" " + nameOf(option)) != offered.npos || option == stop) choices.add(option);
    const OptionAvailable option = left == 0 ? lastStation : rng().pick(choices);
    addCustomStop(city, option);
    plan += ", " + city + " " + nameOf(option);
  }
  pressBack();
  if (rng().integer(0, 2) == 0) tap(trainPage().roundTrip->toggle);
  std::cout << plan << " (" << stopsShown() << ")" << std::endl;
  next();
  driver.startEngine();
  // The condition is never met, so the drive goes on until the trip ends or the limit of 4000 is
  // used up; the result decides the test.
  driver.driveUntil([] { return false; }, 4000);
  EXPECT_EQ(MainController::endResult, TripResult::completed) << "after stop " << trip.record().currentStationIndex;
}

// The frames are counted from the one in which the change begins.
TEST_F(RouteBuilder, PausingOrLeavingDuringARouteChangeLeavesNothingStuck) {
  // Each case gives the frames to wait after the change begins, and whether the player leaves or
  // only pauses.
  const struct {
    int frames;
    bool leaves;
  } cases[] = {{0, true}, {1, true}, {0, false}, {2, false}};
  for (auto [frames, leaves] : cases) {
    SCOPED_TRACE(text(frames) + (leaves ? " leaves" : " pauses"));
    ASSERT_TRUE(trip.start({.via = {StationName::Arakkonam, StationName::Vijayawadajn}, .coach = TrainCoach::None}));
    ASSERT_EQ(MainController::_gameData->route_id, 0);
    ASSERT_FALSE(Game::isJuction);
    ASSERT_TRUE(trip.startEngine());
    ASSERT_TRUE(trip.runToNextStop());
    ASSERT_TRUE(runUntil([] { return Game::reLoadScene; }, 120));
    for (int i = 0; i < frames; ++i) runFrame();
    Ref<PauseMenuManager> pause = trip.hub().pauseMenuManager;
    pause->pause_btn->click();
    if (leaves) {
      pause->exit_btn->click();
    } else {
      driver.wait(3);
      // The change may have removed the pause menu by now, or the pause may not have taken hold,
      // so both are checked before resuming.
      if (pause && pause->is_pause) pause->resume_btn->click();
      // The next route is ready once the old pause menu is gone and the loading picture is hidden.
      driver.waitFor("the next route", [&] { return !pause && !DynamicLoad::instance->container->isActive(); });
      // Passing 20 shows that the train can be driven again, not only that the route has appeared.
      ASSERT_TRUE(driver.driveUntil([] { return TestDriver::read().speed > 20; }, 120));
      EXPECT_EQ(Listener::volume, 1);
      driver.pause();
      driver.leaveFromPause();
    }
    ASSERT_TRUE(trip.waitForMenu());
    // Both ways out meet here, and the menu must have normal time, full volume and a button that
    // can be touched.
    runSeconds(2);
    EXPECT_EQ(Scene::current()->number(), 1);
    EXPECT_EQ(timeScale(), 1);
    EXPECT_EQ(Listener::volume, 1);
    EXPECT_TRUE(isReachable(&CommonPop::_commonPopController->settingsBtn->object()));
  }
}

}  // namespace
