#include "trains/ai/AITrainAssistant.h"

DESCRIPTION(AITrainAssistant, Component, stationState)
