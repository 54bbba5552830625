/*
 * Describes the freight components and draws a random freight's package from the drawn entry's own
 * object.
 */
#include "content/PayLoadInfo.h"

DESCRIPTION(PayLoadClass, Component, payLoadNameValue, payloadImageIcon, _availableTradeItem, _trainCoach)
DESCRIPTION(PayLoadInfo, Component, payLoadClass)

Ref<AssetBundleClass> PayLoadInfo::GetTradeItemAssets() const {
  return rng().pick(payLoadClass)->object().find<AssetBundleClass>();
}
