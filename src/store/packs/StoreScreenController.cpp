/*
 * Runs a visit to the store, from drawing the packs to the wipe that leaves it. onOpen clears the
 * last visit, generates the contents, starts the classic pack's countdown and connects the cards
 * to the panel. The sequence handles double as flags: cardPackTimerRoutine keeps a second
 * countdown from starting, and lerpC blocks taps and further back presses while the store closes.
 * They must therefore be reset whenever their sequences are stopped.
 */
#include "store/packs/StoreScreenController.h"

#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "store/reveal/RewardScreenController.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/CommonPop.h"
#include "ui/screens/BackgroundManager.h"
#include "ui/widgets/CloseScreen.h"

using namespace screens;

DESCRIPTION(StoreSampleCards, Component, packtype, rewardCardType, price, buyButton, info, shine, usualContents,
            onlyCoins)
DESCRIPTION(StoreScreenController, ScreenType, storeParent, scrollRect, sampleCard, closeScreen, mainCardTime,
            subScreenTime, PermiumPack, TimelyPack)

void StoreSampleCards::setAvailable(bool isAvailable) {
  buyButton->interactable = isAvailable;
  info->setActive(!isAvailable);
  shine->stop();
  shine->loop = isAvailable;
}

void StoreSampleCards::describe(const List<AddRewards>& contents) {
  // True for an empty list as well, so a pack without contents shows the onlyCoins text.
  const bool hasCoinsOnly = std::ranges::all_of(
      contents, [](const AddRewards& reward) { return reward.rewardType == RewardType::inGameMoney; });
  usualContents->setActive(!hasCoinsOnly);
  onlyCoins->setActive(hasCoinsOnly);
}

// Opening and leaving -------------------------------------------------------------------------------------------------

void StoreScreenController::Init() {
  premiumPackController = object().find<PremiumPackController>();
  rewardScreenController = RewardScreenController::ofMenu();
}

void StoreScreenController::onOpen() {
  if (menu()._currentScreenNames == ScreenNames::Store) {
    const float wanted = menu().scrollValue;
    // The store is already open, so it only scrolls. Rounding up sends 0 to the left end, and both
    // 0.5 and 1 to the right; other values move nothing.
    if (wanted == 0 || wanted == 0.5f || wanted == 1) start(scrollToEnd(std::ceil(wanted)));
    return;
  }
  // Has to precede CallTimePack, which returns early while the handle of the last visit's
  // countdown is still set.
  ClearData();
  RewardGeneration();
  BackgroundManager::_backgroundManager->BackgroundOn_Off(true);
  // Locked first, because CallTimePack enables the button only if the pack is free and leaves it
  // alone when it starts a countdown.
  premiumPackController->EnableClassicPackButton(false);
  CallTimePack();
  overlay().showHomeButton(false);
  menu().TopBarSwitchItems();
  DrawButton();
  closeScreen->lerpO = start(closeScreen->LerpOpen());
  start(scrollAfterOpening());
}

// Ends whatever the last visit left running.
void StoreScreenController::ClearData() {
  stopSequences();
  cardPackTimerRoutine = closeScreen->lerpO = closeScreen->lerpC = nullptr;
  premiumPackController->closeAtOnce();
}

void StoreScreenController::RewardGeneration() {
  for (const Shared<StorePack>& pack : MainController::_cardPackAvailability->_storePack)
    premiumPackController->GetStoreDayBasedOnRewardType(pack->cardRewardingType);
}

void StoreScreenController::DrawButton() {
  storeParent->setActive(true);
  for (const Ref<StoreSampleCards>& card : sampleCard) {
    if (card->packtype != Packtype::CardPack) continue;
    // Copied for the tap handler, which runs long after this loop has ended.
    const RewardingType kind = card->rewardCardType;
    onTap(card->buyButton, this, [this, kind] { openPanel(kind); });
    if (kind == RewardingType::PremiumPack)
      card->price->text = text(PackGenerator::ReturnSelectedStorePack(kind)->premiumPackBuyValue);
  }
}

void StoreScreenController::openPanel(RewardingType kind) {
  if (!closeScreen->lerpC) premiumPackController->InitCalled(kind);
}

void StoreScreenController::onBackButtonPressed() {
  if (!overlay().IsBackAvailable()) return overlay().BackCalled();
  // The container stays active during the panel's fade, so a back press in that time does not
  // leave the store.
  if (premiumPackController->container->isActive()) return overlay().ClosePremiumPackMenu();
  if (closeScreen->lerpC) return;
  // Must come before leave is started, since it stops this screen's sequences. It ends the
  // countdown too, which is why leave calls CallTimePack again if the store stays open.
  ClearData();
  closeScreen->lerpC = start(leave());
}

Sequence StoreScreenController::leave() {
  co_await closeScreen->LerpClose(ScreenNames::None, &object());
  // Cleared before the outcome is known, so that taps and the back button work again if the player
  // remains here.
  closeScreen->lerpC = nullptr;
  if (menu()._currentScreenNames != ScreenNames::Store) co_return;  // the top bar was quicker
  menu().ShowScreen(ScreenNames::MainMenu);
  if (menu().showScreenRoutine) co_return;
  // Refused, because of a download.
  CallTimePack();
  closeScreen->lerpO = start(closeScreen->LerpOpen());
}

// The classic pack's countdown ----------------------------------------------------------------------------------------

void StoreScreenController::CallTimePack() {
  // A running countdown also means that no event is raised.
  if (cardPackTimerRoutine) return;
  if (classicPack::canBeOpened())
    showFree();
  else
    cardPackTimerRoutine = start(countDown());
  classicPackEvent.raise();
}

Sequence StoreScreenController::countDown() {
  // Asks the clock anew on each round instead of subtracting the wait, so late wake-ups do not add
  // up.
  for (TimeSpan left; (left = classicPack::timeLeft()) > TimeSpan{};) {
    const int whole = static_cast<int>(left.seconds());
    // With 7384 seconds left, hours are 2 and minutes 123 % 60 = 3; the remaining 4 seconds are
    // not shown above an hour.
    const std::string hours = padded(whole / 3600, 2), minutes = padded(whole / 60 % 60, 2);
    subScreenTime->text = mainCardTime->text =
        left >= TimeSpan::ofHours(1) ? formatText(translated("{0}H {1}M"), {hours, minutes})
                                     : formatText(translated("{0}M {1}S"), {minutes, padded(whole % 60, 2)});
    co_await seconds(left > TimeSpan::ofHours(1) ? 60 : 1);
  }
  showFree();
  // Lets CallTimePack start the next countdown once the pack has been opened.
  cardPackTimerRoutine = nullptr;
}

void StoreScreenController::showFree() {
  mainCardTime->text = translated("FREE");
  subScreenTime->text = "";
  // Reads the clock again and unlocks the panel's button, even if the panel is closed at the time.
  premiumPackController->TimeplyPack();
}

// Scrolling -----------------------------------------------------------------------------------------------------------

Sequence StoreScreenController::scrollToEnd(float end) {
  constexpr float stepPerFrame = 0.1f;
  // Ends on equality, which works because clamp01 lands exactly on 0 or 1. An end between them
  // could be stepped over again and again.
  for (float at = clamp01(scrollRect->position().x); at != end;) {
    at = clamp01(at + (end > at ? stepPerFrame : -stepPerFrame));
    scrollRect->setHorizontalPosition(at);
    co_await nextFrame;
  }
}

Sequence StoreScreenController::scrollAfterOpening() {
  co_await seconds(0.1f);
  const SequenceHandle sweep = start(scrollToEnd(1));
  co_await seconds(0.2f);
  // Stopped wherever it has got to; otherwise its next step would move the view away from the
  // position set below.
  sweep.stop();
  scrollRect->setHorizontalPosition(menu().scrollValue);
}
