// A station as the rail-network screen knows it. Stands beside the city's entry in the route catalogue.
#pragma once

#include "garage/TrainBuilderRequirements.h"

class CityClass;

class RailNetworkData : public Component {
 public:
  Ref<CityClass> city;
  int id = 0;  // the city's stationid
  AssetTier _priorityType = AssetTier::FirstClass;
  bool isAvailable = false;                           // the player has opened it
  ItemBuyValue itemBuyValue = ItemBuyValue::InMoney;  // what its announcements are priced in

  DESCRIBED(RailNetworkData)

 protected:
  void onCreated() override;
};
