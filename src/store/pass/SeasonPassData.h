// The season pass's levels, and what all rewards share: their pictures, and how they reach the wallet and the garage.
#pragma once

#include "content/RewardVocabulary.h"
#include "platform/drawing/Texture.h"

struct AddRewards;
class TrainBuilderRequirements;

// One reward of a level.
struct RewardData {
  RewardType rewardType = RewardType::none;
  int ID = 0;  // of the engine, coach or route
  int rewardCount = 0;
  bool claimed = false;
  DESCRIBED_RECORD
};

struct SeasonLevel {
  List<RewardData> freePass, premiumPass;
  bool levelReached = false;
  DESCRIBED_RECORD
};

// A level as it is authored.
class SeasonPassLevels : public Component {
 public:
  List<RewardData> freePass, premiumPass;
  DESCRIBED(SeasonPassLevels)
};

class SeasonPassData : public Component {
 public:
  static constexpr int playerLevel = 2;  // nothing earns levels: the pass is a welcome gift

  List<Asset<Texture>> rewardIcons;  // by RewardType
  List<Ref<SeasonPassLevels>> seasonPassLevels;
  List<SeasonLevel> seasonLevels;  // copies of those, with the player's progress; SeasonData saves it

  // A train's blueprint, a route's thumbnail, or the icon of the reward's type.
  Asset<Texture> CommonIcon(RewardType type, int id) const;
  Asset<Texture> CommonIcon(const AddRewards& reward) const;
  Asset<Texture> IconData(const ::RewardData& reward) const { return CommonIcon(reward.rewardType, reward.ID); }
  static int ReturnId(const AddRewards& reward);  // the train's id, or else the number of the reward's type
  static Ref<TrainBuilderRequirements> trainOf(RewardType type, int id);  // null unless it is a known engine or coach

  // Coins on levels that the player has earned and not yet fetched by a visit to the pass.
  int waitingCoins() const;

  // Grants blueprints, a skin, coins or gems, and saves. A train whose blueprints are complete is built at once. Other
  // types grant nothing. Call it inside the saveTogether that saves the price or the claim.
  static void RewardData(const AddRewards& reward);

  DESCRIBED(SeasonPassData)

 protected:
  void onCreated() override;
};
