// Other trains in a real trip: which ones are placed, and the card of the one that holds the player up.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "content/AllAssetManager.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "network/cities/Routeinfo.h"
#include "network/routing/TrainPathFinder.h"
#include "network/track/TrackChangeTechController.h"
#include "presentation/cameras/RenderCamController.h"
#include "presentation/cameras/TrainWaitCardData.h"
#include "presentation/sound/TrainSoundManager.h"
#include "trains/ai/AITrainAssistant.h"
#include "trains/ai/AITrainManager.h"
#include "trains/building/TrainManager.h"
#include "trip/HeldUp.h"
#include "trip/TestDriver.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/messages/MessageCard.h"
#include "trip/messages/MessageSystem.h"

namespace {

// Opens real trips with a chosen amount of other trains and checks which ones are placed, when
// they set off and how one that stands in the way is shown and removed. A test calls prepare,
// changes the content if it has to, and then place, because the trains are chosen and put on the
// line while the trip opens. What it looks at afterwards is reached through shared statics such as
// Game::AITrains and Game::player. A Ref to a train turns false once that train has been
// destroyed, and the test of the card relies on this.
struct Traffic : testing::Test {
  RunningTrip trip;
  TestDriver driver;

  void prepare(int traffic) {
    ASSERT_TRUE(trip.prepare({.traffic = traffic}));
    // Seeding comes after trip.prepare, so whatever that draws cannot shift the numbers the
    // placing gets.
    rng().seed(3);
  }
  void place() {
    ASSERT_TRUE(trip.open());
    // Placing runs on over several frames, so the trains are counted only after it has had time to
    // finish.
    runSeconds(4);
  }
  static RenderCamController& card() { return *RunningTrip::hub().renderController; }
  // The same id comes back as the engineID of a placed train and is what a stop's _aiDetails ask
  // for, so the tests compare these numbers and not the enum.
  static int packageOf(TrainEngine engine) {
    return MainController::allAssetManager->GetEngineClassFromCareer(engine)->id;
  }
};

TEST_F(Traffic, ARivalWouldFindAFreePlatformAndANumberOfItsOwn) {
  prepare(0);
  place();
  std::set<int> numbers;
  // Five draws from 0 to 4 must give five different numbers: a single repeat would leave the set
  // with four.
  for (int rival = 0; rival < 5; ++rival) {
    Game::getUniqueID(0, 5);
    numbers.insert(Game::uniqueID);
  }
  EXPECT_EQ(numbers, (std::set{0, 1, 2, 3, 4}));

  const int players = static_cast<int>(Game::trainManager->allengineData[0]->platformId);
  // With the player on platform 2, the list {2, 9} leaves 9, while {2} and the empty list leave
  // nothing and give -1.
  for (auto [platforms, free] : {std::pair{List<int>{players, 9}, 9}, {{players}, -1}, {{}, -1}}) {
    CityClass& city = *trip.record().currentStop().city;
    // Both directions get the same list, so the answer does not depend on the side on which the
    // next stop lies.
    for (List<CityConnectionData>* ways : {&city.next_cities, &city.previous_cities})
      for (CityConnectionData& way : *ways) way.racingPlatformID = platforms;
    EXPECT_EQ(Game::GetPlatFormId(), free);
  }
}

TEST_F(Traffic, IsMadeOfOwnedAndInstalledPassengerEnginesAndWaitsForThePlayersPath) {
  prepare(2);
  trip.ownEveryVehicle();
  // All three packages are owned and installed, but the WAG9 hauls goods. That is why the loop
  // below accepts only the first two ids.
  const List<int> installed{packageOf(TrainEngine::WAP7), packageOf(TrainEngine::Train_18),
                            packageOf(TrainEngine::WAG9)};
  // The other packages have to lose their installed state before place, as the engines are picked
  // during the opening.
  for (const Ref<EngineClass>& engine : MainController::engineInfo->engineClass)
    if (AssetBundleClass& package = *engine->object().find<AssetBundleClass>(); !installed.contains(package.id))
      package.downloadState = DownloadState::not_downloaded;
  place();
  // Stops the test when there are too few trains, since the loop below would pass on an empty
  // list.
  ASSERT_GE(Game::AITrains.count(), 4);
  List<std::string> names;
  for (const Ref<AITrainManager>& train : Game::AITrains) {
    EXPECT_TRUE(train->engineID == installed[0] || train->engineID == installed[1]) << train->trainRealName;
    EXPECT_TRUE(train->object().name().starts_with("trainAI "));
    EXPECT_FALSE(names.contains(train->trainName));
    names.add(train->trainName);
    EXPECT_FALSE(train->trainController->pathFinder->selected_path);
    // A train at station 1 is heard and shows its model. Trains placed further on exist as well,
    // but stay silent and hidden until later.
    const bool isNear = train->aiTrainAssistant->spawnStation == 1;
    EXPECT_EQ(train->soundActive, isNear);
    EXPECT_EQ(train->_trainData->engine->object().child(0)->child("model")->isActiveInScene(), isNear);
  }
  // The player's own train is registered in the same list, hence one more than the others.
  EXPECT_EQ(TrackChangeTechController::trackManager->train_list.count(), Game::AITrains.count() + 1);

  Ref<AITrainManager> neighbour = Game::AITrains[0];
  // No other train had a path up to here. Once the player's engine runs, the neighbour sounds its
  // horn and has a path by then.
  driver.startEngine();
  EXPECT_TRUE(runUntil([&] { return neighbour->soundManager->hornSound->isPlaying(); }));
  EXPECT_TRUE(neighbour->trainController->pathFinder->selected_path);
}

TEST_F(Traffic, AtItsLightestSparesTheFirstStation) {
  prepare(0);
  place();
  // Traffic 0 still means a few trains, whereas -1, as used further down, stands for an empty
  // line.
  EXPECT_TRUE(Game::AITrains.count() >= 1 && Game::AITrains.count() <= 3) << Game::AITrains.count();
  for (const Ref<AITrainManager>& train : Game::AITrains) EXPECT_NE(train->aiTrainAssistant->spawnStation, 1);
}

TEST_F(Traffic, ALevelWithoutRandomTrainsStillGetsThoseThatItsStopsAskFor) {
  // A career trip cannot start without a career week, so the level takes over a free drive on an empty line.
  prepare(-1);
  place();
  // The flag is set before the stations are fetched again, so that the list is drawn from cities
  // that already allow trains.
  for (const Ref<CityClass>& city : MainController::routeInfo->cities) city->isAISpawn = true;
  Game::AI_Stations = MainController::routeInfo->GetCityClassesFromRouteId(MainController::_gameData->route_id, true);
  Game::gamemode = GameMode::career_mode;
  trip.record()._gameDataForCareerWeekDays = Shared<GameDataForCareerWeekDays>::make();
  // With no random trains asked for, the one counted below can come only from the stop's own
  // request.
  trip.record()._gameDataForCareerWeekDays->aiCount = 0;
  // The 3 comes back as the spawnStation of the train and the package id as its engineID.
  MainController::_gameData->StationList[1]->_aiDetails = {{3, packageOf(TrainEngine::WDG4), 0}};
  Ref<Game> game = Game::GameScene->findBelow<Game>();
  // The trip is already open, so the placing is started a second time by hand to read the changed
  // level.
  game->start(game->SpawnEnemy());
  runSeconds(3);
  ASSERT_EQ(Game::AITrains.count(), 1);
  EXPECT_EQ(Game::AITrains[0]->engineID, packageOf(TrainEngine::WDG4));
  EXPECT_EQ(Game::AITrains[0]->aiTrainAssistant->spawnStation, 3);
  EXPECT_TRUE(Game::AITrains[0]->_trainData->engine->isAiStationAssigned);
}

TEST_F(Traffic, ATrainThatCannotBeBuiltHoldsUpNoOther) {
  prepare(-1);
  place();
  Game& game = *findInScenes<Game>();
  const Ref<CityClass> city = MainController::routeInfo->GetCityClassFromStationName(StationName::Arakkonam);
  // The complaint is announced before the spawn that raises it.
  expectComplaint("there is no EngineClass");
  // A package on an object that carries no EngineClass makes the building fail halfway.
  game.engineclassList = {SceneObject::make("damaged")->add<AssetBundleClass>()};
  game.start(game.spawnTrain(city, {}));
  runSeconds(3);
  EXPECT_FALSE(game.spawnTrainCheck) << "coaches that wait to be fetched are placed by the same builder";
}

TEST_F(Traffic, TheCardNamesTheTrainInTheWayAndRemovesItOnceItHasStoodForFiveSeconds) {
  prepare(2);
  place();
  Ref<AITrainManager> blocker = sendNeighbourAhead();
  driver.startEngine();
  ASSERT_TRUE(runUntil([] { return card().isRenderCamActive; }, 3));
  runSeconds(2);
  EXPECT_TRUE(card().container->active());
  EXPECT_EQ(card().allCards[0]->train->text, blocker->trainNameDetails);
  EXPECT_EQ(trip.hub().messageSystem->specialActiveCard->header->text,
            "Waiting For <b>" + blocker->trainNameDetails + "</b>");
  // Pausing hides the card without ending it: the container returns on resuming while the train
  // still stands in the way.
  trip.hub().pauseMenuManager->pauseEvent.raise(true);
  EXPECT_FALSE(card().container->active());
  trip.hub().pauseMenuManager->pauseEvent.raise(false);
  EXPECT_TRUE(card().container->active());

  // A short halt is forgiven, and does not shorten the next one.
  breakDown(*blocker);
  // The train stands for 3 seconds, runs for 2 and stands for 4.5. A count that carried on from
  // the first halt would reach 7.5 and have removed it by the check that follows.
  runSeconds(3);
  blocker->runningState = AIRunningState::Run;
  runSeconds(2);
  breakDown(*blocker);
  runSeconds(4.5f);
  ASSERT_TRUE(blocker);
  // The 2 seconds allowed here take the second halt from 4.5 past the limit of 5.
  EXPECT_TRUE(runUntil([&] { return !blocker; }, 2));
  EXPECT_TRUE(runUntil([] { return !card().isRenderCamActive; }, 5));
  runSeconds(1);
  EXPECT_NE(trip.hub().messageSystem->specialActiveCard->messageIndex, 50);
}

TEST_F(Traffic, APlayerWhoComesTooFastToAHeldSignalIsBraked) {
  prepare(2);
  place();
  Ref<AITrainManager> blocker = sendNeighbourAhead();
  // The neighbour gets a long lead before it breaks down, which gives the player room to pick up
  // speed.
  ASSERT_TRUE(runUntil([&] { return distance(blocker->object().position(), Game::player->position()) > 1850; }, 200));
  breakDown(*blocker);
  driver.startEngine();
  driver.setThrottle(100);
  // The throttle was set to 100 and the test does not touch it again, so a count of 0 shows that
  // the game has taken it back.
  ASSERT_TRUE(runUntil([&] { return trip.hub().drivingControls->accCounter == 0; }, 200));
  // The distance at which the game steps in grows with the speed: at 60 it should be about 75, and
  // anything from 65 to 85 passes.
  EXPECT_NEAR(trip.driver().dist_to_trackitem[3], PlayerTrainManager::speed + 15, 10);
  EXPECT_EQ(TestDriver::read().toRedSignal.has_value(), true);
}

}  // namespace
