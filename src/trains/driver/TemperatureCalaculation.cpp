/*
 * Describes the component without naming any field; its methods are empty and inline.
 */
#include "trains/driver/TemperatureCalaculation.h"

DESCRIPTION(TemperatureCalaculation, Component)
