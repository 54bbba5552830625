#include "core/wallet/RDataTVQ.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"

DESCRIPTION(RewardSystem, Component)

namespace RDataTVQ {

namespace {

float whole(float amount) { return static_cast<float>(truncated(amount)); }
int step() { return truncated(RDataTVQFInal::sIndex); }

}  // namespace

float RDataTVQFInal::ReturnGivenInGMRequirement(float credits) const { return whole(_1CforInGameMoney * credits); }
float RDataTVQFInal::ReturnGiveGRequirement(float credits) const { return whole(_1CforG * credits); }
float RDataTVQFInal::ReturnGivenERequirement(float credits) const { return whole(credits / _1CforE); }

float RDataTVQFInal::ReturnSpendInGMRequirement(float credits) const { return whole(inGMCredits[step()] * credits); }
float RDataTVQFInal::ReturnSpendGRequirement(float credits) const { return whole(gCredits[step()] * credits); }
float RDataTVQFInal::ReturnSpendInGMSRequirement(float credits) const { return whole(inGMSCredits[step()] * credits); }

float RDataTVQFInal::ReturnTypeBasedMoney(float credits, ItemBuyValue itemBuyValue) const {
  return itemBuyValue == ItemBuyValue::Gems ? ReturnSpendGRequirement(credits) : ReturnSpendInGMRequirement(credits);
}

float RDataTVQFInal::GetResource(RewardType rewardType, float credits) const {
  if (rewardType == RewardType::inGameMoney) return ReturnGivenInGMRequirement(credits);
  if (rewardType == RewardType::gem) return ReturnGiveGRequirement(credits);
  if (rewardType == RewardType::energy) return ReturnGivenERequirement(credits);
  return 0;
}

float RDataTVQFInal::RCValue(RewardType rewardType) const {
  if (rewardType == RewardType::inGameMoney) return _1CforInGameMoney;
  if (rewardType == RewardType::gem) return _1CforG;
  if (rewardType == RewardType::energy) return _1CforE;
  return 0;
}

float RDataTVQFInal::RCValueConvertToCreditValue(RewardType rewardType, float rewardValue) const {
  float rate = RCValue(rewardType);
  return rate == 0 ? 0 : rewardValue / rate;
}

float RDataTVQFInal::RCTValue(AssetTier tierType) const {
  if (tierType == AssetTier::Epic) return hpCredits;
  return tierType == AssetTier::Rare ? mBpCredits : lBpCredits;
}

float RDataTVQFInal::GetCValue(int creditIndex) const {
  if (creditIndex == 3) return r1Credits;
  return creditIndex == 2 ? r2Credits : r3Credits;
}

float RDataTVQFInal::GetPCValue(RewardingType creditIndex) const {
  if (creditIndex == RewardingType::PremiumPack) return pCredits;
  return creditIndex == RewardingType::WatchAdvertisementPack ? rAdsCredits : dRCredits;
}

void RDataTVQFInal::SetSIndex(float percentage) {
  auto bound = std::ranges::find_if(PBIndex, [&](float most) { return percentage < most; });
  if (bound != PBIndex.end()) sIndex = static_cast<float>(bound - PBIndex.begin());
}

}  // namespace RDataTVQ

float RewardSystem::LeftOutRewardPercentage() {
  float total = 0, held = 0;
  for (const Component* catalogue :
       std::initializer_list<const Component*>{MainController::engineInfo.get(), MainController::coachInfo.get()}) {
    if (!catalogue) continue;
    for (const auto& vehicle : catalogue->object().findAllBelow<TrainBuilderRequirements>(Among::all)) {
      total += vehicle->totalBlueprint * vehicle->rewardCreditValue;
      held += vehicle->havingBlueprint * vehicle->rewardCreditValue;
    }
  }
  return 100 * held / total;
}

void RewardSystem::GetAllDataBasedOnCredits() { MainController::rDataTVQ->SetSIndex(LeftOutRewardPercentage()); }
