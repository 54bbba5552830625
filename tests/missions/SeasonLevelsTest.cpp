// The levels of the seasons as such: through the menus, left, lost, broken off, and without their mission.
#include "SeasonLevels.h"

#include "Complaints.h"
#include "ExpectLegible.h"
#include "career/SeasonMenus.h"
#include "content/AllAssetManager.h"
#include "missions/goods/DiggerDelivery.h"
#include "missions/maintenance/MaintenanceSeason.h"
#include "network/cities/Routeinfo.h"
#include "network/routing/TrainPathFinder.h"
#include "platform/services/Files.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "trains/ai/AITrainManager.h"
#include "trip/cab/CabController.h"
#include "trip/cab/EngineStartController.h"
#include "trip/ending/PauseMenuManager.h"
#include "trip/hud/TextController.h"

namespace {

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

TEST_F(SeasonLevels, WhoLeavesAReplayIsOfferedItAgainUnlessOnlyTalksWereToCome) {
  constexpr int trackGang = 2, next = 3;
  ASSERT_TRUE(level.trip.game.startAtMenu());
  runSeconds(1.5f);
  SeasonMenus::comeAsFarAs(0, next);
  level.isImpatient = true;
  driver.topSpeed = 45;
  for (const int parts : {1, 2}) {
    SeasonMenus::startLevel(0, trackGang);
    ASSERT_TRUE(level.hasOpened());
    for (int part = 0; part < parts; ++part) {
      ASSERT_TRUE(level.playToReport());
      level.goOn();
    }
    ASSERT_TRUE(level.playUntil([] { return conversations().isTalking(); }));
    driver.pause();
    driver.leaveFromPause();
    ASSERT_TRUE(level.trip.waitForMenu());
    runSeconds(3);
    EXPECT_EQ(MainController::seasonCareerData->levelSelection, parts == 1 ? trackGang : next);
    MenuController::ui_manager->ShowScreen(ScreenNames::MainMenu);
    runSeconds(1);
  }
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

// The path that is found brings the HUD for a driver, also in a pause. The films that open these levels have none.
TEST_F(SeasonLevels, NoLeversComeIntoAFilmWhileTheEngineStarts) {
  for (const auto& [story, pauses] :
       {std::pair(EventEnum::trainingDay, true), {EventEnum::perganentLady, true}, {EventEnum::trainingDay, false}}) {
    SCOPED_TRACE(nameOf(story));
    ASSERT_TRUE(level.start(story));
    const CameraEyeController& eye = *stage::cameras().cameraEyeController;
    const auto isSearching = [] { return stage::pathFinder().finderLock(); };
    bool areViewsOffered = false;
    ASSERT_TRUE(runUntil([&] {
      areViewsOffered |= stage::cameras().cameraCanvasContainer->enabled();
      return isSearching() && !eye.iSFadeHappen;  // no pause while it fades
    }));
    EXPECT_FALSE(areViewsOffered);
    const auto hasPath = [] { return stage::pathFinder().selected_path.has_value(); };
    const auto isHudShown = [] {
      return stage::levers().container->isActiveInScene() || stage::hud().container->enabled();
    };
    ASSERT_FALSE(hasPath() || isHudShown());
    if (pauses) {
      driver.pause();
      driver.wait(10);
      ASSERT_TRUE(hasPath());
      stage::pauseMenu().resume_btn->click();
    }
    EXPECT_FALSE(runUntil(isHudShown, 2)) << "not for a single frame";
    ASSERT_TRUE(hasPath());
    driver.pause();
    driver.leaveFromPause();
    ASSERT_TRUE(level.trip.waitForMenu());
  }
}

TEST_F(SeasonLevels, NobodyIsAskedToStartTheEngineBeforeAFilmBegins) {
  for (const EventEnum story : {EventEnum::trainingDay, EventEnum::Avalanche_Rescue}) {
    ASSERT_TRUE(level.start(story));  // until the first frame without the loading screen
    EXPECT_FALSE(legible::isVisible(stage::hub().engineStartController->engineStartButton->object())) << nameOf(story);
  }
}

TEST_F(SeasonLevels, WhoIsCalledAwayWhileAStoryLoadsIsNotAskedEither) {
  ASSERT_TRUE(level.trip.game.startAtMenu());
  setInBackground(true);
  ASSERT_TRUE(level.start(EventEnum::packageDelivery));
  driver.waitFor("the pause", [] { return stage::pauseMenu().is_pause; });
  setInBackground(false);
  driver.tap(stage::pauseMenu().resume_btn->object());
  EXPECT_FALSE(stage::hub().engineStartController->engineStartButton->object().isActive());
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

TEST_F(SeasonLevels, TheClockOfARaceRunsDownAndLeavesBeforePeopleTalk) {
  ASSERT_TRUE(level.start(EventEnum::packageDelivery));
  const auto clock = []() -> ObjectiveTimerContainer& { return *stage::objectives().objectiveTimerContainer; };
  const auto secondsLeft = [&] {
    const std::string shown = clock()._timer->text;  // "01:30"
    return 60 * std::atoi(shown.c_str()) + std::atoi(shown.substr(shown.find(':') + 1).c_str());
  };
  ASSERT_TRUE(level.playUntil([&] { return clock()._canvasGroup->alpha == 1; }));
  const int before = secondsLeft();
  driver.wait(10);
  EXPECT_NEAR(secondsLeft(), before - 10, 1);
  ASSERT_TRUE(level.playUntil(stage::hasArrived));
  ASSERT_TRUE(level.playUntil(isTalkedTo, 20));
  EXPECT_EQ(clock()._canvasGroup->alpha, 0);
}

TEST_F(SeasonLevels, AWonPartReportsOnceEverybodyHasFinished) {
  ASSERT_TRUE(level.start(EventEnum::rewardDay));
  ASSERT_TRUE(level.playUntil(isTalkedTo, 60));
  driver.wait(3);
  EXPECT_TRUE(stage::engineRuns()) << "nobody has a silent train behind them";
  stage::showReport(true);
  RunningTrip::hub().endController->GameEndStatus(TripResult::signalMissed);
  driver.wait(1);
  EXPECT_TRUE(isTalkedTo());
  ASSERT_TRUE(level.playToReport(90));
  EXPECT_FALSE(isTalkedTo());
  EXPECT_TRUE(stage::radio().communicationUIManager->bgAmbient->isPlaying()) << "the report is silent";
  EXPECT_EQ(MainController::endResult, TripResult::completed) << "what happens meanwhile changes nothing";
}

// A season on the map, where nobody shows the end but the mission.
TEST_F(SeasonLevels, AStoryThatBreaksOffCanBeTriedAgain) {
  ASSERT_TRUE(level.start(EventEnum::DeliverJCBToQuary));
  expectComplaint("DeliverJCBToQuary broke off");
  currentMission<DeliverJCBToQuaryEvent>()->JcbONTrackParent->destroyNow();
  ASSERT_TRUE(level.playToReport(120));
  EXPECT_TRUE(SeasonTrip::isLost());
  driver.tap(SeasonTrip::mapReport().retryBtn->object());
  driver.waitFor("the next try", [] { return !InputController::everythingInitialised; });
  ASSERT_TRUE(level.hasOpened());
  EXPECT_TRUE(currentMission<DeliverJCBToQuaryEvent>());
}

TEST_F(SeasonLevels, WhoSetsOutAtNightHasTheHeadLampOn) {
  for (const auto& [story, isDark] : {std::pair(EventEnum::Brake_Failure, true), {EventEnum::Army_Transport, false}}) {
    ASSERT_TRUE(level.start(story));
    ASSERT_TRUE(level.playUntil([] { return stage::speed() > 5; }, 300));
    EXPECT_EQ(stage::cab().settings().switchedOn.contains(CabItemCategory::headLight), isDark) << nameOf(story);
  }
}

TEST_F(SeasonLevels, ALevelsOwnTrainsWaitOnItsLineUntilThePlayerSetsOut) {
  ASSERT_TRUE(level.trip.game.startAtMenu());
  const Ref<SeasonChapterLevel> army = MainController::seasonInfo->seasonChapters[1]->seasonChapterLevels[8];
  auto& stops = army->playingData._gameDataForCareerWeekDays->stationList;
  AiStationDetails other;
  other.stationId = MainController::routeInfo->GetCityClassFromStationName(stops.front()->stationName)->stationid;
  other.engineId = MainController::allAssetManager->GetEngineClassFromCareer(TrainEngine::WAG9)->id;
  other.coachId = MainController::allAssetManager->GetCoachClassFromCareer(TrainCoach::Flatbed)->id;
  other.playerPathStatus = PlayerTrainStatus::TrainStart;
  stops.back()->_aiDetails = {other};
  ASSERT_TRUE(level.start(army->playingData._gameDataForCareerWeekDays->_chapterEventType));
  stops.back()->_aiDetails = {};
  ASSERT_TRUE(runUntil([] { return stage::otherTrains().count() == 1; }, 30));
  const auto hasPath = [] { return stage::otherTrains()[0]->trainController->pathFinder->selected_path.has_value(); };
  ASSERT_TRUE(level.playUntil([] { return stage::hasPath() && !stage::isMoving(); }, 300));
  driver.wait(8);
  EXPECT_FALSE(hasPath());
  ASSERT_TRUE(level.playUntil(stage::isMoving, 300));
  EXPECT_TRUE(level.playUntil(hasPath, 60));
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
    while (!level.isOver()) {
      level.goOn();
      ASSERT_TRUE(level.playToReport());
    }
    EXPECT_EQ(MainController::endResult, dawdles ? TripResult::missionFailed : TripResult::completed);
    EXPECT_EQ(level.reason(), dawdles ? "You ran out of time" : "");
    EXPECT_EQ(stateOf(story) == State_Chapter_Level::finished, !dawdles);
    level.goOn();
    ASSERT_TRUE(level.trip.waitForMenu());
  }
}

INSTANTIATE_TEST_SUITE_P(Season1, Races,
                         testing::Values(EventEnum::packageDelivery, EventEnum::oxygenCylinder,
                                         EventEnum::speedLimitTest));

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
