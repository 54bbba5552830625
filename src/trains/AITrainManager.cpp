/*
 * Describes AITrainManager as a Component and lists none of its fields.
 */
#include "trains/AITrainManager.h"

DESCRIPTION(AITrainManager, Component)
