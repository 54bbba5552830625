// The economy table. Everything has a value in credits, which this converts to coins, gems and energy. Rewards convert
// at fixed rates; prices at rates that rise with the percentage of trains that the player owns. All results are whole
// numbers.
#pragma once

#include "core/wallet/ItemBuyValue.h"
#include "garage/TrainBuilderRequirements.h"

namespace RDataTVQ {

class RDataTVQFInal {
 public:
  static inline float sIndex = 0;  // the price step, 0 to 4

  float lBpCredits = 1, mBpCredits = 2, hpCredits = 4;  // of an item, by tier
  float _1CforG = 4, _1CforE = 4, _1CforInGameMoney = 500;
  std::array<float, 5> gCredits{4, 5, 6, 7, 8};
  std::array<float, 5> inGMCredits{500, 650, 750, 850, 1000};
  std::array<float, 5> inGMSCredits{60, 70, 80, 95, 105};
  float pCredits = 64, rAdsCredits = 8, dRCredits = 8;  // of card packs
  float r1Credits = 8, r2Credits = 5, r3Credits = 3;    // of ranked rewards
  std::array<float, 5> PBIndex{10, 15, 50, 90, 100};    // the highest percentage owned for each price step

  // Rewards
  float ReturnGivenInGMRequirement(float credits) const;
  float ReturnGiveGRequirement(float credits) const;
  float ReturnGivenERequirement(float credits) const;
  float GetResource(RewardType rewardType, float rewardPercentage) const;
  float RCValue(RewardType rewardType) const;
  float RCValueConvertToCreditValue(RewardType rewardType, float rewardValue) const;  // the inverse, not rounded

  // Prices
  float ReturnSpendInGMRequirement(float credits) const;
  float ReturnSpendGRequirement(float credits) const;
  float ReturnSpendInGMSRequirement(float credits) const;  // servicing
  float ReturnTypeBasedMoney(float credits, ItemBuyValue itemBuyValue) const;

  // Credit values
  float RCTValue(AssetTier tierType) const;
  float GetCValue(int creditIndex) const;
  float GetPCValue(RewardingType creditIndex) const;

  void SetSIndex(float percentage);  // unchanged if everything is owned
};

}  // namespace RDataTVQ

class RewardSystem : public Component {
 public:
  static float LeftOutRewardPercentage();  // the percentage of all trains that the player owns
  static void GetAllDataBasedOnCredits();  // sets the price step from that percentage

  DESCRIBED(RewardSystem)
};
