/*
 * Checks what the generator puts into packs, mostly without the screens. One test draws many packs
 * and compares shares and counts, one grants the contents until the fleet is built, and one takes
 * away first the trains and then the coin rule. generate fills the shared pack of its kind, which
 * the tests read through pack, so contents must be used before the next call for that kind.
 */
#include "store/StoreMenus.h"

namespace {

struct Packs : StoreMenus {
  PackGenerator generator;

  static List<Ref<TrainBuilderRequirements>> fleet() {
    List<Ref<TrainBuilderRequirements>> trains = MainController::engineBuilderData;
    trains.addAll(MainController::coachBuilderData);
    // Trains that are not available can never be completed here, so they must not count towards
    // the fleet.
    std::erase_if(trains, [](const auto& train) { return train->availableState != AvailableState::available; });
    return trains;
  }
  static void leaveMissing(const Ref<TrainBuilderRequirements>& train, int missing) {
    // A train that needs 16 blueprints and shall miss 2 is set to 14; 0 missing completes it.
    train->havingBlueprint = train->totalBlueprint - static_cast<float>(missing);
    MainController::builderData->SetBuilderBluePrintDataFeed(train);
  }
  static void completeTheFleet() {
    for (const Ref<TrainBuilderRequirements>& train : fleet()) leaveMissing(train, 0);
  }
  static float creditsOf(const AddRewards& reward) {
    const Ref<TrainBuilderRequirements> train = SeasonPassData::trainOf(reward.rewardType, reward.id);
    // Trains have their own value for a blueprint. Anything without a train is counted as coins,
    // 500 to a credit.
    return static_cast<float>(reward.itemCount) * (train ? train->rewardCreditValue : 1 / 500.0f);
  }
};

TEST_F(Packs, TenThousandOfEachKindKeepTheirSharesAndRanges) {
  constexpr int packs = 10000;
  // A fixed seed makes the statistics the same on each run.
  rng().seed(7);
  for (RewardingType kind : {premium, classic}) {
    std::map<RewardType, float> credits;
    std::map<AssetTier, std::set<int>> counts;
    std::map<float, int> mainRewards;
    for (int i = 0; i < packs; ++i) {
      ASSERT_TRUE(generator.generate(kind)) << "worth its budget";
      ++mainRewards[pack(kind).rewardGivenDetails.rewardCount];
      for (const AddRewards& reward : pack(kind).addRewardsItem) {
        // Dividing each share by the number of packs leaves the average for one pack in the map.
        credits[reward.rewardType] += creditsOf(reward) / packs;
        if (const auto train = SeasonPassData::trainOf(reward.rewardType, reward.id)) {
          ASSERT_LT(train->havingBlueprint, train->totalBlueprint);
          ASSERT_EQ(train->availableState, AvailableState::available);
          // A classic pack must not hold a train that is marked for premium packs.
          ASSERT_TRUE(kind == premium || train->_rewardingType != premium);
          counts[train->_tierType].insert(reward.itemCount);
        }
      }
    }
    using enum RewardType;
    RecordProperty(nameOf(kind), formatText("credits a pack: engines {0}, coaches {1}, coins {2}",
                                            {text(credits[engine]), text(credits[coach]), text(credits[inGameMoney])}));
    // Comparing whole sets demands both that no other count was drawn and that each of these
    // turned up at least once.
    EXPECT_EQ(counts[AssetTier::FirstClass], (std::set{1, 2}));
    EXPECT_EQ(counts[AssetTier::Rare], (std::set{1, 2, 3}));
    EXPECT_EQ(counts[AssetTier::Epic], (kind == premium ? std::set{1, 2, 3, 4} : std::set{3, 4}));
    if (kind == premium) {
      EXPECT_EQ(mainRewards[0], packs);
      // Of the 61 credits that the first coins leave, engines get their 55 percent and half of the coaches' 42.
      EXPECT_NEAR(credits[engine], 61 * (0.55 + 0.21), 2);
      EXPECT_NEAR(credits[coach], 61 * 0.21, 2);
    } else {
      EXPECT_EQ(mainRewards[2] + mainRewards[3], packs);
      // 2 and 3 are equally likely, so 5000 are expected; 200 is four standard deviations.
      EXPECT_NEAR(mainRewards[2], packs / 2, 200);
    }
  }
}

TEST_F(Packs, CompleteTheFleetWithoutEverOfferingAFinishedTrain) {
  rng().seed(7);
  auto isBuilt = [](const auto& train) { return MainController::builderData->IsCheckBoughtRequirement(train->id); };
  int opened = 0;  // two classic packs a day, and a premium pack every second day
  for (; !std::ranges::all_of(fleet(), isBuilt); ++opened) {
    ASSERT_LT(opened, 250);
    // Five packs make two days: one premium and four classic. The limit of 250 packs is therefore
    // 100 days.
    const RewardingType kind = opened % 5 == 0 ? premium : classic;
    ASSERT_TRUE(generator.generate(kind));
    const List<AddRewards> contents = pack(kind).addRewardsItem;
    // The whole pack is checked before anything is granted, because its own first entries may
    // complete a train that a later entry names.
    for (const AddRewards& reward : contents) {
      const auto train = SeasonPassData::trainOf(reward.rewardType, reward.id);
      ASSERT_FALSE(train && isBuilt(train)) << train->itemName;
    }
    saveTogether([&] {
      for (const AddRewards& reward : contents) SeasonPassData::RewardData(reward);
    });
  }
  // With 200 packs this gives 200 * 2 / 5 = 80 days.
  RecordProperty("days to complete the fleet", opened * 2 / 5);
  for (const auto& train : fleet()) EXPECT_LE(train->totalBlueprint, 16) << "the most that a cloud backup restores";

  ASSERT_TRUE(generator.generate(premium));
  // With no train left, the premium pack has to pay at least 64 credits in coins, which is 32000.
  EXPECT_GE(countOf(RewardType::inGameMoney, pack(premium).addRewardsItem), 64 * 500) << "all of it in coins";
}

TEST_F(Packs, WithoutTrainsLeftAreCoinsAndWithoutACoinRuleAreNotOffered) {
  completeTheFleet();
  // 0.4 credits would be 200 coins at 500 to a credit, yet the last entry is expected to be 500.
  pack(classic).subRewardGivenDetails.back().possibleCredits = 0.4f;
  generator.generate(classic);
  List<int> amounts;
  for (const AddRewards& reward : pack(classic).addRewardsItem) amounts.add(reward.itemCount);
  EXPECT_EQ(amounts, (List<int>{500, 500, 500})) << "the first coins, the same as the main reward, and the last";

  // With the fleet complete and the last rule gone, nothing can fill the pack. The panel must stay
  // shut and the card must say why, while the classic card is unaffected.
  pack(premium).subRewardGivenDetails.pop_back();
  openStore();
  openPanel(premium);
  EXPECT_FALSE(panel().isOpen());
  EXPECT_TRUE(store().sampleCard[1]->info->isActive());
  EXPECT_FALSE(store().sampleCard[0]->info->isActive());
}

}  // namespace
