/*
 * Turns a star count into rewards in separate steps that share rewardItemValues and rewardList.
 * First the unfinished trains are gathered, then blueprints are drawn at random until the credit
 * budget is used up, with coins filling whatever blueprints cannot. Choosing changes nothing the
 * player owns: grant credits the list, and RewardDisplay afterwards shows the same list as cards.
 * The steps must run in that order.
 */
#include "freedrive/endscreens/ReportMenuSplash.h"

#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/RDataTVQ.h"
#include "platform/interface/Layout.h"
#include "platform/motion/Tween.h"
#include "store/pass/SeasonPassData.h"
#include "store/reveal/RewardCard.h"
#include "ui/ScreenTools.h"

DESCRIPTION(ReportMenuSplash, Component, tiersCards, sampleObject, content, scrollRect, close)

namespace {

float storedBlueprints(int id) {
  return static_cast<float>(MainController::builderData->GetBuilderData(id)->havingBluePrint);
}

}  // namespace

// Choosing ------------------------------------------------------------------------------------------------------------

void ReportMenuSplash::GetRewardTrain(int) {
  // Starts from empty lists, so candidates and rewards of an earlier run don't mix with the new
  // ones.
  rewardItemValues.clear();
  rewardList.clear();
  givenRewardsCredit = maxCreditValue = 0;
  GetRewardTrainCoach(MainController::engineBuilderData, RewardType::engine);
  GetRewardTrainCoach(MainController::coachBuilderData, RewardType::coach);
}

// A train qualifies if it is a reward train, is available and still lacks blueprints: of 20
// needed, 19 stored keeps it in and 20 leaves it out.
void ReportMenuSplash::GetRewardTrainCoach(const List<Ref<TrainBuilderRequirements>>& trains, RewardType RType) {
  for (const Ref<TrainBuilderRequirements>& train : trains)
    if (train->_rewardState == RewardState::Rewarded && train->availableState == AvailableState::available &&
        train->totalBlueprint > storedBlueprints(train->id))
      rewardItemValues.add({.id = train->id,
                            .creditValue = train->rewardCreditValue,
                            .tireLevel = train->_tierType,
                            .rewardType = RType,
                            .trainBuilderRequirements = train});
}

void ReportMenuSplash::GetRewardItem(int finishStage) {
  constexpr AssetTier highestTier[] = {AssetTier::FirstClass, AssetTier::Rare, AssetTier::Epic};
  // Without stars nothing is chosen and the reward list stays empty. The check also keeps the
  // index into highestTier within its three entries.
  if (finishStage < 1 || finishStage > 3) return;
  GetAvailableItemCredits(MainController::rDataTVQ->GetCValue(finishStage), highestTier[finishStage - 1]);
}

void ReportMenuSplash::GetAvailableItemCredits(float creditValue, AssetTier tierLevel) {
  maxCreditValue = creditValue;
  // Works on a copy, so the full list of candidates survives the filtering and the draws.
  List<RewardItemValue> picks = rewardItemValues;
  // Drops trains of which a single blueprint costs more than the whole budget, and those above the
  // tier for this star count. With a budget of 100, a cost of 100 stays and 120 goes.
  std::erase_if(
      picks, [&](const RewardItemValue& item) { return item.creditValue > creditValue || item.tireLevel > tierLevel; });
  SetCurrentCreditValue(picks);
}

// The last pick may overshoot the budget. A train leaves the picks once its blueprints are complete.
void ReportMenuSplash::SetCurrentCreditValue(List<RewardItemValue> picks) {
  givenRewardsCredit = 0;
  while (givenRewardsCredit < maxCreditValue) {
    // Reached at once when there are no candidates, or midway when all picks are complete. Coins
    // then cover the rest of the budget, and the choosing ends.
    if (picks.empty()) return ReSourceGeneration();
    // The upper bound is exclusive, so the index is valid for any list that isn't empty.
    const int index = rng().integer(0, picks.count());
    RewardItemValue item = picks[index];
    const float total = item.trainBuilderRequirements->totalBlueprint;
    item.GivenValue = GivenRewardBluePrint(blueprintsWithChosen(item.id), total);
    BuyProductList(item);
    givenRewardsCredit += item.creditValue * static_cast<float>(item.GivenValue);
    // Counted anew, as BuyProductList has just added this pick. With 10 needed and 7 stored, a
    // gift of 2 makes 9 and the train stays; one more makes 10 and it leaves.
    if (blueprintsWithChosen(item.id) >= total) picks.removeAt(index);
  }
}

int ReportMenuSplash::GivenRewardBluePrint(float havingBluePrint, float targetbluePrint) {
  const int drawn = rng().integer(1, 3);
  const float missing = std::abs(targetbluePrint - havingBluePrint);
  // With 5 missing, a draw of 1 or 2 stands. With 1 missing, neither draw is below it, so the
  // second branch gives exactly 1.
  return missing > static_cast<float>(drawn) ? drawn : truncated(rng().real(1, missing));
}

// Adds rewards that are chosen but not yet granted, so a train drawn several times is not given
// too many. They match by id alone, so engines and coaches must not share ids.
float ReportMenuSplash::blueprintsWithChosen(int id) const {
  float count = storedBlueprints(id);
  for (const AddRewards& reward : rewardList)
    if (reward.id == id) count += static_cast<float>(reward.itemCount);
  return count;
}

void ReportMenuSplash::ReSourceGeneration() {
  const RDataTVQ::RDataTVQFInal& economy = *MainController::rDataTVQ;
  RewardSystem::GetAllDataBasedOnCredits();
  // At least 1, so that the draw from 1 to rest below has a valid range even if just 0.4 credits
  // are left.
  const float rest = std::max(maxCreditValue - givenRewardsCredit, 1.0f);
  // Coins come in several heaps until their worth reaches the rest. For a rest of 30, heaps worth
  // 18 and 20 end the loop at 38.
  for (float sum = 0; sum < rest;) {
    const float coins = economy.GetResource(RewardType::inGameMoney, rng().real(1, rest));
    const float credits = economy.RCValueConvertToCreditValue(RewardType::inGameMoney, coins);
    BuyProductList({.GivenValue = truncated(coins), .creditValue = credits, .rewardType = RewardType::inGameMoney});
    sum += credits;
  }
}

void ReportMenuSplash::BuyProductList(const RewardItemValue& item) {
  rewardList.add({.sprite = MainController::seasonPassData->CommonIcon(item.rewardType, item.id),
                  .rewardType = item.rewardType,
                  .id = item.id,
                  .itemCount = item.GivenValue});
}

// Granting and showing ------------------------------------------------------------------------------------------------

void ReportMenuSplash::grant() const {
  saveTogether([&] {
    // The list is kept because RewardDisplay still needs it, so a second call would credit
    // everything again.
    for (const AddRewards& reward : rewardList) SeasonPassData::RewardData(reward);
    MainController::playerdata->SerializedPlayerData();
  });
  RewardSystem::GetAllDataBasedOnCredits();
}

Sequence ReportMenuSplash::RewardDisplay() {
  // Hidden until the last card is out, so the reveal cannot be closed halfway.
  close->object().setActive(false);
  co_await scaleTo(&tiersCards->object(), 1, 0.1f);
  for (int i = 0; i < rewardList.count(); ++i) {
    const Ref<RewardCard> card = sampleObject->makeFor(rewardList[i], content);
    // The card takes its place in the row at scale 0 and is not seen before its pop-up. The layout
    // runs at once so that the scroll can reach the widened end.
    card->object().setScale(0);
    rewards.add(card);
    layOutNow();
    // Not awaited: the row scrolls while the card pops up, and the pop-up sets the pace.
    start(ScrollBarMovement(1));
    co_await card->RewardPopUP(rewardList[i].itemCount, true, false);
  }
  co_await ScrollBarMovement(0);
  screens::onTap(close, this, [this] { scaleTo(&object(), 0, 0.25f); });
  close->object().setActive(true);
}

// Scrolls the row to that share of its way, in a third of a second at most.
Sequence ReportMenuSplash::ScrollBarMovement(float currentValue) {
  const float from = scrollRect->position().x;
  for (float share = 0; share < 1;) {
    // A frame of a thirtieth of a second adds 0.1. The cap makes the last step exactly 1, so the
    // row ends on the wanted position.
    share = std::min(share + frameTime() * 3, 1.0f);
    scrollRect->setHorizontalPosition(blend(from, currentValue, share));
    co_await nextFrame;
  }
}
