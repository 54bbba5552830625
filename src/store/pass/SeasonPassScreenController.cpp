/*
 * Shows the levels as a row of cards and plays the filling of those that the player's level covers
 * but that are not reached yet. Opening copies the player's level, adds missing cards, repaints
 * the progress and starts fillLevels, which fills a bar, paints the card and lets OnClick claim
 * and save, level by level. Claimed rewards gather in toReveal until the sequence hands them to
 * the reward screen. A card and its level share one index, as do a slot and its reward, so neither
 * list may be reordered alone.
 */
#include "store/pass/SeasonPassScreenController.h"

#include "core/records/PlayerData.h"
#include "core/records/SeasonData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "store/FullPurse.h"
#include "store/pass/SeasonPassData.h"
#include "store/reveal/RewardCard.h"
#include "store/reveal/RewardScreenController.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"

DESCRIPTION(RewardCardInfo, Component, lockIcon, tickWhite, tickGreen, icon, claimState, title, rewardCount, locked)
DESCRIPTION(PassLevelCard, Component, freePassParent, premiumPassParent, overlay, lvlNumber, lvlNumberHolder,
            progressBarBG, progressBar, selectionOverlay, levelNumberState)
DESCRIPTION(SeasonPassScreenController, ScreenType, canvasContent, passCardUnlocked, rewardSampleBtn, factor)
DESCRIPTION(SeasonPassBadge, Component, notificationDot, name)

namespace {

constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1}, green{0, 1, 0, 1};

// A reference into the shared season data, so the flags that OnClick sets through it are the ones
// that the badge reads.
List<SeasonLevel>& levels() { return MainController::seasonPassData->seasonLevels; }
// The index counts from 0: index 9 is shown as level 10, and (9 + 1) % 10 is 0.
bool isTenth(int index) { return (index + 1) % 10 == 0; }

// The number of levels if all are reached.
int firstUnreached() {
  // Stops at the first level whose flag is false, so the result is both its index and the number
  // reached before it: true, true, false gives 2.
  return static_cast<int>(std::ranges::find(levels(), false, &SeasonLevel::levelReached) - levels().begin());
}

// Carries only type and count, for the purse check in fillLevels; claim builds the fuller entries
// for the reward screen.
List<AddRewards> unclaimed(const SeasonLevel& level) {
  List<AddRewards> rewards;
  for (const auto* row : {&level.freePass, &level.premiumPass})
    for (const RewardData& reward : *row)
      if (!reward.claimed) rewards.add({.rewardType = reward.rewardType, .itemCount = reward.rewardCount});
  return rewards;
}

}  // namespace

void PassLevelCard::paintNumber(Color holder, Color number) {
  lvlNumberHolder->color = holder;
  lvlNumber->color = number;
}

// Opening -------------------------------------------------------------------------------------------------------------

void SeasonPassScreenController::Init() { rewardScreenController = RewardScreenController::ofMenu(); }

void SeasonPassScreenController::onOpen() {
  menu().TopBarSwitchItems();
  overlay().showHomeButton(true);
  // Must precede Initialize: the player's card and the loop in fillLevels work from this copy.
  MainController::playerdata->playerLevel = SeasonPassData::playerLevel;
  Initialize();
}

void SeasonPassScreenController::onBackButtonPressed() { menu().ShowScreen(ScreenNames::MainMenu); }

void SeasonPassScreenController::Initialize() {
  // The cards are kept between openings, so this starts at the number already made and adds only
  // the missing ones.
  for (int i = passLevelClone.count(); i < levels().count(); ++i) addCard(i);
  currLevel = MainController::playerdata->playerLevel;
  LoadProgress();
  // Must follow LoadProgress, whose colours would otherwise cover the mark on the player's card.
  CurrentLevelStatus();
  filling = start(fillLevels());
}

void SeasonPassScreenController::addCard(int i) {
  const Ref<PassLevelCard> card = passCardUnlocked->object().copy(canvasContent)->find<PassLevelCard>();
  passLevelClone.add(card);
  if (card->overlay) card->overlay->setActive(false);
  card->setHolder(isTenth(i) ? PassLevelCard::tenth : PassLevelCard::plain);
  card->lvlNumber->text = text(i + 1);
  card->selectionOverlay->object().setActive(false);
  card->progressBarBG->object().setActive(i > 0);
  const SeasonLevel& level = levels()[i];
  // Slots are added in the order of the rewards, because claim pairs the two by index.
  for (const RewardData& reward : level.freePass)
    card->freeRewards.add(addSlot(reward, level.levelReached, card->freePassParent));
  for (const RewardData& reward : level.premiumPass)
    card->premiumRewards.add(addSlot(reward, level.levelReached, card->premiumPassParent));
}

Ref<RewardCardInfo> SeasonPassScreenController::addSlot(const RewardData& reward, bool isReached,
                                                        Ref<SceneObject> parent) const {
  const Ref<RewardCardInfo> slot = rewardSampleBtn->object().copy(parent)->find<RewardCardInfo>();
  slot->rewardCount->text = reward.rewardType == RewardType::skin ? "" : "x" + text(reward.rewardCount);
  slot->title->text = rewardName(reward.rewardType, reward.ID);
  showRewardPicture(*slot->icon, MainController::seasonPassData->IconData(reward), reward.rewardType);
  if (slot->locked) slot->locked->setActive(false);
  // An unreached level shows the lock whatever the claim flag says; only then does the flag choose
  // between the ticks.
  slot->claimState->texture = !isReached ? slot->lockIcon : reward.claimed ? slot->tickGreen : slot->tickWhite;
  return slot;
}

// Reaching levels -----------------------------------------------------------------------------------------------------

Sequence SeasonPassScreenController::fillLevels() {
  co_await nextFrame;  // no screen can be shown while this one is still opening
  // The player's level counts from 1 and i from 0, so level 3 visits indexes 0 to 2. The minimum
  // keeps a level beyond the last card from running off the list.
  for (int i = 0; i < std::min(MainController::playerdata->playerLevel, levels().count()); ++i) {
    if (levels()[i].levelReached) continue;
    // Asked before the bar moves, so a refused level stays unreached and is tried again at the
    // next opening. Leaving the loop, rather than skipping the level, keeps the levels in order;
    // what was claimed before is still revealed below.
    if (refuseFullPurse(unclaimed(levels()[i]))) break;
    constexpr float usualFrames = 60;  // a second
    for (float fill = 0; fill < 1;) {
      // Scaled by time, so the speed does not depend on the frame rate. With a factor of 0.01, a
      // frame of 1/60 s adds 0.01 and one of 1/30 s adds 0.02; either way a bar takes about 1.7
      // seconds.
      fill += factor * usualFrames * realFrameTime();
      passLevelClone[i]->progressBar->fill = std::min(fill, 1.0f);
      co_await nextFrame;
    }
    // Shows the white ticks for one frame before OnClick claims the rewards and turns them green.
    showReached(i);
    co_await nextFrame;
    OnClick(i, false);
    HighlightCurrentLevel();
  }
  // showReached has repainted the cards up to the last filled one, so the player's mark is set
  // again.
  CurrentLevelStatus();
  // The exchange empties the list as it is handed over, so no reward is shown twice. If the
  // sequence was stopped before this point, the list still holds the claimed rewards and the next
  // run shows them, even if it fills no level.
  if (!toReveal.empty()) rewardScreenController->reveal(std::exchange(toReveal, {}));
}

void SeasonPassScreenController::showReached(int i) {
  for (int earlier = 0; earlier < i; ++earlier) {
    passLevelClone[earlier]->setHolder(PassLevelCard::plain);
    passLevelClone[earlier]->paintNumber(green, black);
  }
  PassLevelCard& card = *passLevelClone[i];
  card.setHolder(isTenth(i) ? PassLevelCard::playersLevel : PassLevelCard::current);
  card.paintNumber(white, black);
  for (const auto* row : {&card.freeRewards, &card.premiumRewards})
    for (const Ref<RewardCardInfo>& slot : *row) slot->claimState->texture = slot->tickWhite;
  screens::playSound(soundType::levelUnlock);
}

void SeasonPassScreenController::OnClick(int i, bool isPurchased) {
  // The flag, the claims and the grants belong to one save; split up, a reward could be stored as
  // claimed without being granted, or the reverse.
  saveTogether([&] {
    SeasonLevel& level = levels()[i];
    level.levelReached = true;
    if (!isPurchased) claim(level.freePass, passLevelClone[i]->freeRewards);
    claim(level.premiumPass, passLevelClone[i]->premiumRewards);
    MainController::PassData->SetPassesData();
  });
}

void SeasonPassScreenController::claim(List<RewardData>& row, const List<Ref<RewardCardInfo>>& slots) {
  for (int i = 0; i < row.count(); ++i) {
    RewardData& reward = row[i];
    // Set before the check below, because showReached has just turned all ticks of the card white,
    // those of claimed rewards included.
    slots[i]->claimState->texture = slots[i]->tickGreen;
    // Makes a repeated call harmless: a reward that is already claimed is neither granted nor
    // revealed again.
    if (reward.claimed) continue;
    reward.claimed = true;
    // A skin carries -1 instead of a count, in line with its slot, which shows no number.
    toReveal.add({.sprite = MainController::seasonPassData->IconData(reward),
                  .rewardType = reward.rewardType,
                  .id = reward.ID,
                  .itemCount = reward.rewardType == RewardType::skin ? -1 : reward.rewardCount});
    // Grants the entry just added, so the add must come first.
    SeasonPassData::RewardData(toReveal.back());
  }
}

// Showing progress ----------------------------------------------------------------------------------------------------

void SeasonPassScreenController::LoadProgress() {
  for (int i = 0; i < passLevelClone.count(); ++i) {
    PassLevelCard& card = *passLevelClone[i];
    card.progressBar->fill = levels()[i].levelReached ? 1.0f : 0.0f;
    if (levels()[i].levelReached) {
      card.paintNumber(green, black);
    } else {
      card.paintNumber(isTenth(i) ? white : black, white);
      if (isTenth(i)) card.setHolder(PassLevelCard::tenth);
    }
  }
  // With all levels reached there is no next one, and currLevel keeps the player's level from
  // Initialize. Otherwise it becomes the index of the first unreached level: 4 when levels 1 to 4
  // are reached.
  if (const int next = firstUnreached(); next < levels().count()) {
    currLevel = next;
    if (next > 0 && (next - 1) % 10 != 0) {
      passLevelClone[next - 1]->setHolder(PassLevelCard::current);
      passLevelClone[next - 1]->lvlNumberHolder->color = white;
    }
  }
  HighlightCurrentLevel();
}

void SeasonPassScreenController::CurrentLevelStatus() {
  // Level 1 is card 0. A player at level 0 or beyond the last card has no card to mark.
  const int index = MainController::playerdata->playerLevel - 1;
  if (index < 0 || index >= passLevelClone.count()) return;
  passLevelClone[index]->setHolder(PassLevelCard::playersLevel);
  passLevelClone[index]->paintNumber(white, black);
}

void SeasonPassScreenController::HighlightCurrentLevel() {
  const int next = firstUnreached();
  // Only the last reached card is selected: with 3 of 50 reached, card 2 is on and cards 0 and 1
  // go off. With all 50 reached none is. Later cards need no visit, since addCard made them
  // unselected.
  for (int i = 0; i < next; ++i)
    passLevelClone[i]->selectionOverlay->object().setActive(i == next - 1 && next < levels().count());
}

void SeasonPassBadge::onFrame() {
  if (!MainController::seasonPassData) return;
  // Reads the level from SeasonPassData, so it is right even before the screen has copied it.
  // Level 5 with 3 reached gives 3 < 5, a gift; level 60 with all of 50 reached gives 50 < 50,
  // none.
  const bool isGiftWaiting = firstUnreached() < std::min(SeasonPassData::playerLevel, levels().count());
  if (notificationDot) notificationDot->setActive(isGiftWaiting);
  const std::string wanted = screens::translated(isGiftWaiting ? "Your welcome gift" : "Season pass");
  // Runs each frame, so the label is written only when the text changes.
  if (name->text != wanted) name->text = wanted;
}
