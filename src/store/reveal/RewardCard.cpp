/*
 * Builds a card from a template and plays its reveal as a chain of sequences. makeFor copies the
 * template and describe fills in the copy. RewardPopUP then turns the card over, counts the
 * blueprints by flying a child picture onto the stack, and slides the row left when another card
 * follows. The card reaches its row through the owner that was set on it, and clears that owner's
 * handle when it is done. The progress loops advance, apply the new state and wait a frame, so a
 * skipped phase still applies its final state once.
 */
#include "store/reveal/RewardCard.h"

#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "platform/interface/Tweens.h"
#include "store/packs/PremiumPackController.h"
#include "store/pass/SeasonPassData.h"
#include "store/reveal/RewardScreenController.h"
#include "ui/ScreenTools.h"

using namespace screens;

DESCRIPTION(RewardCard, Component, bluePrintCard, bgBluePrintCard, bluePrintChildCard, stack, countValue, countParent,
            _uiShiny, backSide, frame, frameColors, title, tier, collected, finished, startpos, endPos, startScale,
            middleScale, endScale, blueStartScale, blueEndScale, blueStartRot, blueEndRot, blueStartPos, blueEndPos,
            _rewardScreenController, _premiumPackController)

namespace {

// Progress per 1/60 s.
constexpr float flipRate = 0.1f, flightRate = 0.12f, slideRate = 0.08f, popRate = 0.08f;
constexpr float cardPitch = 400, blueprintsInFullStack = 4;

// At 60 frames per second flightRate adds 0.12 a frame, so a flight ends on the ninth frame with
// progress at 1.08. The result is not capped here; the loops end at 1 or beyond.
float advanced(float progress, float rate, bool isSkipHappen) {
  return isSkipHappen ? 1 : progress + frameTime() * rate * 60;
}

std::string tierName(AssetTier tier) {
  if (tier == AssetTier::FirstClass) return translated("FIRST CLASS");
  if (tier == AssetTier::Rare) return translated("RARE");
  return tier == AssetTier::Epic ? translated("EPIC") : "";
}

}  // namespace

std::string rewardName(RewardType type, int id) {
  if (const Ref<TrainBuilderRequirements> train = SeasonPassData::trainOf(type, id)) return translated(train->itemName);
  if (type == RewardType::inGameMoney) return translated("Coins");
  return type == RewardType::gem ? translated("Gems") : "";
}

void showRewardPicture(Image& image, Asset<Texture> picture, RewardType type) {
  image.texture = picture;
  image.cover = type == RewardType::engine || type == RewardType::coach || type == RewardType::routes;
  image.keepAspect = !image.cover;
}

// Making a card -------------------------------------------------------------------------------------------------------

void RewardCard::onCreated() {
  thisObj = object().find<Rectangle>();
  if (bluePrintChildCard) bluePrintChildCard->object().setActive(false);
}

Ref<RewardCard> RewardCard::makeFor(const AddRewards& reward, Ref<SceneObject> parent) const {
  const Ref<RewardCard> card = object().copy(parent)->find<RewardCard>();
  card->thisObj = card->object().find<Rectangle>();  // a card under a hidden parent has not been created yet
  card->describe(reward);
  return card;
}

void RewardCard::describe(const AddRewards& reward) {
  const Ref<TrainBuilderRequirements> train = SeasonPassData::trainOf(reward.rewardType, reward.id);
  const AssetTier itsTier = train ? train->_tierType : AssetTier::None;
  const bool isTrain = static_cast<bool>(train);
  id = SeasonPassData::ReturnId(reward);
  // The flying child gets the same picture, so that what lands on the stack matches the card.
  for (const Ref<Image>& image : {bluePrintCard, bgBluePrintCard, bluePrintChildCard})
    showRewardPicture(*image, reward.sprite, reward.rewardType);
  // The tier serves as the index, so frameColors needs an entry for each tier that a train can
  // have, and one for None.
  frame->color = frameColors[static_cast<int>(itsTier)];
  title->text = rewardName(reward.rewardType, reward.id);
  tier->text = tierName(itsTier);
  // Hidden until countUp has something to show; with a count of 0 it stays hidden.
  countParent->setActive(false);
  bgBluePrintCard->setEnabled(isTrain);
  stack->object().setActive(isTrain);
  collected->object().parent()->setActive(isTrain);
  if (!isTrain) return;

  // Surplus blueprints are not shown: a player who holds 10 of 8 reads 8/8.
  collected->text =
      formatText(translated("BLUEPRINTS <b>{0}/{1}</b>"),
                 {text(std::min(train->havingBlueprint, train->totalBlueprint)), text(train->totalBlueprint)});
  // The texture doubles as a flag: RewardPopUP shows the finished picture and plays its sound only
  // if one is set.
  if (train->havingBlueprint >= train->totalBlueprint)
    finished->texture = reward.rewardType == RewardType::engine ? MainController::engineInfo->GetThumbnail(id)
                                                                : MainController::coachInfo->GetThumbnail(id);
}

// Revealing it --------------------------------------------------------------------------------------------------------

std::optional<RewardCard::Row> RewardCard::row(bool isRewardScreen) const {
  // Both owners keep the same three things under different names, and Row gives them one shape. It
  // refers into the owner, so assigning to its tempCoroutine changes the owner's handle. If the
  // owner asked for is not set, there is no row to move and no handle to clear.
  if (const auto& screen = _rewardScreenController; screen && isRewardScreen)
    return Row{screen->rewards, screen->rewardList.count(), screen->tempCoroutine};
  if (const auto& panel = _premiumPackController; panel && !isRewardScreen)
    return Row{panel->tempRewardCard, panel->_storePack->addRewardsItem.count(), panel->tempCoroutine};
  return std::nullopt;
}

// factor is a member that is not reset here, so a card that has already been flipped goes straight
// on to the scaling.
Sequence RewardCard::RewardPopUP(int bluePrintCount, bool isRewardScreen, bool isSkipHappen) {
  playSound(soundType::selection);
  while (factor < 1) {
    turnIn(factor = advanced(factor, flipRate, isSkipHappen));
    co_await nextFrame;
  }
  co_await scale(middleScale, endScale, flipRate, isSkipHappen);
  co_await countUp(bluePrintCount, isSkipHappen);
  if (finished->texture) {
    finished->object().setActive(true);
    playSound(soundType::buildComplete);
  }

  // The row moves only while cards are still to come. With three rewards it moves after the first
  // and the second card, and stays after the third.
  if (const auto own = row(isRewardScreen); own && own->cards.count() < own->entries) {
    // Each card shown so far slides, this one included. The wait below watches this card's handle
    // alone, which is enough because the slides start together at the same rate.
    for (const Ref<RewardCard>& card : own->cards)
      card->individualMovement = card->start(card->IndividualMovement(isSkipHappen));
  }
  while (individualMovement) co_await nextFrame;
  _uiShiny->play();
  if (const auto own = row(isRewardScreen)) own->tempCoroutine = nullptr;
}

// With startpos.y at 180 and endPos.y at 0, progress 0.4 gives 108 degrees and the back is shown;
// at 0.5 the angle is 90 and the back is hidden.
void RewardCard::turnIn(float progress) {
  const Vector3 angles = blend(startpos, endPos, progress);
  object().setAngles(angles);
  object().setScale(blend(startScale, middleScale, progress));
  if (backSide) backSide->setActive(std::abs(angles.y) > 90);
}

Sequence RewardCard::scale(Vector3 from, Vector3 to, float rate, bool isSkipHappen) {
  for (float progress = 0; progress < 1;) {
    progress = advanced(progress, rate, isSkipHappen);
    object().setScale(blend(from, to, progress));
    co_await nextFrame;
  }
}

// The clock stands still during a flight, so any count takes three flights or so.
Sequence RewardCard::countUp(int bluePrintCount, bool isSkipHappen) {
  // At 60 frames per second this is three frames. A count of 8 then goes 3, 6, 8, and the stack
  // fills to 0.75 and then stays at 1. When skipping, the total is 0, so share is set directly
  // instead of dividing by it.
  const float totalTimer = isSkipHappen ? 0 : 0.05f;
  currentBluePrint = previousBluePrint = 0;
  for (float timer = 0; timer <= totalTimer;) {
    timer += frameTime();
    const float share = isSkipHappen ? 1 : clamp01(timer / totalTimer);
    currentBluePrint = roundedUp(share * static_cast<float>(bluePrintCount));
    if (currentBluePrint > previousBluePrint) {
      stack->fill = clamp01(static_cast<float>(currentBluePrint) / blueprintsInFullStack);
      countParent->setActive(true);
      countValue->text = text(currentBluePrint);
      co_await flyOntoStack(isSkipHappen);
      previousBluePrint = currentBluePrint;
    }
    co_await nextFrame;
  }
}

Sequence RewardCard::flyOntoStack(bool isSkipHappen) {
  const Ref<SceneObject> copy = &bluePrintChildCard->object();
  const Ref<Rectangle> _rectTranform = copy->find<Rectangle>();
  copy->setActive(true);
  // Last among its siblings during the flight, and first again once it has landed.
  copy->setSiblingIndex(std::numeric_limits<int>::max());
  // The first pass places the copy before the first wait, so the pose left by an earlier flight is
  // not seen.
  for (float progress = 0; progress < 1;) {
    progress = advanced(progress, flightRate, isSkipHappen);
    _rectTranform->setAnchoredPosition(blend(blueStartPos, blueEndPos, progress));
    copy->setAngles(blend(blueStartRot, blueEndRot, progress));
    copy->setScale(blend(blueStartScale, blueEndScale, progress));
    co_await nextFrame;
  }
  copy->setAngles({});
  copy->setSiblingIndex(0);
  copy->setActive(false);
}

Sequence RewardCard::IndividualMovement(bool isSkipHappen) {
  const float x = thisObj->anchoredPosition().x;
  for (float progress = 0; progress < 1;) {
    progress = advanced(progress, slideRate, isSkipHappen);
    // Expects x to be zero or less: a card at 0 goes to -400, and one at -400 goes to -800.
    thisObj->setAnchoredPosition({blend(-std::abs(x), -std::abs(x - cardPitch), progress), 0});
    co_await nextFrame;
  }
  // The loop has waited at least one frame by now, so the caller has stored the handle before it
  // is cleared. RewardPopUP waits for this.
  individualMovement = nullptr;
}

// Buttons -------------------------------------------------------------------------------------------------------------

Sequence RewardCard::PopUpRotate(bool isSkipHappen) {
  co_await nextFrame;
  // Progress is local, unlike the flip's factor, so a button can pop up again and again.
  for (float progress = 0; progress < 1;) {
    turnIn(progress = advanced(progress, popRate, isSkipHappen));
    co_await nextFrame;
  }
  co_await scale(middleScale, endScale, popRate, false);
}

// Only the scale goes back; the card keeps the angles that PopUpRotate left.
Sequence RewardCard::PopDownRotate(bool isSkipHappen) { return scale(endScale, startScale, popRate, isSkipHappen); }
