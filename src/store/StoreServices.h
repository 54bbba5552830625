// What the second start stage makes for the store.
#pragma once

#include "platform/platform.h"

// stand-in: the store's catalogue of products
class StoreProductDetails : public Component {
 public:
  void Init() {}
  DESCRIBED(StoreProductDetails)
};

// stand-in: which card packs there are
class CardPackAvailability : public Component {
 public:
  DESCRIBED(CardPackAvailability)
};

// stand-in: the store's offers
class RemoteConfigAnalytics : public Component {
 public:
  DESCRIBED(RemoteConfigAnalytics)
};
