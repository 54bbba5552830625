// The store.
#pragma once

#include "ui/ScreenType.h"

// stand-in: the panel in which a pack is opened
class PremiumPackController : public Component {
 public:
  Ref<SceneObject> container;  // active while the panel is open
  Ref<SceneObject> watchAdsButton;

  Sequence CloseScreen();
  void CommonFunction() {}  // grants the pack

  DESCRIBED(PremiumPackController)
};

// stand-in: what the overlay asks of the store
class StoreScreenController : public ScreenType {
 public:
  Ref<PremiumPackController> premiumPackController;

  DESCRIBED(StoreScreenController)
};
