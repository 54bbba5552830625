/*
 * Holds a board's pair of limits, one for each running direction.
 */
#include "network/signals/SpeedLimitController.h"

DESCRIPTION(SpeedLimitController, Component, speedlimit)
