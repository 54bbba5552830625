#include "trains/faults/TrainFaultsInfo.h"

DESCRIPTION(TrainFaultsInfo, Component)
