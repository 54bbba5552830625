/*
 * Plans free-drive trips by touching the menu's pages as a player would, then compares the cards
 * on screen with the stops, vehicles and hours stored in the game data. The path runs from the
 * menu to the trip page, on to the train page and from there into the running trip, and back the
 * same way one step at a time. Card and stop share one index, with 0 as the origin, so a test can
 * touch a card and check the stop behind it. Several tests change catalogues, options or the
 * display directly, and do so before opening the page that has to react.
 */
#include <gtest/gtest.h>

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/delivery/AssetInstaller.h"
#include "core/records/OptionsData.h"
#include "core/start/MenuController.h"
#include "events/ChapterTrip.h"
#include "freedrive/FreeDriveMenus.h"
#include "freedrive/setup/CoupleCard.h"
#include "freedrive/setup/DriveRouteController.h"
#include "freedrive/setup/Roster.h"
#include "missions/chainpull/ChainPullEvent.h"
#include "network/cities/Routeinfo.h"
#include "platform/drawing/Display.h"
#include "platform/interface/ScrollView.h"
#include "stage/GameData.h"
#include "trip/TestDriver.h"
#include "trip/TimeData.h"
#include "trip/ending/EndController.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"

namespace {

using screens::isShown;

// Each test begins at the menu with a fresh RunningGame, half a second after it appears. The
// helpers read their pages and data anew at each call, so they stay usable when a page is rebuilt.
class FreeDrive : public testing::Test, protected FreeDriveMenus {
 protected:
  RunningGame game;

  void SetUp() override {
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
  }
  static GameData& trip() { return *MainController::_gameData; }
  static CoupleCard& card(int stop) { return *trainPage().stationButtonList[stop]; }

  // Ends on the train page, with the stops planned and their cards laid out. Choices left out of
  // the argument are not set by the test.
  static void planTrip(const FreeDriveChoice& choice) {
    open();
    choose(choice);
    next();
  }
  // Scrolls the row of stops until a finger reaches the widget.
  template <class Widget>
  static void tapAmongStops(const Ref<Widget>& widget) {
    Ref<ScrollView> row = trainPage().CouplingContainer->findAbove<ScrollView>();
    // Reachability is checked before each move, so a widget already in reach leaves the row where
    // it is. Ten additions of 0.1f need not give exactly 1, so the bound of 1.05 lets the position
    // near 1 through and stops before 1.1.
    for (float share = 0; share < 1.05f && !isReachable(&widget->object()); share += 0.1f)
      row->setHorizontalPosition(share);
    tap(widget);
  }
  // What the cards say: "CHENNAI ORIGIN, ARAKKONAM DESTINATION".
  static std::string stopsShown() {
    std::string all;
    for (const Ref<CoupleCard>& stop : trainPage().stationButtonList)
      all += (all.empty() ? "" : ", ") + stop->station->text + " " + stop->stationType->text;
    return all;
  }
  // One coach id for each stop in travelling order, where -1 means that the train goes on from
  // there without coaches.
  static List<int> coachesAtStops() {
    List<int> coaches;
    for (const Shared<StationListClass>& stop : trip().StationList) coaches.add(stop->coachId);
    return coaches;
  }
  // As if every vehicle of the catalogues could be fetched.
  static void offerWholeCatalogues() {
    for (const Ref<EngineClass>& engine : MainController::engineInfo->engineClass)
      engine->_engineAssetBundleClass->downloadState = DownloadState::not_downloaded;
    for (const Ref<CoachClass>& coach : MainController::coachInfo->coachClass)
      coach->_coachAssetBundleClass->downloadState = DownloadState::not_downloaded;
  }
  // Asks from the topmost layer down, and the order matters: an alert can open while the menu is
  // still the current screen, and would otherwise be reported as "menu". The pages underneath are
  // told apart by whether a finger can reach one of their buttons.
  static std::string whereThePlayerIs() {
    if (AlertWindow::_instance->isOpen()) return AlertWindow::_instance->title->text;
    if (MenuController::ui_manager->_currentScreenNames == ScreenNames::MainMenu) return "menu";
    if (!selectionPage().IsCommonScreenClose()) return selectionPage().selectionHeader->text;
    if (isShown(tripPage().TimeDetail)) return "times";
    if (isReachable(&trainPage().engine->object())) return "train";
    return isReachable(&tripPage().Origin->object()) ? "trip" : "nowhere";
  }
};

TEST_F(FreeDrive, ThreeTapsTakeANewPlayerFromChennaiToArakkonam) {
  open();
  next();
  EXPECT_EQ(stopsShown(), "CHENNAI ORIGIN, ARAKKONAM DESTINATION");
  EXPECT_EQ(trainPage().coachCount->value->text, "6");
  // The trip's clock gains 0.016 h every 4 s.
  const float hours = MainController::_gameData->StationList[1]->arrivalTimer - trip().timer;
  // For a ride of 1.2 h the clock needs 1.2 / 0.016 = 75 steps, which take 300 s, so the card says
  // 5 minutes.
  EXPECT_EQ(trainPage().playingTime->text, "About " + text(rounded(hours / 0.016f * 4 / 60)) + " minutes to drive");

  // While a download is under way the tap must not begin loading the trip. The state is put back
  // afterwards, or the real start below would be held up too.
  MainController::assetInstaller->downloadstate = AssetDownloadState::Downloading;
  next();
  EXPECT_FALSE(DynamicLoad::instance->container->isActive());
  MainController::assetInstaller->downloadstate = AssetDownloadState::Not_downloading;

  // Both values are read before the start, to be compared with what the running trip took over.
  int trips = MainController::gameplayed;
  float hour = trip().timer;
  next();
  const GamePlayTripData& running = *MainController::_gamePlayTripData;
  EXPECT_EQ(MainController::gameplayed, trips + 1);
  EXPECT_EQ(Game::gamemode, GameMode::custom_mode);
  EXPECT_EQ(running.sampleTimer, hour);
  // Stop 0 is where the train stands, so the first target is 1.
  EXPECT_EQ(running.targetStationIndex, 1);
  EXPECT_EQ(running.engineClass->_engineAssetBundleClass->id, trip().engine_id);
  ASSERT_TRUE(runUntil([] { return InputController::everythingInitialised; }));
  EXPECT_TRUE(runUntil([] { return Game::cityId == 1; }));
}

TEST_F(FreeDrive, TheChoicesReachTheTripAndAreThereNextTime) {
  open();
  choose({.from = "Pune", .to = "Surat", .time = DrivingPermitType::Evening, .weather = DrivingPermitType::Fog});
  EXPECT_EQ(trip().weather, 5);
  EXPECT_EQ(tripPage().timeVariant[tripPage().TimerIndex()]->_type, DrivingPermitType::Evening);
  // Turns Pune to Surat round, so the cards of the next page begin with Surat.
  tap(tripPage().swapButton);
  next();
  EXPECT_EQ(stopsShown(), "SURAT ORIGIN, VALSAD STOP, MUMBAI JUNCTION, PUNE DESTINATION");
  // The origin has no arrival time and the destination no departure time; joining the two texts
  // checks both at once.
  EXPECT_EQ(card(0).arrival->text + card(3).departure->text, "----");
  EXPECT_EQ(card(3).arrival->text, TimeData::clockText(trip().StationList[3]->arrivalTimer));

  const float hour = trip().timer;
  pressBack();
  EXPECT_EQ(trip().timer, hour) << "the first page still has what was chosen on it";
  EXPECT_EQ(tripPage().Time->buttonText->text, "EVENING");
  EXPECT_EQ(tripPage().Origin->buttonText->text, "SURAT");
  // The second step back leaves for the menu. Reopened, the page shows the chosen cities in their
  // first order again: the swap lasted for one step back, but not for a new visit.
  pressBack();
  open();
  EXPECT_EQ(tripPage().Origin->buttonText->text, "PUNE");
  EXPECT_EQ(tripPage().destination->buttonText->text, "SURAT");
  EXPECT_EQ(tripPage().Weather->buttonText->text, "FOG");
  // Snow is not on offer, so choose gives up with the selector still open, and the next line has
  // to close it before other buttons can be used.
  EXPECT_THROW(choose({.weather = DrivingPermitType::Snow}), Error);
  tripPage().CloseConditionSelector();

  auto way = [] { return tripPage().Origin->buttonText->text + " > " + tripPage().destination->buttonText->text; };
  // The swap makes it Surat to Pune. Picking Valsad as the destination then changes the origin
  // too, to Arakkonam, while picking Mumbai as the origin afterwards leaves Valsad alone.
  tap(tripPage().swapButton);
  tap(tripPage().destination);
  pick("Valsad");
  EXPECT_EQ(way(), "ARAKKONAM > VALSAD");
  tap(tripPage().Origin);
  pick("Mumbai");
  EXPECT_EQ(way(), "MUMBAI > VALSAD");

  // After this swap Valsad is the origin, and the multi-city page takes it over as its starting
  // point.
  tap(tripPage().swapButton);
  tap(tripPage().tripTypeButton[static_cast<int>(TripType::MultiCity)]);
  EXPECT_EQ(tripPage().Origin->buttonText->text, "VALSAD");
  next();
  EXPECT_EQ(trip().StationList[0]->city, MainController::routeInfo->GetCityClassFromStationName(StationName::Valsad));
}

TEST_F(FreeDrive, EveryWeatherAndHourLiesOnItsPanel) {
  open();
  for (const auto& [choice, cards] :
       {std::pair(tripPage().Weather, tripPage().weatherVariant), std::pair(tripPage().Time, tripPage().timeVariant)}) {
    tap(choice);
    const auto placeOf = [](const SceneObject& widget) { return widget.find<Rectangle>()->worldRect(); };
    // The panel is found from the first card, two levels up, so cards and panel have to keep that
    // nesting.
    const Rect panel = placeOf(*cards[0]->object().parent()->parent());
    for (const Ref<DriveWeatherCard>& card : cards) {
      const Rect place = placeOf(card->object());
      // Cards must keep more than 10 units from either side: on a panel from 100 to 700 a card has
      // to lie between 110 and 690. Only the horizontal place is checked.
      EXPECT_GT(place.x, panel.x + 10) << card->title->text;
      EXPECT_LT(place.x + place.width, panel.x + panel.width - 10) << card->title->text;
    }
    pressBack();
  }
}

TEST_F(FreeDrive, TheSecondHalfOfADoubleTapDoesNotSkipAPage) {
  // The second press comes 0.2 s after the first one, 0.05 s held and 0.15 s released. The longer
  // wait after the second half lets the page settle before it is looked at.
  const auto doubleTap = [](Vector3 place) {
    for (int half : {0, 1}) {
      pressTouch(0, {place.x, place.y});
      runSeconds(0.05f);
      releaseTouch(0);
      runSeconds(half == 0 ? 0.15f : 0.5f);
    }
  };
  // The layout is brought up to date first, since the button's place is measured while the menu is
  // still showing. The same point then serves on each page.
  layOutNow();
  const Vector3 next = CommonPop::_commonPopController->nextB->object().find<Rectangle>()->centre();
  doubleTap(next);  // the menu's tile lies there
  EXPECT_EQ(whereThePlayerIs(), "trip");
  doubleTap(next);
  EXPECT_EQ(whereThePlayerIs(), "train");
  EXPECT_FALSE(DynamicLoad::instance->container->isActive());
}

TEST_F(FreeDrive, OnePressOfBackIsOneStepOnEveryScreenShape) {
  // The display outlives the test, so its size is kept here and restored at the end.
  const int width = Display::width(), height = Display::height();
  for (auto [wide, high] : {std::pair{1280, 720}, {1600, 720}, {1024, 768}}) {
    Display::resize(wide, high);
    runFrame();
    std::string way;
    // Writes down where the player is before each step back, so a press that goes two steps or
    // none shows up as a wrong word in the chain.
    auto back = [&](bool byKey) {
      way += whereThePlayerIs() + " > ";
      byKey ? pressBack() : tap(CommonPop::_commonPopController->backB);
    };
    // The 1600 wide shape uses the button on the screen for the steps that allow either way; the
    // others use the key.
    bool byKey = wide != 1600;
    open();
    tap(tripPage().Time);
    back(true);
    tap(tripPage().destination);
    back(byKey);
    next();
    tap(trainPage().compartment);
    // Three steps lead from the coach list over the train and trip pages to the menu. The two
    // after it open the exit question and close it again.
    for (int i = 0; i < 3; ++i) back(byKey);
    for (int i = 0; i < 2; ++i) back(true);
    EXPECT_EQ(way + whereThePlayerIs(),
              "times > SELECT DESTINATION > SELECT COACH > train > trip > menu > EXIT > menu");
  }
  Display::resize(width, height);
}

TEST_F(FreeDrive, EveryOfferedDestinationHasAWay) {
  open();
  DriveRouteController& routes = *DriveScreenController::instance->_driveRouteController;
  // Has to happen before the list of starting cities is built on the next lines. Ahmedabad itself
  // stays open, so it is still counted among the starts.
  MainController::routeInfo->GetCityClassFromStationName(StationName::Anand)->_availableState =
      AvailableState::notAvailable;  // Ahmedabad lies behind it
  routes.FromRouteCountrySelection();
  ASSERT_EQ(routes.fromRoutes.count(), openCities());
  for (int from = 0; from < routes.fromRoutes.count(); ++from) {
    routes.RouteSelection(from, 1, 0);
    bool isCutOff = routes.fromSelection->cityId == StationName::Ahmedabad;
    // From any other city two open ones are missing, the start itself and Ahmedabad: 10 open
    // cities would give 8 destinations.
    EXPECT_EQ(routes.toRoutes.count(), isCutOff ? 0 : openCities() - 2);
    // Runs once even without destinations, so that the cut-off city is also shown to produce no
    // plan.
    for (int to = 0; to < std::max(routes.toRoutes.count(), 1); ++to) {
      routes.RouteSelection(to, 0, 0);
      // Without this a plan left from the previous pair could pass for the new one.
      trip().StationList.clear();
      routes.DataStoredIngameData();
      ASSERT_EQ(trip().StationList.empty(), isCutOff) << from << " to " << to;
      if (isCutOff) continue;
      EXPECT_EQ(trip().StationList.back()->city, routes.toRoutes[to]);
    }
  }
}

TEST_F(FreeDrive, TheWayBackComesAndGoesWithItsSkippedStops) {
  planTrip({.to = "Vaaniyambadi", .roundTrip = true});
  EXPECT_EQ(stopsShown(), "CHENNAI ORIGIN, ARAKKONAM STOP, VAANIYAMBADI ROTATE, ARAKKONAM STOP, CHENNAI DESTINATION");
  // The origin and the turning point show no check box, so they cannot be skipped.
  for (int stop : {0, 2}) EXPECT_FALSE(isShown(card(stop).checkCanvasGroup));
  tapAmongStops(card(1).check);
  EXPECT_EQ(card(1).arrival->text + card(1).departure->text, "----");

  // Without the way back the five cards shrink to three and the last one no longer turns. The
  // skipped stop stays skipped, and when the way back returns it is skipped there too, at 1 and at
  // 3.
  tapAmongStops(trainPage().roundTrip->toggle);
  EXPECT_EQ(stopsShown(), "CHENNAI ORIGIN, ARAKKONAM SKIP, VAANIYAMBADI DESTINATION");
  EXPECT_EQ(trip().StationList.back()->stopState, StopState::none);
  tapAmongStops(trainPage().roundTrip->toggle);
  EXPECT_EQ(stopsShown(), "CHENNAI ORIGIN, ARAKKONAM SKIP, VAANIYAMBADI ROTATE, ARAKKONAM SKIP, CHENNAI DESTINATION");
  next();
  // Stop 1 is skipped, so the train heads for 2 first.
  EXPECT_EQ(MainController::_gamePlayTripData->targetStationIndex, 2);
}

TEST_F(FreeDrive, CoachesAreLeftBehindAndTakenOnWhereTheTrainTurns) {
  planTrip({.to = "Vaaniyambadi", .roundTrip = true});
  const int coach = trip().coach_id;
  // The buttons for coaches stay hidden until coupling is switched on.
  EXPECT_FALSE(isShown(card(1).actionCanvasGroup));
  tap(trainPage().Coupling->toggle);

  tapAmongStops(card(1).action);
  // Coaches left at stop 1 are missing from there to the end of the trip; only the origin still
  // has them.
  EXPECT_EQ(coachesAtStops(), (List<int>{coach, -1, -1, -1, -1}));
  EXPECT_EQ(card(1).actionStatus->text + " " + card(2).actionStatus->text, "CANCEL COUPLE");
  EXPECT_FALSE(card(3).action->isUsable());
  // Coaches taken on at the turning point are carried to each later stop, so 2, 3 and 4 get the
  // same id.
  tapAmongStops(card(2).action);
  int taken = coachesAtStops()[2];
  EXPECT_GT(taken, 0);
  EXPECT_EQ(coachesAtStops(), (List<int>{coach, -1, taken, taken, taken}));
  tap(trainPage().engine);
  pick(Roster::engines().entries[2].name);
  runSeconds(0.5f);
  EXPECT_EQ(coachesAtStops(), (List<int>{coach, -1, taken, taken, taken})) << "another engine does the same work";
  // Cancelling the first step also drops the coupling that followed it, and the five stops have
  // the first coach again.
  tapAmongStops(card(1).action);
  EXPECT_EQ(coachesAtStops(), List<int>(5, coach));

  tapAmongStops(trainPage().roundTrip->toggle);
  runSeconds(0.5f);  // the shorter row comes into view
  // The coaches are left behind while the trip has only three stops, so the way back added next
  // must carry on without them.
  tapAmongStops(card(1).action);
  tapAmongStops(trainPage().roundTrip->toggle);
  EXPECT_EQ(coachesAtStops(), (List<int>{coach, -1, -1, -1, -1})) << "the way home does not bring them back";
  // Switching coupling off takes back all work with coaches, so the first coach runs through once
  // more.
  tap(trainPage().Coupling->toggle);
  EXPECT_EQ(coachesAtStops(), List<int>(5, coach));
  EXPECT_EQ(trip().StationList[1]->trainState, TrainState::none);
}

TEST_F(FreeDrive, TheNumberOfCoachesFollowsTheQualityLevel) {
  open();
  // Each pair is a quality level and the most coaches it allows. The level is set before the train
  // page opens, and going back at the end of the round lets the next level take effect.
  for (auto [quality, most] : {std::pair{2, 8}, {3, 10}, {4, 15}}) {
    MainController::optionData->graphicsData[0].graphicsLevel = quality;
    next();
    // From 6 coaches it takes 9 taps to reach even the highest limit of 15, so with ten the limit
    // itself has to stop the count. The same holds on the way down, where 6 is the least.
    for (int i = 0; i < 10; ++i) game.tap(&trainPage().coachCount->positive->object());
    EXPECT_EQ(trip().number_of_cars, most);
    EXPECT_LT(trainPage().coachCount->positive->object().find<CanvasGroup>()->alpha, 1) << "it looks faded";
    for (int i = 0; i < 10; ++i) game.tap(&trainPage().coachCount->negative->object());
    EXPECT_EQ(trainPage().coachCount->value->text, "6");
    pressBack();
  }
}

TEST_F(FreeDrive, EnginesWithoutCoaches) {
  offerWholeCatalogues();
  const RosterEntry trainSet = Roster::engines().entries[0];  // a new player does not own it
  // The entry's position is its index in the catalogue, which need not be its place in the list of
  // engines.
  EngineClass& catalogued = *MainController::engineInfo->engineClass[trainSet.position];
  // Marks the engine as one that runs without separate coaches, before the page is opened.
  catalogued.combineType = Combine::Combined;
  planTrip({});
  const int coach = trip().coach_id;

  // Taking the coaches off empties both stops and puts the count out of reach; switching back
  // restores the same coach.
  tap(trainPage().engineOnly->toggle);
  EXPECT_EQ(coachesAtStops(), (List<int>{-1, -1}));
  EXPECT_TRUE(trip().StationList[0]->isEngineOnly);
  EXPECT_FALSE(isReachable(&trainPage().coachCount->positive->object()));
  tap(trainPage().engineOnly->toggle);
  EXPECT_EQ(coachesAtStops(), (List<int>{coach, coach}));

  tap(trainPage().engine);
  pick(trainSet.name);
  EXPECT_EQ(trip().StationList[1]->engineId, trainSet.id);
  EXPECT_EQ(coachesAtStops(), (List<int>{-1, -1}));
  EXPECT_EQ(trainPage().engine->anchorPos->anchoredPosition().x, -260);

  // Going back and on again plans the trip anew with the standard engine. Its coaches and their
  // count return with it.
  pressBack();
  next();
  EXPECT_EQ(trip().engine_id, Roster::engines().standard().id);
  EXPECT_GT(trip().coach_id, 0);
  EXPECT_TRUE(isReachable(&trainPage().coachCount->positive->object()));
}

TEST_F(FreeDrive, AVehicleWithoutAModelIsNotOffered) {
  // The engine has to be on offer before the count is taken, or its removal would not change the
  // number.
  offerWholeCatalogues();
  int all = Roster::engines().entries.count();
  AssetBundleClass& package = *MainController::engineInfo->engineClass[1]->_engineAssetBundleClass;
  package.downloadState = DownloadState::built_in;
  package.local_link = "Engine and Compartments/Unbuilt";
  EXPECT_EQ(Roster::engines().entries.count(), all - 1);
  EXPECT_NE(Roster::engines().standard().id, package.id);
}

TEST_F(FreeDrive, SomebodyPullsTheAlarmChainBehindOneOfTheStopsIfThePlayerAsksForIt) {
  planTrip({.from = "Pune", .to = "Surat"});
  ASSERT_EQ(stopsShown(), "PUNE ORIGIN, MUMBAI JUNCTION, VALSAD STOP, SURAT DESTINATION");
  tapAmongStops(card(2).check);  // the train runs through
  tapAmongStops(trainPage().alarmChain->toggle);
  std::set<int> stops;
  const auto marked = [](const Shared<StationListClass>& stop) {
    return stop->eventEnumForStation == EventCustom::ChainPull;
  };
  // The stop is drawn at random, so one draw proves little: were both stops equally likely, forty
  // draws would miss one of them only about once in 550 billion runs. Exactly one mark after each
  // draw also means that the earlier mark is cleared.
  for (int i = 0; i < 40; ++i) {
    stopPlan::planChainPull(trip().StationList, true);
    EXPECT_EQ(std::ranges::count_if(trip().StationList, marked), 1);
    stops.insert(static_cast<int>(std::ranges::find_if(trip().StationList, marked) - trip().StationList.begin()));
  }
  // The chain is pulled after the marked stop, which rules out 3, the destination, and 2, where
  // the train does not halt.
  EXPECT_EQ(stops, (std::set{0, 1}));
  next();
  EXPECT_EQ(std::ranges::count_if(trip().StationList, marked), 1);
}

TEST_F(FreeDrive, APulledChainStopsTheTrainAndTheTripStillComesToItsEnd) {
  planTrip({});
  tapAmongStops(trainPage().alarmChain->toggle);
  next();
  TestDriver driver;
  driver.startEngine();
  ASSERT_TRUE(driver.driveUntil([] {
    const Ref<ChainPullEvent> mission = currentMission<ChainPullEvent>();
    // There may be no such mission yet, so it is tested before its field is read.
    return mission && mission->mustStand;
  }));
  // Only after the guard's message does the test drive on to the end.
  ASSERT_TRUE(driver.driveUntil([] {
    return Game::inputController->messageSystem->activeCard->messageIndex == MessageId::chainPullHandled;
  })) << "the driver waits for the guard's word";
  driver.driveToTheEnd();
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  leaveEndScreen();
}

}  // namespace
