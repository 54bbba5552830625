/*
 * Shows one pack at a time in the panel and turns a tap on its button into an opening. InitCalled
 * comes first: it sets rewardingType and _storePack, which the purchase reads, and starts the
 * sequence that wires the buttons and builds the preview. A tap then goes through BuyProducts to
 * openClassicPack or buyPremium, which set the timer or take the gems and let CommonFunction grant
 * the contents. CloseScreen fades the panel out, closeAtOnce drops it immediately, and the shared
 * isClosing lets the second cancel the first.
 */
#include "store/packs/PremiumPackController.h"

#include "career/seasons/SeasonUnlockedScreenController.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/RDataTVQ.h"
#include "core/wallet/bdtCLS.h"
#include "platform/interface/Layout.h"
#include "services/account/PlatformServicesManager.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "store/FullPurse.h"
#include "store/packs/StoreScreenController.h"
#include "store/pass/SeasonPassData.h"
#include "store/reveal/RewardCard.h"
#include "store/reveal/RewardScreenController.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"
#include "ui/transitions/TweenBase.h"

using namespace screens;

DESCRIPTION(PremiumPackController, Component, allElements, container, title, buyValue, close, buyPremiumPack,
            getClassicPack, getClassicPackUi, classicPackNotAvailable, watchAdsButton, selectedPack, selectedPackBg,
            packs, colors, contentParent, cellForFew, cellForMany, sampleRewardCards)

StoreScreenController& PremiumPackController::store() const { return *object().find<StoreScreenController>(); }

// Generating ----------------------------------------------------------------------------------------------------------

void PremiumPackController::GetStoreDayBasedOnRewardType(RewardingType kind) {
  // The draw in generate is an argument of CardEnabled, so it is over before the store's card
  // reads addRewardsItem.
  RewardSystem::GetAllDataBasedOnCredits();
  CardEnabled(generate(kind), kind);
}

void PremiumPackController::CardEnabled(bool isAvailable, RewardingType kind) const {
  for (const Ref<StoreSampleCards>& card : store().sampleCard)
    if (card->rewardCardType == kind) {
      card->setAvailable(isAvailable);
      card->describe(ReturnSelectedStorePack(kind)->addRewardsItem);
    }
}

// The preview ---------------------------------------------------------------------------------------------------------

void PremiumPackController::InitCalled(RewardingType kind) {
  // A fade from the last closing may still be waiting. This resets isClosing, so that CloseScreen
  // ends without shutting the panel that opens now, and it removes the old preview cards.
  closeAtOnce();
  rewardingType = kind;
  _storePack = ReturnSelectedStorePack(kind);
  container->setActive(true);
  MenuController::tweenBase->groupTransition(allElements, transitionType::moveIn);
  // Both lists are indexed by the number of the RewardingType, so they need an entry at the index
  // of each kind that can be opened.
  selectedPack->texture = packs[static_cast<int>(kind)];
  selectedPackBg->color = colors[static_cast<int>(kind)];
  buyValue->text = text(_storePack->premiumPackBuyValue);

  const bool isClassic = kind == RewardingType::TimeplyPack;
  title->text = isClassic ? translated("CLASSIC PACK") : translated("PREMIUM PACK");
  buyPremiumPack->object().setScale(isClassic ? 0.0f : 1.0f);
  // Needs the new rewardingType, which decides whether the classic button shows at all.
  TimeplyPack();
  initialized = start(Initilazed());
}

Sequence PremiumPackController::Initilazed() {
  onTap(close, this, [this] { start(CloseScreen()); });
  onTap(buyPremiumPack, this, [this] { BuyProductFunCalled(RewardingType::PremiumPack); });
  onTap(getClassicPack, this, [this] { BuyProductFunCalled(RewardingType::TimeplyPack); });
  for (const AddRewards& reward : _storePack->addRewardsItem) {
    // Rewards with the same id share a card: a second reward for a train already in the preview is
    // skipped, and so are further coin rewards, since ReturnId gives them the number of their
    // type.
    if (isIdAvailable(SeasonPassData::ReturnId(reward))) continue;
    tempRewardCard.add(sampleRewardCards->makeFor(reward, contentParent));
    tempRewardCard.back()->_premiumPackController = this;
  }
  // Counted after the loop, when duplicates are gone: six cards still get cellForFew, seven get
  // cellForMany.
  contentParent->find<GridLayout>()->cellSize = tempRewardCard.count() <= 6 ? cellForFew : cellForMany;
  contentParent->find<Rectangle>()->setAnchoredY(0);
  co_await nextFrame;
  overlay().backParent->setActive(false);
}

bool PremiumPackController::isIdAvailable(int id) const {
  return std::ranges::any_of(tempRewardCard, [id](const Ref<RewardCard>& card) { return card->id == id; });
}

void PremiumPackController::TimeplyPack() { EnableClassicPackButton(classicPack::canBeOpened()); }

// The countdown also calls this, and may end while the premium pack is shown.
void PremiumPackController::EnableClassicPackButton(bool unPack) {
  // With the premium pack selected both scales become 0 whatever unPack says, yet interactable is
  // still kept up to date.
  const bool isClassic = rewardingType == RewardingType::TimeplyPack;
  getClassicPack->interactable = unPack;
  getClassicPackUi->setEnabled(!unPack);
  getClassicPack->object().setScale(isClassic ? 1.0f : 0.0f);
  classicPackNotAvailable->setScale(isClassic && !unPack ? 1.0f : 0.0f);
}

// Opening a pack ------------------------------------------------------------------------------------------------------

void PremiumPackController::BuyProductFunCalled(RewardingType kind) {
  // One purchase at a time: a tap is dropped while an earlier one is at work or the wallet's own
  // routine runs.
  if (buyProductsCoroutine.running() || MainController::playerDetails->IsCoreRoutineRunning()) return;
  buyProductsCoroutine = start(BuyProducts(kind));
}

Sequence PremiumPackController::BuyProducts(RewardingType kind) {
  co_await nextFrame;
  // Checked again after the frame's wait, because the panel may have closed or changed to the
  // other pack since the tap. closeAtOnce does not stop this sequence, so this test is what keeps
  // a late tap from buying.
  if (isOpen() && kind == rewardingType) kind == RewardingType::TimeplyPack ? openClassicPack() : buyPremium();
  buyProductsCoroutine = nullptr;
}

void PremiumPackController::openClassicPack() {
  if (!classicPack::canBeOpened()) return TimeplyPack();  // the clock was set back after the button was enabled
  // Comes before the timer is touched, so a refused opening does not cost the player the four
  // hours.
  if (refuseFullPurse(_storePack->addRewardsItem)) return;
  saveTogether([&] {
    PlayerData& player = *MainController::playerdata;
    player.levelCompletionForAds = 0;
    // classicPack::timeLeft looks at cardPackTime only while this flag is set, so the two are
    // written together. A pack opened at 10:00 is free again at 14:00.
    player.timelyPackTimer = true;
    player.cardPackTime = PlayerDetails::GetTime();
    player.SerializedPlayerData();
    CommonFunction();
  });
  GameplayAnalyticsService::CustomEvent("Store", "Packs", "ClassicPack");
  // Must follow the new cardPackTime: with the old one the pack would still count as free and no
  // countdown would start.
  store().CallTimePack();
  MainController::platformServicesManager->SaveGame(false);
}

void PremiumPackController::buyPremium() {
  const int price = _storePack->premiumPackBuyValue;
  // A balance equal to the price is enough: at a price of 50, 50 gems buy the pack and 49 lead to
  // the offer.
  if (MainController::bdt->GetGt() < price) return offerWaysToGems();
  if (refuseFullPurse(_storePack->addRewardsItem, price)) return;
  // Payment and contents belong to one save, so that neither is stored without the other.
  // CommonFunction opens a saveTogether of its own inside this one.
  saveTogether([&] {
    MainController::playerDetails->payGems(price);
    CommonFunction();
  });
  MainController::platformServicesManager->SaveGame(false);
  GameplayAnalyticsService::CustomEvent("Store", "Packs", "PremiumPack");
  GameplayAnalyticsService::ResourceEvent(ResourceFlow::Sink, "Gems", price, "Pack", "PremiumPack");
}

void PremiumPackController::offerWaysToGems() {
  playSound(soundType::deny);
  AlertWindow::_instance->seasonUnlockedScreenController->Initialized(ScreenNames::Career, true,
                                                                      _storePack->premiumPackBuyValue);
}

void PremiumPackController::CommonFunction() {
  if (!_storePack) return;
  // The reveal gets a list of its own, because RewardGeneration below fills the pack anew.
  List<AddRewards> contents = _storePack->addRewardsItem;
  saveTogether([&] {
    for (const AddRewards& reward : contents) SeasonPassData::RewardData(reward);
  });
  start(CloseScreen());
  store().rewardScreenController->reveal(std::move(contents));
  store().RewardGeneration();  // the store stays open if a download keeps the reward screen away
}

// Closing -------------------------------------------------------------------------------------------------------------

Sequence PremiumPackController::CloseScreen() {
  // Also ends a second call during the fade, as isOpen is false from the moment isClosing is set.
  if (!isOpen()) co_return;
  isClosing = true;
  // Stopped before backParent is shown, or a sequence still waiting for its frame would hide it
  // again.
  initialized.stop();
  overlay().backParent->setActive(true);  // now, so that the next screen can hide it again
  MenuController::tweenBase->groupTransition(allElements, transitionType::moveOut);
  // Compares with exactly 0, so the panel stays until the last element has faded completely. An
  // empty allElements counts as faded.
  auto hasFaded = [](const Ref<UIElement>& element) { return element->canvasGroup->alpha == 0; };
  while (isClosing && !std::ranges::all_of(allElements, hasFaded)) co_await nextFrame;
  if (isClosing) closeAtOnce();
}

void PremiumPackController::closeAtOnce() {
  isClosing = false;
  container->setActive(false);
  // Each member is emptied as its old value is taken, so a repeated call finds nothing left to
  // stop or destroy, and the next preview starts without ids from this one.
  std::exchange(initialized, nullptr).stop();
  std::exchange(tempCoroutine, nullptr).stop();
  for (const Ref<RewardCard>& card : std::exchange(tempRewardCard, {})) {
    card->object().setActive(false);  // out of the layout at once
    card->object().destroy();
  }
}
