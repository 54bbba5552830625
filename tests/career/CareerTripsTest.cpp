/*
 * Drives career trips to their end, or ruins them, and checks what the player gains. The usual
 * path is openCareer, loadTrip, a TestDriver at the controls, a wait for offersTheWayOn and then
 * leaveEndScreen. Coins, gems, blueprints and the week's number are noted before the trip and
 * compared after it, so a missing or doubled payment shows up as a wrong sum. Some tests skip the
 * drive and call the end controller, the report or the reward splash directly.
 */
#include "career/CareerMenus.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "core/records/BuilderData.h"
#include "core/records/CategorygameData.h"
#include "core/records/PlayerData.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "freedrive/endscreens/CommonEndScreenController.h"
#include "freedrive/endscreens/LeaderBoardEndScreenController.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/ReportMenuSplash.h"
#include "network/cities/Routeinfo.h"
#include "platform/services/Files.h"
#include "services/SubstitutePhone.h"
#include "stage/GameData.h"
#include "store/pass/SeasonPassData.h"
#include "trip/TestDriver.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/hud/TextController.h"

namespace {

// Prints only when SHOW_LOG is set in the environment. Its value does not matter.
void note(const std::string& line) {
  if (std::getenv("SHOW_LOG")) std::puts(line.c_str());
}
int coins() { return MainController::bdt->GetCT(); }
int gems() { return MainController::bdt->GetGt(); }
// Sums the blueprints of all trains, so a reward is noticed whichever train it belongs to.
int blueprints() {
  int count = 0;
  for (const auto& value : MainController::builderData->_builderDataValue) count += value->havingBluePrint;
  return count;
}

struct CareerTrips : SubstitutePhone, CareerMenus {
  void SetUp() override {
    // Seeded before the game starts, so that whatever draws from rng() repeats from run to run.
    rng().seed(5);
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(1);
  }
  static SmileyMenuController& report() { return *Game::inputController->smileyMenuController; }
  template <class Screen>
  static Screen& endScreen() {
    // Among::all also finds screens that are not showing, which lets a test read the rewards
    // before the report opens.
    return *report().object().findBelow<Screen>(Among::all);
  }
  // The button counts only at its full size, so waiting for this also waits until the report has
  // finished bringing it in.
  static bool offersTheWayOn() { return report().reportMenuNextButton->object().scale().x == 1; }
  // Needs the chapter list on screen. It returns once the trip is initialised and the loading
  // cover is gone, as the driver can do nothing before both have happened.
  static void loadTrip(Kind kind) {
    enterChapter(kind);
    depart();
    ASSERT_TRUE(runUntil(
        [] { return InputController::everythingInitialised && !DynamicLoad::instance->container->isActive(); }));
  }
  // From the list through the trip and its rewards, back to the list.
  static void play(Kind kind) {
    SCOPED_TRACE(nameOf(kind));
    // Noted before the chapter is entered, so that a charge on the way in would upset the sums at
    // the end.
    const int coinsBefore = coins(), gemsBefore = gems(), weekBefore = CommonGenerationBasedOnWeek::WeekDays();
    const int blueprintsBefore = blueprints();
    loadTrip(kind);
    // Held here because it is still read after the end screen is left, when the career has
    // returned to the list.
    const career::Day day = MainController::_gamePlayTripData->_gameDataForCareerWeekDays;
    TestDriver driver;
    driver.startEngine();
    driver.driveToTheEnd();
    ASSERT_TRUE(runUntil(offersTheWayOn, 90));
    ASSERT_TRUE(day->isSucess) << "result " << MainController::endResult;
    // Starts from the trip's own pay. The loop adds coin rewards to it and counts everything else
    // as blueprints: pay of 300 with rewards of 500 coins and 1 blueprint gives 800 and 1.
    int earnedCoins = day->inGameMoney, earnedBlueprints = 0;
    const List<AddRewards> rewards = endScreen<ReportMenuSplash>().rewardList;
    for (const AddRewards& reward : rewards)
      (reward.rewardType == RewardType::inGameMoney ? earnedCoins : earnedBlueprints) += reward.itemCount;
    // The braking contest is named separately because its end screen is not relied on to be the
    // leader board.
    const bool isContest =
        day->_typeOfEndScreen == TypeOfEndScreen::leaderBoardEndScreen || kind == Kind::Brake_Competitive;
    EXPECT_EQ(rewards.empty(), isContest);  // a contest earns no stars
    note(formatText(
        "{0}: {1} stops, {2} stars, {3} s",
        {nameOf(kind), text(day->stationList.count()), text(CommonEndScreenController::StarCount()),
         text(truncated(static_cast<float>(gameTime()) - MainController::_gamePlayTripData->tripDuration))}));
    leaveEndScreen();
    runSeconds(1);
    EXPECT_EQ(coins(), coinsBefore + earnedCoins);
    // Gems come from the chapter and not from the rewards. Fractions are cut off before they are
    // added.
    EXPECT_EQ(gems(), gemsBefore + truncated(chapter(kind).rewardGems));
    EXPECT_EQ(blueprints(), blueprintsBefore + earnedBlueprints);
    // Finishing the trip closes the week, so the counter moves on by exactly one.
    EXPECT_EQ(CommonGenerationBasedOnWeek::WeekDays(), weekBefore + 1);
    if (kind != Kind::NewTopSpeed_Competitive && kind != Kind::Brake_Competitive) {  // these end out on the line
      EXPECT_EQ(MainController::playerdata->playerCurrentStation, day->stationList.back()->station_id);
    }
    EXPECT_EQ(page().careerSubScreen, CareerSubScreen::chapterSelection);
  }
  // From the main menu through a trip that `drive` ruins, back to the career.
  static void lose(Kind kind, const std::function<void(TestDriver&)>& drive) {
    // The three totals are added up so that a single comparison shows whether the failed trip
    // changed what the player owns.
    const int before = coins() + gems() + blueprints();
    openCareer();
    loadTrip(kind);
    TestDriver driver;
    drive(driver);
    ASSERT_TRUE(runUntil(offersTheWayOn, 90));
    EXPECT_FALSE(TripResult::isSuccess(MainController::endResult));
    leaveEndScreen();
    runSeconds(1);
    EXPECT_EQ(coins() + gems() + blueprints(), before);
    EXPECT_EQ(page().careerSubScreen, CareerSubScreen::chapterSelection);
  }
};

TEST_F(CareerTrips, ANewcomerDrivesFromTheMainMenuToTheReward) {
  openCareer();
  play(Kind::Normal);
}

// The report opens seconds after the train stands.
TEST_F(CareerTrips, WhoeverQuitsAtTheLastStopKeepsWhatTheTripHasEarned) {
  // The achievement counter rises before the report opens, which makes it the mark for the moment
  // to quit.
  const auto tripsCounted = [] {
    return MainController::categorygameData->ReturnValue(achievementType::tripCompleted, -1, false, false);
  };
  const int coinsBefore = coins(), blueprintsBefore = blueprints(),
            weekBefore = CommonGenerationBasedOnWeek::WeekDays();
  openCareer();
  loadTrip(Kind::Normal);
  // Not const, because the loop below adds the coin rewards to the trip's pay.
  int pay = MainController::_gamePlayTripData->_gameDataForCareerWeekDays->inGameMoney;
  TestDriver driver;
  driver.startEngine();
  driver.driveUntil([&] { return tripsCounted() > 0; });
  ASSERT_EQ(tripsCounted(), 1);
  // Makes sure that the test quits inside the gap: the trip is counted, but the report is not yet
  // on screen.
  ASSERT_FALSE(report().reportMenu->showReportMenu);
  // The rewards are already drawn at this point. They are copied now, since the screen is gone
  // after the restart.
  const List<AddRewards> rewards = endScreen<ReportMenuSplash>().rewardList;
  EXPECT_FALSE(rewards.empty());
  int earnedBlueprints = 0;
  for (const AddRewards& reward : rewards)
    (reward.rewardType == RewardType::inGameMoney ? pay : earnedBlueprints) += reward.itemCount;

  // Leaves without calling finishWriting, so the game itself must store the result on its way out.
  game.leave();
  ASSERT_TRUE(game.startAtMenu());
  // Still one: the next start must not count or pay the same trip again.
  EXPECT_EQ(tripsCounted(), 1);
  EXPECT_EQ(coins(), coinsBefore + pay);
  EXPECT_EQ(blueprints(), blueprintsBefore + earnedBlueprints);
  EXPECT_EQ(CommonGenerationBasedOnWeek::WeekDays(), weekBefore + 1);
}

TEST_F(CareerTrips, AFailedTripIsTriedAgainAndPaysOnce) {
  const int before = coins(), weekBefore = CommonGenerationBasedOnWeek::WeekDays();
  openCareer();
  loadTrip(Kind::Normal);
  const career::Day day = MainController::_gamePlayTripData->_gameDataForCareerWeekDays;
  // Ends the trip at once with a missed signal, without needing a driver.
  Game::inputController->endController->GameEndStatus(TripResult::signalMissed);
  ASSERT_TRUE(runUntil(offersTheWayOn, 90));
  // Keeps hold of the failed trip's menu to tell it from the next one. The reference turns false
  // when that menu is destroyed.
  const Ref<SmileyMenuController> failed = &report();
  tap(&report().tryAgain->object());
  // Comes before the wait for initialisation, because the flag could still be true from the failed
  // trip and end that wait too early.
  ASSERT_TRUE(runUntil([&] { return !failed; }));
  ASSERT_TRUE(
      runUntil([] { return InputController::everythingInitialised && !DynamicLoad::instance->container->isActive(); }));
  EXPECT_EQ(coins(), before);

  TestDriver driver;
  driver.startEngine();
  driver.driveToTheEnd();
  ASSERT_TRUE(runUntil(offersTheWayOn, 90));
  // This is the day taken before the failure, so the second attempt has to report its success to
  // the same trip.
  EXPECT_TRUE(day->isSucess);
  EXPECT_FALSE(report().tryAgain->object().isActive());
  // At least the pay, since the stars may add coins to it.
  EXPECT_GE(coins(), before + day->inGameMoney);
  leaveEndScreen();
  // Two attempts still make one week.
  EXPECT_EQ(CommonGenerationBasedOnWeek::WeekDays(), weekBefore + 1);
}

// The works themselves can't be failed: the mission drives the train past them.
TEST_F(CareerTrips, TheTrackWorksAreLostByRunningThroughTheStation) {
  lose(Kind::Maintenance, [](TestDriver& driver) {
    // Both habits are switched off, because a driver who stops at stations or signals would not
    // run through.
    driver.stopsAtStations = driver.obeysSignals = false;
    driver.startEngine();
    driver.driveToTheEnd();
  });
}

TEST_F(CareerTrips, TheSpeedTrialIsLostByBackingIntoTheBuffers) {
  lose(Kind::NewTopSpeed_Competitive, [](TestDriver& driver) {
    // The train has to move off first. Only then does it brake to a stand, reverse and take full
    // throttle back towards where it started.
    ASSERT_TRUE(driver.driveUntil([] { return PlayerTrainManager::speed > 1; }));
    driver.brakeToStand();
    driver.throwReverser();
    driver.setThrottle(100);
  });
}

// The path ends at the skipped station until the train nears it, so the next stop has no distance yet.
TEST_F(CareerTrips, TheHudLetsGoOfAStopThatIsFollowedByASkippedOne) {
  openCareer();
  enterChapter(Kind::Normal);
  const career::Day day = career::today();
  // Replaces the generated stations with the whole line to Bengaluru, before the departure builds
  // the trip from them. Entry 0 is the start, entry 1 the first stop and entry 2 the skipped
  // station behind it.
  day->stationList = MainController::routeInfo->GetInBetweenStation(career::stationIdOf(StationName::Chennai),
                                                                    career::stationIdOf(StationName::Bengalurujn));
  day->stationList[2]->stopState = StopState::skip;
  depart();
  TestDriver driver;
  driver.startEngine();
  driver.wait(1);
  const TextData& station = Game::inputController->textController->slot(TextTypes::upcomingStation);
  EXPECT_TRUE(station.value->text.starts_with("<b>Arakkonam</b>")) << station.value->text;
  ASSERT_TRUE(driver.driveToNextStop());
  // Passing 20 after the stop shows that the train was let go and the trip carries on.
  EXPECT_TRUE(driver.driveUntil([] { return TestDriver::read().speed > 20; }, 240));
}

// The prefix DISABLED_ keeps GoogleTest from running this long drive unless disabled tests are
// asked for.
TEST_F(CareerTrips, DISABLED_EveryDriverGetsFromChennaiToAgra) {
  openCareer();
  play(Kind::Taj_Mahal);
}

// Adds the chapter as a parameter to the fixture, so that each value below becomes a test of its
// own.
struct OneTripOfEachGenerator : CareerTrips, testing::WithParamInterface<CareerGenerationType> {};

TEST_P(OneTripOfEachGenerator, DISABLED_EveryDriverGetsTheReward) {
  MainController::instance->FreeMode();
  // Puts the player at a fixed station before the week is generated, so every chapter starts from
  // the same place.
  MainController::playerdata->playerCurrentStation = career::stationIdOf(StationName::Sawai);
  openCareer();
  play(GetParam());
}

using enum CareerGenerationType;
// The last argument names each test after its chapter. GoogleTest needs these names to be unique
// and free of spaces.
INSTANTIATE_TEST_SUITE_P(Career, OneTripOfEachGenerator,
                         testing::Values(Normal, Gem_Challenge, Vande_Bharat, Freight, ALCO, LongTrain, NonStop,
                                         RoundTrip, Howarh, Taj_Mahal, Maintenance, chainPull, TopSpeed_Competitive,
                                         NewTopSpeed_Competitive, Brake_Competitive),
                         [](const auto& kind) { return nameOf(kind.param); });

TEST_F(CareerTrips, AContestPostsItsSpeedPaysItsGemsAndShowsTheBoard) {
  // Signed in before the trip, so that the speed can be posted and the board filled.
  account->isIn = true;
  openCareer();
  loadTrip(Kind::TopSpeed_Competitive);
  const int before = gems();
  // Sets the speed and opens the report by hand, which spares the drive.
  MainController::_gamePlayTripData->topSpeed = 123.456f;
  report().reportMenu->ShowMenu(true);
  ASSERT_TRUE(runUntil(offersTheWayOn));
  const auto& screen = endScreen<LeaderBoardEndScreenController>();
  // The board takes hundredths as a whole number, cut and not rounded: 123.456 becomes 12345. The
  // label checked below rounds instead and shows 123.46.
  EXPECT_EQ(boards->reported, List<std::int64_t>{12345});
  EXPECT_EQ(gems(), before + 2);
  EXPECT_EQ(
      screen.inGameMoneyValue->text + " " + screen.rankingPosition->text + " " + screen.onlineTopSpeedEndScreen->text,
      "₹300 41 123.46 km/h");
  EXPECT_EQ(screen.endScreenCardList[1]->playerName->text + " " + screen.endScreenCardList[1]->scoreValue->text,
            "KAVITHA 140.50");
  EXPECT_EQ(preferences::getInt("LeaderBoardReview"), 1);
}

TEST_F(CareerTrips, AFailedContestGoesOnWithoutASignIn) {
  openCareer();
  loadTrip(Kind::TopSpeed_Competitive);
  const int before = coins() + gems();
  // Nobody is signed in here. The way on must still appear, with a placeholder where the first
  // player would stand.
  Game::inputController->endController->crash(TripResult::FailureCause::speeding);
  ASSERT_TRUE(runUntil(offersTheWayOn));
  EXPECT_EQ(endScreen<LeaderBoardEndScreenController>().endScreenCardList[0]->playerName->text, "No Data Available.");
  EXPECT_EQ(endScreen<LeaderBoardEndScreenController>().missionStatusReason->text,
            "You were over the speed limit for too long");
  leaveEndScreen();
  EXPECT_EQ(coins() + gems(), before);
}

TEST_F(CareerTrips, StarsBuyBlueprintsOfTheirTierThenCoinsAndAreSavedAtOnce) {
  // The splash is spawned by itself, so rewards can be drawn for a given number of stars without a
  // trip.
  const Ref<ReportMenuSplash> splash = spawn("trip/report/splash")->find<ReportMenuSplash>();
  // Draws afresh on each call: first the trains, then the items for these stars. The list is
  // returned as it stands after both steps.
  auto choose = [&](int stars) {
    splash->GetRewardTrain(0);
    splash->GetRewardItem(stars);
    return splash->rewardList;
  };
  // More stars bring a larger budget and a higher top tier: 1 gives 3, 2 gives 5 and 3 gives 8.
  for (auto [stars, budget, tier] :
       {std::tuple{1, 3.0f, AssetTier::FirstClass}, {2, 5.0f, AssetTier::Rare}, {3, 8.0f, AssetTier::Epic}}) {
    AssetTier highest = AssetTier::FirstClass;
    // The draw varies, so it is repeated 50 times. Comparing the highest tier seen proves two
    // things: no draw goes above the tier, and at least one reaches it.
    for (int i = 0; i < 50; ++i) {
      for (const AddRewards& reward : choose(stars))
        highest = std::max(highest, SeasonPassData::trainOf(reward.rewardType, reward.id)->_tierType);
      EXPECT_GE(splash->givenRewardsCredit, budget);
    }
    EXPECT_EQ(highest, tier);
  }

  MainController::instance->FreeMode();
  const career::Train last = career::trainOf(TrainCoach::Tanker);
  // One blueprint short of complete, so exactly one can still be won. It must come first in the
  // list, and the rest of the reward turns into coins.
  last->havingBlueprint = last->totalBlueprint - 1;
  MainController::builderData->SetBuilderBluePrintDataFeed(last);
  const List<AddRewards> rewards = choose(2);
  EXPECT_EQ(std::pair(rewards[0].id, rewards[0].itemCount), std::pair(last->id, 1));
  int paid = 0;
  for (int i = 1; i < rewards.count(); ++i) paid += rewards[i].itemCount;
  // Two stars have a budget of 5. After the one blueprint, the remaining 4 must bring at least 4 *
  // 500 = 2000 coins.
  EXPECT_GE(paid, 4 * 500);
  // Worked out before grant(), which changes both totals.
  const int expectedCoins = coins() + paid, expectedBlueprints = blueprints() + 1;
  splash->grant();
  // Only pending writes are finished before the kill, so grant() itself must have handed over the
  // rewards for saving.
  finishWriting();
  game.kill();
  ASSERT_TRUE(game.startAtMenu());
  EXPECT_EQ(std::pair(coins(), blueprints()), std::pair(expectedCoins, expectedBlueprints));
}

}  // namespace
