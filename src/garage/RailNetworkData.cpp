/*
 * Lists the base class and the fields that describe a rail-network station.
 */
#include "garage/RailNetworkData.h"

DESCRIPTION(RailNetworkData, Component, id, _tierType, isAvailable, itemBuyValue)
