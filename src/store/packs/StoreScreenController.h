// The store: the premium pack for gems, and the classic pack, free every four hours. Tapping a pack opens the panel of
// PremiumPackController, which stands on the same object.
#pragma once

#include "platform/interface/Effects.h"
#include "platform/interface/ScrollView.h"
#include "store/packs/PremiumPackController.h"
#include "ui/ScreenType.h"

class CloseScreen;
class RewardScreenController;

ENUM(Packtype, None, CardPack)

// A pack's card in the store.
class StoreSampleCards : public Component {
 public:
  Packtype packtype = Packtype::CardPack;
  RewardingType rewardCardType = RewardingType::None;
  Ref<Label> price;
  Ref<Button> buyButton;
  Ref<SceneObject> info;  // says why the pack is not offered
  Ref<Shine> shine;
  Ref<SceneObject> usualContents, onlyCoins;  // texts; the second for a player who owns every train in reach

  void setAvailable(bool isAvailable);
  void describe(const List<AddRewards>& contents);

  DESCRIBED(StoreSampleCards)
};

class StoreScreenController : public ScreenType {
 public:
  using ClassicPackEvent = Event<>;

  static inline Ref<StoreScreenController> instance;

  Ref<SceneObject> storeParent;
  Ref<ScrollView> scrollRect;
  List<Ref<StoreSampleCards>> sampleCard;
  Ref<CloseScreen> closeScreen;            // the wipe
  Ref<Label> mainCardTime, subScreenTime;  // the classic pack's countdown, on its card and in the panel

  Ref<PremiumPackController> premiumPackController;
  Ref<RewardScreenController> rewardScreenController;
  SequenceHandle cardPackTimerRoutine;
  ClassicPackEvent classicPackEvent;  // after CallTimePack

  void Init() override;
  void onOpen() override;
  void onBackButtonPressed() override;  // closes the panel, or else the store

  void RewardGeneration();                                       // fills every pack anew
  void PermiumPack() { openPanel(RewardingType::PremiumPack); }  // the game does not use it
  void TimelyPack() { openPanel(RewardingType::TimeplyPack); }
  void CallTimePack();  // shows "FREE" or starts the countdown; does nothing while that runs

  DESCRIBED(StoreScreenController)

 protected:
  void onStart() override { instance = this; }

 private:
  void DrawButton();
  void ClearData();
  void openPanel(RewardingType kind);
  Sequence countDown();
  void showFree();
  Sequence scrollToEnd(float end);  // 0 or 1
  Sequence scrollAfterOpening();
  Sequence leave();
};
