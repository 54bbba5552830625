// The rewards that the stars of a career trip earn: a budget of credits, spent on blueprints of trains that the player
// is still collecting, or on coins when there are none.
#pragma once

#include "platform/interface/ScrollView.h"
#include "store/packs/StorePack.h"

class RewardCard;

class ReportMenuSplash : public Component {
 public:
  Ref<Image> tiersCards;         // the end screen gives it the picture of the star count
  Ref<RewardCard> sampleObject;  // the template
  Ref<SceneObject> content;
  Ref<ScrollView> scrollRect;
  Ref<Button> close;  // uncovers the trip's figures again

  List<RewardItemValue> rewardItemValues;  // the candidates
  List<AddRewards> rewardList;             // the chosen rewards
  List<Ref<RewardCard>> rewards;           // their cards
  float maxCreditValue = 0, givenRewardsCredit = 0;

  // In the order in which the end screen calls them.
  void GetRewardTrain(int rewardType);  // lists the candidates; the argument is not used
  void GetRewardItem(int finishStage);  // chooses the rewards for 1 to 3 stars
  void grant() const;                   // credits and saves them
  Sequence RewardDisplay();             // reveals their cards

  static int GivenRewardBluePrint(float havingBluePrint, float targetbluePrint);  // 1 or 2, at most what is missing

  DESCRIBED(ReportMenuSplash)

 private:
  void GetRewardTrainCoach(const List<Ref<TrainBuilderRequirements>>& trains, RewardType RType);
  void GetAvailableItemCredits(float creditValue, AssetTier tierLevel);
  void SetCurrentCreditValue(List<RewardItemValue> picks);
  void ReSourceGeneration();
  void BuyProductList(const RewardItemValue& rewardItemValue);
  float blueprintsWithChosen(int id) const;
  Sequence ScrollBarMovement(float currentValue);
};
