#include "trip/doors/AtThePlatform.h"

#include "content/AllAssetManager.h"
#include "freedrive/FreeDriveMenus.h"
#include "freedrive/setup/CoupleCard.h"
#include "freedrive/setup/StopPlan.h"
#include "network/cities/Routeinfo.h"
#include "network/followers/CompartmentController.h"
#include "presentation/sound/TrainTrackSoundSystem.h"
#include "trains/parts/SideDetect.h"
#include "trains/parts/TrainLength.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DoorControl.h"
#include "trip/coupling/CoupleDeCoupleController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/ending/EndController.h"

namespace {

struct Coupling : AtThePlatform {
  static CoupleDeCoupleController& coupling() { return *hub().coupleDeCoupleController; }
  static GameData& plan() { return *MainController::_gameData; }
  static int coaches() { return train().currentCoach->trainModel.count(); }
  static int idOf(TrainCoach coach) { return MainController::allAssetManager->GetCoachClassFromCareer(coach)->id; }

  // The engine fetches coaches from Arakkonam.
  void prepareFetching(TrainCoach coach = TrainCoach::ICF_Blue) {
    ASSERT_TRUE(prepare({.via = {StationName::Chennai, StationName::Arakkonam, StationName::Chennai}}));
    stopPlan::setCoachWork(plan().StationList, 1, TrainState::couple, idOf(coach));
  }

  // Each unit is drawn at its full length directly behind the one before, and the chain of points ends with the last.
  static void expectOneTrain() {
    Ref<TrainUnit> point = Game::player->find<TrainUnit>();
    for (const Ref<CompartmentData>& unit : train().units()) {
      const Ref<CompartmentController> next = point->behind();
      ASSERT_TRUE(next);
      const Vector3 front = point->object().position(), rear = next->object().position();
      EXPECT_NEAR(distance(front, rear), unit->lengthData->length, 0.15f) << unit->object().name();
      EXPECT_LT(distance(unit->object().position(), (front + rear) / 2), 0.01f) << unit->object().name();
      const bool turned = unit->lengthData->CoachType == CoachModel::Engine && plan().direction == SideDetection::Back;
      EXPECT_EQ(dot(unit->object().forward(), rear - front) < 0, turned) << unit->object().name();
      point = next;
    }
    EXPECT_FALSE(point->behind());
  }

  static void expectViewOf(Vector3 coupler) {
    EXPECT_EQ(cameras()._category, CameraCategory::CouplingDecoupling);
    const Vector3 toCoupler = coupler + Vector3{0, 0.55f, 0} - camera().position();
    EXPECT_LT(length(toCoupler), 6);
    EXPECT_GT(dot(normalized(toCoupler), camera().forward()), 0.95f);
  }
  static Vector3 rearOfEngines() { return train().engine->train_points.back()->position(); }
};

TEST_F(Coupling, ARoundTripFromTheSetUpLeavesCoachesBehindAndFetchesOthers) {
  using Menus = FreeDriveMenus;
  ASSERT_TRUE(game.startAtMenu());
  Menus::open();
  Menus::choose({.to = "Vaaniyambadi", .roundTrip = true});
  Menus::next();
  Menus::tap(Menus::trainPage().Coupling->toggle);
  for (int stop : {1, 2}) Menus::trainPage().stationButtonList[stop]->action->clicked.raise();
  Menus::next();
  ASSERT_TRUE(waitForTrip());
  player.startEngine();

  List<int> coachesOnLeg;
  for (int leg = 0; leg < 4; ++leg) {
    ASSERT_TRUE(player.driveUntil([] { return PlayerTrainManager::speed > 10; }, 300)) << leg;
    coachesOnLeg.add(coaches());
    EXPECT_EQ(doorMessages(), List<int>{MessageId::doorOpenedCorrectly}) << leg;
    expectOneTrain();
    ASSERT_TRUE(player.driveToNextStop()) << leg;
  }
  player.driveToTheEnd();
  EXPECT_EQ(MainController::endResult, TripResult::completed);
  const int full = plan().number_of_cars;
  EXPECT_EQ(coachesOnLeg, (List<int>{full, 0, full, full}));
}

TEST_F(Coupling, WorksWithEitherEndLeadingAndDoubleHeaded) {
  using enum StationName;
  const struct {
    SideDetection leading;
    bool doubleHeaded;
    int count;
    List<StationName> via;
  } trains[] = {{SideDetection::Back, false, 6, {Vaaniyambadi, Chennai, Arakkonam}},
                {SideDetection::Front, true, 15, {Vaaniyambadi, Chennai, Arakkonam}},
                {SideDetection::Back, true, 15, {Chennai, Vaaniyambadi, Arakkonam}}};
  for (const auto& [leading, doubleHeaded, count, via] : trains) {
    SCOPED_TRACE(nameOf(leading) + (doubleHeaded ? ", double-headed" : ""));
    ASSERT_TRUE(prepare({.via = via, .coach = TrainCoach::Boxcar, .coaches = count}));
    plan().direction = leading;
    plan().is_DoubleEngine = doubleHeaded;
    stopPlan::setCoachWork(plan().StationList, 1, TrainState::deCouple, stopPlan::noCoach);
    stopPlan::setCoachWork(plan().StationList, 2, TrainState::couple, idOf(TrainCoach::LHB_Shatabdi));
    ASSERT_TRUE(open());
    player.startEngine();

    arrive();
    player.waitFor("the button", TestDriver::offersCoupling);
    EXPECT_EQ(coupling().couple_Status->text, "DECOUPLE");
    const Ref<CompartmentData> wagon = train().currentCoach->trainModel[0];
    const Vector3 siding = wagon->object().position();
    const float loaded = driver().powerCalculator->weight;
    player.pressCoupling();
    player.wait(1);
    expectViewOf(rearOfEngines());
    ASSERT_TRUE(player.driveUntil([] { return PlayerTrainManager::speed > 30; }, 60));
    expectOneTrain();
    EXPECT_EQ(coaches(), 0);
    const float alone = driver().powerCalculator->weight;
    EXPECT_LT(alone, loaded) << "a light engine pulls away faster";
    EXPECT_EQ(plan().coach_id, -1);
    EXPECT_LT(distance(wagon->object().position(), siding), 0.01f);

    arrive();
    EXPECT_FALSE(wagon);
    player.wait(0.5f);
    expectViewOf(Game::player->position());
    const Direction arrival = driver().trainController->direction;
    player.pressCoupling();
    player.wait(1);
    expectViewOf(rearOfEngines());
    expectOneTrain();
    EXPECT_EQ(driver().trainController->direction, opposite(arrival));
    EXPECT_EQ(plan().direction, leading);
    EXPECT_EQ(coaches(), count);
    EXPECT_GT(driver().powerCalculator->weight, alone);
    arrive();
    EXPECT_EQ(hub().FindCabObject(CabItemCategory::instLight)->_status, CabObject::status::on);
    expectOneTrain();
  }
}

TEST_F(Coupling, APauseNeitherLosesTheButtonNorOffersItTwice) {
  withCrowds = true;
  player.doorsOpenFor = 20;
  prepareFetching();
  ASSERT_TRUE(open());
  player.startEngine();
  arrive();
  player.waitFor("the button", TestDriver::offersCoupling);
  pauseFor(1);
  player.pressCoupling();
  pauseFor(0.2f);
  EXPECT_TRUE(coupling().isCouple_DeCouple);
  EXPECT_FALSE(TestDriver::offersCoupling());
  leaveTheWindowFor(4);  // the operation ends meanwhile

  // The doors of the new coaches are worked once, and the view is left at its usual width.
  ASSERT_TRUE(player.driveUntil([] { return PlayerTrainManager::speed > 30; }, 60));
  EXPECT_EQ(doorMessages(), List<int>{MessageId::doorOpenedCorrectly});
  EXPECT_GT(record().passengerCount, 0) << "nobody has boarded the new coaches";
  EXPECT_EQ(cameras().mainCamera->fieldOfView, 60);
  EXPECT_EQ(cameras().currentallAngle, CameraPermitType::Front);
  expectOneTrain();
}

TEST_F(Coupling, QuittingAtTheCoachesLeavesTheNextTripAsTheFirst) {
  for (bool pressed : {false, true, false}) {
    prepareFetching(TrainCoach::Tanker);
    ASSERT_TRUE(open());
    player.startEngine();
    arrive();
    player.waitFor("the button", TestDriver::offersCoupling);
    if (pressed) player.pressCoupling();
    quit();
    EXPECT_EQ(plan().direction, SideDetection::Front);
  }
}

TEST_F(Coupling, CoachesThatTheTrainBringsMakeWayForTheWaitingOnes) {
  ASSERT_TRUE(prepare({.via = {StationName::Chennai, StationName::Vaaniyambadi, StationName::Arakkonam}}));
  stopPlan::setCoachWork(plan().StationList, 2, TrainState::couple, idOf(TrainCoach::Gondola));
  ASSERT_TRUE(open());
  player.startEngine();
  for (int leg = 0; leg < 2; ++leg) arrive();
  ASSERT_TRUE(player.driveUntil([] { return PlayerTrainManager::speed > 30; }, 60));
  EXPECT_EQ(train().currentCoach->trainModel[0]->lengthData->CoachType, CoachModel::Freight);
  EXPECT_EQ(doorMessages(), List<int>{});
  EXPECT_FALSE(TestDriver::offersDoors());
  expectOneTrain();
}

TEST_F(Coupling, TheNextStopRemovesLeftCoachesButNotTheCameraOnThem) {
  ASSERT_TRUE(prepare({.via = {StationName::Chennai, StationName::Vaaniyambadi}}));
  stopPlan::setCoachWork(plan().StationList, 1, TrainState::deCouple, stopPlan::noCoach);
  ASSERT_TRUE(open());
  player.startEngine();
  arrive();
  const Ref<SceneObject> coach = train().currentCoach->trainModel[0]->object();
  ASSERT_TRUE(player.driveUntil([] { return PlayerTrainManager::speed > 30; }, 60));
  for (const TrackAudioData& wheels : coach->findBelow<TrainTrackSoundSystem>(Among::all)->_trackAudioData)
    EXPECT_FALSE(wheels.audioClips->isPlaying()) << "it stands where it was left";
  pauseFor(0.2f);
  EXPECT_FALSE(doors().doorControl->container->isActive()) << "a light engine has no door panel";
  arrive();
  EXPECT_FALSE(coach);

  // A stop changes the view by itself, so the camera is put aboard by hand.
  Ref<SceneObject> set = SceneObject::make("train set");
  set->add<TrainParentData>();
  camera().setParent(SceneObject::make("coach", set));
  CoupleDeCoupleController::DestroyCoaches(*set);
  EXPECT_TRUE(cameras().mainCamera);
}

TEST_F(Coupling, CoachesLeftAtAChangeOfRouteDoNotComeBack) {
  ASSERT_TRUE(prepare({.via = {StationName::Vaaniyambadi, StationName::Anantapur}}));
  ASSERT_EQ(plan().StationList[1]->stopState, StopState::change);
  stopPlan::setCoachWork(plan().StationList, 1, TrainState::deCouple, stopPlan::noCoach);
  ASSERT_TRUE(open());
  player.startEngine();
  arrive();
  const Ref<SceneObject> firstTrain = Game::player;
  ASSERT_TRUE(player.driveUntil([&] { return !firstTrain && PlayerTrainManager::speed > 30; }, 90));
  EXPECT_EQ(coaches(), 0);
  expectOneTrain();
}

TEST_F(Coupling, TheShortcutToTheNextLegOpensTheNextRoute) {
  ASSERT_TRUE(start({.via = {StationName::Vaaniyambadi, StationName::Anantapur}}));
  player.startEngine();
  arrive();
  const Ref<SceneObject> firstTrain = Game::player;
  driver().stationStopController->AfterCouplingChangeStation();
  EXPECT_EQ(record().currentStationIndex, 1);
  EXPECT_EQ(plan().route_id, 1);
  EXPECT_TRUE(runUntil([&] { return !firstTrain; }, 4.5f)) << "the stop itself waits 5 s for the doors";
}

// Takes minutes. Run it after changing the routes: tests --gtest_also_run_disabled_tests --gtest_filter='Coupling.*'
TEST_F(Coupling, DISABLED_TheLongestTrainIsFetchedFromEveryStation) {
  ASSERT_TRUE(prepare());
  List<List<StationName>> trips;
  for (const Ref<CityClass>& city : MainController::routeInfo->cities)
    for (const auto& neighbours : {city->previous_cities, city->next_cities})
      for (const CityConnectionData& next : neighbours) trips.add({city->cityId, next.City->cityId, city->cityId});
  for (const List<StationName>& via : trips) {
    SCOPED_TRACE(nameOf(via[0]) + " to " + nameOf(via[1]));
    ASSERT_TRUE(prepare({.via = via, .coaches = 15}));
    plan().is_DoubleEngine = true;
    stopPlan::setCoachWork(plan().StationList, 1, TrainState::couple, idOf(TrainCoach::LHB_Rajdhani));
    ASSERT_TRUE(open());
    player.startEngine();
    arrive();
    EXPECT_TRUE(player.driveUntil([] { return coaches() > 0 && PlayerTrainManager::speed > 60; }, 200));
    expectOneTrain();
  }
}

}  // namespace
