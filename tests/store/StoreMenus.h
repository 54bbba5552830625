// The real menu, with the taps that lead through the store.
#pragma once

#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/wallet/PlayerDetails.h"
#include "platform/interface/Layout.h"
#include "store/RewardMenus.h"
#include "store/packs/StoreScreenController.h"
#include "store/pass/SeasonPassData.h"
#include "store/reveal/RewardCard.h"
#include "store/reveal/RewardScreenController.h"

// Adds the way through the store to the menu fixture: open the store, open the panel of one kind
// of pack, press its button, then look at the reveal. The packs, the panel and the reveal are
// reached through the running game's own objects, so a test can change a pack's contents before it
// is opened. The counters compare what a pack lists with what the builder data holds.
struct StoreMenus : RewardMenus {
  static constexpr RewardingType classic = RewardingType::TimeplyPack, premium = RewardingType::PremiumPack;

  static StoreScreenController& store() { return *StoreScreenController::instance; }
  static PremiumPackController& panel() { return *store().premiumPackController; }
  static RewardScreenController& reveal() { return *RewardScreenController::ofMenu(); }
  static StorePack& pack(RewardingType kind) { return *PackGenerator::ReturnSelectedStorePack(kind); }
  static int price() { return pack(premium).premiumPackBuyValue; }

  // Credit_System adds to the balance, so it gets the difference: going from 30 gems to 100 passes
  // 70.
  static void setGems(int amount) { MainController::playerDetails->Credit_System(0, amount - gems(), 0, 0, true); }
  static void openStore() { tapInMainMenu("tiles/row/store"); }
  static void openPanel(RewardingType kind) {
    RunningGame::tap(&store().sampleCard[kind == classic ? 0 : 1]->object());
    runSeconds(0.5f);
  }
  // The answer depends on the kind the panel shows now, so open the panel first.
  static Ref<SceneObject> openButton() {
    return &(panel().rewardingType == classic ? panel().getClassicPack : panel().buyPremiumPack)->object();
  }
  // A tap without running a frame.
  static void touch(Ref<SceneObject> widget) {
    // No frame runs here to place the widget, so it is laid out before its centre is read.
    layOutNow();
    const Vector3 place = widget->find<Rectangle>()->centre();
    pressTouch(0, {place.x, place.y});
    releaseTouch(0);
  }

  static int blueprints() {
    int all = 0;
    for (const Shared<BuilderDataValue>& train : MainController::builderData->_builderDataValue)
      all += train->havingBluePrint;
    return all;
  }
  static int blueprintsIn(const List<AddRewards>& rewards) {
    return countOf(RewardType::engine, rewards) + countOf(RewardType::coach, rewards);
  }
  static int countOf(RewardType type, const List<AddRewards>& rewards) {
    int all = 0;
    // Sums the item counts, not the entries: two engine entries of 3 and 2 make 5.
    for (const AddRewards& reward : rewards) all += reward.rewardType == type ? reward.itemCount : 0;
    return all;
  }
};
