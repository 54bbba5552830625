// A card that shows one reward, and its animations. The reward screen, the store's pack panel and the end screen's
// splash each keep a row of them. The reward screen's buttons carry one too, only for their pops.
#pragma once

#include "platform/interface/Effects.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/interface/Rectangle.h"
#include "store/reveal/AddRewards.h"

class PremiumPackController;
class RewardScreenController;

// The train's name, "Coins" or "Gems", in the player's language; empty for other rewards.
std::string rewardName(RewardType type, int id);
// Blueprints and routes fill the image; icons are fitted into it.
void showRewardPicture(Image& image, Asset<Texture> picture, RewardType type);

class RewardCard : public Component {
 public:
  // Authored ----------------------------------------------------------------------------------------------------------
  Ref<Image> bluePrintCard, bgBluePrintCard;
  Ref<Image> bluePrintChildCard;  // the copy that flies onto the stack
  Ref<Image> stack;               // full from four blueprints on
  Ref<Label> countValue;
  Ref<SceneObject> countParent;
  Ref<Shine> _uiShiny;
  Ref<SceneObject> backSide;  // shown while the card faces away
  Ref<Image> frame;
  List<Color> frameColors;  // by AssetTier; None for rewards that are no train
  Ref<Label> title, tier;
  Ref<Label> collected;  // "5/8", on a plate of its own
  Ref<Image> finished;   // covers the blueprint once the train is complete

  Vector3 startpos, endPos;  // angles in degrees
  Vector3 startScale, middleScale{1, 1, 1}, endScale{1, 1, 1};
  Vector3 blueStartScale{1, 1, 1}, blueEndScale{1, 1, 1}, blueStartRot, blueEndRot;
  Vector2 blueStartPos, blueEndPos;

  // The owner of the row. Without one, whoever awaits RewardPopUP moves the row.
  Ref<RewardScreenController> _rewardScreenController;
  Ref<PremiumPackController> _premiumPackController;

  // State -------------------------------------------------------------------------------------------------------------
  Ref<Rectangle> thisObj;
  int id = 0;        // SeasonPassData::ReturnId of its reward
  float factor = 0;  // progress of the flip
  int currentBluePrint = 0, previousBluePrint = 0;
  SequenceHandle individualMovement;

  // A copy of this template that shows the reward, without a count.
  Ref<RewardCard> makeFor(const AddRewards& reward, Ref<SceneObject> parent) const;

  // Flips in, counts up, and pushes the row aside if another card follows. Then clears the owner's tempCoroutine.
  // `isRewardScreen` is false for the pack panel. `isSkipHappen`: every phase takes one frame.
  Sequence RewardPopUP(int bluePrintCount, bool isRewardScreen, bool isSkipHappen);
  Sequence IndividualMovement(bool isSkipHappen);  // one place to the left
  Sequence PopUpRotate(bool isSkipHappen);
  Sequence PopDownRotate(bool isSkipHappen);

  DESCRIBED(RewardCard)

 protected:
  void onCreated() override;

 private:
  struct Row {
    const List<Ref<RewardCard>>& cards;
    int entries;
    SequenceHandle& tempCoroutine;
  };
  std::optional<Row> row(bool isRewardScreen) const;

  void describe(const AddRewards& reward);
  void turnIn(float progress);
  Sequence scale(Vector3 from, Vector3 to, float rate, bool isSkipHappen);
  Sequence countUp(int bluePrintCount, bool isSkipHappen);
  Sequence flyOntoStack(bool isSkipHappen);
};
