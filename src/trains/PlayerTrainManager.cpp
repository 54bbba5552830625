/*
 * Describes PlayerTrainManager as a Component and lists none of its fields.
 */
#include "trains/PlayerTrainManager.h"

DESCRIPTION(PlayerTrainManager, Component)
