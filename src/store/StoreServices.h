// The store's products and offers, made by the second start stage. The game sells nothing, so both are empty; what the
// store gives is in packs/.
#pragma once

#include "platform/platform.h"

struct StoreProduct {
  int id = 0;
  bool isFree = false;
  DESCRIBED_RECORD
};

class StoreProductDetails : public Component {
 public:
  List<StoreProduct> products;

  void Init();  // gives each product an entry in StoreData; a free one counts as bought

  DESCRIBED(StoreProductDetails)
};

class RemoteConfigAnalytics : public Component {
 public:
  DESCRIBED(RemoteConfigAnalytics)
};
