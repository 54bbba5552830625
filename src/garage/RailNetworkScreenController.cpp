/*
 * Describes the rail-network screen as a ScreenType without fields of its own.
 */
#include "garage/RailNetworkScreenController.h"

DESCRIPTION(RailNetworkScreenController, ScreenType)
