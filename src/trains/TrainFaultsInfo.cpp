/*
 * Describes TrainFaultsInfo, a Component without fields of its own.
 */
#include "trains/TrainFaultsInfo.h"

DESCRIPTION(TrainFaultsInfo, Component)
