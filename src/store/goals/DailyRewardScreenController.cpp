/*
 * Shows today's tasks as cards, with a countdown to the next day and one more card for finishing
 * them all. A slot number ties the parts together: it is the index into both
 * record().rewardDailySaveData and _achievement_reward_Card, so the cards are added in slot order
 * and none is left out. A claim marks its card, records the step and then calls ClaimTotalSetup,
 * which counts again and opens the total card's claim when no task is left. GoalsBadge uses the
 * same catalogue to count what waits, each time the main menu comes into view.
 */
#include "store/goals/DailyRewardScreenController.h"

#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "platform/services/Device.h"
#include "store/goals/Achievements.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"

using namespace screens;
using goals::record;

DESCRIPTION(DailyRewardScreenController, ScreenType, RewardParent, dailyRewardScrollScroll, dailySampleCard,
            watchAdCardDaily, dailyRewardTotal, rewardTimerObj, rewardTimer, retryParent, retry, notificationToast)
DESCRIPTION(GoalsBadge, Component, isDaily, notificationDot, count)

namespace {

Achievements& catalogue() { return *MainController::achievements; }

// "07:05:09"
std::string clockText(TimeSpan span) {
  // Fractions of a second are cut off. 25509 seconds give 7 hours, 425 % 60 = 5 minutes and 9
  // seconds. The hours are not wrapped at 24.
  const int seconds = static_cast<int>(span.seconds());
  return padded(seconds / 3600, 2) + ":" + padded(seconds / 60 % 60, 2) + ":" + padded(seconds % 60, 2);
}

}  // namespace

// Opening and closing -------------------------------------------------------------------------------------------------

void DailyRewardScreenController::onOpen() {
  if (goalScreens::mayOpen()) MileStoneCalled();
}

void DailyRewardScreenController::MileStoneCalled() {
  goalScreens::showPanel(RewardParent);
  RewardDraw();
}

void DailyRewardScreenController::CloseScreen() {
  if (MenuController::ui_manager && !MainController::playerDetails->IsCoreRoutineRunning())
    menu().ShowScreen(ScreenNames::MainMenu);
}

void DailyRewardScreenController::onClose() {
  // A countdown that kept running could draw new cards on the closed screen.
  timer.stop();
  RemoveAllCard();
  RewardParent->setActive(false);
}

void DailyRewardScreenController::Retry() {
  // While the device is still offline a tap changes nothing and the retry panel stays.
  if (device::online()) RewardDraw();
}

// The cards -----------------------------------------------------------------------------------------------------------

void DailyRewardScreenController::RewardDraw() {
  RewardDraw(false);
  // Drawing again, as after a retry, must not leave two countdowns running.
  timer.stop();
  timer = start(RewardTimer());
}

Sequence DailyRewardScreenController::RewardTimer() {
  for (;;) {
    // The reset uses the overload that draws only the cards. The one without arguments would stop
    // this sequence from inside itself.
    if (record().RewardedTimer()) RewardScreenReset();
    rewardTimer->text = clockText(record().checkTimer);
    co_await nextFrame;
  }
}

void DailyRewardScreenController::RewardDraw(bool isAuto) {
  goalScreens::prepareList(dailyRewardScrollScroll, isAuto);
  RemoveAllCard();
  // This comes before the slots are read below, and also runs without a network.
  catalogue().prepareDay();
  const bool online = device::online();
  retryParent->setActive(!online);
  rewardTimerObj->setActive(online);
  dailyRewardTotal->object().setActive(online);
  if (!online) {
    notificationToast->text = translated("Unable to fetch daily rewards. Turn on your internet.");
    onTap(retry, this, [this] { Retry(); });
    return;
  }
  // Adding in slot order makes each card's index equal to its slot.
  for (int slot = 0; slot < record().rewardDailySaveData.count(); ++slot) addCard(slot);
  ClaimTotalSetup();
}

void DailyRewardScreenController::addCard(int slot) {
  const Achievement_rewardDailySaveData today = record().rewardDailySaveData[slot];
  // The saved slot holds two indexes: one picks the task, the other the step within it.
  const AchievementData& task = *catalogue().dailyRewardData[today.todayRewardSelection];
  const bool needsAds = task.achievementType == achievementType::watchRewards;
  Ref<AchievementSampleCard> card = (needsAds ? watchAdCardDaily : dailySampleCard)
                                        ->makeFor(task, today.todaySelectionIndex, today.targetValue, true,
                                                  &dailyRewardScrollScroll->content->object());
  // The card must be in the list before offerClaim(slot), which looks it up there.
  _achievement_reward_Card.add(card);
  const bool isClaimed =
      AchievementData::IsAchievementCliam(today.todayRewardSelection, today.todaySelectionIndex, true);
  // Progress beyond the target is shown as the target: 7 of 5 reads 5 and fills the bar. A claimed
  // task is shown as full whatever its progress says.
  const float shown = isClaimed || card->isReached() ? today.targetValue : card->currentValue;
  card->value->text = text(shown);
  // The bar is set at once, without the filling sequence. A target of 0 counts as full instead of
  // being divided by.
  card->progressBar->fill = today.targetValue > 0 ? shown / today.targetValue : 1;
  if (isClaimed)
    card->showClaimed();
  else if (card->isReached())
    offerClaim(slot);
  // A hidden card still takes its place in the list, so the slots after it keep their numbers.
  card->object().setActive(!needsAds);
}

void DailyRewardScreenController::offerClaim(int slot) {
  const Achievement_rewardDailySaveData today = record().rewardDailySaveData[slot];
  // The handler keeps the task and step as they are now, so it claims what the card was drawn for
  // even if the record changes.
  _achievement_reward_Card[slot]->offerClaim(
      this, [=, this] { RewardedClaim(today.todayRewardSelection, today.todaySelectionIndex, slot); });
}

void DailyRewardScreenController::WatchAdSucessfully() {
  for (int slot = 0; slot < _achievement_reward_Card.count(); ++slot) {
    AchievementSampleCard& card = *_achievement_reward_Card[slot];
    if (card._achievementType != achievementType::watchRewards) continue;
    card.value->text = text(card.rewardTargetValue);
    card._claim->object().setActive(true);
    card.claimedText->object().setActive(false);
    // Ends the search: the first card of this kind is offered and later ones are left alone.
    return offerClaim(slot);
  }
}

// Claims --------------------------------------------------------------------------------------------------------------

void DailyRewardScreenController::RewardedClaim(int rewardindex, int childIndex, int cardIndex) {
  _achievement_reward_Card[cardIndex]->showClaimed();
  // The claim must be recorded before ClaimTotalSetup counts the tasks left.
  catalogue().claimStep(rewardindex, childIndex, true);
  ClaimTotalSetup();
  catalogue().GetDailyNotificationDot();
}

void DailyRewardScreenController::ClaimTotalSetup() {
  AchievementSampleCard& card = *dailyRewardTotal;
  totalCount = catalogue().tasksLeft();
  const int reached = catalogue().GetDailyNotificationDot();
  card.value->text = reached > 0 ? formatText(translated("{0} TO CLAIM"), {text(reached)})
                                 : formatText(translated("{0} LEFT TO COMPLETE"), {text(totalCount)});
  // Set before the offer below, because offerClaim copies this value for its check of the purse.
  card.rewardTargetGemsValue = static_cast<float>(catalogue().allTasksGems);
  card.gemsValue->text = text(catalogue().allTasksGems);
  // Leaving here matters: the lines below would bring the claim button back.
  if (record().isRewardDaily) return card.showClaimed();
  // At least 1, so that an empty day does not divide by zero. With 2 of 5 tasks left the bar
  // stands at 1 - 2/5 = 0.6.
  const int all = std::max(record().rewardDailySaveData.count(), 1);
  card.progressBar->fill = 1 - static_cast<float>(totalCount) / static_cast<float>(all);
  // This card is reused from day to day, not copied afresh, so whatever showClaimed or offerClaim
  // left on it is undone here.
  card.claimedText->object().setActive(false);
  card._claimIndication->setActive(false);
  card._claim->object().setActive(true);
  card._claim->interactable = false;
  if (totalCount == 0) card.offerClaim(this, [this] { ClaimTotalValue(); });
}

void DailyRewardScreenController::ClaimTotalValue() {
  catalogue().claimAllTasks();
  // The card is drawn again from the record, so the claim has to come first.
  ClaimTotalSetup();
}

// The badge -----------------------------------------------------------------------------------------------------------

// A day that is due begins here, before the next trip: begun on the tasks screen, it would wipe that trip's progress.
void GoalsBadge::onFrame() {
  const bool isInView = menu()._currentScreenNames == ScreenNames::MainMenu;
  // True for the one frame in which the main menu appears. The first frame counts too, as
  // wasInView starts as false.
  const bool hasOpened = isInView && !wasInView;
  wasInView = isInView;
  if (!hasOpened) return;
  if (isDaily) catalogue().prepareDay();
  const bool offersAllTasks = isDaily && device::online() && catalogue().tasksLeft() == 0 && !record().isRewardDaily;
  // The reward for all tasks counts as one more: with no single task waiting and that reward open,
  // 0 + true gives 1.
  const int waiting =
      (isDaily ? catalogue().GetDailyNotificationDot() : catalogue().GetNotificationAchievementDot()) + offersAllTasks;
  notificationDot->setActive(waiting > 0);
  count->text = text(waiting);
}
