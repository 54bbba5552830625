// The levels of the seasons, from their first talk to the next level, by touches alone.
#include <gtest/gtest.h>

#include "Complaints.h"
#include "career/SeasonMenus.h"
#include "events/SeasonTrip.h"
#include "events/help/BarFillSystem.h"
#include "missions/chainpull/ChainPullEventSeason.h"
#include "missions/elephants/AnimalCrossingEvent.h"
#include "missions/filming/FilmShootEvent.h"
#include "missions/firstday/ClosingGate.h"
#include "missions/firstday/FirstDayEvent.h"
#include "missions/maintenance/MaintenanceSeason.h"
#include "missions/passenger/PregnantLadyEvent.h"
#include "presentation/cameras/CameraController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/DrivingController.h"
#include "trip/ending/EndController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/ObjectivesCanvasController.h"

namespace {

struct SeasonLevels : testing::Test {
  SeasonTrip level;
  TestDriver& driver = level.driver;

  static State_Chapter_Level stateOf(EventEnum story) {
    return MainController::seasonCareerData->GetChapterStateLevel(story);
  }
  static bool isTalkedTo() { return conversations().isTalking(); }
  static bool wasSaid(const std::string& line) {
    return std::ranges::count(conversations()._communicationHistory, line, &History::content) == 1;
  }
  void expectTheMenuAndASoundFreeDrive() {
    ASSERT_TRUE(level.trip.waitForMenu());
    ASSERT_TRUE(level.trip.start());
    ASSERT_TRUE(level.trip.startEngine());
    EXPECT_EQ(timeScale(), 1);
    EXPECT_EQ(Listener::volume, 1);
    EXPECT_TRUE(RunningTrip::hub().drivingControls->container->isActiveInScene());
    EXPECT_FALSE(currentMission<EventBaseClass>());
  }
};

TEST_F(SeasonLevels, FromTheMainMenuToTheNextLevelsCardThroughARestart) {
  constexpr int trackGang = 2, next = 3;
  const auto openMenu = [&] {
    ASSERT_TRUE(level.trip.game.startAtMenu());
    runSeconds(1.5f);
    const auto& levels = MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels;
    for (int before : {0, 1}) levels[before]->availableState = AvailableState::notAvailable;
    for (int offered : {trackGang, next}) levels[offered]->availableState = AvailableState::available;
    MainController::seasonCareerData->Init();
  };
  openMenu();
  SeasonMenus::startLevel(0, trackGang);
  ASSERT_TRUE(level.hasOpened());
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(60));
  level.goOn();
  ASSERT_TRUE(level.playUntil(stage::isMoving));
  finishWriting();
  level.trip.game.kill();

  openMenu();
  SeasonMenus::startLevel(0, trackGang);
  ASSERT_TRUE(level.hasOpened());
  EXPECT_TRUE(currentMission<MaintenanceKavithaKarthik>()) << "it begins again";
  driver.topSpeed = 45;
  for (const char* part : {"the order", "the works", "the marks"}) {
    ASSERT_TRUE(level.playToReport()) << part;
    const Ref<Button> goOn = level.report()->continueButn;
    goOn->click(), goOn->click();  // an eager thumb
  }
  EXPECT_FALSE(currentMission<EventBaseClass>()) << "the story does not begin again";
  ASSERT_TRUE(level.trip.waitForMenu());
  runSeconds(3);
  EXPECT_EQ(MenuController::ui_manager->_currentScreenNames, ScreenNames::seasonChapter);
  EXPECT_EQ(SeasonMenus::offeredLevel(), "There are no elephants here");
}

TEST_F(SeasonLevels, TheTrackGangIsPassedAndTheNextLevelOpens) {
  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  ASSERT_TRUE(level.playToReport(90)) << "the order of the day";
  EXPECT_FALSE(level.report()->contentParent->isActive());
  EXPECT_NE(stateOf(EventEnum::maintenanceSeason), State_Chapter_Level::finished);
  level.goOn();

  driver.topSpeed = 45;
  ASSERT_TRUE(level.playUntil([] { return currentMission<MaintenanceEventSeason>()->position.ahead() < 100; }));
  driver.pause();
  driver.tap(RunningTrip::hub().pauseMenuManager->resume_btn->object());
  ASSERT_TRUE(level.playToReport()) << "the works";
  EXPECT_TRUE(wasSaid("Twelve went out. Twelve are here."));
  ASSERT_EQ(level.report()->_objectiveDisplayData.count(), 1);
  EXPECT_EQ(currentMission<EventBaseClass>()->_objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::Completed);
  driver.wait(15);
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  level.goOn();

  ASSERT_TRUE(level.playToReport(60)) << "the marks";
  EXPECT_EQ(stateOf(EventEnum::maintenanceSeason), State_Chapter_Level::finished);
  level.goOn();
  expectTheMenuAndASoundFreeDrive();
}

TEST_F(SeasonLevels, WhoIsTooFastPastTheGangLosesAndBeginsAgain) {
  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(30));
  level.goOn();
  driver.topSpeed = 70;
  ASSERT_TRUE(level.playToReport());
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(currentMission<EventBaseClass>()->_objectiveData[0]->objectiveStatus, ObjectiveStatusEnum::Failed);
  level.goOn();
  ASSERT_TRUE(level.trip.waitForMenu());
  EXPECT_NE(stateOf(EventEnum::maintenanceSeason), State_Chapter_Level::finished);

  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  EXPECT_TRUE(currentMission<MaintenanceKavithaKarthik>());
}

TEST_F(SeasonLevels, ACrashInTheSecondPartOpensItsReport) {
  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  ASSERT_TRUE(level.playUntil([] { return conversations().isTalking(); }));
  RunningTrip::hub().endController->GameEndStatus(TripResult::signalMissed);
  driver.wait(3);
  ASSERT_TRUE(level.report());
  EXPECT_EQ(level.report()->reason->text, "You passed a red signal");
  EXPECT_FALSE(radio().is_menu_open);
}

TEST_F(SeasonLevels, AStoryGoesOnForWhoAnswersNobodyAndCanBeLeftInTheMiddle) {
  level.answersNobody = true;
  ASSERT_TRUE(level.start(EventEnum::maintenanceSeason));
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  driver.topSpeed = 45;
  ASSERT_TRUE(level.playUntil([] { return CutsceneController::_activeSequence.running(); }));
  driver.pause();
  driver.leaveFromPause();
  expectTheMenuAndASoundFreeDrive();
}

TEST_F(SeasonLevels, TheGatesCloseBeforeTheFirstTrainAndItStopsByItself) {
  ASSERT_TRUE(level.start(EventEnum::trainingDay));
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(90)) << "the uniform";
  level.goOn();
  const auto drive = [] { return currentMission<FirstDayEvent>(); };
  ASSERT_TRUE(level.playUntil([&] { return drive() && stage::distanceTo(drive()->signal) < 300; }, 90));
  driver.pause();
  driver.tap(RunningTrip::hub().pauseMenuManager->resume_btn->object());
  ASSERT_TRUE(level.playUntil([&] { return stage::distanceTo(drive()->signal) < 60; }, 40));
  EXPECT_FALSE(RunningTrip::hub().isCanvasOn) << "the film goes on without the levers";
  EXPECT_EQ(timeScale(), 1);
  EXPECT_EQ(drive()->closingGate->gate1->angles().x, 75);
  EXPECT_FALSE(drive()->closingGate->gateKepper->object().isActive());
  ASSERT_TRUE(level.playUntil([&] { return stage::distanceTo(drive()->set) < 12; }, 30));
  EXPECT_EQ(drive()->closingGate->gate1->angles().x, 0);
  EXPECT_EQ(drive()->closingGate->gate2->angles().x, 0);
  EXPECT_TRUE(drive()->closingGate->gateKepper->object().isActive());
  driver.stopsAtStations = false;
  ASSERT_TRUE(level.playToReport()) << "the drive";
  for (const Shared<ObjectiveData>& objective : drive()->_objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  EXPECT_NE(stateOf(EventEnum::trainingDay), State_Chapter_Level::finished);
  level.goOn();
  ASSERT_TRUE(level.playToReport(60)) << "two minutes";
  EXPECT_FALSE(RunningTrip::hub().cameraController->mainCamera->enabled()) << "the next part has its own view";
  EXPECT_EQ(stateOf(EventEnum::trainingDay), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, WhoNeverPushesTheThrottleLosesTheFirstDay) {
  ASSERT_TRUE(level.start(EventEnum::trainingDay));
  level.isImpatient = true;
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  ASSERT_TRUE(level.playUntil([] { return currentMission<FirstDayEvent>() && isTalkedTo(); }, 90));
  ASSERT_TRUE(runUntil([&] { return level.report() != nullptr; }, 600));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  for (const Shared<ObjectiveData>& objective : currentMission<FirstDayEvent>()->_objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Failed) << objective->objectiveMessage;
}

// The horn belongs to the start; afterwards the chain is pulled and the player drives on.
TEST_F(SeasonLevels, AfterTheChainTheTrainGoesOnToTheStation) {
  ASSERT_TRUE(level.start(EventEnum::chainPullEventSeason));
  level.isImpatient = true;
  const auto mission = [] { return currentMission<ChainPullEventSeason>(); };
  const auto statusOf = [&](int objective) { return mission()->_objectiveData[objective]->objectiveStatus; };
  driver.topSpeed = 0;
  ASSERT_TRUE(level.playUntil([] { return stage::objectives().objectiveData != nullptr; }, 120));
  driver.wait(0.5f);
  driver.topSpeed = 1000;
  driver.press(CabItemCategory::horn);
  EXPECT_EQ(statusOf(0), ObjectiveStatusEnum::Completed);
  float leg = 0;
  ASSERT_TRUE(level.playUntil([&] {
    leg = std::max(leg, stage::toStation());
    return mission()->hissingSound->isPlaying();
  }));
  EXPECT_EQ(statusOf(1), ObjectiveStatusEnum::Completed);
  EXPECT_NEAR(stage::toStation(), leg * 0.7f, 3);  // after 30 %
  ASSERT_TRUE(level.playUntil([&] { return mission()->eventState == ChainPullEventSeason::gaurd_passenger; }, 60));
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  ASSERT_TRUE(level.playToReport());
  for (int objective = 0; objective < 4; ++objective) EXPECT_EQ(statusOf(objective), ObjectiveStatusEnum::Completed);
  EXPECT_EQ(stateOf(EventEnum::chainPullEventSeason), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, TheHerdGoesForHornTorchAndCrackersAndComesBackForWhoLetsGo) {
  ASSERT_TRUE(level.start(EventEnum::animalCrossing));
  ASSERT_TRUE(level.playToReport(90)) << "no elephants";
  level.goOn();
  const auto mission = [] { return currentMission<AnimalCrossingEvent>(); };
  const auto offersBar = [&] { return mission() && mission()->canvasAnimalCrossing->isActive(); };
  const auto countOnTheLine = [&] {
    return std::ranges::count_if(mission()->animals, [&](const Ref<Animals>& animal) {
      return std::abs(mission()->set->toLocal(animal->object().position()).x) < 2;
    });
  };

  ASSERT_TRUE(level.playUntil([&] { return mission() && !mission()->animalsInsideTrack.empty(); }));
  List<Vector3> places;
  for (const Ref<Animals>& animal : mission()->animals) places.add(animal->object().position());
  ASSERT_TRUE(level.playUntil([&] { return mission() && stage::isMoving() && mission()->herd.ahead() < 200; }));
  EXPECT_FALSE(mission()->hero->object().isActiveInScene()) << "he would sit in the driver's view";
  ASSERT_TRUE(level.playUntil(offersBar));
  float longestWay = 0;
  for (int i = 0; i < places.count(); ++i)
    longestWay = std::max(longestWay, distance(places[i], mission()->animals[i]->object().position()));
  EXPECT_GT(longestWay, 0.5f) << "they mill about";
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  for (const Ref<Animals>& animal : mission()->animals)
    EXPECT_GT(distance(animal->object().position(), Game::player->position()), 8);
  EXPECT_EQ(countOnTheLine(), 8);
  const Ref<SceneObject> button = mission()->barFillSystem->barPressBtn->object();
  driver.hold(button, 6);
  driver.wait(5);
  EXPECT_LT(countOnTheLine(), 8);
  driver.wait(15);
  EXPECT_EQ(countOnTheLine(), 8) << "they are back";

  for (const int left : {4, 1, 0}) {
    ASSERT_TRUE(level.playUntil(offersBar));
    while (offersBar()) driver.hold(button, 1);
    driver.wait(8);
    EXPECT_EQ(countOnTheLine(), left);
  }
  ASSERT_TRUE(level.playToReport(60)) << "the herd";
  EXPECT_TRUE(std::ranges::all_of(currentMission<EventBaseClass>()->_objectiveData, [](const auto& objective) {
    return objective->objectiveStatus == ObjectiveStatusEnum::Completed;
  }));
  level.goOn();
  ASSERT_TRUE(level.playToReport(60)) << "the report on no elephants";
  EXPECT_EQ(stateOf(EventEnum::animalCrossing), State_Chapter_Level::finished);
}

// As a passenger: to the seat, and to the question.
Ref<PregnantLadyEvent> findSeat14(SeasonTrip& level) {
  if (!level.start(EventEnum::perganentLady) || !level.playToReport(90)) return nullptr;
  level.goOn();
  const auto mission = [] { return currentMission<PregnantLadyEvent>(); };
  if (!level.playUntil([&] { return mission() != nullptr; }, 20)) return nullptr;
  for (const Ref<Button>& next :
       {mission()->findCoachBtn, mission()->enterCoachBtn, mission()->findSeatBtn, mission()->sitBtn}) {
    if (!runUntil([&] { return next->object().isActiveInScene(); }, 30)) return nullptr;
    level.driver.tap(next->object());
  }
  return runUntil([&] { return mission()->miniGame->object().isActiveInScene(); }, 60) ? mission() : nullptr;
}

TEST_F(SeasonLevels, WaterDoesNotHelpAndADoctorDoes) {
  const Ref<PregnantLadyEvent> mission = findSeat14(level);
  ASSERT_TRUE(mission);
  EXPECT_GT(PlayerTrainManager::speed, 40);
  driver.tap(mission->miniGame->wrongButton1->object());
  driver.wait(4);
  EXPECT_EQ(mission->eventState, PregnantLadyEvent::State_MiniGame);
  EXPECT_FALSE(mission->miniGame->wrongButton1->interactable);
  driver.tap(mission->miniGame->correctButton->object());
  ASSERT_TRUE(runUntil([&] { return level.report() != nullptr; }, 90));
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  for (const Shared<ObjectiveData>& objective : mission->_objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
  const float toDoor = distance(mission->coachDoor[0]->position(), mission->coach->position());
  EXPECT_LT(toDoor, 6) << "the ambulance stands by the coach";
  level.goOn();
  ASSERT_TRUE(level.playToReport(60));
  EXPECT_EQ(stateOf(EventEnum::perganentLady), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, WhoThinksTooLongInSeat14Loses) {
  ASSERT_TRUE(findSeat14(level));
  ASSERT_TRUE(runUntil([&] { return level.report() != nullptr; }, 40));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
}

// Until the player has the levers with the dancers aboard.
Ref<FilmShootEvent> takeDancersAboard(SeasonTrip& level) {
  if (!level.start(EventEnum::filmShoot) || !level.playToReport(90)) return nullptr;
  level.goOn();
  const auto mission = [] { return currentMission<FilmShootEvent>(); };
  const bool isUnderWay =
      level.playUntil([&] { return mission() && mission()->eventState == FilmShootEvent::State_View1; }, 300);
  return isUnderWay ? mission() : nullptr;
}

TEST_F(SeasonLevels, TheyDanceOnTheWagonsPastTwoCameras) {
  driver.topSpeed = 45;
  const Ref<FilmShootEvent> mission = takeDancersAboard(level);
  ASSERT_TRUE(mission);
  for (const Ref<Actor>& actor : mission->subActors)
    EXPECT_LT(distance(actor->object().position(), mission->mainActor->object().position()), 15);
  const Vector3 before = mission->mainActor->object().position();
  driver.wait(1);
  EXPECT_GT(distance(mission->mainActor->object().position(), before), 3) << "the dancers ride along";
  ASSERT_TRUE(
      level.playUntil([&] { return mission->eventState == FilmShootEvent::State_View2 && mission->cutsceneObject; }));
  EXPECT_NEAR(stage::distanceTo(mission->secondCamera), 50, 5) << "the second camera films the train as it comes";
  ASSERT_TRUE(level.playToReport());
  EXPECT_EQ(PlayerTrainManager::speed, 0);
  for (const Shared<ObjectiveData>& objective : mission->_objectiveData)
    EXPECT_EQ(objective->objectiveStatus, ObjectiveStatusEnum::Completed) << objective->objectiveMessage;
  level.goOn();
  ASSERT_TRUE(level.playToReport(60));
  EXPECT_EQ(stateOf(EventEnum::filmShoot), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, WhoStandsForMinutesOnTheWayToTheFilmLoses) {
  driver.topSpeed = 0;
  ASSERT_TRUE(level.start(EventEnum::filmShoot));
  ASSERT_TRUE(level.playToReport(90));
  level.goOn();
  ASSERT_TRUE(level.playToReport(200));
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
}

TEST_F(SeasonLevels, AboveFiftyTheyFallAndItIsASadFilm) {
  driver.topSpeed = 45;
  const Ref<FilmShootEvent> mission = takeDancersAboard(level);
  ASSERT_TRUE(mission);
  driver.topSpeed = 90;
  ASSERT_TRUE(level.playToReport());
  EXPECT_EQ(MainController::endResult, TripResult::missionFailed);
  EXPECT_EQ(mission->_objectiveData[3]->objectiveStatus, ObjectiveStatusEnum::Failed);
}

TEST_F(SeasonLevels, WhoLeavesWhileSomebodyTalksHearsNoMoreOfIt) {
  level.answersNobody = true;
  for (const EventEnum story : {EventEnum::trainingDay, EventEnum::maintenanceSeason, EventEnum::rewardDay}) {
    ASSERT_TRUE(level.start(story));
    ASSERT_TRUE(level.playUntil([] { return conversations().isTalking(); }, 60)) << nameOf(story);
    driver.wait(1);
    driver.pause();
    driver.leaveFromPause();
    EXPECT_FALSE(conversations().isTalking()) << "the next line would be read from a story that is gone";
    ASSERT_TRUE(level.trip.waitForMenu());
  }
}

TEST_F(SeasonLevels, TheEveningAndTheWeddingRunToTheirEndForWhoAnswersNobody) {
  level.answersNobody = true;
  for (const EventEnum story : {EventEnum::rewardDay, EventEnum::epilogue}) {
    ASSERT_TRUE(level.start(story));
    ASSERT_TRUE(level.playToReport());
    EXPECT_EQ(stateOf(story), State_Chapter_Level::finished);
    level.goOn();
    ASSERT_TRUE(level.trip.waitForMenu());
  }
}

// The clocks leave an ordinary driver about a third more than a brisk run takes.
struct Races : SeasonLevels, testing::WithParamInterface<EventEnum> {};

TEST_P(Races, AreLostByWhoDawdlesAndWonAtTheNextTry) {
  const EventEnum story = GetParam();
  driver.repliesAfter = 3;
  level.isImpatient = true;
  for (const bool dawdles : {true, false}) {
    ASSERT_TRUE(level.start(story));
    driver.topSpeed = dawdles ? 45 : 1000;
    ASSERT_TRUE(level.playToReport());
    while (MainController::endResult == TripResult::completed && stateOf(story) != State_Chapter_Level::finished) {
      level.goOn();
      ASSERT_TRUE(level.playToReport());
    }
    EXPECT_EQ(MainController::endResult, dawdles ? TripResult::missionFailed : TripResult::completed);
    EXPECT_EQ(stateOf(story) == State_Chapter_Level::finished, !dawdles);
    level.goOn();
    ASSERT_TRUE(level.trip.waitForMenu());
  }
}

INSTANTIATE_TEST_SUITE_P(Season1, Races,
                         testing::Values(EventEnum::packageDelivery, EventEnum::oxygenCylinder,
                                         EventEnum::speedLimitTest));

// He switches on the wipers, and later the head light. Only the first is switched off again in time.
TEST_F(SeasonLevels, TheMinisterTouchesEverythingAndThePlayerPutsItRight) {
  using enum ObjectiveStatusEnum;
  ASSERT_TRUE(level.start(EventEnum::inauguration));
  const auto task = [](int number) { return currentMission<EventBaseClass>()->_objectiveData[number]; };
  const auto isOn = [](CabItemCategory control) { return stage::cab().settings().switchedOn.contains(control); };
  ASSERT_TRUE(level.playUntil([&] { return stage::objectives().objectiveData == task(1); }));
  EXPECT_TRUE(isOn(CabItemCategory::wiper));
  driver.press(CabItemCategory::wiper);
  EXPECT_EQ(task(1)->objectiveStatus, Completed);
  ASSERT_TRUE(level.playUntil([&] { return stage::objectives().objectiveData == task(2); }));
  EXPECT_TRUE(isOn(CabItemCategory::headLight));
  EXPECT_EQ(task(2)->objectiveStatus, None);
  ASSERT_TRUE(level.playToReport());
  EXPECT_FALSE(isOn(CabItemCategory::headLight)) << "he has understood";
  EXPECT_EQ(task(2)->objectiveStatus, Failed);
  EXPECT_EQ(task(3)->objectiveStatus, Completed);
  EXPECT_EQ(stateOf(EventEnum::inauguration), State_Chapter_Level::finished);
}

TEST_F(SeasonLevels, WithoutItsMissionALevelEndsWithANeutralReport) {
  ASSERT_TRUE(level.trip.game.startAtMenu());
  for (const Ref<SeasonChapterLevel>& each : MainController::seasonInfo->seasonChapters[0]->seasonChapterLevels)
    each->object().find<AssetBundleClass>()->local_link = "";
  expectComplaint("the package of speedLimitTest is missing");
  ASSERT_TRUE(level.start(EventEnum::speedLimitTest));
  driver.wait(3);
  ASSERT_TRUE(level.report());
  EXPECT_EQ(level.report(), RunningTrip::hub().smileyMenuController->careerModeEndScreenController->neturalEndScreen);
  level.goOn();
  EXPECT_TRUE(level.trip.waitForMenu());
  EXPECT_NE(stateOf(EventEnum::speedLimitTest), State_Chapter_Level::finished);
}

}  // namespace
