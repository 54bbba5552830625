// The store's pack panel: previews a pack's contents and opens it. The price, or the classic pack's timer, is saved
// together with the contents.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Effects.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "store/packs/PackGenerator.h"

class RewardCard;
class StoreScreenController;
class UIElement;

class PremiumPackController : public Component, public PackGenerator {
 public:
  // Authored ----------------------------------------------------------------------------------------------------------
  List<Ref<UIElement>> allElements;
  Ref<SceneObject> container;  // active while the panel is open or closing
  Ref<Label> title, buyValue;
  Ref<Button> close, buyPremiumPack, getClassicPack;
  Ref<ImageEffect> getClassicPackUi;
  Ref<SceneObject> classicPackNotAvailable;
  Ref<SceneObject> watchAdsButton;  // of a video pack; the game has none
  Ref<Image> selectedPack, selectedPackBg;
  List<Asset<Texture>> packs;         // by RewardingType
  List<Color> colors;                 // likewise
  Ref<SceneObject> contentParent;     // a grid
  Vector2 cellForFew, cellForMany;    // its cell size for up to six cards, and for more
  Ref<RewardCard> sampleRewardCards;  // template

  // State -------------------------------------------------------------------------------------------------------------
  List<Ref<RewardCard>> tempRewardCard;  // the preview: one for each train, and one for all coins
  SequenceHandle initialized, tempCoroutine, buyProductsCoroutine;

  // Generates the pack, and offers its card in the store only if it is worth its budget.
  void GetStoreDayBasedOnRewardType(RewardingType kind);

  void InitCalled(RewardingType kind);  // opens the panel
  bool isOpen() const { return container->isActive() && !isClosing; }
  bool isIdAvailable(int id) const;  // the preview has a card with that id
  void TimeplyPack();                // enables the classic button if the pack is ready
  void EnableClassicPackButton(bool unPack);

  void BuyProductFunCalled(RewardingType kind);
  void CommonFunction();  // grants the current pack's contents, and leaves for the reward screen

  Sequence CloseScreen();
  void closeAtOnce();

  DESCRIBED(PremiumPackController)

 protected:
  void onStart() override { closeAtOnce(); }

 private:
  StoreScreenController& store() const;
  void CardEnabled(bool isAvailable, RewardingType kind) const;
  Sequence Initilazed();
  Sequence BuyProducts(RewardingType kind);
  void openClassicPack();
  void buyPremium();
  void offerWaysToGems();

  bool isClosing = false;
};
