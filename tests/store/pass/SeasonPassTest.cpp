/*
 * Checks that the season pass grants its levels once, and that single rewards reach the saved
 * builder data. The pass fills its levels while its screen is open, then hands over to the reward
 * screen. Results are read again after a kill, which shows that they were saved and are not
 * granted a second time.
 */
#include "store/StoreMenus.h"
#include "store/pass/SeasonPassScreenController.h"

namespace {

struct SeasonPass : StoreMenus {
  static void open() { tapInMainMenu("shortcuts/season pass"); }
  static bool hasDot() { return inMainMenu("shortcuts/season pass/dot")->isActive(); }
};

TEST_F(SeasonPass, GivesItsTwoLevelsOnceAndNotAPackThatWasOnlyPreviewed) {
  // Previewing a premium pack fills its contents; the pass must not hand them out as well.
  openStore();
  openPanel(premium);
  back();
  back();
  const int gemsBefore = gems(), coinsBefore = coins(), blueprintsBefore = blueprints();
  EXPECT_TRUE(hasDot());
  open();
  runSeconds(1.5f);
  // Leaving early must neither open the reward screen later nor stop the next visit from giving
  // the rewards.
  back();  // while the second level fills
  runSeconds(2);
  EXPECT_EQ(shown(), ScreenNames::MainMenu);
  EXPECT_EQ(gems(), gemsBefore);

  open();
  ASSERT_TRUE(runUntil([] { return shown() == ScreenNames::RewardScreen; }, 2));
  List<RewardType> order;
  for (const AddRewards& reward : reveal().rewardList) order.add(reward.rewardType);
  using enum RewardType;
  EXPECT_EQ(order, (List<RewardType>{inGameMoney, coach, engine, engine}));
  for (int id : {103, 104, 202}) EXPECT_TRUE(MainController::builderData->IsCheckBoughtRequirement(id));
  runSeconds(1.5f);
  game.tap(&reveal().closeButton->object());
  EXPECT_EQ(shown(), ScreenNames::MainMenu);

  killAndStart();
  EXPECT_FALSE(hasDot());
  open();
  // Longer than the 2 seconds allowed above, so a second granting would have shown the reward
  // screen by now.
  runSeconds(4);
  EXPECT_EQ(shown(), ScreenNames::SeasonPass);
  const auto slots = screen<SeasonPassScreenController>(shown()).canvasContent->findAllBelow<RewardCardInfo>();
  EXPECT_EQ(slots.count(), 4);
  for (const Ref<RewardCardInfo>& slot : slots) EXPECT_TRUE(slot->claimState->texture == slot->tickGreen);
  // Compared with the balances from before both visits, so a double grant would show here.
  EXPECT_EQ(coins(), coinsBefore + 8000);
  EXPECT_EQ(blueprints(), blueprintsBefore + 24);
}

TEST_F(SeasonPass, AGrantedSkinIsSavedAndAnUnknownRewardGivesNothing) {
  auto skin = [] { return &MainController::builderData->GetBuilderData(105)->_skinRequirementData[1]; };
  skin()->isClaimed = false;
  // Saved as unclaimed first, so that the claim found after the restart must come from the rewards
  // below.
  MainController::builderData->SerializedBuilderData();
  const int blueprintsBefore = blueprints();
  SeasonPassData::RewardData({.rewardType = RewardType::skin, .id = 105, .itemCount = -1});
  SeasonPassData::RewardData({.rewardType = RewardType::engine, .id = 999, .itemCount = 3});
  // This entry names the skin by its type and carries -1 as its count, which must not be added to
  // the engine's blueprints.
  SeasonPassData::RewardData(
      {.rewardType = RewardType::engine, .id = 105, .itemCount = -1, .skinType = skin()->_skinType});
  killAndStart();
  EXPECT_TRUE(skin()->isClaimed);
  EXPECT_EQ(blueprints(), blueprintsBefore);
}

}  // namespace
