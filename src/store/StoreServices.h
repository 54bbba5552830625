// What the second start stage makes for the store.
#pragma once

#include "platform/platform.h"

// stand-in: the store's catalogue of products
class StoreProductDetails : public Component {
 public:
  void Init() {}
  COMPONENT(StoreProductDetails, Component)
};

// stand-in: which card packs there are
class CardPackAvailability : public Component {
 public:
  COMPONENT(CardPackAvailability, Component)
};

// stand-in: the store's offers
class RemoteConfigAnalytics : public Component {
 public:
  COMPONENT(RemoteConfigAnalytics, Component)
};

// stand-in: the catalogue of achievements and daily tasks
class Achievements : public Component {
 public:
  COMPONENT(Achievements, Component)
};
