// The freight that wagons can carry.
#pragma once

#include "content/AssetBundleClass.h"
#include "content/TradeItem.h"
#include "platform/drawing/Texture.h"

class PayLoadClass : public Component {
 public:
  std::string payLoadNameValue;
  Asset<Texture> payloadImageIcon;
  List<TradeItem> _availableTradeItem;
  List<TrainCoach> _trainCoach;  // the wagons that carry it

  DESCRIBED(PayLoadClass)
};

class PayLoadInfo : public Component {
 public:
  List<Ref<PayLoadClass>> payLoadClass;

  Ref<AssetBundleClass> GetTradeItemAssets() const;  // by chance

  DESCRIBED(PayLoadInfo)
};
