/*
 * Holds the pass's levels and hands out rewards for the pass and the packs alike. RewardData sends
 * coins and gems to the wallet and the rest to grantToTrain, which works on the garage. ReturnId
 * and CommonIcon give a reward its identity and picture, and waitingCoins sums what the earned
 * levels still hold.
 */
#include "store/pass/SeasonPassData.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "network/cities/Routeinfo.h"
#include "store/reveal/AddRewards.h"

RECORD_DESCRIPTION(RewardData, rewardType, ID, rewardCount, claimed)
RECORD_DESCRIPTION(SeasonLevel, freePass, premiumPass, levelReached)
DESCRIPTION(SeasonPassLevels, Component, freePass, premiumPass)
DESCRIPTION(SeasonPassData, Component, rewardIcons, seasonPassLevels)

namespace {

void grantToTrain(const AddRewards& reward) {
  BuilderData& garage = *MainController::builderData;
  // Nothing in this function changes havingBlueprint, so the test below relies on the count as
  // this call leaves it. Without a train there is neither a grant nor a save.
  const Ref<TrainBuilderRequirements> train = garage.GetTrainBuilderRequirements(reward);
  if (!train) return;
  if (reward.skinType != SkinType::None) garage.BuySKin(train, reward.skinType);
  // A surplus also builds the train: 12 blueprints of 10 pass as well as 10 of 10.
  if (train->havingBlueprint >= train->totalBlueprint) garage.BuilderDataFeedSepartelyRequirement(train->id);
  garage.SerializedBuilderData();
}

}  // namespace

void SeasonPassData::onCreated() {
  for (const Ref<SeasonPassLevels>& level : seasonPassLevels) seasonLevels.add({level->freePass, level->premiumPass});
}

Asset<Texture> SeasonPassData::CommonIcon(RewardType type, int id) const {
  if (type == RewardType::routes) return MainController::routeInfo->GetThumbnail(id);
  if (type == RewardType::engine) return MainController::engineInfo->GetBluePrintThumbnail(id);
  if (type == RewardType::coach) return MainController::coachInfo->GetBluePrintThumbnail(id);
  // The id plays no part here; rewardIcons needs an entry at the number of each type that gets
  // this far.
  return rewardIcons[static_cast<int>(type)];
}

Asset<Texture> SeasonPassData::CommonIcon(const AddRewards& reward) const {
  return CommonIcon(reward.rewardType, reward.id);
}

int SeasonPassData::ReturnId(const AddRewards& reward) {
  const Ref<TrainBuilderRequirements> train = trainOf(reward.rewardType, reward.id);
  // An engine or coach with an unknown id falls back to the type's number too.
  return train ? train->id : static_cast<int>(reward.rewardType);
}

Ref<TrainBuilderRequirements> SeasonPassData::trainOf(RewardType type, int id) {
  if (type != RewardType::engine && type != RewardType::coach) return nullptr;
  // The type picks the list, so an engine and a coach with the same id are not confused.
  for (const Ref<TrainBuilderRequirements>& train :
       type == RewardType::engine ? MainController::engineBuilderData : MainController::coachBuilderData)
    if (train->id == id) return train;
  return nullptr;
}

int SeasonPassData::waitingCoins() const {
  int coins = 0;
  // Limited by both numbers: of five levels only the first two count, and a single level is not
  // overrun.
  for (int i = 0; i < std::min(playerLevel, seasonLevels.count()); ++i) {
    // A level marked as reached is skipped whole. If only the second is unmarked, with 300
    // unclaimed coins in the free row and 200 in the premium row, the result is 500.
    if (seasonLevels[i].levelReached) continue;
    for (const auto* row : {&seasonLevels[i].freePass, &seasonLevels[i].premiumPass})
      for (const ::RewardData& reward : *row)
        if (reward.rewardType == RewardType::inGameMoney && !reward.claimed) coins += reward.rewardCount;
  }
  return coins;
}

void SeasonPassData::RewardData(const AddRewards& reward) {
  PlayerDetails& wallet = *MainController::playerDetails;
  if (reward.rewardType == RewardType::inGameMoney)
    wallet.BuilderResource(reward.itemCount);
  else if (reward.rewardType == RewardType::gem)
    wallet.CreditGemsSystem(reward.itemCount, true, false, true);
  else
    grantToTrain(reward);
}
