#include <gtest/gtest.h>

#include <filesystem>

#include "career/CareerGenerationData.h"
#include "core/records/BuilderData.h"
#include "core/records/CategorygameData.h"
#include "core/records/PlayerData.h"
#include "core/records/SeasonCareerData.h"
#include "core/wallet/bdtCLS.h"
#include "freedrive/FreeDriveMenus.h"
#include "freedrive/endscreens/CommonEndScreenController.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/TripRating.h"
#include "platform/services/Files.h"
#include "stage/GameData.h"
#include "trip/TripTimingData.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "ui/overlay/AlertWindow.h"

namespace {

TEST(TripRating, StarsAndGradesChangeAtTheirLimits) {
  for (auto [score, stars] : {std::pair{200.0f, 0}, {201, 1}, {549, 1}, {550, 2}, {830, 3}, {1000, 3}, {1010, 0}})
    EXPECT_EQ(tripRating::stars(score, 1000), stars) << score;
  EXPECT_EQ(tripRating::stars(10, 0), 0);
  using enum tripRating::Grade;
  for (auto [metres, grade] : {std::pair{4.99f, green}, {5, orange}, {19.99f, orange}, {20, yellow}, {55, red}})
    EXPECT_EQ(tripRating::accuracy(metres), grade) << metres;
  for (auto [minutesEarly, grade] :
       {std::pair{-3.0f, red}, {-1, red}, {0, green}, {12, green}, {13, yellow}, {25, yellow}, {26, red}})
    EXPECT_EQ(tripRating::timing(9, 9 - minutesEarly / 60), grade) << minutesEarly;
}

class EndScreen : public testing::Test, protected FreeDriveMenus {
 protected:
  RunningGame game;

  void SetUp() override {
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
    startTrip({.to = "Vaaniyambadi"});
    ASSERT_TRUE(awaitTrip());
  }
  static bool awaitTrip() {
    return runUntil(
        [] { return InputController::everythingInitialised && !DynamicLoad::instance->container->isActive(); });
  }
  static GamePlayTripData& running() { return *MainController::_gamePlayTripData; }
  static StationListClass& stop(int i) { return *MainController::_gameData->StationList[i]; }
  static SmileyMenuController& canvas() { return *Game::inputController->smileyMenuController; }
  static ReportMenu& report() { return *canvas().reportMenu; }
  static CommonEndScreenController& screen() {
    return *canvas().endScreenUiItem->commonEndScreen[0].as<CommonEndScreenController>();
  }
  static bool offersTheWayOn() { return canvas().reportMenuNextButton->object().scale().x == 1; }
  static std::string row(int i) {
    const SampleCardEndScreen& card = *screen().endScreenCardList[i];
    return card.stationName->text + " " + card.due->text + " " + card.arrival->text + " " + card.accuracy->text;
  }
  static void playAsCareerDay() {
    Game::gamemode = GameMode::career_mode;
    running()._gameDataForCareerWeekDays = Shared<GameDataForCareerWeekDays>::make();
    running()._gameDataForCareerWeekDays->inGameMoney = 700;
    running()._gameDataForCareerWeekDays->inGameGems = 3;
    MainController::careerGenerationData->weekDaysLevelDatasGeneration.assign(7, running()._gameDataForCareerWeekDays);
    canvas().Initialize();
  }
};

TEST_F(EndScreen, TellsHowTheTripWentAndLeadsBackToTheMenu) {
  running().topSpeed = 118.44f;
  running().distanceDriven = 2550;
  running().totalPassengerCount = 1250;
  running().CurrentScoreValue = 412.5f;
  running().tripDuration = static_cast<float>(gameTime()) + 2 - 3725.5f;
  stop(1).stopState = StopState::skip;
  stop(2).arrivalTimer = 25.25f;
  stop(2).reachedTimer = 1.201f;  // the clock has passed midnight
  stop(2).accuracy = 4.999f;
  report().ShowMenu(true);
  report().ShowMenu(false);
  runSeconds(1.9f);
  EXPECT_FALSE(canvas().smileyCanvas->enabled());
  ASSERT_TRUE(runUntil(offersTheWayOn));

  EXPECT_EQ(screen().missionStatusText->text, "TRIP COMPLETED");
  EXPECT_EQ(screen().topSpeedEndScreen->text, "118.4 km/h");
  EXPECT_EQ(screen().passengerEndScreen->text, "1250 tickets");
  EXPECT_EQ(screen().distanceEndScreen->text, "2.55 km");
  EXPECT_EQ(screen().timeTakenEndScreen->text, "62 min 5 s");
  EXPECT_EQ(screen().tripScoreEndScreen->text, "413");
  EXPECT_EQ(row(1), "ARAKKONAM --:-- --:-- --:--");
  EXPECT_EQ(row(2), "VAANIYAMBADI 01:15 01:12 5.0 m");
  EXPECT_EQ(screen().endScreenCardList[2]->arrival->color, report().green);
  EXPECT_EQ(screen().endScreenCardList[2]->accuracy->color, report().orange);
  EXPECT_EQ(screen().inGameMoney->scale().x, 0);
  EXPECT_EQ(preferences::getInt("CustomLevel"), 1);

  leaveEndScreen();
  startTrip();
  ASSERT_TRUE(awaitTrip());
  EXPECT_FALSE(report().showReportMenu);
}

TEST_F(EndScreen, AFailureSaysWhyAndBackSkipsTheRevealBeforeItLeaves) {
  running().CurrentScoreValue = -40;
  running().topSpeed = 100;
  running().distanceDriven = 10000;
  Game::playerTrainManager->speed_unitRange = 0.6214f;  // this player drives in miles
  Game::inputController->endController->GameEndStatus(TripResult::signalMissed);
  ASSERT_TRUE(runUntil([] { return canvas().smileyCanvas->enabled(); }));
  pressBack();
  EXPECT_TRUE(offersTheWayOn());
  EXPECT_TRUE(isReachable(canvas().tryAgain->object()));
  EXPECT_EQ(screen().missionStatusReason->text, "You passed a red signal");
  EXPECT_EQ(screen().tripScoreEndScreen->text, "0");
  EXPECT_EQ(screen().topSpeedEndScreen->text + ", " + screen().distanceEndScreen->text, "62.1 mph, 6.21 mi");
  EXPECT_EQ(preferences::getInt("CustomLevel"), 0);
  runSeconds(3);
  ASSERT_EQ(Scene::current()->number(), 2);
  pressBack();
  EXPECT_TRUE(runUntil([] { return Scene::current()->number() == 1; }));
}

TEST_F(EndScreen, ACareerDayIsPaidAtOnceAndRated) {
  playAsCareerDay();
  running().CurrentScoreValue = 560;  // the second star is paid from 550
  running().totalScoreValue = 1000;
  int gems = MainController::playerdata->availableGems;
  report().ShowMenu(true);
  runSeconds(2.1f);
  EXPECT_EQ(MainController::playerdata->availableGems, gems + 3);
  ASSERT_TRUE(runUntil(offersTheWayOn, 40));
  EXPECT_EQ(screen().inGameMoneyValue->text + " " + screen().inGameGemsValue->text, "₹700 03");
  EXPECT_FLOAT_EQ(screen().scoreBarFillAmount->fill, 0.56f);
  EXPECT_TRUE(screen().rewardObjIndication[1]->enabled());
  EXPECT_FALSE(screen().rewardObjIndication[2]->enabled());
  for (int star : {0, 1, 2})
    EXPECT_EQ(screen().rewardStatusObj[star]->object().child(0)->isActive(), star == 2) << "only the third is dark";
}

// Pay, counters and the engine's wear are on the disk together, or none of them is.
TEST_F(EndScreen, AKillNeverSplitsATrip) {
  playAsCareerDay();
  const int engine = MainController::_gameData->engine_id, gems = MainController::playerdata->availableGems;
  const int coins = MainController::bdt->GetCT();
  const auto kilometres = [&] {
    return MainController::builderData->GetBuilderData(engine)->trainDataDetails.storedKiloMeter;
  };
  MainController::builderData->SetKiloMeter(engine);
  MainController::categorygameData->CategoryRewardValueFeed(achievementType::signalFollowed, -1, 7, true);
  const float driven = kilometres();
  const auto saved = [] {
    finishWriting();
    std::string contents;
    for (const auto& file : std::filesystem::directory_iterator(dataFolder() + "/Temp")) contents += readFile(file);
    return contents;
  };
  const std::string before = saved();
  report().ShowMenu(true);
  ASSERT_TRUE(runUntil([&] { return saved() != before; }));

  game.kill();
  ASSERT_TRUE(game.start());
  EXPECT_EQ(MainController::playerdata->availableGems, gems + 3);
  EXPECT_EQ(MainController::bdt->GetCT(), coins + 700);
  EXPECT_EQ(kilometres(), driven);
  EXPECT_TRUE(MainController::categorygameData->CategoryAvailable(achievementType::signalFollowed, -1));
}

TEST_F(EndScreen, ACareerDayWithNothingToScoreShowsAnEmptyBar) {
  playAsCareerDay();
  running().CurrentScoreValue = 10;
  running().totalScoreValue = 0;
  report().ShowMenu(true);
  ASSERT_TRUE(runUntil(offersTheWayOn, 40));
  EXPECT_FLOAT_EQ(screen().scoreBarFillAmount->fill, 0);
}

TEST_F(EndScreen, ATryThatLacksItsRouteEndsInTheMenuWhichSaysWhy) {
  Game::inputController->endController->GameEndStatus(TripResult::signalMissed);
  ASSERT_TRUE(runUntil(offersTheWayOn, 40));
  game.setRoutes(DownloadState::not_downloaded);
  tap(canvas().tryAgain->object());
  ASSERT_TRUE(runUntil([] { return AlertWindow::_instance && AlertWindow::_instance->isOpen(); }));
  EXPECT_EQ(AlertWindow::_instance->title->text, "DOWNLOAD FAILED");
  EXPECT_EQ(AlertWindow::_instance->description->text, "PLEASE CHECK YOUR NETWORK");
  AlertWindow::_instance->CloseDialogueBox(true);
  runSeconds(0.5f);
  game.setRoutes(DownloadState::built_in);
  startTrip();
  EXPECT_TRUE(awaitTrip());
}

TEST_F(EndScreen, AReplayStartsAsTheTripDid) {
  float hour = running().sampleTimer;
  MainController::_gameData->timer = hour + 1;
  running().currentStationIndex = 1;
  stop(1).reachedTimer = hour + 1;
  TripTimingData::DepartAt(0, hour + 1);  // boarding took long
  Ref<ReportMenu> old = &report();
  old->ResetGamePlay();
  ASSERT_TRUE(runUntil([&] { return !old; }));
  ASSERT_TRUE(awaitTrip());
  EXPECT_EQ(MainController::_gameData->timer, hour);
  EXPECT_EQ(Game::cityId, 1);
  EXPECT_EQ(stop(1).reachedTimer, 0);
  EXPECT_LT(stop(0).depatureTimer, hour + 0.1f);
}

TEST(ProgressEvents, StopAfterTenTripsAndComeOncePerLevel) {
  RunningGame game;
  ASSERT_TRUE(game.startAtMenu());
  Game::gamemode = GameMode::custom_mode;
  for (int i = 0; i < 11; ++i) ReportMenu::LogProgressEvents();
  EXPECT_EQ(preferences::getInt("CustomLevel"), 10);
  Game::gamemode = GameMode::seasonChapter;
  MainController::seasonCareerData->chapterSelection = 4;
  MainController::seasonCareerData->levelSelection = 1;
  ReportMenu::LogProgressEvents();
  EXPECT_EQ(preferences::getInt("Season_3_Level_2"), 1);
}

}  // namespace
