/*
 * Describes the express catalogue's components to the platform and finds a service by one of its
 * train numbers.
 */
#include "content/ExpressInfos.h"

DESCRIPTION(ExpressType, Component, iconInfoController, trainCoaches, expressColor, minimumCompartment, expressBoard,
            expressTypeEnum)
DESCRIPTION(ExpressData, Component, expressId, expressNumber, expressName, connectingStations, stationList,
            trainEngines, expressTypeData)
DESCRIPTION(ExpressInfos, Component, expressDatas, expressType)

Ref<ExpressData> ExpressInfos::GetExpressColor(const std::string& expressNumber) const {
  // The first service that lists this number is returned whole, not just its colour.
  for (const Ref<ExpressData>& service : expressDatas)
    if (service->expressNumber.contains(expressNumber)) return service;
  return nullptr;
}
