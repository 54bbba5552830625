/*
 * Registers SpeedLimitController as a component, with speedlimit as its described field.
 */
#include "network/SpeedLimitController.h"

DESCRIPTION(SpeedLimitController, Component, speedlimit)
