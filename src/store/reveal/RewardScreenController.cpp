/*
 * Runs the reveal of a list of rewards, one card at a time. reveal stores the list and switches
 * screens, and onOpen starts RewardDisplay, which makes a card, starts its animation and waits for
 * it to finish before making the next. Cards and controller share rewards, rewardList and
 * tempCoroutine, from which a card tells whether another follows. onClose stops whatever still
 * runs and empties both lists, so that the next opening starts afresh.
 */
#include "store/reveal/RewardScreenController.h"

#include "core/start/MenuController.h"
#include "core/wallet/RDataTVQ.h"
#include "platform/interface/Layout.h"
#include "platform/motion/Tween.h"
#include "store/reveal/RewardCard.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"

DESCRIPTION(RewardScreenController, ScreenType, sameObject, closeButton, claimButton, scrollRect, content, sampleObject)

namespace {

constexpr float scaleTime = 0.1f;
constexpr Vector2 rowCorner{-878, 219}, rowSize{1747.982f, 438};

RewardCard& popOf(const Ref<Button>& button) { return *button->object().find<RewardCard>(); }
void popUp(const Ref<Button>& button) { popOf(button).start(popOf(button).PopUpRotate(false)); }
void popDown(const Ref<Button>& button) { popOf(button).start(popOf(button).PopDownRotate(false)); }

}  // namespace

Ref<RewardScreenController> RewardScreenController::ofMenu() {
  return menu().MenuScreens[static_cast<int>(ScreenNames::RewardScreen)].as<RewardScreenController>();
}

void RewardScreenController::reveal(List<AddRewards> granted) {
  // Stored before the switch, because RewardDisplay reads the list once the screen opens.
  rewardList = std::move(granted);
  menu().ShowScreen(ScreenNames::RewardScreen);
}

void RewardScreenController::onOpen() {
  scaleTo(sameObject, 1, scaleTime);
  for (const Ref<Button>& button : {closeButton, claimButton}) {
    // Invisible until popUp scales it back; the close button comes with the first card, the claim
    // button after the last.
    button->object().setScale(0);
    screens::onTap(button, this, [this] { Close(); });
  }
  rewardCoroutine = start(RewardDisplay());
}

Sequence RewardScreenController::RewardDisplay() {
  layOutAsList(false);
  for (int i = 0; i < rewardList.count(); ++i) {
    const Ref<RewardCard> card = sampleObject->makeFor(rewardList[i], &content->object());
    card->_rewardScreenController = this;
    card->object().setScale(0);
    card->thisObj->setAnchoredPosition({});
    // Added before its sequence starts, since the card compares the number of cards with the
    // number of rewards and slides along with the row.
    rewards.add(card);
    tempCoroutine = card->start(card->RewardPopUP(rewardList[i].itemCount, true, false));
    if (i == 0 || (i == 1 && rewardList.count() > 2)) popUp(closeButton);
    co_await until([this] { return !tempCoroutine.running(); });
  }
  if (rewards.count() > 1) layOutAsList(true);
  // With no rewards the close button was never popped up, so there is nothing to take down.
  if (!rewards.empty()) popDown(closeButton);
  popUp(claimButton);
  rewardCoroutine = nullptr;
}

// During the reveal the cards move themselves; afterwards they are a list to scroll, centred if it is short.
void RewardScreenController::layOutAsList(bool isList) {
  const Ref<HorizontalLayout> layout = content->object().find<HorizontalLayout>();
  // Cleared first, so that the padding of an earlier call does not enter the measurement.
  layout->padding = {};
  // Cards that need 800 get about 474 on either side; a row wider than rowSize gets 0 and scrolls.
  layout->padding.left = layout->padding.right = std::max((rowSize.x - layout->neededSize().x) / 2, 0.0f);
  layout->setEnabled(isList);
  content->object().find<ContentSize>()->setEnabled(isList);
  scrollRect->setEnabled(isList);
  scrollRect->horizontalBar->object().parent()->setActive(isList);
  content->setSize(rowSize);
  content->setAnchoredPosition(rowCorner);
}

void RewardScreenController::Close() {
  RewardSystem::GetAllDataBasedOnCredits();
  menu().ShowScreen(menu()._previousScreenNames == ScreenNames::Store ? ScreenNames::Store : ScreenNames::MainMenu);
}

void RewardScreenController::onBackButtonPressed() { menu().ShowScreen(menu()._previousScreenNames); }

void RewardScreenController::onClose() {
  // After a complete reveal both handles are already empty. On an early exit the reveal has to
  // stop before its cards are destroyed below.
  std::exchange(rewardCoroutine, nullptr).stop();
  std::exchange(tempCoroutine, nullptr).stop();
  // The pops run on the buttons' own cards, which outlive the screen's visit, so they are stopped
  // separately.
  for (const Ref<Button>& button : {closeButton, claimButton}) popOf(button).stopSequences();
  for (const Ref<RewardCard>& card : std::exchange(rewards, {})) card->object().destroy();
  rewardList.clear();
  scaleTo(sameObject, 0, scaleTime);
}
