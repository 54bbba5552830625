/*
 * Works out which trains each pack may draw, and how long the classic pack stays locked. At the
 * start each pack is copied, then a sequence waits for both catalogues before listCandidates fills
 * the copies. The time left is independent of this and comes from the player's record.
 */
#include "store/packs/StorePack.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"

RECORD_DESCRIPTION(MainRewardGivenDetails, tierLevel, rewardType, rewardCount)
RECORD_DESCRIPTION(SubRewardGivenDetails, rewardType, rewardPercentage, possibleCredits, possibleTiers, isAvailable)
RECORD_DESCRIPTION(StorePack, packName, premiumPackBuyValue, cardRewardingType, subRewardGivenDetails,
                   rewardGivenDetails)
DESCRIPTION(CardPackAvailability, Component, _storePack)

namespace {

constexpr TimeSpan classicInterval = TimeSpan::ofHours(4);

template <class Entry>
List<TrainsReward> candidatesAmong(const List<Ref<Entry>>& catalogue, RewardingType kind) {
  List<TrainsReward> candidates;
  for (const Ref<Entry>& entry : catalogue) {
    const Ref<TrainBuilderRequirements> train = entry->_builderRequirements;
    if (train->_rewardState != RewardState::Rewarded) continue;
    // An epic train is compulsory in the premium pack only; the same train listed for the classic
    // pack gets NotAvailable.
    const bool isCompulsory = kind == RewardingType::PremiumPack && train->_tierType == AssetTier::Epic;
    candidates.add(
        {train, isCompulsory ? CompulsoryList::Available : CompulsoryList::NotAvailable, train->_rewardingType});
  }
  return candidates;
}

}  // namespace

void CardPackAvailability::onStart() {
  for (Shared<StorePack>& pack : _storePack) pack = Shared<StorePack>::make(*pack);  // they were the template's own
  start([this]() -> Sequence {
    co_await until([] { return MainController::engineInfo && MainController::coachInfo; });
    listCandidates();
  });
}

// Replaces both lists instead of adding to them, so calling it again leaves no duplicates.
void CardPackAvailability::listCandidates() {
  for (const Shared<StorePack>& pack : _storePack) {
    pack->trainEngine = candidatesAmong(MainController::engineInfo->engineClass, pack->cardRewardingType);
    pack->trainCoach = candidatesAmong(MainController::coachInfo->coachClass, pack->cardRewardingType);
  }
}

TimeSpan classicPack::timeLeft() {
  const PlayerData& player = *MainController::playerdata;
  // Without a running timer the result is zero and cardPackTime is not read. canBeOpened tests for
  // exactly zero, so a negative time would count as locked.
  return player.timelyPackTimer ? PlayerDetails::timeLeft(player.cardPackTime, classicInterval) : TimeSpan{};
}
