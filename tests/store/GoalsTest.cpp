/*
 * Plays through the achievements page and the daily tasks page as a player would: amounts are fed
 * into the counters, a page is opened from the main menu, claim buttons are tapped, and the purse
 * is compared with what the cards promise. The counters, the claims and the day's tasks are shared
 * state under MainController, and killing and restarting the game in mid-test shows whether they
 * were saved. The daily tests also move the clock with pass, since a set of tasks lasts 24 hours.
 */
#include "Complaints.h"
#include "core/wallet/PlayerDetails.h"
#include "garage/TrainBuilderRequirements.h"
#include "store/RewardMenus.h"
#include "store/goals/Achievements.h"
#include "store/goals/DailyRewardScreenController.h"
#include "ui/overlay/AlertWindow.h"

namespace {

using enum achievementType;
using Card = Ref<AchievementSampleCard>;

struct Goals : RewardMenus {
  static void count(achievementType type, float amount) {
    MainController::categorygameData->CategoryRewardValueFeed(type, -1, amount, true);
    MainController::categorygameData->SerializedCategoryRewardData();
  }
  static Achievement_reward_data& record() { return *MainController::achievement_reward_data; }
  static auto& achievements() { return screen<AchievemetScreenController>(ScreenNames::Achievements); }
  static auto& daily() { return screen<DailyRewardScreenController>(ScreenNames::DailyTasks); }
  static void openAchievements() { tapInMainMenu("shortcuts/achievements"); }
  static void openDaily() { tapInMainMenu("shortcuts/daily tasks"); }

  // Collects the cards from the object tree below the scroll's content, so index 0 is the card
  // laid out first.
  static List<Card> achievementsAsLaidOut() {
    return achievements().MilestoneScroll->content->object().findAllBelow<AchievementSampleCard>();
  }
  static void claim(const Card& card) {
    RunningGame::tap(&card->_claim->object());
    runSeconds(1);
  }
  static void reachAllTasks() {
    for (achievementType type : {stationStopped, signalFollowed, tripCompleted, distance, coupling, deCoupling})
      count(type, 100);
  }
};

TEST_F(Goals, AReachedStepComesFirstAndPaysOnceWhenItsBarIsFull) {
  count(stationStopped, 4);  // past the first step of 3, short of the second
  openAchievements();
  List<Card> cards = achievementsAsLaidOut();
  ASSERT_EQ(cards.count(), 7);
  const Card reached = cards[0];
  EXPECT_EQ(reached->value->text + reached->target->text, "4/3 stops");
  // The reached card is left out of the check because it goes to the front whatever its gems; the
  // others follow in ascending order.
  EXPECT_TRUE(
      std::ranges::is_sorted(cards.begin() + 1, cards.end(), {}, &AchievementSampleCard::rewardTargetGemsValue));
  EXPECT_TRUE(reached->_claimIndication->isActive());
  // The card is marked at once, but the page reports nothing to claim until its bar has had a
  // second to fill.
  EXPECT_FALSE(achievements().IsClaimedAvailed());
  runSeconds(1);
  EXPECT_TRUE(achievements().IsClaimedAvailed());

  const int before = gems();
  game.tap(&cards[1]->_claim->object());
  EXPECT_EQ(gems(), before);
  game.tap(&reached->_claim->object());
  game.tap(&reached->_claim->object());
  killAndStart();  // with the screen still open
  EXPECT_EQ(gems(), before + 3);
  openAchievements();
  runSeconds(1);
  EXPECT_EQ(achievementsAsLaidOut().count(), 6);
  EXPECT_FALSE(achievements().IsClaimedAvailed());
  back();
  EXPECT_EQ(shown(), ScreenNames::MainMenu);
}

TEST_F(Goals, EachStepIsClaimedUnderANumberOfItsOwn) {
  const Achievements& catalogue = *MainController::achievements;
  for (const auto& goals : {catalogue.achievementData, catalogue.dailyRewardData})
    for (const Ref<AchievementData>& goal : goals) {
      // The set is made anew for each goal, so two goals may share a number but two steps of one
      // goal may not.
      std::set<float> numbers;
      for (const Achievement_Reward_Data& step : goal->achievement_rewardDataValue)
        EXPECT_TRUE(numbers.insert(step.referenceId).second)
            << goal->object().path() << ": " << step.referenceId << " is used twice, so its gems would be lost";
    }
}

TEST_F(Goals, AFullPurseLeavesTheRewardToBeClaimedLater) {
  constexpr int mostGems = 1521;
  count(stationStopped, 4);
  // Brings the purse to 1519, so the reward of 3 would make 1522, one over the limit, and must be
  // refused whole: nothing is paid in part and the card stays.
  MainController::playerDetails->Credit_System(0, mostGems - 2 - gems(), 0, 0, true);
  openAchievements();
  runSeconds(1);
  claim(achievementsAsLaidOut()[0]);  // of 3 gems
  EXPECT_EQ(gems(), mostGems - 2);
  EXPECT_EQ(AlertWindow::_instance->title->text, "YOUR PURSE IS FULL");
  back();
  // 1518 and 3 make exactly 1521, which still fits.
  MainController::playerDetails->Credit_System(0, -1, 0, 0, true);
  claim(achievementsAsLaidOut()[0]);
  EXPECT_EQ(gems(), mostGems);
}

TEST_F(Goals, ADayHasSixTasksByPriorityAndPaysEachAndAllOnce) {
  // The second round shows that claims made on the first day don't block those of the next.
  for (int day = 0; day < 2; ++day) {
    reachAllTasks();
    openDaily();
    EXPECT_EQ(daily().rewardTimer->text, "24:00:00");
    const List<Card> cards = daily()._achievement_reward_Card;
    ASSERT_EQ(cards.count(), 6);
    EXPECT_EQ(daily().dailyRewardTotal->value->text, "6 TO CLAIM");
    EXPECT_EQ(cards[4]->_achievementType, coupling);
    EXPECT_EQ(cards[5]->_achievementType, deCoupling);
    int expected = gems();
    for (const Card& card : cards) {
      // Tapped before each card, including the last; had the total paid early, its 5 gems would
      // upset the next comparison.
      claim(daily().dailyRewardTotal);  // too early
      claim(card);
      EXPECT_EQ(gems(), expected += std::stoi(card->gemsValue->text));
    }
    EXPECT_EQ(daily().dailyRewardTotal->value->text, "0 LEFT TO COMPLETE");
    claim(daily().dailyRewardTotal);
    claim(daily().dailyRewardTotal);
    killAndStart();
    EXPECT_EQ(gems(), expected + 5);
    openDaily();
    EXPECT_FALSE(daily().IsClaimedAvailed());
    claim(daily().dailyRewardTotal);
    EXPECT_EQ(gems(), expected + 5);
    pass(TimeSpan::ofHours(24));
    back();
  }
}

TEST_F(Goals, TheDayEndsInItsLastSecondAndTheOpenScreenShowsTheNewOne) {
  reachAllTasks();
  openDaily();
  // The steps bring the clock to 20 hours, then 1 hour, then 23:59:30 into the day, which leaves
  // the 30 seconds shown below.
  for (TimeSpan step :
       {TimeSpan::ofHours(20), TimeSpan::ofHours(-19), TimeSpan::ofHours(23) - TimeSpan::ofSeconds(30)}) {
    pass(step);  // a clock set back within the day begins no other
    runFrame();
    EXPECT_TRUE(daily().IsClaimedAvailed());
  }
  EXPECT_EQ(daily().rewardTimer->text, "00:00:30");
  // About half a second of the 24 hours is left, and the new day has already begun: the change
  // comes once less than a whole second remains.
  pass(TimeSpan::ofSeconds(29.5));
  runSeconds(0.1f);
  EXPECT_EQ(daily().rewardTimer->text, "24:00:00");
  EXPECT_EQ(daily()._achievement_reward_Card.count(), 6);
  EXPECT_FALSE(daily().IsClaimedAvailed());
  EXPECT_EQ(daily().dailyRewardTotal->value->text, "6 LEFT TO COMPLETE");
}

TEST_F(Goals, WhoHasReachedSomeOfTheTasksIsToldHowMany) {
  count(coupling, 100);
  count(deCoupling, 100);
  openDaily();
  // Rewards ready to claim take precedence over the four tasks still open, which are not
  // mentioned.
  EXPECT_EQ(daily().dailyRewardTotal->value->text, "2 TO CLAIM");
}

TEST_F(Goals, WhatIsDrivenBeforeTheTasksAreFirstLookedAtCounts) {
  pass(TimeSpan::ofDays(3));
  killAndStart();
  EXPECT_FALSE(inMainMenu("shortcuts/daily tasks/count")->isActive());
  // The page is not opened in this test, so the number on the shortcut must come from the counters
  // alone.
  reachAllTasks();
  killAndStart();
  EXPECT_TRUE(inMainMenu("shortcuts/daily tasks/count")->isActive());
  EXPECT_EQ(inMainMenu("shortcuts/daily tasks/count/text")->find<Label>()->text, "6");
}

TEST_F(Goals, WithoutANetworkTheTasksWaitForARetry) {
  device::pretendOnline(false);
  openDaily();
  game.tap(&daily().retry->object());
  EXPECT_TRUE(daily()._achievement_reward_Card.empty());
  EXPECT_EQ(daily().notificationToast->text, "Unable to fetch daily rewards. Turn on your internet.");
  device::pretendOnline(true);
  game.tap(&daily().retry->object());
  // The 24 hours run from the successful retry: less 61 seconds they show 23:58:59.
  pass(TimeSpan::ofSeconds(61));
  runFrame();
  EXPECT_EQ(daily()._achievement_reward_Card.count(), 6);
  EXPECT_FALSE(daily().retryParent->isActive());
  EXPECT_EQ(daily().rewardTimer->text, "23:58:59");
}

TEST_F(Goals, OutsideTheMenuTheScreensPayAndLeadNowhere) {
  reachAllTasks();
  const Ref<SceneObject> lifetime = spawn("store/achievements"), today = spawn("store/daily-tasks");
  // Takes the menu away for the length of the test. It is put back at the end, which is reached
  // even when a check fails, because none of them is an ASSERT.
  const Ref<UIManager> menu = std::exchange(MenuController::ui_manager, nullptr);
  auto& ladders = *lifetime->find<AchievemetScreenController>();
  auto& tasks = *today->find<DailyRewardScreenController>();
  ladders.gemsValue = lifetime->child("title")->find<Label>();
  ladders.onOpen();
  tasks.onOpen();
  EXPECT_EQ(ladders.gemsValue->text, text(gems()));

  const Card task = tasks._achievement_reward_Card[0];
  const int expected = gems() + std::stoi(task->gemsValue->text);
  task->_claim->click();
  EXPECT_EQ(gems(), expected);
  EXPECT_FALSE(MainController::playerDetails->IsCoreRoutineRunning()) << "there is no counter to animate";
  ladders.CloseScreen();
  tasks.CloseScreen();
  EXPECT_TRUE(ladders._achievement_reward_Card.empty());
  EXPECT_EQ(tasks._achievement_reward_Card.count(), 6);
  MenuController::ui_manager = menu;
}

TEST_F(Goals, ATaskForAnEngineNamesOneAndAPoolThatIsTooSmallEndsTheDraw) {
  Achievements& catalogue = *MainController::achievements;
  catalogue.dailyRewardData[4]->achievementType = engineUnique;
  // One candidate fewer than the draw needs: it complains and stops at five instead of six.
  catalogue.dailyRewardData.pop_back();
  record().rewardDailySaveData.clear();
  expectComplaint("too few Important tasks");
  catalogue.TodayRewardSelection();
  ASSERT_EQ(record().rewardDailySaveData.count(), 5);
  // The option saved with an engine task has to be the id of an existing engine, since the title
  // names it.
  const int engine = record().rewardDailySaveData[4].todayRewardSelectionForOption;
  EXPECT_TRUE(
      std::ranges::any_of(MainController::engineBuilderData, [&](const auto& each) { return each->id == engine; }));
  EXPECT_TRUE(catalogue.dailyRewardData[4]->shownTitle().starts_with("Drive "));
}

TEST_F(Goals, ATaskCouldAskForAnAdvertisement) {
  Achievements& catalogue = *MainController::achievements;
  // triptype stands for no such task in the pool.
  EXPECT_EQ(catalogue.SpecialCaseWatchAds(), triptype) << "none does";
  openDaily();
  const Card task = daily()._achievement_reward_Card[2];
  task->_achievementType = watchRewards;
  daily().WatchAdSucessfully();
  const int before = gems();
  runSeconds(1);
  claim(task);
  EXPECT_EQ(gems(), before + std::stoi(task->gemsValue->text));

  for (const Ref<AchievementData>& each : catalogue.dailyRewardData)
    if (each->priority == priority::Special) each->achievementType = watchRewards;
  EXPECT_EQ(catalogue.SpecialCaseWatchAds(), watchRewards);
}

}  // namespace
