// The card packs that the store offers: their prices, the rules that fill them, and their present contents. Contents
// are never saved; PackGenerator draws them anew whenever the store opens.
#pragma once

#include "store/reveal/AddRewards.h"

ENUM(CompulsoryList, NotAvailable, Available)

// An engine or coach that a pack may hold.
struct TrainsReward {
  Ref<TrainBuilderRequirements> trainBuilderRequirements;
  CompulsoryList compulsoryList = CompulsoryList::NotAvailable;  // marks the premium pack's epic trains
  RewardingType _rewardingState = RewardingType::None;           // the kind of pack that the train is reserved for
};
using EngineList = TrainsReward;
using CoachList = TrainsReward;

// A train that can be drawn, or an amount of coins.
struct RewardItemValue {
  int GivenValue = 0;     // blueprints or coins
  int id = -1;            // of the train
  float creditValue = 0;  // of one blueprint, or of all the coins
  AssetTier tireLevel = AssetTier::FirstClass;
  RewardType rewardType = RewardType::none;
  Ref<TrainBuilderRequirements> trainBuilderRequirements;
};

struct MainRewardGivenDetails {
  AssetTier tierLevel = AssetTier::None;  // tier and type restrict no draw
  RewardType rewardType = RewardType::none;
  float rewardCount = 0;  // main rewards of the last generation
  DESCRIBED_RECORD
};

// A share of the credits that the main rewards leave.
struct SubRewardGivenDetails {
  RewardType rewardType = RewardType::resource;  // engine, coach or resource
  float rewardPercentage = 0;
  float possibleCredits = 0;  // what the rule may spend; kept until the next generation
  AssetTier possibleTiers = AssetTier::None;
  bool isAvailable = true;
  DESCRIBED_RECORD
};

struct StorePack {
  std::string packName;
  int premiumPackBuyValue = 0;  // gems
  RewardingType cardRewardingType = RewardingType::None;
  List<SubRewardGivenDetails> subRewardGivenDetails;
  MainRewardGivenDetails rewardGivenDetails;

  List<EngineList> trainEngine;
  List<CoachList> trainCoach;

  // The last generation.
  List<RewardItemValue> rewardItemValues;  // the candidates
  List<AddRewards> addRewardsItem;         // the contents
  float rewardCredits = 0;                 // spent on the whole pack
  float subRewardCredits = 0;              // spent by the rule at work
  DESCRIBED_RECORD
};

class CardPackAvailability : public Component {
 public:
  List<Shared<StorePack>> _storePack;

  void listCandidates();  // in every pack, all trains that packs may give

  DESCRIBED(CardPackAvailability)

 protected:
  void onStart() override;
};

// The classic pack is free again four hours after it was opened, by the device's clock.
namespace classicPack {
TimeSpan timeLeft();  // until it can be opened again; zero once it can
inline bool canBeOpened() { return timeLeft() == TimeSpan{}; }
}  // namespace classicPack
