// What the player can do with a station of the rail network. Stands beside the city.
#pragma once

#include "core/wallet/ItemBuyValue.h"
#include "garage/TrainBuilderRequirements.h"

// stand-in: the rail-network screens will bring the station's price and tier into use
class RailNetworkData : public Component {
 public:
  int id = 0;
  AssetTier _tierType = AssetTier::FirstClass;
  bool isAvailable = false;  // the player has opened it
  ItemBuyValue itemBuyValue = ItemBuyValue::InMoney;

  DESCRIBED(RailNetworkData)
};
