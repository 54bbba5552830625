/*
 * Describes AITrainAssistant as a Component, with stationState as its one listed field.
 */
#include "trains/AITrainAssistant.h"

DESCRIPTION(AITrainAssistant, Component, stationState)
