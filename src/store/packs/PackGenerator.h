// Fills a card pack from a budget of credits, with blueprints of trains that the player has not completed and with
// coins. In order: coins, the main rewards, each rule's share of what is left, and coins again.
#pragma once

#include "store/packs/StorePack.h"

class PackGenerator {
 public:
  RewardingType rewardingType = RewardingType::None;  // the kind that is being generated or shown
  Shared<StorePack> _storePack;                       // its definition
  int rewardItemMax = 12;                             // its budget, in credits

  static Shared<StorePack> ReturnSelectedStorePack(RewardingType kind);  // the first of that kind, or null
  int SetPackageRewardCredits() const;                                   // the budget of rewardingType

  // Replaces the contents of the first pack of that kind. Returns true if they are worth its budget.
  bool generate(RewardingType kind);

 private:
  using Rule = SubRewardGivenDetails;
  using Items = List<RewardItemValue>;

  void ClearAllData();
  void GetRewardTrain();
  void GetRewardAvailability(const List<TrainsReward>& trains);
  void ReArrangeAllBluePrintData();  // the most valuable first
  void TrainSelection();
  void ReSourceGeneration();
  void AddRewardListAdded();
  void FetchRewardData();
  void AddSubRewardListAdded(const Items& candidates, Rule& rule);
  void passOnShortfall(const Rule& rule);
  const RewardItemValue* GetSelectedItem(const Items& candidates, const Rule& rule) const;  // null: none is eligible
  bool IsAvailableSubProbuctList(const RewardItemValue& item) const;
  // The number of blueprints to give. With a rule, no more than its remaining credits pay for.
  int GivenRewardBluePrint(const RewardItemValue& item, const Rule* rule) const;
  float creditsLeft(const Rule& rule) const;
  void BuyProductList(const RewardItemValue& item);  // puts it into the pack

  List<TrainsReward> allRewardTrains;
};
