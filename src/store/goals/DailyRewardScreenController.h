// The daily tasks screen: today's tasks, the time left for them, and the reward for all of them. It needs a network.
#pragma once

#include "platform/interface/ScrollView.h"
#include "store/goals/AchievemetScreenController.h"

class DailyRewardScreenController : public ScreenType {
 public:
  Ref<SceneObject> RewardParent;  // the panel
  Ref<ScrollView> dailyRewardScrollScroll;
  Ref<AchievementSampleCard> dailySampleCard, watchAdCardDaily;  // templates
  Ref<AchievementSampleCard> dailyRewardTotal;                   // the card for all tasks
  Ref<SceneObject> rewardTimerObj;
  Ref<Label> rewardTimer;
  // Shown without a network.
  Ref<SceneObject> retryParent;
  Ref<Button> retry;
  Ref<Label> notificationToast;

  List<Ref<AchievementSampleCard>> _achievement_reward_Card;  // in the order of today's tasks
  int totalCount = 0;                                         // tasks left to claim
  SequenceHandle timer;

  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override { CloseScreen(); }

  void MileStoneCalled();
  void RewardDraw();             // draws the cards and starts the countdown
  void RewardDraw(bool isAuto);  // only the cards
  void RewardScreenReset() { RewardDraw(true); }
  void RewardedClaim(int rewardindex, int childIndex, int cardIndex);
  void ClaimTotalValue();
  void WatchAdSucessfully();  // offers the claim of the task that asks for an advertisement; today none does
  void Retry();
  bool IsClaimedAvailed() const { return goalScreens::offersClaim(_achievement_reward_Card); }
  void RemoveAllCard() { goalScreens::remove(_achievement_reward_Card); }
  void CloseScreen();  // refused while a counter runs, and outside the menu

  DESCRIBED(DailyRewardScreenController)

 private:
  Sequence RewardTimer();
  void addCard(int slot);
  void offerClaim(int slot);
  void ClaimTotalSetup();
};

// On a button of the main menu: how many rewards wait behind it.
class GoalsBadge : public Component {
 public:
  bool isDaily = false;
  Ref<SceneObject> notificationDot;
  Ref<Label> count;

  DESCRIBED(GoalsBadge)

 protected:
  void onFrame() override;

 private:
  bool wasInView = false;
};
