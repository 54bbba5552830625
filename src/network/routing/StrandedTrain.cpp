/*
 * Holds the marker's DESCRIPTION, which lists no fields, so rescuer is not part of it.
 */
#include "network/routing/StrandedTrain.h"

#include "network/followers/TrainController.h"

DESCRIPTION(StrandedTrain, Component)
