/*
 * Draws a card for each goal step that is not claimed yet and pays its reward on a tap. A draw
 * empties the old list, copies the template card per step, gives reached steps their claim
 * handler, and starts a sequence that fills the bar. The claim button of a reached step stays
 * hidden until that sequence ends. A tap comes back through the handler to AchievementClaim with
 * the card's place in _achievement_reward_Card, so that list must keep its order while the cards
 * are on screen. The goalScreens functions hold no state and work on the list or panel they are
 * given.
 */
#include "store/goals/AchievemetScreenController.h"

#include "content/delivery/AssetInstaller.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/texts/Amounts.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "platform/text/Unicode.h"
#include "store/FullPurse.h"
#include "store/goals/Achievements.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/widgets/TweenScale.h"

using namespace screens;
using Cards = List<Ref<AchievementSampleCard>>;

DESCRIPTION(AchievementSampleCard, Component, icons, progressBar, claimedText, title, description, value, target,
            gemsValue, _claim, _watchAds, progressBarParent, _claimIndication)
DESCRIPTION(AchievemetScreenController, ScreenType, achievementParent, MilestoneScroll, sampleCard, gemsValue, allDone)

// A card --------------------------------------------------------------------------------------------------------------

Ref<AchievementSampleCard> AchievementSampleCard::makeFor(const AchievementData& goal, int step, float targetValue,
                                                          bool isDaily, Ref<SceneObject> parent) const {
  // This object is the template and stays unchanged; everything below is written to the copy.
  Ref<AchievementSampleCard> card = object().copy(parent)->find<AchievementSampleCard>();
  const Achievement_Reward_Data& reward = goal.achievement_rewardDataValue[step];
  card->_achievementType = goal.achievementType;
  card->rewardTargetGemsValue = reward.gems;
  card->rewardTargetValue = targetValue;
  // isReached compares this with rewardTargetValue, so both are set before a caller may ask it.
  card->currentValue = static_cast<float>(goal.progress(step, isDaily));
  card->icons->texture = goal.icon;
  card->title->text = upperCase(goal.shownTitle());
  // A template may come without a description label.
  if (card->description) card->description->text = translated(reward.title);
  card->gemsValue->text = text(reward.gems);
  card->value->text = text(card->currentValue);
  card->target->text = "/" + amounts::counted(goal.suffix, rounded(targetValue));
  card->progressBar->fill = 0;
  card->progressBarParent->setActive(true);
  card->_claim->interactable = false;
  card->_claimIndication->setActive(false);
  card->claimedText->object().setActive(false);
  return card;
}

void AchievementSampleCard::offerClaim(Component* owner, std::function<void()> claim) {
  isClaim = true;
  _claimIndication->setActive(true);
  if (_watchAds) _watchAds->object().setActive(false);
  _claim->interactable = true;
  // A card can be offered more than once, as the total card of the daily tasks is. Without this,
  // one tap would run every handler added so far.
  _claim->clicked.removeAll();
  // The gems are copied when the claim is offered; a later change of rewardTargetGemsValue does
  // not reach this handler. They serve only the check of the purse.
  _claim->clicked.add(owner, [claim, gems = truncated(rewardTargetGemsValue)] {
    // A refused tap changes nothing on the card, so the player can tap again later.
    if (MainController::playerDetails->IsCoreRoutineRunning() || refuseFullPurse(0, gems)) return;
    if (MenuController::ui_manager) playSound(soundType::coin);
    claim();
  });
}

void AchievementSampleCard::showClaimed() {
  // The sequence must stop first: once the bar is at 1 its loop would end, and it would show the
  // claim button again.
  fillProgressBar.stop();
  progressBar->fill = 1;
  _claimIndication->setActive(false);
  if (_watchAds) _watchAds->object().setActive(false);
  _claim->interactable = false;
  _claim->object().setActive(false);
  claimedText->object().setActive(true);
}

Sequence AchievementSampleCard::FillingBarValue() {
  // A reached step gets exactly 1, which also avoids dividing by a target of 0. With 3 of 4 the
  // bar stops at 0.75, after about 1.25 seconds.
  const float goal = isReached() ? 1 : currentValue / rewardTargetValue;
  constexpr float perSecond = 0.6f;  // on slow phones too: the claim waits for it
  // The fill follows the time that has passed, not the number of frames, so slow frames make
  // bigger steps but not a longer wait.
  for (const double begin = realTime(); progressBar->fill < goal; co_await nextFrame)
    progressBar->fill = std::min(goal, static_cast<float>(realTime() - begin) * perSecond);
  if (isReached()) _claim->object().setActive(true);
}

// Both screens --------------------------------------------------------------------------------------------------------

bool goalScreens::mayOpen() { return MainController::assetInstaller->downloadstate != AssetDownloadState::Downloading; }

void goalScreens::showPanel(Ref<SceneObject> panel) {
  if (MenuController::ui_manager) menu().TopBarSwitchItems();
  panel->setActive(true);
  if (Ref<TweenScale> opening = panel->find<TweenScale>()) opening->OnOpen();
}

void goalScreens::prepareList(Ref<ScrollView> list, bool isAuto) {
  if (!MenuController::ui_manager) return;
  menu().AdjustScroll(list);
  if (!isAuto) playSound(soundType::click);
}

bool goalScreens::offersClaim(const Cards& cards) {
  return std::ranges::any_of(cards, [](const Ref<AchievementSampleCard>& card) {
    // Both conditions count: a reached card is interactable from the start, but its button is
    // hidden while the bar fills.
    return card->_claim->interactable && card->_claim->object().isActive();
  });
}

void goalScreens::remove(Cards& cards) {
  // The caller's list is empty before the first card goes, so nobody finds a card there that is
  // being destroyed. An empty list is fine.
  for (const Ref<AchievementSampleCard>& card : std::exchange(cards, {})) {
    card->object().setActive(false);  // out of the layout at once
    card->object().destroy();
  }
}

// The achievements ----------------------------------------------------------------------------------------------------

void AchievemetScreenController::onOpen() {
  if (goalScreens::mayOpen()) MileStoneCalled();
}

void AchievemetScreenController::MileStoneCalled() {
  goalScreens::showPanel(achievementParent);
  AchievementDraw(true);
  if (!MenuController::ui_manager && gemsValue) gemsValue->text = text(MainController::bdt->GetGt());
}

void AchievemetScreenController::AchievementDraw(bool isAuto) {
  goalScreens::prepareList(MilestoneScroll, isAuto);
  // The list must be empty before the loop, because each handler takes the current count as its
  // card's place.
  RemoveAllCard();
  const List<Ref<AchievementData>>& goals = MainController::achievements->achievementData;
  for (int index = 0; index < goals.count(); ++index)
    for (int step = 0; step < AchievementData::currentAchievementReward(index); ++step) {
      // Claimed steps get no card, so place and step differ: if steps 0 and 1 of the first goal
      // are claimed, its step 2 has place 0.
      if (AchievementData::IsAchievementCliam(index, step, false)) continue;
      const float target = goals[index]->achievement_rewardDataValue[step].targetValue;
      auto card = sampleCard->makeFor(*goals[index], step, target, false, &MilestoneScroll->content->object());
      if (card->isReached()) {
        // The count is read before the card is added below, so it is the index that the card is
        // about to get.
        card->offerClaim(this,
                         [=, this, place = _achievement_reward_Card.count()] { AchievementClaim(index, step, place); });
        card->_claim->object().setActive(false);  // until the bar is full
      }
      card->fillProgressBar = card->start(card->FillingBarValue());
      _achievement_reward_Card.add(card);
    }
  ReorderCard();
  // A claimed card stays in the list until the next draw, so a claim alone does not bring this up.
  allDone->setActive(_achievement_reward_Card.empty());
}

void AchievemetScreenController::ReorderCard() {
  // A copy is sorted, since the handlers hold places in the original list. Only the order on the
  // screen changes.
  Cards byGems = _achievement_reward_Card;
  std::ranges::stable_sort(byGems, {}, [](const auto& card) { return card->rewardTargetGemsValue; });
  for (int place = 0; place < byGems.count(); ++place) byGems[place]->object().setSiblingIndex(place);
  // Each claimable card is put in front of those before it, so the last one in the list ends up
  // first.
  for (const Ref<AchievementSampleCard>& card : _achievement_reward_Card)
    if (card->isClaim) card->object().setSiblingIndex(0);
}

void AchievemetScreenController::AchievementClaim(int index, int childIndex, int cardIndex) {
  // The button goes dead before the claim is recorded, so a second tap cannot claim the step
  // again.
  _achievement_reward_Card[cardIndex]->showClaimed();
  MainController::achievements->claimStep(index, childIndex, false);
  MainController::achievements->GetNotificationAchievementDot();
}

bool AchievemetScreenController::IsClaimedAvailed() const { return goalScreens::offersClaim(_achievement_reward_Card); }

void AchievemetScreenController::RemoveAllCard() { goalScreens::remove(_achievement_reward_Card); }

void AchievemetScreenController::CloseScreen() {
  if (MainController::playerDetails->IsCoreRoutineRunning()) return;
  // In the menu the cards are removed by onClose; without a menu they are removed here.
  if (Ref<UIManager> menu = MenuController::ui_manager)
    menu->ShowScreen(menu->_previousScreenNames);
  else
    RemoveAllCard();
}
