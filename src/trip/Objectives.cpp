/*
 * Describes an objective's recorded fields and its canvas controller as a component.
 */
#include "trip/Objectives.h"

RECORD_DESCRIPTION(ObjectiveData, objectiveMessage, objectiveStatus, delay)
DESCRIPTION(ObjectivesCanvasController, Component)
