#include "trains/ai/AITrainManager.h"

DESCRIPTION(AITrainManager, Component)
