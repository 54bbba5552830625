/*
 * Names power_curve as the component's one described field; no power is worked out here.
 */
#include "trains/driver/EnginePowerCalculation.h"

DESCRIPTION(EnginePowerCalculation, Component, power_curve)
