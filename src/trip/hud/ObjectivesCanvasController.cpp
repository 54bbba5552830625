#include "trip/hud/ObjectivesCanvasController.h"

RECORD_DESCRIPTION(ObjectiveData, objectiveMessage, objectiveStatus, delay)
DESCRIPTION(ObjectivesCanvasController, Component)
